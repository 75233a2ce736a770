// How often the hero has entered each of the activities' battles today.
#pragma once

#include "Classes/common/screen_events.h"
#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

class BattleActivityUnit;
class HeroParts;

class QXBattleActivitySubject : public NamedSubject<QXBattleActivitySubject> {
public:
    static constexpr char kName[] = "BattleActivity";

    struct Entry {
        uint32_t count = 0;
        const BattleActivityUnit* record = nullptr;
    };

    bool Initialize(HeroParts* owner, unsigned dirtyBit, QXSubject* parent) override;
    int SerializeXml(XmlNode& node, int load, int flags) override;
    void OnNextDayUpdateSubject() override;

    Entry* getBattleActivityUnit(unsigned id);  // null for one that the table lacks
    void SynBattleActivityNum(unsigned id, unsigned count);

    // No count: the lowest grade that he may still enter today. The server says what a new day makes of it.
    uint32_t practiceRoomCount = 0;

private:
    void entryFields(XmlFields& x);

    std::vector<Entry> entries_;
};

struct BattleActivityScreens {
    ScreenEvent<> countsChanged;  // CBattleActivityLayer::UpdateConsume
};

}  // namespace Tarnhold
