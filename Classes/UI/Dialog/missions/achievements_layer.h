// The hero's achievements, a page for each of five groups. Every step that he reaches has a gift to claim.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class ActivityUnitBtn;
class CAchievementUnitLayer;
class CommonGrid;
class CommonScrollLayer;

class CAchievementsLayer : public CommonFullScreenFuncLayer {
public:
    bool initAfterCreate() override;
    void renew() override;

    CAchievementUnitLayer* GetAchievementUnitLayer() const { return page_; }
    // From the server's list; the dialog itself is content with the game's own.
    static void RequestAchievementData();

private:
    void InitBtns();
    void onUnitClicked(engine::Object* face);
    void openPage(int group);
    ActivityUnitBtn* button(int index) const;

    CommonScrollLayer* scroll_ = nullptr;
    CommonGrid* buttons_ = nullptr;
    engine::Node* pageArea_ = nullptr;
    CAchievementUnitLayer* page_ = nullptr;
    Tovic::Subscription answered_;
};

}  // namespace Tarnhold
