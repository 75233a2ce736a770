// The hero's timed states, from items and for the client.
#include "localserver/states.h"

#include "Classes/netpkt/packets_generic.h"
#include "Classes/rules/item_effectors.h"
#include "localserver/calendar.h"
#include "localserver/message_ids.h"
#include "localserver/session.h"
#include "localserver/subjects.h"

namespace localserver {

namespace {

constexpr uint16_t kStateOver = messageId("SynchHeroStateTimeOver");

}  // namespace

bool State::isOver() const {
    return end != 0 && secondsUntil(end) <= 0;
}

void State::fields(XmlFields& x) {
    x("Id", id)("Kind", kind)("Count", count)("End", end)("Amount", amount)("Length", length);
}

bool grantState(Session& session, const Item_AddState_Effector& effect, int times) {
    std::vector<State>& states = session.hero().states;
    NetPacket_AddHeroState message;
    message.stateId = states.empty() ? 1 : states.back().id + 1;
    message.kind = effect.state;
    message.count = effect.count * unsigned(times);
    message.seconds = int32_t(effect.seconds * unsigned(times));
    message.value = effect.value.x;
    message.perMille = effect.value.y;
    const int64_t end = message.seconds != 0 ? secondsFromNow(message.seconds) : 0;
    states.push_back({message.stateId, message.count, message.kind, end, effect.value, message.seconds});
    session.send(message);
    return true;
}

int secondsToNextEnd(std::vector<State>& states) {
    int next = 0;
    for (State& state : states) {
        const int left = state.end != 0 ? secondsTo(state.end, state.length ? state.length : INT32_MAX) : 0;
        if (left > 0 && (next == 0 || left < next)) next = left;
    }
    return next;
}

// The client knows them by their places, which stay the same before one that goes.
void endStates(Session& session) {
    std::vector<State>& states = session.hero().states;
    for (int place = int(states.size()) - 1; place >= 0; --place) {
        if (!states[size_t(place)].isOver()) continue;
        states.erase(states.begin() + place);
        session.send(NetPacket_Int(kStateOver, place));
    }
}

void writeStates(Hero& hero, XmlFields& x) {
    std::erase_if(hero.states, [](const State& state) { return state.isOver(); });
    for (const State& state : hero.states) {
        XString numbers;
        numbers.Format("%d,%d,%u,0,%d,%d,%u;", state.kind, state.end != 0 ? int(secondsUntil(state.end)) : 0,
                       state.count, state.amount.x, state.amount.y, state.id);
        x.node.text += numbers;
    }
}

}  // namespace localserver
