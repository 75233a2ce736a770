#include "Classes/netpkt/unanswered.h"

#include <algorithm>
#include <iterator>
#include <ranges>
#include <utility>

#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/requests/goods.h"
#include "Classes/world/game.h"
#include "engine/scheduler.h"

namespace Tarnhold {

namespace {

constexpr int64_t kPatience = 10000;  // milliseconds, after which nothing will come any more

// A frame that was written before.
struct WrittenPacket final : NetPacket {
    explicit WrittenPacket(const Bytes& frame)
        : NetPacket(Iocp::NetHeader::of(frame.data()).id), frame_(frame) {}

    void OnRead(NetReadStream&) override {}
    void OnWrite(NetWriteStream& stream) const override {
        constexpr size_t kHeader = sizeof(Iocp::NetHeader);
        stream.Write(frame_.data() + kHeader, unsigned(frame_.size() - kHeader));
    }

private:
    const Bytes& frame_;
};

uint16_t idOf(const Bytes& frame) {
    return Iocp::NetHeader::of(frame.data()).id;
}

bool isSaid(const Bytes& frame) {
    return idOf(frame) == kSay.id;
}

// Most answers have the id of their question.
uint16_t answerTo(const Bytes& question) {
    constexpr uint16_t kSubject = 42, kNotice = 135;
    const uint16_t id = idOf(question);
    return id == kViewSubject.id ? kSubject : id == kAskForMail.id ? kNotice : id;
}

}  // namespace

UnansweredRequests& unansweredRequests() {
    static UnansweredRequests requests;
    return requests;
}

bool UnansweredRequests::Request::isDue() const {
    return sentAt != 0 && engine::clockMilliseconds() - sentAt < kPatience;
}

bool UnansweredRequests::send(const NetPacket& packet, Kind kind, const std::function<void()>& answered) {
    // A late answer may still be waited for, or unwanted.
    std::erase_if(requests_,
                  [](const Request& one) { return one.isGivenUp() && !one.answered && !one.isTakenBack; });
    Request request{packet.frame(), kind, packet.waits, answered, {}, sent_ + 1};
    if (request.frame.size() > UINT16_MAX) return false;
    if (kind == Kind::action) {
        if (awaits([&](const Bytes& earlier) { return earlier == request.frame; })) return false;
        std::erase_if(requests_, [&](const Request& one) { return one.frame == request.frame; });
    }
    const bool canWait = kind == Kind::question && !game().gameClient.isConnected();
    if (!transmit(request) && !canWait) return false;
    sent_ = request.number;
    requests_.push_back(std::move(request));
    return true;
}

bool UnansweredRequests::transmit(Request& request) {
    Game& app = game();
    if (!app.gameClient.isConnected()) return false;
    app.netSend(WrittenPacket(request.frame));
    request.ping = pingsSent_ + 1;
    // Nor may a wallet that is sorted already be worth an answer, or a player who is away.
    const uint16_t id = idOf(request.frame);
    const bool mayHaveNone = request.kind == Kind::action || id == kSortWallet.id || id == kViewPlayer.id;
    if (mayHaveNone) app.netSend(NetPacket_Ping());
    request.sentAt = engine::clockMilliseconds();
    return true;
}

bool UnansweredRequests::hasAction() const {
    return std::ranges::any_of(requests_, &Request::isWaitingAction);
}

bool UnansweredRequests::awaits(uint16_t id, unsigned piece) const {
    return std::ranges::any_of(requests_, [=](const Request& one) {
        return one.isDue() && idOf(one.frame) == id && (!piece || one.waits.piece == piece);
    });
}

bool UnansweredRequests::mayChange(unsigned things) const {
    return std::ranges::any_of(
        requests_, [things](const Request& one) { return one.isDue() && (one.waits.changes & things); });
}

bool UnansweredRequests::awaits(const std::function<bool(const Bytes&)>& fits) const {
    return std::ranges::any_of(requests_, [&](const Request& one) { return one.isDue() && fits(one.frame); });
}

bool UnansweredRequests::awaitsAnswerTo(uint32_t latest) const {
    return std::ranges::any_of(requests_, [latest](const Request& one) {
        return one.number <= latest && (one.sentAt == 0 || one.isDue());
    });
}

void UnansweredRequests::onFailure(const std::function<void()>& undo) {
    const auto latest = std::ranges::find_if(requests_ | std::views::reverse, &Request::isWaitingAction);
    if (latest != requests_.rend()) latest->undos.push_back(undo);
}

void UnansweredRequests::refused() {
    const auto first = std::ranges::find_if(requests_, &Request::isWaitingAction);
    if (first == requests_.end()) return;
    for (const auto& undo : std::exchange(first->undos, {}))
        undo();
}

void UnansweredRequests::confirm(const std::function<bool(const Bytes&)>& fits) {
    for (Request& one : requests_)
        if (fits(one.frame)) one.undos.clear();
}

void UnansweredRequests::takeBack(uint32_t first) {
    for (Request& one : requests_)
        one.isTakenBack |= one.number >= first;
}

bool UnansweredRequests::opens(bool& isDue, uint16_t question) const {
    if (isUnwanted_ && awaits(question)) return false;
    return std::exchange(isDue, false) && !isUnwanted_;
}

// What was asked before has been answered, too, if it has an answer. A refusal is that of an action, or of
// the latest question. What is said has none, but the line has held.
void UnansweredRequests::heard(uint16_t id) {
    constexpr uint16_t kRefusal = 9;
    const auto asked = std::ranges::find_if(
        requests_, [id](const Request& one) { return one.sentAt != 0 && answerTo(one.frame) == id; });
    isUnwanted_ = asked != requests_.end() && asked->isTakenBack;
    uint32_t answered = id == kRefusal && !hasAction() ? sent_ : 0;
    const auto question = std::ranges::find_if(requests_, [id](const Request& one) {
        return one.isAskedQuestion() && !isSaid(one.frame) && answerTo(one.frame) == id;
    });
    if (question != requests_.end()) answered = question->number;
    std::erase_if(requests_, [answered](const Request& one) {
        return one.isAskedQuestion() && (one.number <= answered || isSaid(one.frame));
    });
}

// A server may let a ping pass. The answer to the next one must not be taken for the missing one.
void UnansweredRequests::pingSent() {
    const int64_t now = engine::clockMilliseconds();
    if (now - std::exchange(lastPingAt_, now) >= kPatience) pingsAnswered_ = pingsSent_;
    ++pingsSent_;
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
    std::vector<std::function<void()>> undos;
    for (Request& one : requests_)
        if (one.isDue()) std::ranges::move(one.undos, std::back_inserter(undos));
    std::erase_if(requests_, [](const Request& one) { return one.kind == Kind::action || one.isGivenUp(); });
    for (Request& one : requests_)
        one.sentAt = 0;
    pingsSent_ = pingsAnswered_ = 0;
    for (const auto& undo : undos | std::views::reverse)
        undo();
}

void UnansweredRequests::sendLostOnes() {
    for (Request& one : requests_)
        if (one.sentAt == 0) transmit(one);
}

void UnansweredRequests::rest() {
    restsSince_ = engine::clockMilliseconds();
}

// A desktop's game goes on meanwhile, and may have asked for something just now.
void UnansweredRequests::goOn() {
    const int64_t now = engine::clockMilliseconds(), rested = now - std::exchange(restsSince_, now);
    lastPingAt_ = std::min(lastPingAt_ + rested, now);
    for (Request& one : requests_)
        if (one.sentAt != 0) one.sentAt = std::min(one.sentAt + rested, now);
}

}  // namespace Tarnhold
