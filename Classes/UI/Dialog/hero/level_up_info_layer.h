// What a new level brings: higher figures, perhaps a skill to learn, and the way to the next gift.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonGrid;
class HeroParts;

class CLevelUpInfoLayer : public CommonFullScreenFuncLayer {
public:
    static constexpr int kGuideAsItCloses = -2;  // for openLeadLayerForMainMissionTrack()
    LAYOUT_CALLBACKS(CLevelUpInfoLayer, CommonFullScreenFuncLayer);
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void btnCloseCallback(engine::Object* button) override;
    void RefreshData();  // before each showing

private:
    void showNewSkill(const HeroParts& hero);
    void showNextGift(int level);
    void showClaim(bool shown);
    void showFigures(const HeroParts& hero);
    void fitPanel();
    void startAction();
    void showGuide();
    void btnCheckFuncCallback(engine::Object* button);
    void btnCheckGiftCallback(engine::Object* button);

    engine::Node *panel_ = nullptr, *skill_ = nullptr, *gift_ = nullptr;
    std::array<engine::Node*, 3> upperParts_{};  // above the skill: they move down when there is none
    engine::Node *levelsToGo_ = nullptr, *giftWords_ = nullptr;
    CommonGrid* giftItems_ = nullptr;
    float giftHeight_ = 0;
    float lowerHeight_ = 0;  // of the skill and the gift, as far as they are shown
    engine::Point skillPlace_;
    engine::Point wordsPlace_;
    int giftRow_ = -1;
    bool hasNewSkill_ = false;
    Tovic::Subscription heroChanged_;
};

}  // namespace Tarnhold
