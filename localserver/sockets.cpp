// No descriptor reaches a program that the server starts.
#include "localserver/sockets.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstring>

#include "foundation/log.h"

namespace localserver {

Descriptor::~Descriptor() {
    if (descriptor_ >= 0) close(descriptor_);
}

Listener::Listener(uint16_t port)
    : Descriptor(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)) {
    int on = 1;
    setsockopt(descriptor(), SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    setsockopt(descriptor(), IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);  // its connections inherit it

    sockaddr_in place = {};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    place.sin_port = htons(port);
    auto* address = reinterpret_cast<sockaddr*>(&place);
    socklen_t size = sizeof place;
    if (bind(descriptor(), address, size) || listen(descriptor(), SOMAXCONN) ||
        getsockname(descriptor(), address, &size)) {
        logLine("local server: can't listen on port %d: %s", port, strerror(errno));
        return;
    }
    port_ = ntohs(place.sin_port);
}

int Listener::accept() const {
    return accept4(descriptor(), nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
}

Bell::Bell() : Descriptor(eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC)) {}

void Bell::ring() {
    eventfd_write(descriptor(), 1);
}

void Bell::hush() {
    eventfd_t rings;
    eventfd_read(descriptor(), &rings);
}

void Waiting::wait() {
    auto left = std::chrono::ceil<std::chrono::milliseconds>(until_ - Clock::now());
    poll(wanted_.data(), wanted_.size(), std::max(0, int(left.count())));
}

}  // namespace localserver
