// Connecting without ever being stuck: every wait looks at the stop flag again after a moment.
#include "foundation/socket.h"

#include <netdb.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <climits>
#include <future>
#include <memory>
#include <string>
#include <thread>

namespace {

constexpr int moment = 50;  // milliseconds
constexpr int connectTimeout = 15000;
constexpr int timeoutBeforeNext = 4000;  // of an address that isn't the last one
constexpr int sendTimeout = 5000;

using Addresses = std::shared_ptr<addrinfo>;

Addresses lookUp(const std::string& host, int port, int flags) {
    addrinfo wanted = {}, *found = nullptr;
    wanted.ai_flags = flags | AI_NUMERICSERV;
    wanted.ai_socktype = SOCK_STREAM;
    if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found) != 0) return nullptr;
    return Addresses(found, freeaddrinfo);
}

// A look-up can't be interrupted. When nobody waits for it any more, it ends on a thread of its own.
Addresses lookUp(const std::string& host, int port, const std::atomic<bool>& stop) {
    if (Addresses numeric = lookUp(host, port, AI_NUMERICHOST)) return numeric;
    std::packaged_task<Addresses()> task([=] { return lookUp(host, port, 0); });
    std::future<Addresses> result = task.get_future();
    std::thread(std::move(task)).detach();
    while (result.wait_for(std::chrono::milliseconds(moment)) != std::future_status::ready) {
        if (stop) return nullptr;
    }
    return result.get();
}

bool connected(int socket) {
    int error = 0;
    socklen_t size = sizeof error;
    return getsockopt(socket, SOL_SOCKET, SO_ERROR, &error, &size) == 0 && error == 0;
}

}  // namespace

bool waitForSocket(int socket, short events, int milliseconds, const std::atomic<bool>& stop) {
    pollfd wanted = {socket, events, 0};
    for (int left = milliseconds; left > 0 && !stop; left -= moment) {
        if (poll(&wanted, 1, std::min(left, moment)) > 0) return !stop;
    }
    return false;
}

int connectTcp(const char* host, int port, const std::atomic<bool>& stop) {
    Addresses addresses = lookUp(host, port, stop);
    for (const addrinfo* a = addresses.get(); a && !stop; a = a->ai_next) {
        int socket = ::socket(a->ai_family, a->ai_socktype | SOCK_NONBLOCK | SOCK_CLOEXEC, a->ai_protocol);
        if (socket < 0) continue;
        bool done = connect(socket, a->ai_addr, a->ai_addrlen) == 0;
        if (!done && errno == EINPROGRESS) {
            const int timeout = a->ai_next ? timeoutBeforeNext : connectTimeout;
            done = waitForSocket(socket, POLLOUT, timeout, stop) && connected(socket);
        }
        if (done) return socket;
        close(socket);
    }
    return -1;
}

std::string resolveHost(const char* host, const std::atomic<bool>& stop) {
    Addresses addresses = lookUp(host, 0, stop);
    for (const addrinfo* a = addresses.get(); a; a = a->ai_next) {
        char text[16];
        if (a->ai_family == AF_INET &&
            getnameinfo(a->ai_addr, a->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST) == 0) {
            return text;
        }
    }
    return {};
}

int sendAll(int socket, const void* from, int size, const std::atomic<bool>& stop) {
    auto bytes = static_cast<const char*>(from);
    for (int sent = 0; sent < size;) {
        ssize_t more = -1;
        if (waitForSocket(socket, POLLOUT, sendTimeout, stop)) {
            more = send(socket, bytes + sent, size_t(size - sent), MSG_NOSIGNAL);
        }
        if (more <= 0) return sent | INT_MIN;
        sent += int(more);
    }
    return size;
}

int receiveSome(int socket, void* to, int size, int milliseconds, const std::atomic<bool>& stop) {
    if (!waitForSocket(socket, POLLIN, milliseconds, stop)) return -1;
    return int(recv(socket, to, size_t(size), 0));
}
