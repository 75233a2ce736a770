// A mission that town NPCs give and take back.
#pragma once

#include "Classes/att/attributes.h"
#include "Classes/att/mission_purpose.h"

namespace Tarnhold {

class MissionAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/MissionAttribute.xml", 0x7D4D4A2D50D2779E};
    static constexpr int32_t kMainLine = 0, kSideLine = 1;

    int32_t classify = kMainLine;

    // Who may accept it.
    uint32_t minLevel = 0, maxLevel = 0;  // 0: no maximum
    uint32_t professions = 0;             // bit n admits profession n; 0 admits all
    uint32_t vipLevel = 0;
    std::vector<uint32_t> afterAll, afterOneOf;  // missions that he has completed

    // What the NPC says, and what the hero answers.
    XString acceptTalk, acceptAnswer;
    XString underwayTalk, underwayAnswer;
    XString completeTalk, completeAnswer;
    XString content;

    uint32_t awardExp = 0, awardMoney = 0, reputation = 0;
    _GUID famous;
    std::vector<std::pair<_GUID, int>> awardItems;

    MissionPurposeClassify purposeType = MissionPurposeClassify::None;
    REF<MissionPurpose> purpose = MissionPurpose::CreatePurpose(purposeType);  // never null

    _GUID acceptNpc, completeNpc;
    bool hidden = false;               // from the mission list and the tracker
    _GUID acceptStory, completeStory;  // each a MissionAnimateAttribute

    bool isMainLine() const { return classify == kMainLine; }

    void fields(XmlFields& x) override;
};

}  // namespace Tarnhold
