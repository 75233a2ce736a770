// How a level of the story is played and won.
#include "localserver/stage_battle.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/battle/chest_rules.h"
#include "Classes/rules/battle_area_effectors.h"
#include "Classes/rules/battle_pass_conditions.h"
#include "foundation/content.h"
#include "localserver/answers.h"

namespace localserver {

namespace {

constexpr uint16_t kDoor = 283, kTimeOver = 286, kProgress = 292, kNextArea = 297;
constexpr int kBeyondArea = 640, kGap = 110, kEdge = 96, kRow = 44;

}  // namespace

std::shared_ptr<StageBattle> StageBattle::enter(Session& session, const BattleStageDLevelAttribute& level) {
    const auto* scene =
        level.scenes.empty() ? nullptr : theAtt.table<BattleSceneAttribute>().find(level.scenes[0]);
    if (!scene) return nullptr;
    const auto battle = std::make_shared<StageBattle>(session.hero(), level);
    NetPacket_EnterBattleScene message;
    message.heroUnit = kHero;
    message.instance = battle->instance;
    message.difficultyId = level.ID;
    message.sceneId = scene->ID;
    message.monsters = battle->beginScene(session, *scene);
    session.send(message);
    return battle;
}

// ---- The monsters

std::vector<MonsterFlash> StageBattle::beginScene(Session& session, const BattleSceneAttribute& next) {
    scene_ = &next;
    areasReached_ = areasShown_ = 0;
    progress_ = 0;
    doorIsOpen_ = false;
    std::erase_if(fighters, [](const auto& entry) { return entry.first != kHero; });

    std::vector<int> size, points, origin;
    if (XmlParse map; LoadXmlFromFile(map, "scene/" + next.map, true, false))
        XmlFields(map, true)("Size", size)("area", points)("BattleOrigin", origin);
    mapWidth_ = size.empty() ? 0 : size[0];
    areas_.clear();
    for (size_t i = 0; i + 1 < points.size(); i += 2)
        areas_.push_back({points[i], points[i + 1]});
    return wave(session, next.flashes, origin.size() == 2 ? Spot{origin[0], origin[1]} : Spot{});
}

// They stand about that spot in a loose row.
std::vector<MonsterFlash> StageBattle::wave(Session& session, const std::vector<MonsterFlashAtt>& kinds,
                                            Spot centre) {
    std::vector<MonsterFlash> monsters;
    for (const MonsterFlashAtt& kind : kinds) {
        const auto* monster = theAtt.table<BattleNpcAttribute>().find(kind.monster);
        for (uint32_t i = 0; monster && i < kind.c; ++i)
            add(monsters, *monster, session.world.weakEnemies);
    }
    const int width = int(monsters.size() - 1) * kGap;
    const int left = std::max(std::min(centre.x - width / 2, mapWidth_ - kEdge - width), kEdge);
    for (int i = 0; i < std::ssize(monsters); ++i) {
        monsters[size_t(i)].x = left + i * kGap;
        monsters[size_t(i)].y = centre.y + ((i + 1) % 3 - 1) * kRow;
    }
    return monsters;
}

const BattleHeroInAreaEffector* StageBattle::nextArea() const {
    return areasReached_ < scene_->areas.size() ? scene_->areas[areasReached_].get() : nullptr;
}

void StageBattle::reachArea(Session& session, uint32_t area) {
    const auto* next = dynamic_cast<const BattleHeroInAreaEffector_RefreshNextWave*>(nextArea());
    if (!isRunning || !next || next->area != area) return;
    ++areasReached_;
    const Spot line = area - 1 < areas_.size() ? areas_[area - 1] : Spot{};
    NetPacket_FlashMonster message;
    message.monsters = wave(session, next->flashes, {line.x + kBeyondArea, line.y});
    session.send(message);
}

// ---- The goal

void StageBattle::settle(Session& session) {
    if (!isRunning || !hero().isAlive()) return;
    if (isGoalReached(session)) return sceneWon(session);

    const uint32_t limit = scene_->passCondition ? scene_->passCondition->GetTimeCondition() : 0;
    if (limit != 0 && secondsPlayed() > int(limit)) {
        isRunning = false;
        return session.send(NetPacket_Null(kTimeOver));
    }
    const auto* next = nextArea();
    const bool isClear = countFallen({}) + 1 == std::ssize(fighters);
    if (next && isClear && std::exchange(areasShown_, areasReached_ + 1) != areasReached_ + 1)
        session.send(NetPacket_Int(kNextArea, int(next->area)));
}

bool StageBattle::isGoalReached(Session& session) {
    const auto* clock = dynamic_cast<const BattlePassCondition_TimeLimit*>(scene_->passCondition.get());
    if (clock && clock->holdOut) return secondsPlayed() >= int(clock->seconds);

    const auto* hunt = dynamic_cast<const BattlePassCondition_KillMonsters*>(scene_->passCondition.get());
    if (!hunt || hunt->amount == 0) return !nextArea() && countFallen({}) + 1 == std::ssize(fighters);
    const int fallen = std::min(countFallen(hunt->monster), int(hunt->amount));
    if (std::exchange(progress_, fallen) != fallen) session.send(NetPacket_Int(kProgress, fallen));
    return fallen == int(hunt->amount);
}

void StageBattle::sceneWon(Session& session) {
    isRunning = false;
    if (scene_->ID == level.scenes.back()) return won(session);
    doorIsOpen_ = true;
    session.send(NetPacket_Null(kDoor));
}

void StageBattle::goThroughDoor(Session& session) {
    if (!std::exchange(doorIsOpen_, false)) return;
    const auto here = std::ranges::find(level.scenes, scene_->ID);
    const auto* next = theAtt.table<BattleSceneAttribute>().find(*(here + 1));
    if (!next) return won(session);
    NetPacket_EnterNextBattleScene message;
    message.sceneId = next->ID;
    message.monsters = beginScene(session, *next);
    session.send(message);
}

// The client looks whether the level is new to the hero before it learns his grade.
void StageBattle::won(Session& session) {
    isOver = true;
    NetPacket_BattleCompleteResult result;
    result.stars = uint32_t(grade());
    result.seconds = uint32_t(secondsPlayed());
    const ChestOffer chest = nextChest(session.hero(), true);
    result.chestGold = uint32_t(chest.gold);
    result.chestCopper = uint32_t(chest.copper);
    result.firstKill = !session.hero().progress.grades.contains(level.ID);
    session.send(result);
    passStageLevel(session, level.ID, grade());
}

ChestOffer StageBattle::nextChest(const Hero& hero, bool paid) const {
    if (!paid) return {level.normalSet, 1 + moreFreeChests(level, hero.level)};
    const PaidChests rules =
        paidChestsOf(level, int(hero.GetSingleValue(SingleValue_VipLevel)), paidChests.count());
    return {level.goldSet, 1 + unsigned(rules.more), rules.gold, rules.copper};
}

// A star for the victory, and up to two each for haste and for the life that is left.
int StageBattle::grade() const {
    const int seconds = secondsPlayed();
    const Fighter& fighter = fighters.at(kHero);
    const int64_t percent = fighter.life * 100 / std::max(fighter.maxLife(), 1);
    int stars = Evaluation_OneStar;
    for (const uint32_t threshold : level.timeThresholds)
        stars += threshold == 0 || seconds <= int(threshold);
    for (const uint32_t threshold : level.lifeThresholds)
        stars += percent >= int64_t(threshold);
    return stars;
}

}  // namespace localserver
