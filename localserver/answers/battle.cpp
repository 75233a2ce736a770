// What the client asks in any battle. Each kind of battle settles the rest: stage_battle.cpp and its like.
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/battle_tables.h"
#include "Classes/att/skill_attribute.h"
#include "localserver/answers.h"
#include "localserver/arena.h"
#include "localserver/goods.h"
#include "localserver/message_ids.h"
#include "localserver/stage_battle.h"

namespace localserver {

namespace {

constexpr uint16_t kBurst = messageId("Battle_CastXPSkill"), kGuildHelps = messageId("GuildHelp");
constexpr unsigned kFullRage = 1000, kRageEachBlow = 25;
constexpr int kBurstBlows = 10, kBurstSeconds = 10;

Battle* battleOf(Session& session) {
    return session.world.battle.get();
}

// What the stage map tells the player before he asks.
bool testEntry(Session& session, const BattleStageDLevelAttribute& level) {
    Progress& progress = session.hero().progress;
    const auto& needs = level.normal;
    const auto before = progress.grades.find(needs.previousLevel);
    const bool isOpen =
        session.hero().level >= needs.minLevel &&
        (!needs.mission || std::ranges::count(progress.completed, needs.mission)) &&
        (!needs.previousLevel || (before != progress.grades.end() && before->second >= needs.previousGrade));
    if (level.isTreasureBox() || !isOpen) {
        session.refuse(Topic::other, "关卡不可进入！");
    } else if (level.timesPerDay != 0 && progress.today.passes[level.ID] >= int(level.timesPerDay)) {
        session.refuse(Topic::other, "今日副本次数已用完！");
    } else {
        return true;
    }
    return false;
}

void endBurst(Session& session, Battle& battle) {
    battle.burstBlows = 0;
    session.send(NetPacket_Int(kBurst, 0));
}

}  // namespace

// ---- In and out

void enterStage(Session& session, uint32_t levelId) {
    const auto* level = theAtt.table<BattleStageDLevelAttribute>().find(levelId);
    if (!level || !testEntry(session, *level)) return;
    if (!session.testPay(SingleValue_Stamina, level->costStamina) ||
        !session.pay(Money_Copper, int(level->costMoney)))
        return;
    session.pay(SingleValue_Stamina, level->costStamina);
    session.world.battle = StageBattle::enter(session, *level);
    bringHelper(session);
}

// {level, 1} from the stage map, {0, 0} from the door to the next scene.
void answerEnterBattle(Session& session, const NetPacket_IntInt& request) {
    if (request.value != 0) return enterStage(session, uint32_t(request.value));
    if (Battle* battle = battleOf(session)) battle->goThroughDoor(session);
}

void answerLeaveBattle(Session& session, const NetPacket_Null&) {
    const auto battle = std::exchange(session.world.battle, nullptr);
    NetPacket_LeaveBattleScene back;
    back.x = session.hero().x;
    back.y = session.hero().y;
    back.showResult = back.result = battle && !battle->hero().isAlive();
    session.send(back);
    endChallenge(session, false);
    if (battle && battle->isBetweenHeroes && !battle->isOver && !back.showResult) adviseLoser(session);
    // The client counts, too, if it knew of the beginning.
    if (battle && battle->isHelped) session.send(NetPacket_Int(kGuildHelps, session.hero().society.helps));
}

// Whoever gives up in the arena has lost.
void answerSurrender(Session& session, const NetPacket_Null& request) {
    if (Battle* battle = battleOf(session); battle && !battle->isOver) battle->hero().life = 0;
    answerLeaveBattle(session, request);
}

// ---- The fight

void answerReadyToFight(Session& session, const NetPacket_Null&) {
    Battle* battle = battleOf(session);
    if (battle && !battle->isOver) battle->begin(session);
}

void answerArea(Session& session, const NetPacket_Int& request) {
    if (Battle* battle = battleOf(session)) battle->reachArea(session, uint32_t(request.value));
}

void answerCast(Session& session, const NetPacket_CastSkill& request) {
    Battle* battle = battleOf(session);
    if (Fighter* fighter = battle ? battle->findAlive(request.unit) : nullptr) {
        fighter->skillId = request.skillId;
        fighter->segment = 0;
    }
}

void answerStrike(Session& session, const NetPacket_SkillAttack& request) {
    Battle* battle = battleOf(session);
    if (!battle || !battle->isRunning || request.instance != battle->instance) return;
    const unsigned rage = session.hero().GetSingleValue(SingleValue_XP);
    const bool lands = request.unit == Battle::kHero && battle->hero().isAlive() && !request.hits.empty();
    if (lands && rage < kFullRage) session.set(SingleValue_XP, std::min(rage + kRageEachBlow, kFullRage));
    battle->strike(session, request);
}

// The burst: so many blows, each at a swipe, within some seconds.
void answerBurst(Session& session, const NetPacket_Null&) {
    Battle* battle = battleOf(session);
    if (!battle || !battle->isRunning || session.hero().skills.xp == 0 ||
        session.hero().GetSingleValue(SingleValue_XP) < kFullRage)
        return;
    session.set(SingleValue_XP, 0);
    battle->burstBlows = kBurstBlows;
    battle->burstEnd = battle->now() + std::chrono::seconds(kBurstSeconds);
    session.send(NetPacket_Int(kBurst, 1));
}

void answerBurstBlow(Session& session, const NetPacket_Null&) {
    Battle* battle = battleOf(session);
    const auto* skill = theAtt.table<SkillAttribute>().find(session.hero().skills.xp);
    if (!battle || !skill || battle->burstBlows == 0) return;
    if (battle->isRunning)
        battle->burst(session, *skill);  // else it strikes the air, as on the way to the door
    if (--battle->burstBlows == 0) endBurst(session, *battle);
}

void answerRevive(Session& session, const NetPacket_Null& request) {
    Battle* battle = battleOf(session);
    if (!battle || !battle->isRunning || battle->hero().isAlive()) return;
    const std::optional<int> price = battle->priceOfRevival();
    if (!price || !session.payEither(*price)) return;
    ++battle->revivals;
    battle->hero().life = battle->hero().maxLife();
    session.send(request);
}

// He drinks what he has brought, and pays only without that.
void answerPotion(Session& session, const NetPacket_Null& request) {
    constexpr int kPercent = 40;
    Battle* battle = battleOf(session);
    if (!battle || !battle->isRunning || !battle->hero().isAlive()) return;
    const int* price = rowOrNothing(battleTables().HpRegainList, battle->potions);
    if (!price) return;
    const bool isCarried = session.hero().wallets.count(tonic()) > 0;
    if (!(isCarried ? takeGoods(session, tonic()) : session.payEither(*price))) return;
    ++battle->potions;
    Fighter& hero = battle->hero();
    const int life = hero.maxLife() * kPercent / 100;
    const int mana = hero.figures[BattleDataExClassify::MaxMana].x * kPercent / 100;
    hero.life = std::min<int64_t>(hero.life + life, hero.maxLife());
    session.send(NetPacket_IntInt(request.id, life, mana));
}

void runBattle(Session& session) {
    Battle* battle = battleOf(session);
    if (battle) battle->markSeen();
    if (!battle || !battle->isRunning) return;
    if (battle->burstBlows != 0 && battle->now() >= battle->burstEnd) endBurst(session, *battle);
    battle->endBuffs(session);
    battle->settle(session);
}

}  // namespace localserver
