// The friends' homes. Some of their crops grow until midnight; the hero may steal those that are ripe.
#include "Classes/att/home_tables.h"
#include "Classes/common/player_name.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/subject/home/qx_subject_timepool.h"
#include "localserver/answers.h"
#include "localserver/calendar.h"
#include "localserver/people.h"

namespace localserver {

namespace {

constexpr int kRound = 120;  // seconds, of a gathering

int secondsOfRound() {
    return int(secondsUntil(0) % kRound + kRound);
}

}  // namespace

NetPacket_FriendFarmData homeOf(const Hero& hero, const XString& player) {
    constexpr int kFieldsThatGrow = 3, kQualities = 5;
    NetPacket_FriendFarmData home;
    home.owner = player;
    home.petHouse = -1;
    const auto host = findPerson(player, worldsDay(hero));
    const int level = host ? host->level : 0;
    const auto& needs = homeTables().FarmfieldOpen;
    if (needs.empty() || level < needs[0].heroLevel) return home;

    home.petHouse = findByName(hero.home.cleaned, player) ? 1 : 0;
    home.throneLevel = throneLevelAt(level);
    if (isSameName(hero.home.goddess, player)) {
        home.gatherer = hero.name;
        home.gatheringSeconds = hero.timers.secondsLeft(TimePool_OwnGoddess);
    } else if (findTownsman(player) == findTownsman(kTownsmen[1].name)) {
        home.gatherer = nameOf(kTownsmen[2]);
        home.gatheringSeconds = secondsOfRound();
    }
    const Acquaintance* known = findByName(hero.society.acquaintances, player);
    const bool grows = worldsDay(hero) % 2;
    for (int i = 0; i < std::ssize(needs) && needs[size_t(i)].heroLevel <= level; ++i) {
        auto& field = home.farmFields.emplace_back();
        field.plant = i % 3;
        field.quality = (level + i) % kQualities;
        field.state = Home::Field::kRipe;
        if (known && (known->stolenFields >> i & 1)) field.state = Home::Field::kEmpty;
        if (!grows || i % kFieldsThatGrow != kFieldsThatGrow - 1) continue;
        field.state = Home::Field::kGrowing;
        field.secondsToRipe = unsigned(secondsToNextDay());
    }
    return home;
}

void answerFriendHome(Session& session, const NetPacket_String& request) {
    session.send(homeOf(session.hero(), request.text));
}

// A thief gets half of it.
void answerTheft(Session& session, const NetPacket_IntString& request) {
    Hero& hero = session.hero();
    Acquaintance* victim = findByName(hero.society.acquaintances, request.text);
    const auto home = homeOf(hero, request.text);
    const auto* field = rowOrNothing(home.farmFields, request.value);
    if (!victim || !victim->isFriend || !field || field->state != Home::Field::kRipe) return;
    if (hero.home.thefts >= QXHomeSubject::kStealsADay) return;
    ++hero.home.thefts;
    victim->stolenFields |= 1 << request.value;
    grantCrop(session, field->plant, field->quality, 50);
    session.send(
        NetPacket_IntIntString(request.id, int(hero.home.thefts), victim->stolenFields, victim->name));
    session.confirm(Topic::other, "得手了！摘走了一半的收成。");
    tellOfFriend(session, victim->name);
}

}  // namespace localserver
