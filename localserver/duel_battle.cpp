// A duel. The other player is played here: the server sends what his client would.
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/push.h"
#include "Classes/rules/step_parts.h"
#include "Classes/unit/hero/hero_parts.h"
#include "localserver/answers.h"
#include "localserver/arena.h"
#include "localserver/message_ids.h"

namespace localserver {

namespace {

using std::chrono::milliseconds;

constexpr uint16_t kWalk = messageId("Challenge_SynPos"), kEnd = messageId("Challenge_Finish");
constexpr uint32_t kScene = 72, kRival = 1, kOnNoKey = 5;
constexpr int kStep = 22, kReach = 120, kSameRow = 40, kEdge = 256;
constexpr auto kBetweenSteps = milliseconds(50), kBreath = milliseconds(1500);
// The client shows a blow, and counts it, a moment after it has been told of the cast. What it hears before
// that it would count twice.
constexpr auto kUntilSeen = milliseconds(200);

class DuelBattle : public Battle {
public:
    DuelBattle(const Hero& hero, const Hero& rival, bool weak, std::optional<int> stake)
        : Battle(hero), stake_(stake) {
        isBetweenHeroes = alwaysCritical = true;
        fighters[kRival] = fighterOf(rival);
        if (weak) fighters[kRival].life = 1;
        if (const auto* profession = HeroParts::FindProfession(rival.profession))
            blows_ = commonBlows(*profession);
        if (const auto* skill = theAtt.table<SkillAttribute>().find(rival.skills.keys[1]))
            blows_.push_back(skill);
    }

    void enter(Session& session, const Hero& rival) {
        if (const auto* scene = theAtt.table<BattleSceneAttribute>().find(kScene)) {
            hero_ = {int(scene->bornLocation.x), int(scene->bornLocation.y)};
            const BattleMap map = BattleMap::of(*scene);
            rival_ = map.origin;
            width_ = map.width;
        }
        NetPacket_EnterPK_HeroRival message;
        message.heroUnit = kHero;
        message.heroX = hero_.x;
        message.heroY = hero_.y;
        message.heroSeed = 1;
        message.instance = instance;
        message.sceneId = kScene;
        message.rivalName = rival.name;
        message.rivalUnit = kRival;
        message.rivalX = rival_.x;
        message.rivalY = rival_.y;
        message.rivalProfession = uint32_t(rival.profession);
        message.rivalFashion = uint32_t(rival.fashionClassify);
        message.rivalSeed = 2;
        message.rivalLife = uint32_t(fighters[kRival].life);
        message.rivalStats = fighters[kRival].figures;
        message.rivalSkills = skillsForBattle(rival);
        for (const SkillAttribute* blow : blows_)
            message.rivalSkills.insert(message.rivalSkills.end(), {kOnNoKey, blow->ID, 0});
        turn(session, message);
    }

    // At the end the client leaves by itself, and may have done so.
    void resume(Session& session) override {
        isOver ? session.world.battle.reset() : Battle::resume(session);
    }

    void heroMoves(int x, int y) override { hero_ = {x, y}; }
    void enemyIsPushed(int x, const SkillAttribute& by) override {
        rival_.x = x;
        for (const SkillSegmentAttribute& segment : by.segments)
            stunnedUntil_ = std::max(stunnedUntil_, now() + milliseconds(segment.stunTime));
    }
    milliseconds rhythm() const override { return kBetweenSteps / 2; }

    void settle(Session& session) override {
        if (!isRunning) return;
        const auto now = this->now();
        if (blow_ && now >= blowLands_) land(session, *std::exchange(blow_, nullptr));
        const auto* scene = theAtt.table<BattleSceneAttribute>().find(kScene);
        const bool lost = !hero().isAlive() || (scene && isTimeOver(*scene));
        if (lost || !findAlive(kRival)) return end(session, !lost);
        if (now < nextMove_) return;
        stepsBack_ &= std::abs(hero_.x - rival_.x) < kReach + 2 * kStep;
        if (stepsBack_) return walk(session, away());
        if (!isNear()) return walk(session, hero_);
        if (now >= rested_) cast(session);
    }

private:
    bool isNear() const {
        return std::abs(hero_.x - rival_.x) <= kReach && std::abs(hero_.y - rival_.y) <= kSameRow;
    }

