// How a level of the story is played and won.
#include "localserver/stage_battle.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/battle/chest_rules.h"
#include "localserver/answers.h"
#include "localserver/message_ids.h"

namespace localserver {

namespace {

constexpr uint16_t kDoor = messageId("BattleShowTransDoor");
constexpr uint32_t kLesson = 1;  // the level in which the client teaches a hero to fight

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
    message.newbie = level.ID == kLesson && !session.hero().progress.grades.contains(kLesson);
    message.monsters = battle->beginScene(session, *scene, scene->flashes);
    // The first one comes alone, while the hero still walks: it needs all the room that there is.
    if (message.newbie && !message.monsters.empty())
        std::swap(message.monsters.front().x, message.monsters.back().x);
    battle->turn(session, message);
    return battle;
}

void StageBattle::sceneWon(Session& session) {
    isRunning = false;
    if (scene().ID == level.scenes.back()) return won(session);
    doorIsOpen_ = true;
    turn(session, NetPacket_Null(kDoor));
}

void StageBattle::goThroughDoor(Session& session) {
    if (!std::exchange(doorIsOpen_, false)) return;
    const auto here = std::ranges::find(level.scenes, scene().ID);
    const auto* next = theAtt.table<BattleSceneAttribute>().find(*(here + 1));
    if (!next) return won(session);
    NetPacket_EnterNextBattleScene message;
    message.sceneId = next->ID;
    message.monsters = beginScene(session, *next, next->flashes);
    turn(session, message);
    leaveMap();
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
    turn(session, result);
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
    const int64_t percent = fighter.life * 100 / fighter.maxLife();
    int stars = Evaluation_OneStar;
    for (const uint32_t threshold : level.timeThresholds)
        stars += threshold == 0 || seconds <= int(threshold);
    for (const uint32_t threshold : level.lifeThresholds)
        stars += percent >= int64_t(threshold);
    return stars;
}

}  // namespace localserver
