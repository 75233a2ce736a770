// The messages that begin and end battles, and of what happens in them. Units are named by the battle id that
// the server gives them; `instance` is its number of the battle itself.
#pragma once

#include <map>

#include "Classes/netpkt/packets_common.h"
#include "Classes/netpkt/request.h"

namespace Tarnhold {

// A monster that appears.
struct MonsterFlash {
    uint32_t unit = 0;
    uint32_t npcId = 0;  // of a BattleNpcAttribute
    int32_t x = 0, y = 0;

    void fields(auto& w) { w.uvar(unit).uvar(npcId).uvar(x).uvar(y); }
};

// A stage of the story begins.
struct NetPacket_EnterBattleScene : Packet<NetPacket_EnterBattleScene, 260> {
    uint32_t heroUnit = 0;
    uint32_t instance = 0;
    uint32_t difficultyId = 0;  // of a BattleStageDLevelAttribute
    uint32_t sceneId = 0;       // of a BattleSceneAttribute
    uint8_t newbie = 0;         // the tutorial
    std::vector<MonsterFlash> monsters;

    void fields(auto& w) {
        w.uvar(heroUnit).uvar(instance).uvar(difficultyId).uvar(sceneId).u8(newbie);
        w.list(Count::uvar, monsters);
    }
};

// The stage goes on in its next scene.
struct NetPacket_EnterNextBattleScene : Packet<NetPacket_EnterNextBattleScene, 261> {
    uint32_t sceneId = 0;
    std::array<uint32_t, 2> unused{};
    std::vector<MonsterFlash> monsters;

    void fields(auto& w) { w.uvar(sceneId).array(unused).list(Count::uvar, monsters); }
};

// The battle is over, the hero returns to the town.
struct NetPacket_LeaveBattleScene : Packet<NetPacket_LeaveBattleScene, 262> {
    int32_t x = 0, y = 0;
    uint32_t showResult = 0;
    uint32_t result = 0;  // any but 0 and 10 is shown as a lost battle

    void fields(auto& w) { w.i32(x).i32(y).uvar(showResult).uvar(result); }
};

// The hero joins the fight against the world boss.
struct NetPacket_EnterWroldBoss : Packet<NetPacket_EnterWroldBoss, 263> {
    uint32_t heroUnit = 0;
    uint32_t instance = 0;
    uint32_t unused = 0;
    uint32_t sceneId = 0;
    uint32_t bossNpcId = 0;
    int32_t bossX = 0, bossY = 0;

    void fields(auto& w) {
        w.uvar(heroUnit).uvar(instance).uvar(unused).uvar(sceneId).uvar(bossNpcId).uvar(bossX).uvar(bossY);
    }
};

// An arena fight against an NPC begins.
struct NetPacket_EnterJJC_NpcRival : Packet<NetPacket_EnterJJC_NpcRival, 264> {
    uint32_t heroUnit = 0;
    uint32_t instance = 0;
    uint32_t sceneId = 0;
    uint32_t rivalNpcId = 0;

    void fields(auto& w) { w.uvar(heroUnit).uvar(instance).uvar(sceneId).uvar(rivalNpcId); }
};

// An arena fight against another player's hero begins.
struct NetPacket_EnterJJC_HeroRival : Packet<NetPacket_EnterJJC_HeroRival, 265> {
    uint32_t heroUnit = 0;
    uint32_t instance = 0;
    uint32_t sceneId = 0;
    XString rivalName;
    uint32_t rivalProfession = 0, rivalFashion = 0;
    BattleData rivalStats;
    std::vector<uint32_t> rivalSkills;  // in threes: key slot, skill, attached skill

    void fields(auto& w) {
        w.uvar(heroUnit).uvar(instance).uvar(sceneId);
        w.text(rivalName).uvar(rivalProfession).uvar(rivalFashion);
        wireStats(w, rivalStats);
        w.list(Count::uvar, rivalSkills);
    }
};

// A duel with another player begins.
struct NetPacket_EnterPK_HeroRival : Packet<NetPacket_EnterPK_HeroRival, 266> {
    uint32_t heroUnit = 0;
    int32_t heroX = 0, heroY = 0;
    uint32_t heroSeed = 0;
    uint32_t instance = 0;
    uint32_t sceneId = 0;
    XString rivalName;
    uint32_t rivalUnit = 0;
    int32_t rivalX = 0, rivalY = 0;
    uint32_t rivalProfession = 0, rivalFashion = 0;
    uint32_t rivalSeed = 0;
    uint32_t rivalLife = 0;
    BattleData rivalStats;
    std::vector<uint32_t> rivalSkills;  // in threes: key slot, skill, attached skill

