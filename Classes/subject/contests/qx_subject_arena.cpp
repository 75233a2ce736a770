// What the hero may do in the arena. Its counts change only by the server's word.
#include "Classes/subject/contests/qx_subject_arena.h"

#include "Classes/att/contest_tables.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/bits.h"
#include "Classes/common/device_clock.h"
#include "Classes/common/question.h"
#include "Classes/common/sounds.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/hero_gifts.h"
#include "Classes/unit/hero/hero_parts.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum LogAction : unsigned { kLogBuy, kLogCooldown, kLogChallenge, kLogAward };

constexpr const char* kBuysWithoutAsking = "Affirm/athletics/buynum";

const VipCapability* vipOf(const HeroParts* hero) {
    return hero ? hero->vip() : nullptr;
}

int64_t secondsLeft(int64_t end) {
    return end > secondsNow() ? secondsUntil(end) : 0;
}

}  // namespace

// ---- The document. The rank travels in the hero's profile.

void QXAthleticsSubject::PrepareSerializeXml(int load, int flags) {
    if (owner_ && !load && flags != 0) owner_->ModifySingleValue(SingleValue_Rank, rank);
}

int QXAthleticsSubject::SerializeXml(XmlNode& node, int load, int) {
    int64_t countdown = secondsLeft(countdownEnd), cooldown = secondsLeft(cooldownEnd);
    XmlFields x(node, load);
    x("CC", challengesUsed)("AC", challengesBought)("CW", cw_)("LR", lr_)("MaxR", bestRank);
    x("RTA", awardsTaken)("ST", countdown)("CD", cooldown);
    if (load) {
        countdownEnd = secondsFromNow(countdown);
        cooldownEnd = cooldown != 0 ? secondsFromNow(cooldown) : 0;
    }
    return 1;
}

void QXAthleticsSubject::FinishSerializeXml(int load, int) {
    if (owner_ && load) rank = owner_->GetSingleValue(SingleValue_Rank);
}

// ---- Actions

bool QXAthleticsSubject::TestChallengesLeft() const {
    return challengesUsed < kDailyChallenges || refuse("挑战次数已经使用完毕", 5);
}

bool QXAthleticsSubject::Challenge(int rival) {
    if (!owner_ || rival < 1 || rival > std::ssize(rivals)) return false;
    if (!TestChallengesLeft()) return false;
    if (secondsLeft(cooldownEnd) > 0) return refuse("你之前挑战失败，请稍等", 5);
    if (!sendAndLog(kChallengeArenaRival(rival), Log_Arena, kLogChallenge)) return false;
    playConfiguredSound("Sound/OpenFight");
    return true;
}

int64_t QXAthleticsSubject::priceOfNextChallenge() const {
    const VipCapability* vip = vipOf(owner_);
    const bool canBuy = vip && challengesUsed != 0 && int64_t(challengesBought) < vip->arenaPurchases;
    return canBuy ? 2 * (int64_t(challengesBought) + 1) : 0;
}

bool QXAthleticsSubject::AddChallengeCount() {
    if (!vipOf(owner_)) return false;
    if (challengesUsed == 0) return refuse("无须购买挑战次数", 5);
    const int64_t price = priceOfNextChallenge();
    if (price == 0) return refuse("购买挑战次数达到上限");
    if (!owner_->canPay(Money_Gold, price)) return refuse("元宝数量不足");

    const XString question = translateFormat("要花费%d元宝购买挑战次数吗?", int(price));
    askForGoldWith(question, unsigned(price), kBuysWithoutAsking, &SendAddChallengeCount);
    return true;
}

void QXAthleticsSubject::SendAddChallengeCount() {
    sendAndLog(kBuyArenaChallenge(), Log_Arena, kLogBuy);
}

// Each minute that has begun costs an ingot.
bool QXAthleticsSubject::ResetCoolDown() {
    const VipCapability* vip = vipOf(owner_);
    if (!vip) return false;
    if (!vip->clearsArenaCooldown) return refuse("vip级别过低,无法冷却时间", 5);
    const int64_t minutes = (secondsLeft(cooldownEnd) + 59) / 60;
    if (minutes == 0) return true;
    if (!owner_->canPay(Money_Gold, minutes)) return refuse("元宝数量不足");
    return sendAndLog(kClearArenaCooldown(), Log_Arena, kLogCooldown);
}

bool QXAthleticsSubject::isAwardTaken(size_t row) const {
    return hasBitOrLast(uint32_t(awardsTaken), int64_t(row));
}

bool QXAthleticsSubject::ReceiveAward(unsigned row) {
    const TopListAwardAtt* award = rowOrLast(contestTables().arenaRankAwards, row);
    if (!owner_ || !award) return false;
    if (award->rank < int64_t(bestRank)) return refuse("排名未达到", 5);
    if (isAwardTaken(row)) return refuse("已经领取过该奖励了", 2);
    if (award->gift && !owner_->gifts->TestAwardTopListGift(award->gift)) return refuse("你的背包空间不足");
    return sendAndLog(kTakeArenaAward(int32_t(row)), Log_Arena, kLogAward);
}

bool QXAthleticsSubject::IsHaveAwardNotGet() const {
    const auto& awards = contestTables().arenaRankAwards;
    for (size_t row = 0; row < awards.size(); ++row) {
        if (HasReached(awards[row].rank) && !isAwardTaken(row)) return true;
    }
    return false;
}

void QXAthleticsSubject::QueryForward() {
    sendUntilAnswered(kAskForArenaRivals());
}

void QXAthleticsSubject::QueryHistory() {
    sendUntilAnswered(kAskForArenaHistory());
}

void QXAthleticsSubject::QueryTopList() {
    sendUntilAnswered(kAskForArenaTopList());
}

// ---- The server's answers

// Whoever listens still sees the best rank from before.
void QXAthleticsSubject::FlushRecord(const NetPacket_AthleticsRecord& message) {
    challengesUsed = message.challengesUsed;
    challengesBought = message.challengesBought;
    cooldownEnd = secondsFromNow(message.cooldownSeconds);
    countdownEnd = secondsFromNow(message.refreshSeconds);
    const bool moved = std::exchange(rank, message.rank) != message.rank;
    event(this, moved ? RankChanged : RecordChanged);
    if (bestRank == 0 || message.rank < bestRank) bestRank = message.rank;
}

void QXAthleticsSubject::FlushForward(const NetPacket_AthleticsForward& message) {
    for (size_t place = 0; place < rivals.size(); ++place) {
        if (place < message.rivals.size()) {
            rivals[place] = message.rivals[place];
        } else {
            rivals[place].rank = 0;
        }
    }
    event(this, RivalsChanged);
}

void QXAthleticsSubject::FlushHistory(const NetPacket_AthleticsHistory& message) {
    history = message.lines;
    event(this, HistoryChanged);
}

}  // namespace Tarnhold
