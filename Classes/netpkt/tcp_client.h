// A connection that carries frames. Whoever calls Update() hears of everything, on his own thread.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "foundation/delegate.h"

namespace Iocp::Android {

class TcpClient {
public:
    enum class State { closed, connecting, connected, closing };
    using Event = Tovic::Delegate<void(TcpClient*, void*, int)>;

    TcpClient();
    ~TcpClient();  // tells nobody

    Event connectDelegate;  // (client, null, 1 when it is up or 0)
    Event closeDelegate;    // (client, null, whether it had been up)
    Event receiveDelegate;  // (client, frame, its length)

    // Whether the connection ends when the peer closes its side.
    bool endsWithPeer = true;
    uint8_t sendCounter = 0;  // the owner's; 0 after every close

    bool Connect(const char* host, uint16_t port);
    bool Reconnect();
    void Close();
    // False, and nothing is queued, without a connection or for more than 65535 bytes.
    bool SendBuffer(const void* bytes, int length);
    // Never waits. False when closed, and inside of one of its own delegates.
    bool Update();

    State state() const { return state_; }
    bool isConnected() const { return state_ == State::connected; }

private:
    class Link;

    void takeConnectResult();
    void receive();
    void deliverFrames();

    State state_ = State::closed;
    bool wasConnected_ = false;
    bool inUpdate_ = false;
    std::string host_;
    uint16_t port_ = 0;
    std::unique_ptr<Link> link_;

    // Twice the largest frame, so that one always fits behind what is left of another.
    std::vector<uint8_t> received_;
    size_t held_ = 0;
};

}  // namespace Iocp::Android

namespace Tarnhold {
using Iocp::Android::TcpClient;
}
