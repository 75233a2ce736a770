// The timed activities: which of them run, and how often the hero has entered each today.
#pragma once

#include <vector>

#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

class CounterpartData;
class HeroParts;

// The second number of message 330, in both directions.
enum GameActivityNews : int32_t {
    GameActivity_Started = 0,
    GameActivity_Enter = 1,
    GameActivity_Finished = 2,  // by the hero
    GameActivity_Ended = 3,     // for everybody
    GameActivity_BuyEntry = 4,
    GameActivity_EntryBought = 5,
    GameActivity_ThiefHuntStarted = 6,
    GameActivity_ThiefHuntEnded = 7,
    GameActivity_Cleared = 8,
};

class QXGameActivity : public NamedSubject<QXGameActivity> {
public:
    static constexpr char kName[] = "Activity";
    static constexpr int kGoldForEntry = 50;

    struct Entry {
        const CounterpartData* record;  // never null
        bool isInside = false, isRunning = false;
        uint32_t entriesToday = 0, entriesBought = 0;
    };

    bool Initialize(HeroParts* owner, unsigned dirtyBit, QXSubject* parent) override;
    int get_Version() const override { return 0; }
    int SerializeXml(XmlNode& node, int load, int flags) override;
    void OnNextDayUpdateSubject() override { ClearGameActivityData(); }

    const std::vector<Entry>& get_Activities() const { return entries_; }  // in the table's order
    Entry* GetGameActivity(unsigned id);                                   // or null

    bool EnterGameActivity(unsigned id);
    void AddActivityNum(unsigned id);  // buys one more entry

    // The server's news. False for an unknown activity.
    bool ActivityStart(unsigned id) { return setRunning(id, true); }
    bool ActivityEnd(unsigned id) { return setRunning(id, false); }
    bool ActivityFinish(unsigned id);
    void OnActivity(unsigned id, bool refused);
    void SynAddGoldNum(unsigned id);
    void ClearGameActivityData();

    // Has he the level for all of that kind or name, and what is he told of the first?
    bool IsStartActivity(unsigned kind) const;
    bool IsStartActivity(const XString& name) const;
    XString GetActivityDesc(unsigned kind) const;
    XString GetActivityDesc(const XString& name) const;
    bool IsStartOneActivity() const;  // the red dot

private:
    bool setRunning(unsigned id, bool running);
    bool hasLevelFor(const Entry& entry) const;

    std::vector<Entry> entries_;  // none without an owner
};

}  // namespace Tarnhold
