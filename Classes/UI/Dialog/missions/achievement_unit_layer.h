// The achievements of one group: a row for each, with the step that the hero is at.
#pragma once

#include <map>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/game/rows/AwardItemsUnit.h"

namespace Tarnhold {

class Achievement_SubAttribute;
class CommonGrid;
class CommonScrollLayer;

// "achievement_unit_ctl"
class AchievementPreviewUnit : public AchievementUnit, public CallbackNodeProtocol {
public:
    LAYOUT_CALLBACKS(AchievementPreviewUnit, CallbackNodeProtocol);

    void Refresh(const AchievementAttribute& achievement, int step, int percent, bool claimable);
    bool GetButtonEnable() const { return claimable_; }

private:
    void btnAwardCallback(engine::Object*);
    void showGoal(const XString& goal, int percent);
    bool showValue(const Achievement_SubAttribute& step);
    bool showItem(const Achievement_SubAttribute& step);
    void centreAward(bool hasValue, bool hasItem);

    int type_ = 0, step_ = 0;
    bool claimable_ = false;
};

class CAchievementUnitLayer : public CommonLayer {
public:
    bool initAfterCreate() override;

    void updateShow(int group);
    void renew() override;  // the row of an achievement that is complete now stays until the next opening

private:
    void AdjustListPos();

    CommonScrollLayer* scroll_ = nullptr;
    CommonGrid* grid_ = nullptr;
    std::map<int, AchievementPreviewUnit*> rows_;  // by type
};

}  // namespace Tarnhold
