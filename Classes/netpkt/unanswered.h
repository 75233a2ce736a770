// The requests that the server still owes an answer to. It answers in order, so behind each of them goes a
// ping: once that is back, all that the request brings has come.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "Classes/netpkt/wire.h"

namespace Tarnhold {

struct NetPacket;

class UnansweredRequests {
public:
    enum class Kind { action, question };  // a question goes out again after a reconnect

    // False when the same one still waits for its answer. With that comes the call, which a lost line
    // forgets.
    bool send(const NetPacket& request, Kind kind, const std::function<void()>& answered = {});
    bool hasAction() const;
    bool awaits(uint16_t id) const;
    bool awaits(const std::function<bool(const Bytes& frame)>& fits) const;
    // The number of the latest one, and whether it or one before it still waits for its answer.
    uint32_t latest() const { return sent_; }
    bool awaitsAnswerTo(uint32_t latest) const;

    // ---- What becomes of the connection

    void pingSent() { ++pingsSent_; }
    void pingAnswered();
    bool awaitsPing() const { return pingsAnswered_ != pingsSent_; }
    void connectionLost();
    void sendLostOnes();
    void forget() { requests_.clear(); }

private:
    struct Request {
        Bytes frame;
        Kind kind;
        std::function<void()> answered;
        uint32_t number = 0;
        uint32_t ping = 0;  // the number of the one behind it
        int64_t sentAt = 0;

        bool isDue() const;
    };

    bool transmit(Request& request);

    std::vector<Request> requests_;
    uint32_t sent_ = 0;
    uint32_t pingsSent_ = 0, pingsAnswered_ = 0;
};

UnansweredRequests& unansweredRequests();

}  // namespace Tarnhold
