// The fight of many players against one boss. The others' damage is counted here, and who of them falls; the
// client has them walk and strike.
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/subject/contests/qx_subject_world_boss.h"
#include "Classes/unit/hero/hero_parts.h"
#include "localserver/answers.h"
#include "localserver/battle.h"
#include "localserver/message_ids.h"
#include "localserver/skills.h"

namespace localserver {

namespace {

using namespace std::chrono_literals;

constexpr uint16_t kStatus = messageId("GlobalBossStart"), kBossLife = messageId("GlobalBossLife"),
                   kFellowRises = messageId("GlobalBossOtherRevive"), kHeroRises = messageId("Battle_Revive"),
                   kMayRise = messageId("GlobalBossRevive"),
                   kStruckDown = messageId("Battle_WorldBossRoleNotDead");
constexpr uint32_t kScene = 73, kBoss = 1, kFirstFellow = Battle::kHero + 1;
// The client shows 15 s. Who fights by himself asks to rise as soon as that is free.
constexpr auto kGhostTime = 16s, kPaidGhostTime = 14s;
constexpr auto kBetweenBlows = 1s, kBetweenCasts = 40s, kFight = 300s;
constexpr const auto& kFellows = kTownsmen;

class BossBattle : public Battle {
public:
    BossBattle(const Hero& hero, const BattleNpcAttribute& boss, bool weak) : Battle(hero), boss_(boss) {
        std::vector<MonsterFlash> unused;
        add(unused, boss, weak);
        knownLife_ = fighters.at(kBoss).life;
    }

    void enter(Session& session) {
        goOn();
        hero() = fighterOf(session.hero());
        hero().life = 0;
        ghostSince_ = now();
        ghostUntil_ = Clock::time_point::max();  // his wait begins when he has joined
        const auto* scene = theAtt.table<BattleSceneAttribute>().find(kScene);
        const Spot place = scene ? BattleMap::of(*scene).origin : Spot();
        NetPacket_EnterWroldBoss message;
        message.heroUnit = kHero;
        message.instance = instance;
        message.sceneId = kScene;
        message.bossNpcId = boss_.ID;
        message.bossX = place.x;
        message.bossY = place.y;
        turn(session, message);
    }

    // He waits as a ghost before he may fight, unless he pays.
    void joined(Session& session) override {
        start(session);
        ghostUntil_ = now() + kGhostTime;
        NetPacket_GlobalBoss_Info info;
        info.life = uint32_t(fighters.at(kBoss).life);
        info.maxLife = uint32_t(fighters.at(kBoss).maxLife());
        session.send(info);
        for (uint32_t i = 0; i < std::size(kFellows); ++i) {
            NetPacket_LoadBattlePlayer fellow;
            fellow.unit = kFirstFellow + i;
            fellow.name = fellow.showName = nameOf(kFellows[i]);
            fellow.profession = kFellows[i].profession;
            const auto* profession = HeroParts::FindProfession(fellow.profession);
            const auto blows = profession ? commonBlows(*profession) : std::vector<const SkillAttribute*>();
            for (size_t key = 0; key < std::min(blows.size(), fellow.skills.size()); ++key)
                fellow.skills[key] = blows[key]->ID;
            session.send(fellow);
        }
        sendRanking(session);
    }

    std::optional<int> priceOfRevival() const override {
        return now() - ghostSince_ < kPaidGhostTime ? 5 : 0;
    }

    void settle(Session& session) override {
        if (!isRunning) return;
        const auto now = this->now();
        Fighter& boss = fighters.at(kBoss);
        heroDamage_ += uint64_t(knownLife_ - boss.life);
        if (boss.isAlive() && now >= nextBlows_) fellowsStrike(session, boss);
        if (std::exchange(knownLife_, boss.life) != boss.life)
            session.send(NetPacket_Int(kBossLife, int(boss.life)));
        if (!boss.isAlive() || secondsPlayed() > std::chrono::seconds(kFight).count()) return end(session);

        if (!hero().isAlive() && priceOfRevival() == 0 && std::exchange(toldOf_, ghostSince_) != ghostSince_)
            session.send(NetPacket_Null(kMayRise));
        if (!hero().isAlive() && now >= ghostUntil_) {
            hero().life = hero().maxLife();
            session.send(NetPacket_Null(kHeroRises));
        }
        if (now >= nextCast_) cast(session);
        if (blowLands_ != Clock::time_point() && now >= blowLands_) strikeAllDown(session);
    }

    void end(Session& session) {
        isRunning = false;
        isOver = true;
        const bool isBeaten = !fighters.at(kBoss).isAlive();
        sendRanking(session);
        session.world.bossStatus = isBeaten ? QXGlobalBossSubject::Beaten : QXGlobalBossSubject::Survived;
        session.send(NetPacket_Int(kStatus, session.world.bossStatus));
        if (session.world.hours.boss == QXGlobalBossSubject::Fighting)
            session.hero().progress.today.bossEnd = session.world.bossStatus;
        const auto better =
            std::ranges::count_if(fellowDamage_, [&](uint64_t sum) { return sum > heroDamage_; });
        if (heroDamage_ != 0) mailBossAward(session, int(better) + 1);
    }

private:
    // The last blow is the hero's.
    void fellowsStrike(Session& session, Fighter& boss) {
        nextBlows_ = now() + kBetweenBlows;
        NetPacket_GlobalBoss_Damages blows;
        for (uint64_t& sum : fellowDamage_) {
            const int least = boss.maxLife() / 1500;
            const auto damage = uint32_t(least + lrand48() % (least + 1));
            blows.damages.push_back(damage);
            const int64_t left = std::max<int64_t>(boss.life - damage, 1);
            sum += uint64_t(std::exchange(boss.life, left) - left);
        }
        session.send(blows);
        if (++rounds_ % 3 == 0) sendRanking(session);
    }

