// The time prison: a tower with a battle on each floor, climbed anew every day. The floors that the hero has
// passed today make him stronger in it.
#pragma once

#include <map>

#include "Classes/common/screen_events.h"
#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

struct NetPacket_PetSoltTopList;
struct NetPacket_SoltTopList;
struct NetPacket_TimePrisionTopList;

// Each comes with the new value.
enum class TimePrisionEvent : int {
    HistoryFloor,
    TodayFloor,
    Reset,
    FloorCompleted,
    ExtraBuff,
    TopListFloor
};

// Floors count from 1. A stat is named by its number in BattleData.
class QXTimePrisionSubject : public NamedSubject<QXTimePrisionSubject> {
public:
    static constexpr char kName[] = "TimePrision";
    static constexpr int kResetGold = 30;
    static constexpr unsigned kFloorsAtOnce = 10;

    int SerializeXml(XmlNode& node, int load, int flags) override;
    void OnNextDayUpdateSubject() override { OnReset(true); }

    int GetNextFloor() const;  // -1 at the top
    bool HasFloorComplete(unsigned floor) const;
    int GetBuffValue(int stat) const;

    bool AttackNextFloor();
    // Ten floors at once, far enough below his best: their price, and that of their gold boxes.
    static int GetAttackRandomFloorGold();
    int GetRandomFloorGoldBox() const;
    bool TestAttackRandomFloor() const;
    bool AttackRandomFloor(bool withBoxes);
    bool TestReset(bool pay) const;
    bool Reset();

    void QueryTopList();
    void QueryPetTopList();
    void QueryCommonTopList(int kind);
    void OpenRankings();  // with the best fighters, once they have come

    void HighestChanged(bool today, unsigned floor);
    void CompleteFloor(unsigned floor, unsigned);
    void OnAddExtraBuff(int stat, int value);
    void OnReset(bool daily);
    void UpdateTopListFloor(unsigned floor);
    void UpdateBuffValue();

    uint32_t historyFloor = 0, todayFloor = 0, topListFloor = 0;
    bool resetUsed = false;
    bool opensRankings = false;  // the next answer does, also when it comes late; those to the tabs don't
    Tovic::MultDelegate<void(TimePrisionEvent, unsigned)> event;

private:
    std::map<int, int> floorBuffs_, extraBuffs_;
    std::vector<int32_t> completed_;  // a bit a floor
};

struct RankingScreens {
    ScreenEvent<const NetPacket_TimePrisionTopList&> timePrison;  // CTimePrisionTopListLayer::updateList
    ScreenEvent<const NetPacket_PetSoltTopList&> pets;            // CombatSortLayer::UpdataPetUI
    ScreenEvent<const NetPacket_SoltTopList&> common;             // CombatSortLayer::UpdataCommonUI
};

}  // namespace Tarnhold
