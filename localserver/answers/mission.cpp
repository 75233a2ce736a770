// Missions, stage levels, daily missions and achievements: the server counts, and gives the awards.
#include <algorithm>

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/att/mission_daily_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/common/bits.h"
#include "Classes/subject/missions/qx_subject_achievement.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "localserver/answers.h"
#include "localserver/goods.h"
#include "localserver/message_ids.h"
#include "localserver/stage_battle.h"

namespace localserver {

namespace {

using Kind = NavigateRefPopulace::Kind;

constexpr uint16_t kMissionProgress = messageId("MissionAccept"),
                   kMissionDeleted = messageId("MissionDelete"), kGrade = messageId("SynchBattleSchedule"),
                   kDailyCounter = messageId("MissionDaily_FlushSingle");

bool has(const auto& list, auto value) {
    return std::ranges::count(list, value) > 0;
}

// Counts one for each held mission that leads to where the hero has just been.
void advanceMissions(Session& session, auto leadsHere) {
    for (auto& [id, count] : session.hero().progress.missions) {
        const MissionAttribute* mission = theAtt.table<MissionAttribute>().find(id);
        if (mission && leadsHere(*mission->purpose))
            session.send(NetPacket_IntInt(kMissionProgress, int32_t(id), ++count));
    }
}

NavigateRefPopulace wayTo(const MissionPurpose& goal) {
    NavigateRefPopulace way;
    goal.GetNavigateRefs({}, way);
    return way;
}

// What a goal asks for, as its file says it.
struct Goal {
    explicit Goal(const MissionPurpose& goal) : kind(wayTo(goal).kind) {
        XmlNode node;
        SerializeXml(const_cast<MissionPurpose&>(goal), node, 0);
        XmlFields x(node, true);
        x("DLvels", levels)("Monster", monster).decimal("Evaluation", stars);
        x("Goods", goods)("Keep", keep)("Count", count)("Buddy", buddy)("Famous", famous);
        x("SkillBase", skills)("Level", skillLevel);
    }
    bool isIn(uint32_t level) const { return levels.empty() || has(levels, level); }
    bool isInActivity() const {
        const auto* level =
            levels.empty() ? nullptr : theAtt.table<BattleStageDLevelAttribute>().find(levels[0]);
        return level && level->stage == 0;
    }

