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
#include <cstdint>
#include <future>
#include <memory>
#include <string>
#include <thread>
#include <utility>
#include <vector>

namespace {

constexpr int moment = 50;  // milliseconds
constexpr int connectTimeout = 15000;
constexpr int headStart = 250;  // before the next address is tried, too
constexpr int sendTimeout = 5000;

using Addresses = std::shared_ptr<addrinfo>;

Addresses lookUp(const std::string& host, int port, int flags) {
    if (port != uint16_t(port)) return nullptr;  // the system would take its lower half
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

// -1 when it fails at once.
int beginToConnect(const addrinfo& to) {
    const int socket = ::socket(to.ai_family, to.ai_socktype | SOCK_NONBLOCK | SOCK_CLOEXEC, to.ai_protocol);
    if (socket < 0 || connect(socket, to.ai_addr, to.ai_addrlen) == 0 || errno == EINPROGRESS) return socket;
    close(socket);
    return -1;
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
    return connectTcp(lookUp(host, port, stop).get(), stop);
}

int connectTcp(const addrinfo* next, const std::atomic<bool>& stop) {
    std::vector<pollfd> asked;
    int answered = -1;
    for (int waited = 0; answered < 0 && !stop && (next || !asked.empty()); waited += moment) {
        if (next && (asked.empty() || waited >= headStart)) {
            const int socket = beginToConnect(*std::exchange(next, next->ai_next));
            if (socket < 0) continue;
            asked.push_back({socket, POLLOUT, 0});
            waited = 0;
        }
        if (waited >= connectTimeout) break;
        poll(asked.data(), asked.size(), moment);
        std::erase_if(asked, [&](const pollfd& one) {
            if (one.revents == 0) return false;
            answered < 0 && connected(one.fd) ? answered = one.fd : close(one.fd);
            return true;
        });
    }
    for (const pollfd& one : asked)
        close(one.fd);
    return answered;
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
