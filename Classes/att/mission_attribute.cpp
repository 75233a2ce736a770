// The attributes of missions.
#include "Classes/att/mission_attribute.h"

namespace Tarnhold {

// Binds a mission to XML, from who may accept it to its talks, awards and purpose, with one method
// for reading and writing.
void MissionAttribute::fields(XmlFields& x) {
    Attributes::fields(x);
    x.decimal("TaskClassify", classify)("RequireMinLevel", minLevel)("RequireMaxLevel", maxLevel);
    x("BitRequireProf", professions)("RequireVipLev", vipLevel);
    x("AcceptDesc", acceptTalk)("AcceptAnswer", acceptAnswer);
    x("UnderwayDesc", underwayTalk)("UnderwayAnswer", underwayAnswer);
    x("CompleteDesc", completeTalk)("CompleteAnswer", completeAnswer)("Content", content);
    x("HideOnUI", hidden)("PreQuest", afterAll)("PreQuestChoose", afterOneOf);
    x("AwardExp", awardExp)("AwardMoney", awardMoney)("Reputation", reputation);
    x("FamousGUID", famous)("AwardItems", awardItems);
    x("AcceptNavigate", acceptNpc)("CompletedNavigate", completeNpc)("PurposeType", purposeType);
    // The type decides which purpose object is made, so it has to be read before this, and the new
    // object must exist before "Purpose" is read into it. Writing keeps the object there is.
    if (x.reads) purpose = MissionPurpose::CreatePurpose(purposeType);
    x.child("Purpose", *purpose)("AAnimate", acceptStory)("CAnimate", completeStory);
}

}  // namespace Tarnhold
