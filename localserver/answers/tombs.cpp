// Raiding tombs: each takes a talisman and some patience, and every few bring something better.
#include "Classes/att/activity_attribute.h"
#include "Classes/att/attribute_content.h"
#include "Classes/common/device_clock.h"
#include "localserver/answers.h"
#include "localserver/calendar.h"
#include "localserver/goods.h"

namespace localserver {

namespace {

constexpr uint32_t kActivityId = 13, kDailyTalismans = 30, kMostTalismans = 9999;
constexpr int kRest = 120;

int secondsToRaid(Tombs& tombs) {
    return secondsTo(tombs.nextRaid, kRest);
}

const _GUID& treasureOf(const MoJinAttribute& tomb, int raid) {
    for (const size_t better : {1, 0}) {
        const int every = tomb.timesConditions[better];
        if (every > 0 && raid % every == 0) return tomb.items[better + 1];
    }
    return tomb.items[0];
}

}  // namespace

void Tombs::fields(XmlFields& x) {
    x("Day", day)("Raids", raids)("Next", nextRaid);
}

// Once a day, from the activity's level on.
bool grantTalismans(Hero& hero) {
    const auto* activity = theAtt.table<CounterpartData>().find(kActivityId);
    if (!activity || unsigned(hero.level) < activity->openingLevel || hero.tombs.day == dayNow())
        return false;
    hero.tombs.day = dayNow();
    hero.tombs.nextRaid = 0;
    unsigned& talismans = hero.stored(SingleValue_MoJin);
    talismans = std::min(talismans + kDailyTalismans, kMostTalismans);
    return true;
}

void writeTombs(Hero& hero, XmlFields& x) {
    int wait = secondsToRaid(hero.tombs);
    x("MoJinTimes", hero.tombs.raids)("CD", wait);
}

void answerTombs(Session& session, const NetPacket_Null& request) {
    Hero& hero = session.hero();
    if (grantTalismans(hero)) session.set(SingleValue_MoJin, hero.GetSingleValue(SingleValue_MoJin));
    session.send(NetPacket_Int(request.id, secondsToRaid(hero.tombs)));
}

void answerRaid(Session& session, const NetPacket_Int& request) {
    Hero& hero = session.hero();
    const MoJinAttribute* tomb = theAtt.table<MoJinAttribute>().find(uint32_t(request.value));
    const unsigned talismans = hero.GetSingleValue(SingleValue_MoJin);
    if (!tomb || talismans == 0 || secondsToRaid(hero.tombs) > 0) return;
    const ItemCounts treasure = {{treasureOf(*tomb, hero.tombs.raids + 1), 1}};
    if (!giveGoods(session, treasure, Telling::later)) return;
    session.set(SingleValue_MoJin, talismans - 1);
    ++hero.tombs.raids;
    hero.tombs.nextRaid = secondsFromNow(kRest);
    session.count(Active_Tombs);
    session.send(NetPacket_Int(request.id, kRest));
    tellOfGifts(session, treasure, Telling::chest);
}

}  // namespace localserver
