// The hero's pet house and the thrones. Whoever he helps returns the favour.
#include "Classes/att/home_tables.h"
#include "Classes/common/player_name.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/subject/home/qx_subject_timepool.h"
#include "localserver/answers.h"
#include "localserver/message_ids.h"

namespace localserver {

namespace {

constexpr uint16_t kNewsOfHome = messageId("HomeFuncEvent"), kClean = messageId("FeedChicken"),
                   kFriendPetHouse = messageId("FriendChickenState"), kThrone = messageId("HomeCemeteryStr"),
                   kThroneNumber = messageId("HomeCemeteryInt");
constexpr int kGiftSeconds = 30, kGatheringSeconds = 120;

bool isHeroHimself(Session& session, const XString& name) {
    return isSameName(name, session.hero().name);
}

void setPetHouse(Session& session, int state) {
    session.hero().home.petHouse = state;
    session.send(NetPacket_IntInt(kNewsOfHome, HomeFunc_ChickenState, state));
}

// The second time in a day the pet goes for a gift.
void countCleaning(Session& session, const XString& cleaner) {
    Home& home = session.hero().home;
    home.cleaners.push_back(cleaner);
    session.send(NetPacket_IntString(kClean, int(++home.cleanings), cleaner));
    if (home.cleanings < QXHomeSubject::kCleaningsADay) return;
    session.setTimer(TimePool_PetGift, kGiftSeconds);
    setPetHouse(session, QXHomeSubject::kPreparingGift);
}

void handOverGift(Session& session) {
    Home& home = session.hero().home;
    home.cleanings = 0;
    home.cleaners.clear();
    setPetHouse(session, QXHomeSubject::kHouseOpen);
    const int copper = 10000 + 1000 * session.hero().level;
    session.grant(Money_Copper, copper);
    session.grant(Money_Gold, 5);
    session.confirm(Topic::other,
                    translateFormat("宠物送来了%d铜币和5元宝，谢谢你把家收拾得这么干净！", copper).c_str());
}

void letGuestGo(Session& session, bool drivenOut) {
    session.hero().home.guest.Empty();
    session.setTimer(TimePool_GuestGoddess, 0);
    session.send(NetPacket_IntInt(kThroneNumber, HomeFunc_GuestLeft, drivenOut));
}

// Two a day: with many friends the pet would bring one gift after the other.
void returnFavours(Session& session) {
    Hero& hero = session.hero();
    Home& home = hero.home;
    for (Acquaintance& one : hero.society.acquaintances) {
        if (home.petHouse != QXHomeSubject::kHouseOpen || one.hasCleaned) continue;
        if (home.returned >= QXHomeSubject::kCleaningsADay) break;
        if (!one.isFriend || !findByName(home.cleaned, one.name)) continue;
        one.hasCleaned = true;
        ++home.returned;
        return countCleaning(session, one.name);
    }
    if (home.favourDone || !home.guest.IsEmpty() || home.goddess.IsEmpty()) return;
    if (isHeroHimself(session, home.goddess)) return;
    home.favourDone = true;
    home.guest = home.goddess;
    session.setTimer(TimePool_GuestGoddess, kGatheringSeconds);
    session.send(NetPacket_IntString(kThrone, HomeFunc_GuestArrived, home.guest));
}

bool isThroneFree(Session& session, const XString& host) {
    if (isHeroHimself(session, host)) return session.hero().home.guest.IsEmpty();
    const auto home = homeOf(session.hero(), host);
    return home.throneLevel > 0 && home.gatherer.IsEmpty();
}

void seatGoddess(Session& session, const XString& host) {
    Hero& hero = session.hero();
    Home& home = hero.home;
    if (!home.goddess.IsEmpty()) return session.refuse(Topic::other, "你的女神正在聚灵，请先领取经验");
    if (!isThroneFree(session, host)) return;
    home.goddess = host;
    home.favourDone = isSameName(home.guest, host);  // who is there already doesn't come again
    session.setTimer(TimePool_OwnGoddess, kGatheringSeconds);
    session.send(NetPacket_IntString(kThrone, HomeFunc_LiveInCemetery, host));
    tellOfFriend(session, host);
}

void takeExp(Session& session) {
    Hero& hero = session.hero();
    const int minutes = (kGatheringSeconds - hero.timers.secondsLeft(TimePool_OwnGoddess)) / 60;
    const XString host = std::exchange(hero.home.goddess, {});
    if (host.IsEmpty()) return;
    const int level =
        isHeroHimself(session, host) ? throneLevelAt(hero.level) : homeOf(hero, host).throneLevel;
    const int* rate = rowOrLast(homeTables().PrayExpPerMin, level - 1);
    session.setTimer(TimePool_OwnGoddess, 0);
    tellOfFriend(session, host);  // his throne is free again
    session.send(NetPacket_IntString(kThrone, HomeFunc_EndMyExp));
    session.grantExp(unsigned(rate ? *rate * minutes : 0));
}

}  // namespace

int throneLevelAt(int heroLevel) {
    const auto& needs = homeTables().throneLevels;
    return std::max(int(std::ranges::count_if(needs, [&](auto& row) { return row.heroLevel <= heroLevel; })),
                    1);
}

void tendHome(Session& session) {
    Hero& hero = session.hero();
    if (hero.timers.hasEnded(TimePool_PetGift)) {
        session.setTimer(TimePool_PetGift, 0);
        setPetHouse(session, QXHomeSubject::kGiftReady);
    }
    // She stays until he takes what she has gathered.
    if (hero.timers.hasEnded(TimePool_OwnGoddess)) session.setTimer(TimePool_OwnGoddess, 0);
    if (hero.timers.hasEnded(TimePool_GuestGoddess)) letGuestGo(session, false);
    returnFavours(session);
}

void leaveThroneOf(Session& session, const XString& host) {
    if (isSameName(session.hero().home.goddess, host)) takeExp(session);
}

void answerCleaning(Session& session, const NetPacket_String& request) {
    Hero& hero = session.hero();
    const bool isOwn = isHeroHimself(session, request.text);
    if (isOwn && hero.home.petHouse == QXHomeSubject::kGiftReady) return handOverGift(session);
    if (findByName(hero.home.cleaned, request.text)) return;
    if (isOwn) {
        if (hero.home.petHouse != QXHomeSubject::kHouseOpen) return;
        hero.home.cleaned.push_back(hero.name);
        return countCleaning(session, hero.name);
    }
    if (homeOf(hero, request.text).petHouse < 0) return session.refuse(Topic::other, "对方还没有宠舍");
    hero.home.cleaned.push_back(request.text);
    session.send(NetPacket_IntString(kClean, -1, request.text));
    session.send(NetPacket_IntString(kFriendPetHouse, homeOf(hero, request.text).petHouse, request.text));
    tellOfFriend(session, request.text);
}

// ---- The thrones

void answerFindGoddess(Session& session, const NetPacket_Null&) {
    const XString& host = session.hero().home.goddess;
    session.confirm(Topic::other, translateFormat("女神说，她在%s的家园里过得很好。", host.c_str()));
}

void answerThrone(Session& session, const NetPacket_IntString& request) {
    const int seconds = session.hero().timers.secondsLeft(TimePool_OwnGoddess);
    switch (request.value) {
        case HomeFunc_LiveInCemetery:
            return seatGoddess(session, request.text);
        case HomeFunc_EndMyExp:
            return takeExp(session);
        case HomeFunc_KickGuest:
            if (!session.hero().home.guest.IsEmpty()) letGuestGo(session, true);
            return;
        case HomeFunc_SpeedUp:
            if (seconds > 0 && session.pay(Money_Gold, QXHomeSubject::GoldToFinish(seconds)))
                session.setTimer(TimePool_OwnGoddess, 0);
    }
}

}  // namespace localserver
