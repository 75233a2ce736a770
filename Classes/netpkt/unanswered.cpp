#include "Classes/netpkt/unanswered.h"

#include <algorithm>

#include "Classes/netpkt/packets_connection.h"
#include "Classes/world/game.h"
#include "engine/scheduler.h"

namespace Tarnhold {

UnansweredRequests& unansweredRequests() {
    static UnansweredRequests requests;
    return requests;
}

// After ten seconds nothing will come any more.
bool UnansweredRequests::Request::isDue() const {
    constexpr int64_t kPatience = 10000;
    return sentAt != 0 && engine::clockMilliseconds() - sentAt < kPatience;
}

bool UnansweredRequests::send(const NetPacket& packet, Kind kind, const std::function<void()>& answered) {
    Request request{packet.frame(), kind, answered, sent_ + 1};
    const auto before = std::ranges::find(requests_, request.frame, &Request::frame);
    if (before != requests_.end()) {
        if (before->isDue()) return false;
        requests_.erase(before);
    }
    const bool canWait = kind == Kind::question && !game().gameClient.isConnected();
    if (!transmit(request) && !canWait) return true;
    sent_ = request.number;
    requests_.push_back(std::move(request));
    return true;
}

bool UnansweredRequests::transmit(Request& request) {
    Game& app = game();
    if (!app.gameClient.SendBuffer(request.frame.data(), int(request.frame.size()))) return false;
    app.netSend(NetPacket_Ping());
    request.ping = pingsSent_;
    request.sentAt = engine::clockMilliseconds();
    return true;
}

bool UnansweredRequests::hasAction() const {
    return std::ranges::any_of(requests_,
                               [](const Request& one) { return one.kind == Kind::action && one.isDue(); });
}

bool UnansweredRequests::awaits(uint16_t id) const {
    return awaits([id](const Bytes& frame) { return Iocp::NetHeader::of(frame.data()).id == id; });
}

bool UnansweredRequests::awaits(const std::function<bool(const Bytes&)>& fits) const {
    return std::ranges::any_of(requests_, [&](const Request& one) { return one.isDue() && fits(one.frame); });
}

bool UnansweredRequests::awaitsAnswerTo(uint32_t latest) const {
    return std::ranges::any_of(requests_, [latest](const Request& one) {
        return one.number <= latest && (one.sentAt == 0 || one.isDue());
    });
}

void UnansweredRequests::pingAnswered() {
    if (awaitsPing()) ++pingsAnswered_;
    const auto open = std::ranges::stable_partition(requests_, [this](const Request& one) {
        return one.sentAt != 0 && int32_t(pingsAnswered_ - one.ping) >= 0;
    });
    const std::vector<Request> done(std::make_move_iterator(requests_.begin()),
                                    std::make_move_iterator(open.begin()));
    requests_.erase(requests_.begin(), open.begin());
    for (const Request& one : done)
        if (one.answered) one.answered();
}

// What an action has brought comes with the next login or reconnect.
void UnansweredRequests::connectionLost() {
    std::erase_if(requests_, [](const Request& one) { return one.kind == Kind::action; });
    for (Request& one : requests_)
        one.sentAt = 0;
    pingsSent_ = pingsAnswered_ = 0;
}

void UnansweredRequests::sendLostOnes() {
    for (Request& one : requests_)
        if (one.sentAt == 0) transmit(one);
}

}  // namespace Tarnhold