    // Who is pushed doesn't tell where he is, and who was missed here may have seen himself hit.
    void land(Session& session, const SkillAttribute& skill) {
        if (!findAlive(kRival) || !isNear()) return setHeroLife(session, hero().life);
        hurt(session, kHero, fighters[kRival], skill, 1);
        for (const SkillSegmentAttribute& segment : skill.segments)
            hero_.x += int(towards(facesLeft_, float(pushOf(segment))));
        hero_.x = std::clamp(hero_.x, kEdge, std::max(width_ - kEdge, kEdge));  // there are walls
    }

    // On his side of the hero, unless the wall is there.
    Spot away() const {
        const bool left = rival_.x < hero_.x ? hero_.x > 2 * kReach : hero_.x > width_ - 2 * kReach;
        return {left ? hero_.x - 2 * kReach : hero_.x + 2 * kReach, rival_.y};
    }

    void walk(Session& session, Spot to) {
        if (now() < stunnedUntil_) return;  // the client shows no step of his
        nextMove_ = std::max(nextMove_ + kBetweenSteps, now());
        rival_.x += std::clamp(to.x - rival_.x, -kStep, kStep);
        rival_.y += std::clamp(to.y - rival_.y, -kStep / 2, kStep / 2);
        session.send(NetPacket_IntIntInt(kWalk, rival_.x, rival_.y, int(kRival)));
    }

    // His common blows follow each other without a pause, and one of his skills comes last. That may carry
    // him into the hero: he takes his breath a few steps away.
    void cast(Session& session) {
        if (blows_.empty()) return;
        const auto now = this->now();
        blow_ = blows_[casts_++ % blows_.size()];
        blowLands_ = now + milliseconds(blow_->castTime) + kUntilSeen;
        nextMove_ = now + milliseconds(blow_->duration);
        stepsBack_ = blow_ == blows_.back();
        if (stepsBack_) rested_ = nextMove_ + kBreath;
        NetPacket_CastSkill_Player message;
        message.skillId = blow_->ID;
        message.unit = kRival;
        message.x = rival_.x;
        message.y = rival_.y;
        message.facing = facesLeft_ = hero_.x < rival_.x;
        message.seed = casts_;
        session.send(message);
        for (const SkillSegmentAttribute& segment : blow_->segments)
            rival_.x += int(towards(message.facing, float(advanceOf(segment))));
    }

    void end(Session& session, bool won) {
        isRunning = false;
        isOver = true;
        session.send(NetPacket_IntIntInt(kEnd, won, session.hero().x, session.hero().y));
        if (stake_) endFriendlyDuel(session, won, *stake_);
    }

    const std::optional<int> stake_;
    std::vector<const SkillAttribute*> blows_;  // in his order
    Spot hero_, rival_;
    int width_ = 0;  // of the map
    uint32_t casts_ = 0;
    const SkillAttribute* blow_ = nullptr;  // on its way
    Clock::time_point nextMove_, blowLands_, rested_, stunnedUntil_;
    bool facesLeft_ = false, stepsBack_ = false;
};

}  // namespace

// Whoever leaves before the end has lost his stake.
void enterDuel(Session& session, const XString& opponent, std::optional<int> stake) {
    if (!session.pay(Money_Skill, stake.value_or(0))) return;
    const Hero rival = heroCalled(session, opponent);
    const auto battle = std::make_shared<DuelBattle>(session.hero(), rival, session.world.weakEnemies, stake);
    battle->enter(session, rival);
    session.world.battle = battle;
}

void answerHeroMoves(Session& session, const NetPacket_IntInt& request) {
    if (session.world.battle) session.world.battle->heroMoves(request.value, request.value2);
}

}  // namespace localserver
