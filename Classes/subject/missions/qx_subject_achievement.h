// The hero's progress with each type of achievement, and the steps that he has newly reached.
#pragma once

#include <deque>

#include "Classes/common/screen_events.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

using Achievement_Type = int32_t;  // 1 to 39

struct AchievementScreens {
    ScreenEvent<Achievement_Type> giftAnswered;
};

class QXAchievementSubject : public NamedSubject<QXAchievementSubject> {
public:
    static constexpr char kName[] = "Achievement";
    enum TitleKind { NormalMonster = -10010, EliteMonster = -10011, ArenaRank = -10012 };

    using ProgressMap = std::map<Achievement_Type, AchievementProgress>;

    int SerializeXml(XmlNode& node, int load, int flags) override;

    // The server's news.
    void SetProgressData(ProgressMap progress) { progress_ = std::move(progress); }
    void UpdateProgress(Achievement_Type type, int value, int, const XString&) {
        UpdateProgressIntegerParameters(type, value);
    }
    void UpdateProgressIntegerParameters(Achievement_Type type, int value);
    void UpdateAchievementGiftFlag(Achievement_Type type, uint64_t giftFlags);

    const ProgressMap& GetProgressData() const { return progress_; }
    AchievementProgress GetAchievementProgress(Achievement_Type type) const;  // empty when there is none

    // The town announces them one at a time, the oldest first. An empty step when none is left.
    size_t GetNewAchievementCount() const { return newAchievements_.size(); }
    Achievement_SubAttribute GetNewAchievement();

    // Is there a gift to take, on that tab or on any?
    bool IsShowTabNotify(unsigned group) const;
    bool IsShowNotify() const;

    // The records of a type by their id, and its only one: an empty record when it has none or several.
    static std::map<uint32_t, const AchievementAttribute*> GetAchievementDataByType(Achievement_Type type);
    static const AchievementAttribute& GetAchievementData(Achievement_Type type);
    static Achievement_SubAttribute GetAchievementSubAttributeByID(unsigned type, int index);  // or gold -1
    // The goal of the first step that is about a monster of the same name, or -1.
    static int GetAchievementNumberByGUID(const _GUID& monster, Achievement_Type type);
    static XString GetAchievementSubTitle(int kind, unsigned type, int index, int value);
    static bool SplitAchievementID(long long id, short& type, short& step, int& value);

private:
    ProgressMap progress_;
    std::deque<Achievement_SubAttribute> newAchievements_;
};

}  // namespace Tarnhold
