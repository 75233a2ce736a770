// What lower rooms and controls ask of the HUD.
#include "Classes/UI/Dialog/famous/famous_layer.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/shops/StoreLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/hud_screens.h"

namespace Tarnhold {

CMainGameLayer::CMainGameLayer() {
    auto& asked = screens<HudScreens>();
    // One that is on its way out is silent.
    auto answer = [this]<class... Arguments>(ScreenEvent<Arguments...>& request,
                                             void (CMainGameLayer::*operation)(Arguments...)) {
        subscriptions_.listen(request, [this, operation](Arguments... arguments) {
            if (gameApp().mainLayer.get() == this) (this->*operation)(arguments...);
        });
    };
    answer(asked.openBattleStageChooseDialog, &CMainGameLayer::openBattleStageChooseDialog);
    answer(asked.openChangeNameLayer, &CMainGameLayer::openChangeNameLayer);
    answer(asked.openCombatSortDialg, &CMainGameLayer::openCombatSortDialg);
    answer(asked.openDynastyFightDialog, &CMainGameLayer::openDynastyFightDialog);
    answer(asked.openEveryDayGameActivity, &CMainGameLayer::openEveryDayGameActivity);
    answer(asked.openFamousDialog, &CMainGameLayer::openFamousDialog);
    answer(asked.openGameActivity, &CMainGameLayer::openGameActivity);
    answer(asked.openGolbalMapLayer, &CMainGameLayer::openGolbalMapLayer);
    answer(asked.openGuiBaiDialog, &CMainGameLayer::openGuiBaiDialog);
    answer(asked.openHomeDialog, &CMainGameLayer::openHomeDialog);
    answer(asked.openLandReward, &CMainGameLayer::openLandReward);
    answer(asked.openLevelUpgradeGiftDialog, &CMainGameLayer::openLevelUpgradeGiftDialog);
    answer(asked.openMoJinAwardDialog, &CMainGameLayer::openMoJinAwardDialog);
    answer(asked.openMoJinDialog, &CMainGameLayer::openMoJinDialog);
    answer(asked.openRedeemCodeDialog, &CMainGameLayer::openRedeemCodeDialog);
    answer(asked.openStoreDialog, &CMainGameLayer::openStoreDialog);
    answer(asked.openTargetDialog, &CMainGameLayer::openTargetDialog);
    answer(asked.openEquipForgeDialg, &CMainGameLayer::openEquipForgeDialg);
    answer(asked.openEquipGemDialg, &CMainGameLayer::openEquipGemDialg);
    subscriptions_.listen(asked.openFamousInfoDialog, [this](unsigned id) {
        if (auto* famous = getDialog<CFamousLayer>()) famous->OpenFamousInfoDialog(id);
    });
    answer(asked.openPetDialog, &CMainGameLayer::openPetDialog);
    answer(asked.openSkillDialog, &CMainGameLayer::openSkillDialog);
    answer(asked.openStorePage, &CMainGameLayer::openStorePage);
    answer(asked.openPrivateChatDialog, &CMainGameLayer::openPrivateChatDialog);
    answer(asked.openPKAnswerDialog, &CMainGameLayer::openPKAnswerDialog);
    answer(asked.openItemSetListDialog, &CMainGameLayer::openItemSetListDialog);
    answer(asked.openShopKitbagDialog, &CMainGameLayer::openShopKitbagDialog);
    answer(asked.openTreasureShopKitbagDialog, &CMainGameLayer::openTreasureShopKitbagDialog);
    answer(asked.openBattleActivityDialog, &CMainGameLayer::openBattleActivityDialog);
    answer(asked.openBattleActivityFixTimeDialogIfDue, &CMainGameLayer::openBattleActivityFixTimeDialogIfDue);
    answer(asked.openFightResultDialog, &CMainGameLayer::openFightResultDialog);
    answer(asked.addQuickAttackAward, &CMainGameLayer::addQuickAttackAward);
    answer(asked.closeAllUI, &CMainGameLayer::closeAllUI);
    answer(asked.closeChargeInput, &CMainGameLayer::closeChargeInput);
    answer(asked.prepareFamousDialog, &CMainGameLayer::prepareFamousDialog);
    answer(asked.prepareDynastyFightDialog, &CMainGameLayer::prepareDynastyFightDialog);
}

void CMainGameLayer::openStorePage(unsigned page) {
    btnOpenStoreCallback(nullptr);
    if (StoreLayer* store = getStoreLayer()) store->SwitchPage(page);
}

void CMainGameLayer::closeChargeInput() {
    popTopmostUI(getChargeInputLayer());
}

void CMainGameLayer::prepareFamousDialog(bool& isOpen) {
    const CommonLayer* dialog = getFamousLayer();
    isOpen = dialog && dialog->isVisible();
}

void CMainGameLayer::prepareDynastyFightDialog() {
    getDialog("DynastyFightLayer");
}

}  // namespace Tarnhold
