// Nothing here waits: a client that reads slowly holds up nobody else.
#include "localserver/connection.h"

#include <sys/socket.h>

#include <span>

#include "Classes/netpkt/messages.h"

namespace localserver {

using Iocp::NetHeader;

std::vector<Bytes> Connection::receive() {
    uint8_t bytes[UINT16_MAX];
    ssize_t count = recv(socket_.descriptor(), bytes, sizeof bytes, 0);
    if (count == 0 || (count < 0 && errno != EAGAIN)) breakOff();
    if (count <= 0 || !open_) return {};
    incoming_.insert(incoming_.end(), bytes, bytes + count);

    std::vector<Bytes> frames;
    std::span rest(incoming_);
    while (rest.size() >= sizeof(NetHeader)) {
        const auto [id, length] = NetHeader::of(rest.data());
        // A web page can send anything, but only behind words that no message begins with.
        if (length < sizeof(NetHeader) || id > Tarnhold::kLastMessageId) breakOff();
        if (!open_ || length > rest.size()) break;
        frames.emplace_back(rest.data(), rest.data() + length);
        rest = rest.subspan(length);
    }
    incoming_.erase(incoming_.begin(), incoming_.end() - std::ssize(rest));
    return frames;
}

void Connection::queue(const Bytes& bytes, std::chrono::milliseconds delay) {
    constexpr size_t kMostUnsent = 16 << 20;  // for who asks on and on, and never reads
    outgoing_.push_back({Clock::now() + delay, bytes});
    unsent_ += bytes.size();
    if (unsent_ > kMostUnsent) breakOff();
}

void Connection::dropUnsent() {
    std::erase_if(outgoing_, [this](const Block& block) {
        if (block.sent == 0) unsent_ -= block.bytes.size();
        return block.sent == 0;
    });
}

void Connection::sendWhatIsDue() {
    while (!outgoing_.empty() && outgoing_.front().due <= Clock::now()) {
        auto& [due, bytes, sent] = outgoing_.front();
        ssize_t count = send(socket_.descriptor(), bytes.data() + sent, bytes.size() - sent, MSG_NOSIGNAL);
        if (count < 0) return errno == EAGAIN ? void() : breakOff();
        sent += size_t(count);
        if (sent < bytes.size()) continue;
        unsent_ -= bytes.size();
        outgoing_.pop_front();
    }
}

void Connection::addTo(Waiting& waiting) const {
    bool due = !outgoing_.empty() && outgoing_.front().due <= Clock::now();
    waiting.add(socket_.descriptor(), due ? POLLIN | POLLOUT : POLLIN);
    if (!due && !outgoing_.empty()) waiting.add(outgoing_.front().due);
}

void Connection::breakOff() {
    open_ = false;
    outgoing_.clear();
    unsent_ = 0;
}

}  // namespace localserver
