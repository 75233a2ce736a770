// The attributes of stages, their levels and battle scenes.
#include "Classes/att/battle_stage_attribute.h"

#include <algorithm>

namespace Tarnhold {

void BattleStageAttribute::fields(XmlFields& x) {
    Attributes::fields(x);
    x("StageIcon", icon)("Desc", description)("DLvels", levels)("RefPopulace", npc);
}

void BattleStageDLevelAttribute::fields(XmlFields& x) {
    Attributes::fields(x);
    x.decimal("DLevel", difficulty)("Desc", description).decimal("Type", type);
    x("CostMoney", costMoney)("CostEnery", costStamina)("BattleScens", scenes);
    x("MinLevel", normal.minLevel)("Mission", normal.mission);
    x("PreBattle", normal.previousLevel)("PreBattleEv", normal.previousGrade);
    x("MinLevelE", elite.minLevel)("MissionE", elite.mission);
    x("PreBattleE", elite.previousLevel)("PreBattleEvE", elite.previousGrade);
    x("TimeCondition1", timeThresholds[0])("TimeCondition2", timeThresholds[1]);
    x("LifeCondition1", lifeThresholds[0])("LifeCondition2", lifeThresholds[1]);
    x("NormalSet", normalSet)("GoldSet", goldSet)("CostGold", costGold)("CostCoin", costCoin);
    x("CanAddTimes", canAddTimes)("FreeAddCondition", freeAddCondition)("FreeAddTimes", freeAddTimes);
    x("ItemList", itemList)("CoinCount", awardCoins)("EXP", awardExp);
    x("FBP", firstPassValue)("FBG", firstPassItem);
    x("RefPopulace", npc)("OwnerStage", stage)("CanAutoFight", canAutoFight)("CleanOutTimes", timesPerDay);
}

void MonsterFlashAtt::children(XmlFields& owner, std::vector<MonsterFlashAtt>& flashes) {
    owner.children("Flash", flashes);
    if (owner.reads) std::ranges::stable_sort(flashes, std::greater(), &MonsterFlashAtt::p);
}

void BattleSceneAttribute::fields(XmlFields& x) {
    Attributes::fields(x);
    x("BGScene", map)("Refs", references)("ExtraM", extraMonsters)("Roles", roles);
    x("Animate", openingStory)("CAnimate", closingStory)("BornLocation", bornLocation);
    x("SPS1", specialSkills[0])("SPS2", specialSkills[1]);
    x("Count", count)("NAuto", noAutoFight)("Total", total);
    if (x.reads) {
        BattleEndEffector::child(x, "BattleEnd", battleEnd);
        BattlePassCondition::child(x, "PassCondition", passCondition);
        BattleHeroInAreaEffector::child(x, "SceneArea0", areas[0]);
        if (x.node.FindFirstNode("SceneArea0")) BattleHeroInAreaEffector::child(x, "SceneArea1", areas[1]);
    }
    MonsterFlashAtt::children(x, flashes);
}

}  // namespace Tarnhold
