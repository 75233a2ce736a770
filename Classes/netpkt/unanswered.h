// The requests that the server still owes an answer to. It answers in order: a ping goes behind each action,
// and once that is back, all that the action brings has come. A question knows its answer.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "Classes/netpkt/request.h"

namespace Tarnhold {

class UnansweredRequests {
public:
    // An action waits while an equal one is on its way. A question, or what the player says, goes out each
    // time, and again after a reconnect.
    enum class Kind { action, question };

    // False when it neither went out nor will. With the answer to an action comes the call, which a lost line
    // forgets.
    bool send(const NetPacket& request, Kind kind, const std::function<void()>& answered = {});
    bool hasAction() const;
    bool awaits(uint16_t id, unsigned piece = 0) const;  // 0: whichever it is for
    bool mayChange(unsigned things) const;
    bool awaits(const std::function<bool(const Bytes& frame)>& fits) const;
    // The number of the latest one, and whether it or one before it still waits for its answer.
    uint32_t latest() const { return sent_; }
    bool awaitsAnswerTo(uint32_t latest) const;

    // What the game has just done ahead of the answer to its latest action: the call takes it back when the
    // server refuses that action, or when the line is lost first. It ends with the hero.
    void onFailure(const std::function<void()>& undo);
    // A refusal is that of the first action that waits.
    void refused();
    // The server has done what these ask for: no refusal of anything else takes it back.
    void confirm(const std::function<bool(const Bytes& frame)>& fits);

    // The player doesn't want to see any more what the answers bring to the requests from this one on. While
    // such an answer is handled, isUnwanted() is true.
    void takeBack(uint32_t first);
    bool isUnwanted() const { return isUnwanted_; }
    // Whether this answer opens the dialog that he has asked for last. One that he has taken back leaves that
    // to the next.
    bool opens(bool& isDue, uint16_t question) const;

    // ---- What becomes of the connection

    void heard(uint16_t id);  // before the message is handled: that may ask the next question
    void handled() { isUnwanted_ = false; }
    void pingSent();
    void pingAnswered();
    bool awaitsPing() const { return pingsAnswered_ != pingsSent_; }
    void connectionLost();
    void sendLostOnes();
    // A phone asks for no frames between these two, so no answer is heard: that time costs no patience.
    void rest();
    void goOn();
    void forget() { requests_.clear(); }

private:
    struct Request {
        Bytes frame;
        Kind kind;
        Waits waits;
        std::function<void()> answered;
        std::vector<std::function<void()>> undos;
        uint32_t number = 0;
        uint32_t ping = 0;   // the number of the next one behind it
        int64_t sentAt = 0;  // 0: not since the line was lost
        bool isTakenBack = false;

        bool isDue() const;
        bool isWaitingAction() const { return kind == Kind::action && isDue(); }
        bool isGivenUp() const { return sentAt != 0 && !isDue(); }
        bool isAskedQuestion() const { return kind == Kind::question && sentAt != 0; }
    };

    bool transmit(Request& request);

    std::vector<Request> requests_;
    uint32_t sent_ = 0;
    uint32_t pingsSent_ = 0, pingsAnswered_ = 0;  // or given up
    int64_t lastPingAt_ = 0;
    int64_t restsSince_ = 0;
    bool isUnwanted_ = false;
};

UnansweredRequests& unansweredRequests();

// Nothing if the frame is of another kind.
template <class Packet>
std::optional<Packet> readAs(const Request<Packet>& kind, const Bytes& frame) {
    Packet packet;
    NetReadStream stream(frame.data(), unsigned(frame.size()));
    if (Iocp::NetHeader::of(frame.data()).id != kind.id || !packet.ReadStream(stream)) return {};
    return packet;
}

}  // namespace Tarnhold
