// The attributes of timed activities.
#include "Classes/att/activity_attribute.h"

namespace Tarnhold {

void CounterpartData::fields(XmlFields& x) {
    Attributes::fields(x);
    x("Icon", icon)("AwardIcon", awardIcon)("Desc", description);
    x("nNum", entriesPerDay)("type", type)("nLevel", openingLevel);
    x("nBattleID", battle)("npcID", npc)("guidNavigateNpc", navigateNpc);
    x("strStartTime", startTime)("strEndTime", endTime)("strStartTime1", secondStartTime);
    x("nAddNumFlg", sellsEntries)("nActivityType", activityType)("nOrder", order);
}

void BattleActivityUnit::fields(XmlFields& x) {
    Attributes::fields(x);
    x("nLevel", level)("nVipLevel", vipLevel);
    x("nUsePhysical", useStamina)("nUseGold", useGold)("nUseMoney", useMoney);
    x("nPhysical", stamina)("nMoney", money)("nGold", gold);
    x("sIconPath", icon)("sPicture0", picture0)("sPicture1", picture1);
    x("mapid", mapId)("Itemid", item)("strDesc0", description)("nNum", entriesPerDay);
}

void BattleActivityAttribute::fields(XmlFields& x) {
    Attributes::fields(x);
    x.children("battleGUID", battles);
    x("Desc", descriptions[0])("Desc1", descriptions[1])("Desc2", descriptions[2])("Desc3", descriptions[3]);
    x("strPath", paths[0])("strPath1", paths[1])("strPath2", paths[2]);
}

void MoJinAttribute::fields(XmlFields& x) {
    Attributes::fields(x);
    x("GuidNpc", npc)("Des1", descriptions[0])("Des2", descriptions[1])("Des3", descriptions[2]);
    x("Item1", items[0])("Item2", items[1])("Item3", items[2]);
    x("MoJinTimesCondition1", timesConditions[0])("MoJinTimesCondition2", timesConditions[1]);
}

}  // namespace Tarnhold
