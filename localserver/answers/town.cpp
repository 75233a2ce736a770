// The towns: who stands there, what they sell, and the ways from one to the next. The arena's and the guilds'
// best, whom the client asks for on arrival, are nobody.
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/row_lookup.h"
#include "Classes/att/world_attribute.h"
#include "Classes/netpkt/packets_guild.h"
#include "Classes/rules/populace_functions.h"
#include "Classes/subject/contests/qx_subject_world_boss.h"
#include "foundation/path.h"
#include "localserver/answers.h"
#include "localserver/arena.h"
#include "localserver/goods.h"
#include "localserver/stage_battle.h"

namespace localserver {

namespace {

constexpr int kNoMorePages = -1;
constexpr uint32_t kFirstOfCrowd = 1000;
constexpr uint32_t kPlacedByMap = 0x80000000;  // with the ID of the resident's record
constexpr int32_t kAsksServer = 0x20;
constexpr int kWestEnd = 130, kBanditsLevel = 11;

NetPacket_LoadPopulace npcAt(const PopulaceNavigate& place, const PopulaceAttribute& record, uint32_t unit) {
    NetPacket_LoadPopulace npc;
    npc.unit = unit;
    npc.populaceId = record.ID;
    npc.x = place.location.x;
    npc.y = place.location.y;
    npc.scale = 1;
    npc.flags = uint8_t(record.flags);
    return npc;
}

unsigned crowdAround(Session& session) {
    return session.hero().scene == "yunzhou.xml" ? session.world.crowd : 0;
}

// The east of the city's street, where nothing stands in the way.
UnitAtPoint placeInCrowd(unsigned number, unsigned seed) {
    return {kFirstOfCrowd + number, int32_t(1060 + (number * 569 + seed) % 920),
            int32_t(100 + (number * 73 + seed) % 180)};
}

NetPacket_LoadPlayer oneOfTheCrowd(unsigned number, unsigned day) {
    const UnitAtPoint place = placeInCrowd(number, 0);
    const Person person = personAt(placeOfStroller(number), day);
    NetPacket_LoadPlayer player;
    player.unit = place.unit;
    player.x = place.x;
    player.y = place.y;
    player.name = person.name;
    player.profession = person.profession;
    player.fashion = person.fashion;
    player.level = person.level;
    player.vipLevel = person.vipLevel;
    if (number % 7 == 3) player.petId = person.pet;
    player.petStars = 1 + number % 5;
    return player;
}

// The message that loads each unit in the hero's town, but for the residents that its map places.
void visitUnits(Session& session, auto visit) {
    const Hero& hero = session.hero();
    uint32_t unit = kHeroUnit;
    for (const PopulaceAttribute& record : theAtt.table<PopulaceAttribute>()) {
        for (const PopulaceNavigate& place : record.places) {
            if (place.scene == hero.scene && (record.flags & kAsksServer))
                visit(npcAt(place, record, ++unit));
        }
    }

    NetPacket_LoadPlayer passerBy;
    passerBy.unit = ++unit;
    passerBy.name = translate("过路的侠客");
    passerBy.profession = 3;
    passerBy.level = 12;
    passerBy.x = hero.scene == "qingshi.xml" ? 800 : 700;  // he hides nobody there
    passerBy.y = 140;
    visit(passerBy);

    for (unsigned number = 0; number < crowdAround(session); ++number)
        visit(oneOfTheCrowd(number, worldsDay(hero)));
}

// Null for a unit that is no NPC of the hero's town.
const PopulaceAttribute* findNpc(Session& session, int32_t unitId) {
    if (uint32_t(unitId) & kPlacedByMap) {
        const auto* record = theAtt.table<PopulaceAttribute>().find(uint32_t(unitId) & ~kPlacedByMap);
        const bool isHere =
            record && std::ranges::count(record->places, session.hero().scene, &PopulaceNavigate::scene);
        return isHere ? record : nullptr;
    }
    const PopulaceAttribute* found = nullptr;
    visitUnits(session, [&](const auto& unit) {
        if constexpr (requires { unit.populaceId; }) {
            if (unit.unit == uint32_t(unitId))
                found = theAtt.table<PopulaceAttribute>().find(unit.populaceId);
        }
    });
    return found;
}

void ambush(Session& session) {
    const XString& who = session.world.ambush;
    if (who == "bandits") enterStage(session, kBanditsLevel);
    if (who == "rival") answerArenaChallenge(session, NetPacket_Int(0, 1));
    if (who == "duellist") challengeHero(session, translate("过路的侠客"));
    if (who == "boss") answerEnterBoss(session, {});
    if (who == "tower") answerNextFloor(session, {});
    const auto* level = theAtt.table<BattleStageDLevelAttribute>().find(uint32_t(atoi(who)));
    if (level) session.world.battle = StageBattle::enter(session, *level);
}

}  // namespace

// Each kind of fight in turn, and each level of the story, wherever he is. No limit of the day holds.
void ambushByAnybody(Session& session) {
    World& world = session.world;
    constexpr auto kPeace = std::chrono::seconds(15);
    const auto now = Clock::now();
    if (world.ambush != "anybody" || now < world.nextAmbush) return;
    if (std::exchange(world.nextAmbush, now + kPeace) == Clock::time_point()) return;
    const unsigned turn = world.ambushes++, kind = turn % 6;
    world.battle = world.bossBattle = nullptr;
    world.bossStatus = QXGlobalBossSubject::Fighting;
    if (kind == 0) return answerNextFloor(session, {});
    if (kind == 1) return enterDuel(session, translate("过路的侠客"));
    if (kind == 2) return answerEnterBoss(session, {});
    const auto& levels = theAtt.table<BattleStageDLevelAttribute>();
    world.battle = kind == 3 ? enterArena(session, 1 + turn % kLastRank)
                             : StageBattle::enter(session, *levels.at(turn / 3 % levels.size()));
}

void travel(Session& session, const XString& path, int x, int y, const XString& command) {
    Hero& hero = session.hero();
    hero.scene = _tovicFileGetRelativePathA("scene/", path);
    hero.x = x;
    hero.y = y;
    sendIntoTown(session, command);
}

XString nameOfStroller(unsigned number, bool inChinese) {
    constexpr const char* kFamilies[] = {"沈", "叶", "顾", "苏", "楚", "裴", "萧"};
    constexpr const char* kNames[2][5] = {{"听澜", "无咎", "青崖", "小楼", "长风"},
                                          {"望舒", "不归", "问天", "临渊", "远山"}};
    const char *family = kFamilies[number % 7], *given = kNames[number / 35 % 2][number % 5];
    return inChinese ? XString(family) + given : XString(translate(family)) + translate(given);
}

void sendIntoTown(Session& session, const XString& command) {
    const Hero& hero = session.hero();
    NetPacket_EnterScene message;
    message.scene = hero.scene;
    message.pack = session.world.townPack;
    message.command = command;
    message.x = hero.x;
    message.y = hero.y;
    message.heroUnit = kHeroUnit;
    session.send(message);
}

void answerUnits(Session& session, const NetPacket_Int& request) {
    visitUnits(session, [&](const auto& unit) { session.send(unit); });
    session.send(NetPacket_Int(request.id, kNoMorePages));
    session.hasArrived = true;
    passMidnight(session);  // which may have come on his way
    if (session.world.chatter) sendChatter(session);
    if (std::exchange(session.world.lostProgress, false))
        session.refuse(Topic::other, "存档已损坏，只好从上一次开始游戏时的进度继续。");
    askToSignIn(session);
    tellOfTea(session);
    tellOfThief(session);
    tellOfWar(session);
}

void answerUnit(Session& session, const NetPacket_Int& request) {
    visitUnits(session, [&](const auto& unit) {
        if (unit.unit == uint32_t(request.value)) session.send(unit);
    });
}

// The server knows no maps: the hero is where he says that he is going. Some of the crowd set out too.
void answerMove(Session& session, const NetPacket_IntInt& request) {
    session.hero().x = request.value;
    session.hero().y = request.value2;
    for (unsigned number = 2; number < crowdAround(session); number += 3) {
        NetPacket_Server_MoveTo walk;
        static_cast<UnitAtPoint&>(walk) = placeInCrowd(number, unsigned(request.value));
        session.send(walk);
    }
    if (session.hero().scene == "qingshi.xml" && request.value < kWestEnd) ambush(session);
}

void answerTalk(Session& session, const NetPacket_IntInt& request) {
    const PopulaceAttribute* npc = findNpc(session, request.value);
    if (!npc) return;
    session.confirm(Topic::other, npc->talk);
    countTalk(session, npc->Guid);
}

// The second number holds the row of the shop's list above the NPC's function.
void answerBuy(Session& session, const NetPacket_IntInt& request) {
    const PopulaceAttribute* npc = findNpc(session, request.value);
    const auto* function = npc ? rowOrNothing(npc->functions, request.value2 & 0xFFFF) : nullptr;
    const auto* shop =
        function ? dynamic_cast<const PopulaceFunction_Shop_Effector*>(function->get()) : nullptr;
    const ItemSaleAttribute* sale = shop ? rowOrNothing(shop->goods, request.value2 >> 16) : nullptr;
    if (sale) sellGoods(session, *sale);
}

// The hero goes where that NPC's first gate leads.
void answerGate(Session& session, const NetPacket_IntString& request) {
    const PopulaceAttribute* npc = findNpc(session, request.value);
    if (!npc) return;
    for (const auto& function : npc->functions) {
        const auto* gate = dynamic_cast<const PopulaceFunction_SwitchScene_Effector*>(function.get());
        if (gate) return travel(session, gate->scene, gate->location.x, gate->location.y, request.text);
    }
}

void answerWorldMap(Session& session, const NetPacket_IntString& request) {
    const Hero& hero = session.hero();
    const auto* place = theAtt.table<GlobalMapAttribute>().find(uint32_t(request.value));
    if (!place || hero.level < place->minLevel ||
        (place->mission && !std::ranges::count(hero.progress.completed, place->mission)))
        return session.confirm(Topic::other, "此地尚未开放");
    travel(session, place->scene, int(place->bornLocation.x), int(place->bornLocation.y), request.text);
}

void answerArenaTopThree(Session& session, const NetPacket_3String& request) {
    session.send(NetPacket_3String(request.id));
}

void answerFirstGuild(Session& session, const NetPacket_Null&) {
    session.send(NetPacket_FirstGuildList());
}

void answerRobSoulState(Session& session, const NetPacket_Null& request) {
    session.send(NetPacket_Int(request.id, 0));
}

}  // namespace localserver