    void fields(auto& w) {
        w.uvar(heroUnit).svar(heroX).svar(heroY).uvar(heroSeed).uvar(instance).uvar(sceneId);
        w.text(rivalName).uvar(rivalUnit).svar(rivalX).svar(rivalY);
        w.uvar(rivalProfession).uvar(rivalFashion).uvar(rivalSeed).uvar(rivalLife);
        wireStats(w, rivalStats);
        w.list(Count::uvar, rivalSkills);
    }
};

// A floor of the time prison begins.
struct NetPacket_EnterTimePrision : Packet<NetPacket_EnterTimePrision, 267> {
    uint32_t heroUnit = 0;
    uint32_t instance = 0;
    uint32_t sceneId = 0;  // of a TimePrisionSceneAttribute
    uint32_t floor = 0;
    std::vector<MonsterFlash> monsters;
    std::array<uint32_t, 3> unused{};

    void fields(auto& w) {
        w.uvar(heroUnit).uvar(instance).uvar(sceneId).uvar(floor).list(Count::uvar, monsters).array(unused);
    }
};

// The next wave of monsters.
struct NetPacket_FlashMonster : Packet<NetPacket_FlashMonster, 293> {
    std::vector<MonsterFlash> monsters;

    void fields(auto& w) { w.list(Count::uvar, monsters); }
};

// Another player fights in the same battle.
struct NetPacket_LoadBattlePlayer : Packet<NetPacket_LoadBattlePlayer, 51> {
    enum Flag : int32_t { hasShells = 1, dead = 2 };

    uint32_t unit = 0;
    int32_t x = 0, y = 0;
    XString name, showName;
    uint8_t profession = 0;
    uint32_t fashion = 0;
    int32_t flags = 0;
    std::array<uint32_t, 5> skills{};

    void fields(auto& w) {
        w.uvar(unit).svar(x).svar(y).text(name).text(showName);
        w.u8(profession).uvar(fashion).svar(flags).array(skills);
    }
};

// A unit that this client plays begins a skill.
struct NetPacket_CastSkill : Packet<NetPacket_CastSkill, 272> {
    uint32_t skillId = 0;
    uint32_t instance = 0;
    uint32_t unit = 0;
    TPoint<int32_t> cell;  // of the map, on which it stands
    std::array<uint32_t, 2> unused{};
    uint32_t castTime = 0;  // ms
    bool faceLeft = false;

    void fields(auto& w) {
        w.uvar(skillId).uvar(instance).uvar(unit).uvar(cell.x).uvar(cell.y).array(unused);
        w.uvar(castTime).svar(faceLeft);
    }
};
inline constexpr Request<NetPacket_CastSkill> kCastSkill;

// The server lets a unit cast a skill.
struct NetPacket_CastSkill_S2C : Packet<NetPacket_CastSkill_S2C, 273> {
    uint32_t skillId = 0;
    uint32_t instance = 0;
    uint32_t unit = 0;

    void fields(auto& w) { w.uvar(skillId).uvar(instance).uvar(unit); }
};

// Another player casts a skill.
struct NetPacket_CastSkill_Player : Packet<NetPacket_CastSkill_Player, 274> {
    uint32_t skillId = 0;
    uint32_t unit = 0;
    int32_t x = 0, y = 0;
    int32_t facing = 0;  // 1: to the left
    uint32_t seed = 0;   // so that the cast turns out the same for everybody

    void fields(auto& w) { w.uvar(skillId).uvar(unit).svar(x).svar(y).svar(facing).uvar(seed); }
};

// What a blow of a unit that this client plays has hit. Cells are those of the map.
struct NetPacket_SkillAttack : Packet<NetPacket_SkillAttack, 276> {
    static constexpr size_t kMostHits = 20;
    enum Kind : uint32_t { direct = 0, projectile = 1 };

    struct Hit {
        uint32_t unit = 0;
        TPoint<int32_t> cell;

        void fields(auto& w) { w.uvar(unit).uvar(cell.x).uvar(cell.y); }
    };
    // One who was pushed, with the point where he ends.
    struct Displaced {
        uint32_t unit = 0;
        int32_t x = 0;
        bool superArmour = false;

        void fields(auto& w) { w.uvar(unit).svar(x).svar(superArmour); }
    };

    uint32_t kind = direct;
    uint32_t instance = 0;
    uint32_t unit = 0;
    TPoint<int32_t> origin;  // of the blow
    uint32_t skillId = 0;
    TPoint<int32_t> cell;  // of the unit
    uint32_t unused = 0;
    uint32_t cooldown = 0;  // ms
    bool faceLeft = false;
    int32_t moveX = 0;  // where the blow takes the unit; 0: nowhere
    std::vector<Hit> hits;
    std::vector<Displaced> displaced;

