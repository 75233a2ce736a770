// The choices around a battle: a stage on the map, one of its difficulty levels, a chest after the victory.
// Their dialogs decide what the signs mean.
#pragma once

#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/CommonNode.h"

namespace engine {
class Texture;
}

namespace Tarnhold {

class BattleStageAttribute;
class ItemAttribute;

// "stage_choose_ctl". Enabled while it shows a stage that the hero may see.
class StageUnitCtl : public Clickable<Tagged<engine::Node>> {
public:
    enum Tag {
        kHighlightTag = 1,
        kPictureTag = 2,
        kNameTag = 3,
        kMainMissionTag = 9,
        kMissionTag = 10,
        kMaterialTag = 11,
        kPotentialTag = 12,
        kFirstLightTag = 101,  // one for each difficulty level
        kTreasureTag = 201,
    };

    StageUnitCtl() { setEnable(false); }

    void SetStageId(unsigned stageId);  // 0 hides it
    const BattleStageAttribute* getStage() const { return stage_; }
    // Both read the hero's progress.
    void SetCompleteSign();
    void SetTreasureBoxEffect();

    void setGray(bool gray);
    void ShowOrHideHightlight(bool shown);
    void ShowMissionSign(bool hasMission, bool isMain);
    void ShowMaterialSign(bool shown);
    void ShowQiannengSign(bool shown);

private:
    void centreLights(size_t count);

    const BattleStageAttribute* stage_ = nullptr;
};

// The common control "common_battle_dlev_choose_unit".
class BattleDlevChooseCtl : public Clickable<CommonNode> {
public:
    enum Tag {
        kPictureTag = 1,
        kFirstStarTag = 7,
        kClosedTag = 12,
        kMainMissionTag = 13,
        kMaterialTag = 14,
        kPotentialTag = 15,
        kMissionTag = 16,
        kFrameTag = 17,
    };

    void initData(int index);       // of the level in its stage
    void setGray(bool gray);        // and disabled
    void setStarsLight(int count);  // puts none out
    void setChoose(bool chosen);
    bool getChoose() const { return chosen_; }

    void setMissionHighlight(bool hasMission, bool isMain);
    void setMaterialHighlight(bool shown);
    void setQiannengHighlight(bool shown);

private:
    bool chosen_ = false;
};

// "battle_chest_unit".
class BattleChestCtl : public Clickable<Tagged<engine::Node>> {
public:
    enum Tag { kClosedTag = 1, kOpenedTag = 3, kAwardTag = 4, kGoldCostTag = 10, kCopperCostTag = 11 };

    void setCost(int gold, int copper);  // one below 1 is hidden
    int getGoldCost() const { return goldCost_; }
    void setChestAward(const ItemAttribute* item, unsigned count);  // opens it; the dialog fills in the award
    void SetBoxState(bool opened) { opened_ = opened; }
    bool GetBoxState() const { return opened_; }

    // Of the closed chest.
    void setFadeOut();
    void setFadeIn();
    void asynchUpdateIconShow(engine::Texture* texture);

private:
    void showCost(int tag, int cost);

    int goldCost_ = 0;
    bool opened_ = false;
};

}  // namespace Tarnhold