    void cast(Session& session) {
        nextCast_ = now() + kBetweenCasts;
        const auto* skill =
            theAtt.table<SkillAttribute>().find(boss_.skills.empty() ? _GUID() : boss_.skills.back());
        if (!skill) return;
        for (uint32_t unit : std::exchange(fallen_, {}))
            session.send(NetPacket_Int(kFellowRises, int(unit)));
        NetPacket_CastSkill_S2C message;
        message.skillId = skill->ID;
        message.instance = instance;
        message.unit = kBoss;
        session.send(message);
        blowLands_ = now() + std::chrono::milliseconds(skill->castTime + 300);
    }

    // One of the others and the hero, who is a ghost for a while.
    void strikeAllDown(Session& session) {
        blowLands_ = {};
        fallen_ = {kFirstFellow + uint32_t(lrand48() % std::size(kFellows))};
        session.send(NetPacket_Int(kStruckDown, int(fallen_[0])));
        if (!hero().isAlive()) return;
        hero().life = 0;
        ghostSince_ = now();
        ghostUntil_ = ghostSince_ + kGhostTime;
        session.send(NetPacket_Int(kStruckDown, int(kHero)));
    }

    void sendRanking(Session& session) const {
        NetPacket_GlobalBoss_TopList list;
        for (size_t i = 0; i < std::size(kFellows); ++i)
            list.ranks.push_back({0, fellowDamage_[i], nameOf(kFellows[i])});
        list.ranks.push_back({0, heroDamage_, session.hero().name});
        std::ranges::sort(list.ranks, std::greater(), &DefineGlobeBossRank::damage);
        for (uint32_t place = 0; auto& line : list.ranks)
            line.rank = place++;
        session.send(list);
        NetPacket_GlobalBoss_MyRankList mine;
        mine.ranks = list.ranks;
        session.send(mine);
    }

    const BattleNpcAttribute& boss_;
    int64_t knownLife_ = 0;
    uint64_t heroDamage_ = 0;
    std::array<uint64_t, std::size(kFellows)> fellowDamage_ = {};
    std::vector<uint32_t> fallen_;
    int rounds_ = 0;
    Clock::time_point ghostSince_, ghostUntil_, nextBlows_, nextCast_ = now() + kBetweenCasts, blowLands_;
    Clock::time_point toldOf_;  // the fall after which he knows that he may rise for nothing
};

}  // namespace

// Whoever comes back finds the boss as he has left him.
void answerEnterBoss(Session& session, const NetPacket_Null&) {
    constexpr int kWorldBoss = 5;
    World& world = session.world;
    if (world.bossStatus != QXGlobalBossSubject::Fighting)
        return session.refuse(Topic::other, "当前不是活动时间");
    const bool comesBack = bool(world.bossBattle);
    if (!comesBack) {
        const auto& monsters = theAtt.table<BattleNpcAttribute>();
        const auto boss = std::ranges::find(monsters, kWorldBoss, &BattleNpcAttribute::classify);
        if (boss == monsters.end()) return;
        world.bossBattle = std::make_shared<BossBattle>(session.hero(), *boss, world.weakEnemies);
    }
    static_cast<BossBattle&>(*world.bossBattle).enter(session);
    if (!comesBack) session.count(DailyCounter_WorldBoss);
    session.count(Active_WorldBoss);
    world.battle = world.bossBattle;
}

// Who is still fought against has survived. He comes once a day, also when the server begins anew.
void callBoss(Session& session, int status) {
    World& world = session.world;
    const int end = session.hero().progress.today.bossEnd;
    if (status == QXGlobalBossSubject::Fighting && end != 0) status = end;
    if (const auto battle = world.bossBattle; battle && !battle->isOver)
        static_cast<BossBattle&>(*battle).end(session);
    if (status == QXGlobalBossSubject::Fighting) world.bossBattle = nullptr;
    world.bossStatus = status;
    session.send(NetPacket_Int(kStatus, status));
}

void answerBossJoined(Session& session, const NetPacket_Int&) {
    if (session.world.battle) session.world.battle->joined(session);
}

void answerWorldBossState(Session& session, const NetPacket_Null& request) {
    session.send(NetPacket_Int(request.id, session.world.bossStatus));
}

void answerBossInfo(Session& session, const NetPacket_Null&) {
    NetPacket_GlobalBoss_Info info;
    if (const auto& battle = session.world.bossBattle) {
        info.life = uint32_t(battle->fighters.at(kBoss).life);
        info.maxLife = uint32_t(battle->fighters.at(kBoss).maxLife());
    }
    session.send(info);
}

}  // namespace localserver
