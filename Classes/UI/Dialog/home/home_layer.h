// What the hero's own home and a friend's have in common: both are built from ui_config_home_farm.xml.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/subject/home/qx_subject_home.h"

namespace Tarnhold {

class CFarmlandUnitCtl;

class HomeLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(HomeLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override { CommonLayer::setVisible(visible); }  // without a sound

    // By the minute, while a goddess gathers.
    virtual void onPrayTimerPerMinCallback() = 0;
    virtual void onFarmfieldClicked(engine::Node* field) = 0;

protected:
    enum Tag {
        kYardTag = 14200,  // hidden until a friend's home has come
        kTitleTag = 14203,
        kPetHouseTag = 14220,  // the cleanings, as "1/2"
        kGiftTimeTag = 14221,
        kGiftTag = 14222,
        kPetStageTag = 14223,
        kRecordTag = 14225,
        kPetAreaTag = 14226,
        kNoPetHouseTag = 14227,
        kBroomTag = 14228,
        kFieldTag = 14230,  // and five more
        kCopperTag = 14260,
        kGoldTag = 14261,
        kVitalityTag = 14262,
        kThieveryTag = 14263,
        kThroneLevelTag = 14270,
        kThroneRateTag = 14271,
        kGatheredTag = 14272,
        kGatheringTimeTag = 14273,
        kGoddessTag = 14274,
        kGoddessNameTag = 14276,
        kTakeExpTag = 14277,
        kDriveOutTag = 14278,
        kSpeedUpTag = 14279,
        kPrayTag = 14280,
        kFindTag = 14281,
        kThroneTag = 14283,
        kNextLevelTag = 14284,
        kNextPriceTag = 14285,
        kNextHeroLevelTag = 14286,
        kSpeedUpPriceTag = 14287,
    };

    // Whose home it is; empty while that isn't known.
    virtual XString ownerName() const = 0;

    void showOwner(const XString& name);
    void showCleanings(unsigned count);
    void showGift(bool ready);
    static void showCrop(CFarmlandUnitCtl& field, int state, FarmPlantClassify kind,
                         ItemQualityClassify quality);

    void showThrone(unsigned level);
    void showGoddess(const XString& owner, int exp, unsigned secondsLeft);  // nobody's while `owner` is empty
    void showAmount(int tag, int amount);

    std::array<CFarmlandUnitCtl*, QXHomeSubject::kMostFields> fields_{};
    int missingTag_ = 0;  // of the last control that the layout lacks

private:
    void btnFeedCallback(engine::Object*);
    void btnPrayCallback(engine::Object*);
    void btnAwardExpCallback(engine::Object*);
    void btnSpeedUpPrayCallback(engine::Object*);
    void onMinuteGathered();
};

}  // namespace Tarnhold