    void fields(auto& w) {
        w.uvar(kind).uvar(instance).uvar(unit).uvar(origin.x).uvar(origin.y).uvar(skillId);
        w.uvar(cell.x).uvar(cell.y).uvar(unused).uvar(cooldown);
        auto count = uint32_t(hits.size());
        w.uvar(count).svar(faceLeft).svar(moveX);
        if (count > kMostHits) count = UINT32_MAX;  // no message can hold so many: it is refused
        w.repeat(count, hits, [&](Hit& hit) { w.record(hit); }).list(Count::uvar, displaced);
    }
};
inline constexpr Request<NetPacket_SkillAttack> kReportHits;

// A unit has died. Only the server decides that.
struct NetPacket_RoleDead : Packet<NetPacket_RoleDead, 278> {
    uint32_t unit = 0;

    void fields(auto& w) { w.uvar(unit); }
};

// A unit gets a buff.
struct NetPacket_BattleBuffAdd : Packet<NetPacket_BattleBuffAdd, 289> {
    uint32_t key = 0;  // by which later messages name it
    uint32_t unit = 0;
    uint32_t buffId = 0;   // of a BuffAttribute
    uint32_t count = 0;    // of a shield's layers; 0 for a buff without any
    uint32_t seconds = 0;  // that the HUD counts down; the server ends it
    int32_t unused = 0;

    void fields(auto& w) { w.uvar(key).uvar(unit).uvar(buffId).uvar(count).uvar(seconds).svar(unused); }
};

// A buff's count has changed.
struct NetPacket_BattleBuffCount : Packet<NetPacket_BattleBuffCount, 290> {
    uint32_t key = 0;
    uint32_t unit = 0;
    uint32_t count = 0;

    void fields(auto& w) { w.uvar(key).uvar(unit).uvar(count); }
};

// The stage is won.
struct NetPacket_BattleCompleteResult : Packet<NetPacket_BattleCompleteResult, 284> {
    uint32_t stars = 0;
    uint64_t unused = 0;
    std::array<uint32_t, 3> unused2{};
    uint32_t seconds = 0;
    std::array<uint32_t, 2> unused3{};
    uint32_t chestGold = 0, chestCopper = 0;  // what a paid chest costs
    uint32_t firstKill = 0;

    void fields(auto& w) {
        w.uvar(stars).uvar(unused).array(unused2).uvar(seconds).array(unused3);
        w.uvar(chestGold).uvar(chestCopper).uvar(firstKill);
    }
};

// The arena fight is over.
struct NetPacket_JJCBattleCompleteResult : Packet<NetPacket_JJCBattleCompleteResult, 288> {
    uint8_t won = 0;
    uint32_t seconds = 0;
    uint32_t chestGold = 0;  // what a paid chest costs

    void fields(auto& w) { w.u8(won).uvar(seconds).uvar(chestGold); }
};

// What was in a chest that the player opened after the battle.
struct NetPacket_ResultAward : Packet<NetPacket_ResultAward, 287> {
    ItemCount item;
    uint32_t paid = 0;
    int32_t chest = 0;    // -1: none
    uint32_t opened = 0;  // the paid or the free chests so far

    void fields(auto& w) { w.record(item).u32(paid).u32(chest).u32(opened); }
};

// What a fight or a quick attack on a dungeon has earned.
struct NetPacket_BattleAward : Packet<NetPacket_BattleAward, 118> {
    enum Kind : uint8_t { quickAttack = 128, chest = 129, battle = 255 };

    int32_t money = 0;  // -1: the fight was lost
    int32_t unused = 0;
    int32_t secondAward = 0;
    int32_t experience = 0;
    uint8_t kind = 0;
    std::vector<XString> texts;
    std::vector<ItemCount> items;

    void fields(auto& w) {
        w.u32(money).u32(unused).u32(secondAward).u32(experience).u8(kind);
        w.list(Count::u32, texts).list(Count::u32, items);
    }
};

// What sweeping a stage once has earned.
struct NetPacket_Sweep : Packet<NetPacket_Sweep, 405> {
    int32_t copper = 0, experience = 0;
    ItemCount item;  // id 0: none

    std::vector<ItemCount> found() const {
        return item.itemId ? std::vector<ItemCount>{item} : std::vector<ItemCount>();
    }
    void fields(auto& w) { w.u32(copper).u32(experience).record(item); }
};

// What sweeping a stage ten times has earned.
struct NetPacket_SweepTen : Packet<NetPacket_SweepTen, 404> {
    int32_t copper = 0, experience = 0;
    std::multimap<uint32_t, int32_t> items;  // counts by item id

    std::vector<ItemCount> found() const {
        std::vector<ItemCount> all;
        for (const auto& [id, count] : items)
            all.push_back({id, uint32_t(count)});
        return all;
    }
    void fields(auto& w) {
        w.u32(copper).u32(experience);
        w.list(Count::i32, items, [&](auto& item) { w.u32(item.first).u32(item.second); });
    }
};

}  // namespace Tarnhold
