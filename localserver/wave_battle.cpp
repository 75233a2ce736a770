// Where the monsters stand, and when the scene is won.
#include "localserver/wave_battle.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/rules/battle_area_effectors.h"
#include "Classes/rules/battle_pass_conditions.h"
#include "localserver/answers.h"
#include "localserver/message_ids.h"

namespace localserver {

namespace {

constexpr uint16_t kTimeOver = messageId("Battle_Failed"), kProgress = messageId("Battle_SucState"),
                   kNextArea = messageId("Battle_GoToNextArea");
constexpr int kBeyondArea = 640, kGap = 110, kEdge = 256, kRow = 44;

}  // namespace

// ---- The monsters

std::vector<MonsterFlash> WaveBattle::beginScene(Session& session, const BattleSceneAttribute& next,
                                                 const std::vector<MonsterFlashAtt>& firstWave) {
    scene_ = &next;
    areasReached_ = areasShown_ = 0;
    progress_ = 0;
    std::erase_if(fighters, [](const auto& entry) { return entry.first != kHero; });

    map_ = BattleMap::of(next);
    return wave(session, firstWave, map_.origin);
}

// They stand about that spot in a loose row, and closer together when the map is too short for it.
std::vector<MonsterFlash> WaveBattle::wave(Session& session, const std::vector<MonsterFlashAtt>& kinds,
                                           Spot centre) {
    std::vector<MonsterFlash> monsters;
    for (const MonsterFlashAtt& kind : kinds) {
        const auto* monster = theAtt.table<BattleNpcAttribute>().find(kind.monster);
        for (uint32_t i = 0; monster && i < kind.c; ++i)
            add(monsters, *monster, session.world.weakEnemies);
    }
    const int gaps = int(monsters.size()) - 1;
    const int gap = std::clamp((map_.width - 2 * kEdge) / std::max(gaps, 1), 1, kGap), width = gaps * gap;
    const int left = std::max(std::min(centre.x - width / 2, map_.width - kEdge - width), kEdge);
    for (int i = 0; i < std::ssize(monsters); ++i) {
        monsters[size_t(i)].x = left + i * gap;
        monsters[size_t(i)].y = centre.y + ((i + 1) % 3 - 1) * kRow;
    }
    return monsters;
}

const BattleHeroInAreaEffector* WaveBattle::nextArea() const {
    return areasReached_ < scene_->areas.size() ? scene_->areas[areasReached_].get() : nullptr;
}

void WaveBattle::reachArea(Session& session, uint32_t area) {
    if (areasReached_ != 0 && scene_->areas[areasReached_ - 1]->area == area &&
        std::exchange(mayLackWave_, false))
        return session.send(lastWave_);
    const auto* next = dynamic_cast<const BattleHeroInAreaEffector_RefreshNextWave*>(nextArea());
    if (!isRunning || !next || next->area != area) return;
    ++areasReached_;
    const Spot line = area - 1 < map_.areas.size() ? map_.areas[area - 1] : Spot{};
    lastWave_.monsters = wave(session, next->flashes, {line.x + kBeyondArea, line.y});
    session.send(lastWave_);
}

// He asks for a wave until it has come.
void WaveBattle::resume(Session& session) {
    Battle::resume(session);
    mayLackWave_ = true;
    areasShown_ = 0;
    progress_ = 0;
}

// ---- The goal

void WaveBattle::settle(Session& session) {
    if (!isRunning) return;
    const bool stands = hero().isAlive();
    if (stands && isGoalReached(session)) return sceneWon(session);

    if (isTimeOver(*scene_)) {
        isRunning = false;
        return turn(session, NetPacket_Null(kTimeOver));
    }
    if (!stands) return;
    const auto* next = nextArea();
    const bool isClear = countFallen({}) + 1 == std::ssize(fighters);
    if (next && isClear && std::exchange(areasShown_, areasReached_ + 1) != areasReached_ + 1)
        session.send(NetPacket_Int(kNextArea, int(next->area)));
}

bool WaveBattle::isGoalReached(Session& session) {
    const auto* clock = dynamic_cast<const BattlePassCondition_TimeLimit*>(scene_->passCondition.get());
    if (clock && clock->holdOut) return hasLasted(clock->seconds);

    const auto* hunt = dynamic_cast<const BattlePassCondition_KillMonsters*>(scene_->passCondition.get());
    if (!hunt || hunt->amount == 0) return !nextArea() && countFallen({}) + 1 == std::ssize(fighters);
    const int fallen = std::min(countFallen(hunt->monster), int(hunt->amount));
    if (std::exchange(progress_, fallen) != fallen) session.send(NetPacket_Int(kProgress, fallen));
    return fallen == int(hunt->amount);
}

}  // namespace localserver
