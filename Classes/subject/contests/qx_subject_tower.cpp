// The hero's way up the time prison, and the buffs that it has earned him.
#include "Classes/subject/contests/qx_subject_tower.h"

#include "Classes/att/contest_tables.h"
#include "Classes/common/bits.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/requests/stages.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/hero_parts.h"

namespace Tarnhold {

namespace {

// Row 0 is no floor: its buff holds from the start.
const std::vector<TimePrisionAtt>& floors() {
    return contestTables().prisonFloors;
}

// "stat;value;stat;value"
std::map<int, int> readBuffs(const XString& text) {
    using Decimal = PropertyGridEditor::DecimalConvert<int32_t>;
    const std::vector<XString> pieces = piecesOf(text, ";", false);
    std::map<int, int> buffs;
    for (size_t i = 0; i + 1 < pieces.size(); i += 2) {
        buffs[Decimal::FromString(pieces[i])] = Decimal::FromString(pieces[i + 1]);
    }
    return buffs;
}

unsigned buffOf(const std::map<int, int>& buffs, int stat) {
    const auto found = buffs.find(stat);
    return found == buffs.end() ? 0 : found->second;
}

}  // namespace

int QXTimePrisionSubject::SerializeXml(XmlNode& node, int load, int) {
    XmlFields x(node, load);
    x("HFloor", historyFloor)("DFloor", todayFloor)("TFloor", topListFloor);
    x("Reset", resetUsed)("Complete", completed_);
    if (load) {
        extraBuffs_ = readBuffs(node.FindAttribValue("EBuff"));
        UpdateBuffValue();
    }
    return 1;
}

int QXTimePrisionSubject::GetNextFloor() const {
    return rowOrNothing(floors(), int64_t(todayFloor) + 1) ? int(todayFloor + 1) : -1;
}

bool QXTimePrisionSubject::HasFloorComplete(unsigned floor) const {
    const int32_t* word = floor != 0 ? rowOrNothing(completed_, (floor - 1) / 32) : nullptr;
    return word && hasBit(uint32_t(*word), (floor - 1) % 32);
}

int QXTimePrisionSubject::GetBuffValue(int stat) const {
    using enum BattleDataExClassify;
    const auto kind = BattleDataExClassify(stat);
    if (kind != MaxLife && kind != PhysicDamage && kind != PhysicDefence) return 0;
    return int(buffOf(floorBuffs_, stat) + buffOf(extraBuffs_, stat));
}

void QXTimePrisionSubject::UpdateBuffValue() {
    floorBuffs_.clear();
    for (size_t floor = 0; floor <= todayFloor && floor < floors().size(); ++floor) {
        const TimePrisionAtt& row = floors()[floor];
        if (row.buffStat != 0) floorBuffs_[row.buffStat] += row.buffPermille;
    }
}

// ---- Actions

bool QXTimePrisionSubject::AttackNextFloor() {
    if (GetNextFloor() < 0) return refuse("已达到顶层了！");
    return sendRequest(kAttackNextFloor());
}

// The list is read with a 0 before the file's first number.
int QXTimePrisionSubject::GetAttackRandomFloorGold() {
    const int* price = rowOrNothing(contestTables().TimePrisionAttack, 1);
    return price ? *price : 0;
}

int QXTimePrisionSubject::GetRandomFloorGoldBox() const {
    const int64_t last = int64_t(todayFloor) + kFloorsAtOnce;
    if (historyFloor < last) return 0;
    int gold = 0;
    for (int64_t floor = todayFloor + 1; floor <= last; ++floor) {
        if (const TimePrisionAtt* row = rowOrNothing(floors(), floor)) gold += row->boxGold;
    }
    return gold;
}

bool QXTimePrisionSubject::TestAttackRandomFloor() const {
    if (historyFloor <= kFloorsAtOnce) return refuse("需要挑战到十一层之后才可开启一键挑战");
    return todayFloor < historyFloor - kFloorsAtOnce || refuse("今日挑战次数已用尽");
}

bool QXTimePrisionSubject::AttackRandomFloor(bool withBoxes) {
    if (historyFloor <= kFloorsAtOnce) return TestAttackRandomFloor();
    const int64_t price = int64_t(GetAttackRandomFloorGold()) + (withBoxes ? GetRandomFloorGoldBox() : 0);
    if (!owner_ || !owner_->testPay(Money_Gold, price)) return false;
    return TestAttackRandomFloor() && sendRequest(kAttackTenFloors(withBoxes));
}

bool QXTimePrisionSubject::TestReset(bool pay) const {
    if (resetUsed) return refuse("每天只能重置一次");
    const bool isAtTheFoot = todayFloor == 0 && !HasFloorComplete(1);  // he would pay for nothing
    if (isAtTheFoot) return refuse("今天还没有通过任何一层");
    return !pay || (owner_ && owner_->testPay(Money_Gold, kResetGold));
}

bool QXTimePrisionSubject::Reset() {
    return TestReset(true) && sendRequest(kResetTower());
}

void QXTimePrisionSubject::QueryTopList() {
    sendUntilAnswered(kAskForTowerTopList());
}

void QXTimePrisionSubject::QueryPetTopList() {
    sendUntilAnswered(kAskForPetRanking());
}

void QXTimePrisionSubject::QueryCommonTopList(int kind) {
    sendUntilAnswered(kAskForRanking(kind));
}

void QXTimePrisionSubject::OpenRankings() {
    constexpr int kFighters = 0;
    opensRankings = true;
    QueryCommonTopList(kFighters);
}

// ---- The server's answers

void QXTimePrisionSubject::HighestChanged(bool today, unsigned floor) {
    (today ? todayFloor : historyFloor) = floor;
    if (today) UpdateBuffValue();
    event(today ? TimePrisionEvent::TodayFloor : TimePrisionEvent::HistoryFloor, floor);
}

void QXTimePrisionSubject::CompleteFloor(unsigned floor, unsigned) {
    if (floor == 0 || floor > floors().size()) return;
    const size_t word = (floor - 1) / 32;
    if (word >= completed_.size()) completed_.resize(word + 1);
    completed_[word] |= 1 << (floor - 1) % 32;
    event(TimePrisionEvent::FloorCompleted, floor);
}

void QXTimePrisionSubject::OnAddExtraBuff(int stat, int value) {
    extraBuffs_[stat] = value;
    event(TimePrisionEvent::ExtraBuff, unsigned(value));
}

void QXTimePrisionSubject::OnReset(bool daily) {
    todayFloor = 0;
    resetUsed = !daily;
    completed_.clear();
    extraBuffs_.clear();
    UpdateBuffValue();
    event(TimePrisionEvent::Reset, resetUsed);
}

void QXTimePrisionSubject::UpdateTopListFloor(unsigned floor) {
    topListFloor = floor;
    event(TimePrisionEvent::TopListFloor, floor);
}

}  // namespace Tarnhold
