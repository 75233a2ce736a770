// How far the hero has come in the story's stages: each level's grade, and how often he has passed it today.
#pragma once

#include "Classes/att/battle_evaluation.h"
#include "Classes/common/screen_events.h"
#include "Classes/subject/qx_major_subject.h"

namespace Tarnhold {

class HeroParts;
struct NetPacket_Sweep;
struct NetPacket_SweepTen;

// CSweepLayer::Refresh; then CBattleDLevelChooseLayer::renew.
struct SweepScreens {
    ScreenEvent<const NetPacket_Sweep&, bool& /*isShown*/> sweptOnce;
    ScreenEvent<const NetPacket_SweepTen&, bool& /*isShown*/> sweptTenTimes;
};

class QXBattleSchedule : public NamedSubject<QXBattleSchedule, QXMajorSubject> {
public:
    static constexpr char kName[] = "BattleSchedule";
    static constexpr unsigned kMaxLevelId = 0x100000;

    struct BattleCompleteUnit {
        uint32_t BattleId = 0;
        uint32_t Times = 0;

        void fields(XmlFields& x) { x("BattleId", BattleId)("Times", Times); }
    };

    bool Initialize(HeroParts* owner, unsigned dirtyBit, QXSubject* parent) override;
    int SerializeXml(XmlNode& node, int load, int flags) override;
    void OnNextDayUpdateSubject() override;

    // A level is named by the ID of its BattleStageDLevelAttribute.
    int GetSchedule(unsigned level) const;  // its grade
    bool IsBattleCompleted(unsigned level) const { return GetSchedule(level) != Evaluation_None; }
    unsigned GetCompleteTimes(unsigned level) const;  // today

    // The server's grade replaces the old one, even a better one.
    bool SetSchedule(unsigned level, BattleEvaluation evaluation, bool = false);
    void SetSweepSchedule(int level, int count);
    void OnSwept(int times);

    bool TestOpenTreasureBox(unsigned level) const;
    bool OpenTreasureBox(unsigned level);

    int sweptLevel = 0;  // which the server was asked to sweep: its answer doesn't say
    Tovic::MultDelegate<void(QXBattleSchedule*, unsigned level, BattleEvaluation)> event;

private:
    void countCompletions(unsigned level, unsigned times);

    std::vector<uint32_t> grades_;  // four bits each, from level 1 on
    std::vector<BattleCompleteUnit> completions_;
};

}  // namespace Tarnhold