    const Kind kind;
    std::vector<uint32_t> levels;  // none: any
    _GUID monster, goods, buddy, famous;
    int32_t stars = 0, count = 0;
    bool keep = false;
    std::vector<_GUID> skills;
    uint32_t skillLevel = 0;
};

// Of a friendship that has grown: only presents make it do so.
bool hasHadPresents(const Hero& hero, const _GUID& famous) {
    const auto* record = theAtt.table<FamousAttribute>().find(famous);
    return record && std::ranges::any_of(hero.famous.met, [record](const Famous::Person& one) {
               return one.id == record->ID && (one.relation > 0 || one.level > Famous::Person().level);
           });
}

bool masters(const Hero& hero, const _GUID& skill, uint32_t level) {
    const auto* record = theAtt.table<SkillAttribute>().find(skill);
    const auto* present = record && record->admits(hero.profession) ? hero.skills.ofLine(*record) : nullptr;
    return present && present->level >= level;
}

int32_t passesToday(const Hero& hero, uint32_t level) {
    const auto& passes = hero.progress.today.passes;
    const auto today = passes.find(level);
    return today != passes.end() ? today->second : 0;
}

int32_t doneToday(const Hero& hero, const Goal& goal) {
    constexpr uint32_t kTower = 171;  // stands for all of its floors
    int32_t done = has(goal.levels, kTower) ? int32_t(hero.tower.best) : 0;
    for (const uint32_t level : goal.levels)
        done += passesToday(hero, level);
    return done;
}

// An activity may be over for today when a mission asks for it, and some stages let him in only so often.
bool mayBeOver(const Hero& hero, const Goal& goal) {
    const auto isUsedUp = [&](uint32_t id) {
        const auto* level = theAtt.table<BattleStageDLevelAttribute>().find(id);
        return level && level->timesPerDay != 0 && passesToday(hero, id) >= int32_t(level->timesPerDay);
    };
    return goal.isInActivity() || (!goal.levels.empty() && std::ranges::all_of(goal.levels, isUsedUp));
}

// The count of a mission that goes by what he has. Of one that wants him to do something: nothing, unless he
// may have used that up. Then what he has done before counts, too.
std::optional<int32_t> possessionFor(Hero& hero, const MissionAttribute& mission, int32_t count) {
    const Goal goal(*mission.purpose);
    switch (mission.purposeType) {
        case MissionPurposeClassify::HireBuddy:
            return int32_t(std::ranges::count_if(hero.companions.buddies, [&](const Buddy& buddy) {
                const auto* record = theAtt.table<BuddyAttribute>().find(buddy.id);
                return !buddy.dismissed && record && (!goal.buddy || record->Guid == goal.buddy);
            }));
        case MissionPurposeClassify::FamousRelation:  // he may have given all that he had
            return std::max(count, int32_t(hasHadPresents(hero, goal.famous)));
        case MissionPurposeClassify::SkillLev:
            return std::ranges::any_of(
                goal.skills, [&](const _GUID& skill) { return masters(hero, skill, goal.skillLevel); });
        case MissionPurposeClassify::PetHatch:
            return hero.progress.achievements[Feat_Pets];
        case MissionPurposeClassify::EquipmentForge:  // all may be as good as his level allows
            return std::max(count, hero.progress.achievements[Feat_Forge]);
        case MissionPurposeClassify::Athletics:
            return std::max(count, hero.progress.today.counters[DailyCounter_Arena]);
        case MissionPurposeClassify::HaveItemsLevel:  // he may have no two gems alike left to combine
            return std::max(count, int32_t(hero.progress.hasComposedGems));
        case MissionPurposeClassify::HaveItems:
            if (goal.kind == Kind::ObtainItem) return hero.wallets.count(goal.goods);
            [[fallthrough]];
        case MissionPurposeClassify::CompleteBattle:
            if (mayBeOver(hero, goal)) return std::max(count, doneToday(hero, goal));
            return std::nullopt;
        default:
            return std::nullopt;
    }
}

// A mission that asks for goods takes them along.
bool handOver(Session& session, const MissionAttribute& mission) {
    if (mission.purposeType != MissionPurposeClassify::HaveItems) return true;
    const Goal goal(*mission.purpose);
    return goal.kind != Kind::ObtainItem || goal.keep || takeGoods(session, goal.goods, goal.count);
}

// He is asked to do what he has done before, and would wonder why he can hand it in at once.
void tellIfDone(Session& session, const MissionAttribute& mission) {
    const auto done = possessionFor(session.hero(), mission, 0);
    const auto held = QXMission::make(&mission);
    held->record = done.value_or(0);
    const bool wantsGoods = Goal(*mission.purpose).kind == Kind::ObtainItem;  // which he still has to bring
    if (done && !wantsGoods && mission.purpose->IsPayable(held.get()))
        session.confirm(Topic::other, "这件事你早就办好了，可以直接交任务。");
}

bool accept(Session& session, uint32_t id) {
    Progress& progress = session.hero().progress;
    const auto done = [&](uint32_t mission) { return has(progress.completed, mission); };
    const MissionAttribute* mission = theAtt.table<MissionAttribute>().find(id);
    if (!mission || done(id) || session.hero().level < int(mission->minLevel) ||
        !std::ranges::all_of(mission->afterAll, done))
        return false;
    if (!progress.missions.contains(id)) tellIfDone(session, *mission);
    session.send(NetPacket_IntInt(kMissionProgress, int(id), progress.missions[id]));
    return true;
}

// At once, or when it has advanced.
bool canBeForged(const Goods& piece) {
    const int slot = piece.item().slot, grade = int(piece.item().level), next = int(piece.forgeLevel + 1);
    return theAtt.GetItemAdvancedData(slot, grade + 1) &&
           (theAtt.GetItemForgeData(slot, next, grade) || theAtt.GetItemForgeData(slot, next, grade + 1));
}

// A goal counts as reached when nothing is left to do for it: all of the guild's skills are at their last
// level, or all that he wears.
void reachEndedGoals(Hero& hero) {
    constexpr int32_t kEnough = 99;
    auto& counters = hero.progress.today.counters;
    const auto isLast = [](const Guild::Skill& skill) {
        const auto& skills = theAtt.table<SkillAttribute>();
        const SkillAttribute* record = skills.find(skill.id);
        return !record || !skills.find(record->nextLevel);
    };
    const auto& skills = hero.society.guild.skills;
    if (!skills.empty() && std::ranges::all_of(skills, isLast)) counters[DailyCounter_Donations] = kEnough;

    for (int slot = EquipSlot_First; slot <= EquipSlot_LastOrdinary; ++slot) {
        const Goods* piece = hero.wallets.at({WalletClassify::Equipment, unsigned(slot)});
        if (!piece || canBeForged(*piece)) return;
    }
    counters[DailyCounter_Forge] = kEnough;
}

// With what it brings each time.
void countPass(Session& session, const BattleStageDLevelAttribute& level, int grade) {
    Progress& progress = session.hero().progress;
    ++progress.today.passes[level.ID];
    session.grant(Money_Copper, int(level.awardCoins));
    session.grantExp(level.awardExp);
    constexpr unsigned kPotential = 10;  // for the spirit
    session.grant(SingleValue_Proficiency, kPotential);
    session.count(Active_Stages);
    session.count(Feat_Stages);
    if (isThiefHunt(level)) session.count(Feat_Thieves);
    advanceMissions(session, [&](const MissionPurpose& purpose) {
        const Goal goal(purpose);
        return (goal.kind == Kind::PassStage || goal.kind == Kind::CollectInStage) && goal.isIn(level.ID) &&
               grade >= goal.stars;
    });
}

void sendClaims(Session& session) {
    const auto& claimed = session.hero().progress.today.claimed;
    NetPacket_MissionDaily_Award message;
    message.taken = {claimed.begin(), claimed.end()};
    session.send(message);
}

}  // namespace

// ---- Missions. Accepting and handing in name the NPC and the mission.

// The client hasn't waited for the answer, so a refusal takes the mission away again.
void answerAcceptMission(Session& session, const NetPacket_IntInt& request) {
    if (!accept(session, uint32_t(request.value2)))
        session.send(NetPacket_Int(kMissionDeleted, request.value2));
}

// He holds it as soon as the client shows the buddy who asks for it.
void answerBuddysMission(Session& session, const NetPacket_Int& request) {
    accept(session, uint32_t(request.value));
}

void answerAbandonMission(Session& session, const NetPacket_Int& request) {
    if (session.hero().progress.missions.erase(request.value)) session.send(request);
}

void answerHandInMission(Session& session, const NetPacket_IntInt& request) {
    Progress& progress = session.hero().progress;
    const auto mission = QXMission::make(unsigned(request.value2));
    if (!mission || !progress.missions.contains(mission->get_ID())) return;
    const MissionAttribute& record = *mission->attribute;
    mission->record = progress.missions[record.ID];
    if (!record.purpose->IsPayable(mission.get())) return session.refuse(Topic::other, "任务还没有完成");
    if (!testRoomFor(session, record.awardItems) || !handOver(session, record)) return;

    progress.missions.erase(record.ID);
    progress.completed.push_back(record.ID);
    session.send(NetPacket_Int(request.id, request.value2));  // first: the client looks for room in the bag
    giveGoods(session, record.awardItems);
    session.grant(Money_Copper, int(record.awardMoney));
    session.grantExp(record.awardExp);
    session.grant(SingleValue_Reputation, record.reputation);
    meetFamousOfMission(session, record.ID);
}

void countTalk(Session& session, const _GUID& npc) {
    advanceMissions(session, [&](const MissionPurpose& goal) {
        const NavigateRefPopulace way = wayTo(goal);
        return way.kind == Kind::Talk && way.target == npc;
    });
}

void Session::count(OpenMainBtnClassify function) {
    constexpr int kFunctionBits = 0xFFFF;  // its argument stands above them
    advanceMissions(*this, [function](const MissionPurpose& goal) {
        const NavigateRefPopulace way = wayTo(goal);
        return way.kind == Kind::HudFunction && (way.value & kFunctionBits) == function;
    });
}

void reviewMissions(Session& session) {
    for (auto& [id, count] : session.hero().progress.missions) {
        const MissionAttribute* mission = theAtt.table<MissionAttribute>().find(id);
        const auto now = mission ? possessionFor(session.hero(), *mission, count) : std::nullopt;
        if (now && *now != count) session.send(NetPacket_IntInt(kMissionProgress, int32_t(id), count = *now));
    }
}

// ---- Stages

void countKill(Session& session, const _GUID& monster) {
    const auto* battle = dynamic_cast<const StageBattle*>(session.world.battle.get());
    if (!battle) return;
    advanceMissions(session, [&](const MissionPurpose& purpose) {
        const Goal goal(purpose);
        return goal.kind == Kind::KillInStage && goal.monster == monster && goal.isIn(battle->level.ID);
    });
}

void passStageLevel(Session& session, uint32_t id, int grade) {
    const auto* level = theAtt.table<BattleStageDLevelAttribute>().find(id);
    if (!level) return;
    Progress& progress = session.hero().progress;
    if (progress.grades.contains(id)) session.count(Active_ReplayStage);
    if (!progress.grades.contains(id) && level->firstPassItem)
        giveOrMail(session, level->firstPassItem,
                   level->isTreasureBox() ? LostItem::treasureBox : LostItem::firstPass);
    progress.grades[id] = std::max(progress.grades[id], grade);
    session.send(NetPacket_IntInt(kGrade, int32_t(id), progress.grades[id]));
    countPass(session, *level, grade);
}

// With whoever is to be defeated there.
void countSweep(Session& session, const BattleStageDLevelAttribute& level) {
    countPass(session, level, Evaluation_FiveStars);
    advanceMissions(session, [&](const MissionPurpose& purpose) {
        const Goal goal(purpose);
        return goal.kind == Kind::KillInStage && has(goal.levels, level.ID);
    });
}

void answerTreasureBox(Session& session, const NetPacket_Int& request) {
    const auto* level = theAtt.table<BattleStageDLevelAttribute>().find(request.value);
    if (!level || !level->isTreasureBox() || session.hero().progress.grades.contains(level->ID)) return;
    passStageLevel(session, level->ID, Evaluation_FiveStars);
    NetPacket_BattleAward prize;
    prize.kind = prize.chest;
    prize.money = int(level->awardCoins);
    prize.experience = int(level->awardExp);
    if (const auto* item = ItemRef(level->firstPassItem).record) prize.items = {{item->ID, 1}};
    session.send(prize);
}

// ---- Daily missions

void Session::count(DailyCounter counter) {
    send(NetPacket_IntInt(kDailyCounter, counter, ++hero().progress.today.counters[counter]));
}

void answerDailyCounters(Session& session, const NetPacket_Null&) {
    reachEndedGoals(session.hero());
    const auto& counters = session.hero().progress.today.counters;
    NetPacket_MissionDaily_FlushAll message;
    message.counters = {counters.begin(), counters.end()};
    session.send(message);
    sendClaims(session);
}

// Of the six kinds of awards the missions give three.
void answerDailyAward(Session& session, const NetPacket_Int& request) {
    Progress::Today& today = session.hero().progress.today;
    const auto* mission = theAtt.table<MissionDailyAttribute>().find(request.value);
    const auto* awards = theAtt.table<MissionDailyAwardAttribute>().find(session.hero().level / 10);
    if (!mission || !awards || has(today.claimed, request.value) || !mission->isDone(today.counters)) return;
    today.claimed.push_back(request.value);
    constexpr int kGoldAward = 2, kCopperAward = 3, kReputationAward = 4;
    const int amount = awards->amountFor(*mission);
    if (mission->awardColumn == kGoldAward) session.grant(Money_Gold, amount);
    if (mission->awardColumn == kCopperAward) session.grant(Money_Copper, amount);
    if (mission->awardColumn == kReputationAward) session.grant(SingleValue_Reputation, unsigned(amount));
    sendClaims(session);
}

// ---- Achievements

void answerAchievementGift(Session& session, const NetPacket_AchievementAwardGift& request) {
    Progress& progress = session.hero().progress;
    NetPacket_AchievementAwardGift answer = request;
    const auto step = QXAchievementSubject::GetAchievementSubAttributeByID(request.type, int(request.step));
    if (step.gold < 0 || request.step >= 31) {
        answer.result = answer.invalidId;
    } else if (!progress.achievements.contains(request.type) ||
               progress.achievements[request.type] < step.goal) {
        answer.result = answer.notCompleted;
    } else if (hasBit(uint32_t(progress.gifts[request.type]), request.step)) {
        answer.result = answer.takenBefore;
    } else {
        if (step.firstItem && !giveGoods(session, step.firstItem, step.firstItemCount)) return;
        answer.result = answer.given;
        progress.gifts[request.type] |= 1 << request.step;
        session.grant(Money_Gold, step.gold);
        session.grant(Money_Copper, step.coin);
        session.grant(SingleValue_Drug, unsigned(step.drug));
        session.grant(SingleValue_Proficiency, unsigned(step.potential));
    }
    answer.giftFlags = progress.gifts[request.type];
    session.send(answer);
}

}  // namespace localserver
