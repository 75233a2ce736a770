// The server's end of one connection: whole frames come in, and bytes leave in their order when they are due.
#pragma once

#include <deque>

#include "localserver/session.h"
#include "localserver/sockets.h"

namespace localserver {

class Connection {
public:
    Connection(int socket, Port port, World& world) : session(world, port), socket_(socket) {}

    Session session;
    const Clock::time_point began = Clock::now();

    std::vector<Bytes> receive();
    void queue(const Bytes& bytes, std::chrono::milliseconds delay = {});
    void dropUnsent();
    void sendWhatIsDue();
    void addTo(Waiting& waiting) const;

    void hangUp() { open_ = false; }  // what is queued still leaves
    bool isOpen() const { return open_; }
    bool isOver() const { return !open_ && outgoing_.empty(); }

private:
    struct Block {
        Clock::time_point due;
        Bytes bytes;
        size_t sent = 0;
    };

    void breakOff();

    Descriptor socket_;
    Bytes incoming_;
    std::deque<Block> outgoing_;
    size_t unsent_ = 0;  // bytes
    bool open_ = true;
};

}  // namespace localserver
