// The attributes of famous persons and formations.
#include "Classes/att/famous_attribute.h"

namespace Tarnhold {

void FamousAttribute::fields(XmlFields& x) {
    Attributes::fields(x);
    x("Relation", relation)("Quality", quality)("Experience", experience)("Exchange", exchange);
    x("UseGold", useGold)("Reputation", reputation)("MaxReputation", maxReputation);
    x("Like", likes)("sSdesc", description)("nRandGoods", randomGoods);
    x("nRandEvent0", randomEvents[0])("nRandEvent1", randomEvents[1]);
    x("nRandEvent2", randomEvents[2])("nRandEvent3", randomEvents[3]);
    x("nRandFamousSuccess", randomFamousSuccess)("nVisitAddSpeedGold", visitSpeedUpGold);
    x("nStartMoney", startMoney)("nEndMoney", endMoney)("nChaoDai", dynasty)("nTime", visitSeconds);
    x("m_nID", sourceId)("m_nType", sourceType)("nState", state);
    x("nStateValue0", relationOfState[0])("nStateValue1", relationOfState[1]);
    x("nStateValue2", relationOfState[2])("nStateValue3", relationOfState[3]);
    x("nStateValue4", relationOfState[4]);
    x("m_Animate1", stories[0])("m_Animate2", stories[1])("m_Animate3", stories[2])("m_Animate4", stories[3]);
    x("m_FamousAnimate", ownStory)("sFindStr", findText);
    x.children("itemGUID", presents).children("skillgoods", rewards);
    x.children("goodsvect", goods).children("FamousGuidVect", related);
    x.child("BD", stats)("ICONWAYS", icon);
}

std::vector<unsigned> FormationAttribute::getValueIndex() const {
    std::vector<unsigned> indexes;
    for (unsigned index = 1; index <= BattleData::kStatCount; ++index) {
        const bool shown = BattleDataExClassify(index) != BattleDataExClassify::MagicDamage;
        if (shown && getValueByIndex(index) != BattleData::Stat()) indexes.push_back(index);
    }
    return indexes;
}

void FormationAttribute::fields(XmlFields& x) {
    Attributes::fields(x);
    x("strFormationName", showName)("Icon", icon)("nLv", level)("nQuality", quality);
    x("nextFormation", nextLevel)("FormationLev1", firstLevel);
    x.child("BD", stats).children("FamousFormation", members);
}

}  // namespace Tarnhold
