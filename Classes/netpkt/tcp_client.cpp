// A thread connects and sends; the owner's thread receives, cuts frames and calls the delegates.
#include "Classes/netpkt/tcp_client.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <condition_variable>
#include <mutex>

#include "Classes/common/thread.h"
#include "Classes/netpkt/packet.h"
#include "foundation/socket.h"

namespace Iocp::Android {

using Tarnhold::Bytes;

namespace {

bool onlyBusy() {
    return errno == EAGAIN || errno == EINTR;
}

}  // namespace

// One attempt to connect, and the connection that comes of it. It ends within a moment, whatever its thread
// is waiting for.
class TcpClient::Link {
public:
    static constexpr int kFailed = -1, kPending = -2;

    ~Link() {
        {
            std::lock_guard lock(mutex_);
            stop_ = true;
        }
        wake_.notify_one();
        if (socket_ >= 0) shutdown(socket_, SHUT_RDWR);
        thread_.Join();
        if (socket_ >= 0) close(socket_);
    }

    bool start(const std::string& host, uint16_t port) {
        return thread_.Start([this, host, port] {
            socket_ = connectTcp(host.c_str(), port, stop_);
            if (socket_ >= 0) sendUntilStopped();
        });
    }

    int socket() const { return socket_; }

    void queue(const uint8_t* bytes, size_t length) {
        {
            std::lock_guard lock(mutex_);
            queued_.insert(queued_.end(), bytes, bytes + length);
        }
        wake_.notify_one();
    }

private:
    // The two buffers change places, so steady sending allocates nothing.
    void sendUntilStopped() {
        int on = 1;  // a request doesn't wait until the one before it is acknowledged
        setsockopt(socket_, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
        unsigned patience = 30000;  // milliseconds; before the town only this finds a line that died silently
        setsockopt(socket_, IPPROTO_TCP, TCP_USER_TIMEOUT, &patience, sizeof patience);
        for (Bytes taken; takeQueued(taken); taken.clear()) {
            sendBlock(taken);
        }
    }

    bool takeQueued(Bytes& taken) {
        std::unique_lock lock(mutex_);
        wake_.wait(lock, [this] { return stop_ || !queued_.empty(); });
        taken.swap(queued_);
        return !stop_;
    }

    // Waits for a slow peer. That a connection is dead shows on the receiving side.
    void sendBlock(std::span<const uint8_t> bytes) {
        while (!bytes.empty() && !stop_) {
            ssize_t sent = send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
            if (sent >= 0) {
                bytes = bytes.subspan(size_t(sent));
            } else if (onlyBusy()) {
                waitForSocket(socket_, POLLOUT, 1000, stop_);
            } else {
                return;
            }
        }
    }

    std::atomic<int> socket_ = kPending;
    std::atomic<bool> stop_ = false;
    std::mutex mutex_;
    std::condition_variable wake_;
    Bytes queued_;
    Tarnhold::Thread thread_;
};

TcpClient::TcpClient() : received_(2 * UINT16_MAX) {}
TcpClient::~TcpClient() = default;

bool TcpClient::Connect(const char* host, uint16_t port) {
    host_ = host;
    port_ = port;
    return Reconnect();
}

bool TcpClient::Reconnect() {
    Close();
    state_ = State::connecting;
    link_ = std::make_unique<Link>();
    return link_->start(host_, port_);
}

void TcpClient::Close() {
    link_.reset();
    sendCounter = 0;
    held_ = 0;
    bool wasConnected = std::exchange(wasConnected_, false);
    bool wasOpen = std::exchange(state_, State::closed) != State::closed;
    if (wasOpen && closeDelegate) closeDelegate(this, nullptr, wasConnected);
}

bool TcpClient::SendBuffer(const void* bytes, int length) {
    if (!isConnected() || unsigned(length) > UINT16_MAX) return false;
    link_->queue(static_cast<const uint8_t*>(bytes), size_t(length));
    return true;
}

bool TcpClient::Update() {
    if (inUpdate_ || state_ == State::closed) return false;
    if (state_ == State::closing) {
        Close();
        return true;
    }
    inUpdate_ = true;
    if (state_ == State::connecting) takeConnectResult();
    if (state_ == State::connected) receive();
    deliverFrames();
    inUpdate_ = false;
    return true;
}

void TcpClient::takeConnectResult() {
    int socket = link_->socket();
    if (socket == Link::kPending) return;
    wasConnected_ = socket != Link::kFailed;
    state_ = wasConnected_ ? State::connected : State::closing;
    if (connectDelegate) connectDelegate(this, nullptr, wasConnected_);
}

void TcpClient::receive() {
    ssize_t count = recv(link_->socket(), received_.data() + held_, received_.size() - held_, MSG_DONTWAIT);
    if (count > 0) {
        held_ += size_t(count);
    } else if (count == 0 ? endsWithPeer : !onlyBusy()) {
        state_ = State::closing;
    }
}

// A delegate that closes the client, or opens it again, leaves nothing held.
void TcpClient::deliverFrames() {
    size_t done = 0;
    while (done + sizeof(NetHeader) <= held_) {
        size_t length = NetHeader::of(&received_[done]).length;
        if (length < sizeof(NetHeader)) held_ = 0;  // nobody knows where the next frame begins
        if (done + std::max(length, sizeof(NetHeader)) > held_) break;
        if (receiveDelegate) receiveDelegate(this, &received_[done], int(length));
        done += length;
    }
    held_ -= std::min(done, held_);
    if (done) memmove(received_.data(), received_.data() + done, held_);
}

}  // namespace Iocp::Android
