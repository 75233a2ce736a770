// The hero's own home: he plants and harvests, cleans his pet house, and his goddess or a friend's gathers
// experience in the lotus throne.
#pragma once

#include "Classes/UI/Dialog/home/home_layer.h"
#include "Classes/UI/Dialog/home/walking_pet.h"
#include "Classes/unit/hero/hero_profile.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class CFeedChickenInfoPopup;
class CMenuTTFLabel;
enum class PetEvent : int;

class CHomeFarmLayer : public HomeLayer {
public:
    LAYOUT_CALLBACKS(CHomeFarmLayer, HomeLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;

    void OnMoneyChanged(MoneyClassify kind, int amount, int change);
    void OnLevChanged(SingleValueClassify kind, int value, int change);
    void OnTimerCallback(TimePoolClassify timer, int seconds, int formerLength);
    void onHomeFuncChanged(HomeFuncEvent event, int a, int b, const XString& name);

    // ---- The farm: home_farm_layer.cpp

    void updateFarmfield(unsigned index);
    void updateFarmfields();
    void updateStealTimesShow(unsigned left);
    void onFarmfieldClicked(engine::Node* field) override;

    // ---- Planting: home_farm_layer_plants.cpp

    void openPlantFunc();
    void openPlantList(FarmPlantClassify kind);
    void closeAllLayer();

    // ---- The pet house and the throne: home_farm_layer_pethouse.cpp, home_farm_layer_throne.cpp

    void updateChickenShow();
    void updatePetShow();
    void OnPetChanged(const stl::shared_ptr<QXPetUnit>& pet, PetEvent event, int, int);

    void updatePrayBaseData();
    void updatePrayDynamicData();
    void onPrayTimerPerMinCallback() override;
    void onCemeteryChanged(HomeFuncEvent event, int value, const XString& name);

private:
    XString ownerName() const override;
    void listen();

    void hurryCrop(unsigned field);
    void setPlantData(engine::Node& option, FarmPlantClassify kind, ItemQualityClassify quality);
    bool showRaising(CMenuTTFLabel& button);  // false when the field can't be raised
    void renewRaising();
    void btnPlantCallback(engine::Object* seed);
    void btnPlantMoneyCallback(engine::Object*);
    void btnPlantExpCallback(engine::Object*);
    void btnPlantVitalityCallback(engine::Object*);
    void btnFieldUpLevelCallback(engine::Object*);
    void btnCloseAllCallback(engine::Object*) { closeAllLayer(); }

    void btnFeedListCallback(engine::Object*);
    void btnFriendCallback(engine::Object*);
    void btnFindGodCallback(engine::Object*);
    void btnKickOutCallback(engine::Object*);

    void showNextThroneLevel();

    unsigned chosenField_ = 0;
    FarmPlantClassify chosenKind_ = 0;
    engine::Node *deeds_ = nullptr, *seeds_ = nullptr;
    CFeedChickenInfoPopup* cleaners_ = nullptr;
    WalkingPet pet_;
    Tovic::Subscriptions events_;
};

}  // namespace Tarnhold
