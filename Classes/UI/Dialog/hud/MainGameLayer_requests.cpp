// What lower rooms and controls ask of the HUD.
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/famous/famous_layer.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/hud_screens.h"
#include "Classes/netpkt/unanswered.h"

namespace Tarnhold {

namespace {

// Amounts of the player's choice have no button here. A platform's build that sells them opens the dialog.
void closeChargeInput() {
    gameApp().popTopmostUI(findDialog("ChargeInputLayer"));
}

// The answer goes back through isOpen. If no HUD answers the request, isOpen keeps the value that
// the asker gave it, so he should set it beforehand.
void prepareFamousDialog(bool& isOpen) {
    const CommonLayer* dialog = getDialog("CFamousLayer");
    isOpen = dialog && dialog->isVisible();
}

// Only the call to getDialog matters here: its result is dropped and nothing is put on the screen.
void prepareDynastyFightDialog() {
    getDialog("DynastyFightLayer");
}

}  // namespace

// Ties the requests in HudScreens to the functions that fulfil them, so that the asker needs to
// know neither the HUD nor its dialogs. A request served by a plain function takes one more line
// with answer.
void CMainGameLayer::answerRequests() {
    auto& asked = screens<HudScreens>();
    // One that is on its way out is silent, and so is an answer that the player has taken back.
    auto answer = [this]<class... Arguments>(ScreenEvent<Arguments...>& request,
                                             void (*operation)(Arguments...)) {
        subscriptions_.listen(request, [this, operation](Arguments... arguments) {
            // Tested when the request comes, not when it is subscribed to. While one HUD replaces
            // another both may be listening, and without the comparison one request would open its
            // dialog twice.
            if (gameApp().mainLayer.get() == this && !unansweredRequests().isUnwanted())
                operation(arguments...);
        });
    };
    // The argument types are deduced from the event and from the function, and both must agree
    // exactly; a mismatch does not compile.
    answer(asked.openBattleStageChooseDialog, openBattleStageChooseDialog);
    answer(asked.openChangeNameLayer, openChangeNameLayer);
    answer(asked.openCombatSortDialg, openCombatSortDialg);
    answer(asked.openDynastyFightDialog, openDynastyFightDialog);
    answer(asked.openEveryDayGameActivity, openEveryDayGameActivity);
    answer(asked.openFamousDialog, openFamousDialog);
    answer(asked.openGameActivity, openGameActivity);
    answer(asked.openGolbalMapLayer, openGolbalMapLayer);
    answer(asked.openGuiBaiDialog, openGuiBaiDialog);
    answer(asked.openHomeDialog, openHomeDialog);
    answer(asked.openLandReward, openLandReward);
    answer(asked.openLevelUpgradeGiftDialog, openLevelUpgradeGiftDialog);
    answer(asked.openMoJinAwardDialog, openMoJinAwardDialog);
    answer(asked.openMoJinDialog, openMoJinDialog);
    answer(asked.openRedeemCodeDialog, openRedeemCodeDialog);
    answer(asked.openStoreDialog, openStoreDialog);
    answer(asked.openTargetDialog, openTargetDialog);
    answer(asked.openEquipForgeDialg, openEquipForgeDialg);
    answer(asked.openEquipGemDialg, openEquipGemDialg);
    // Calls a method of the dialog, which a plain function pointer can't carry, so it has a
    // listener of its own. If there is no CFamousLayer, nothing happens.
    subscriptions_.listen(asked.openFamousInfoDialog, [this](unsigned id) {
        if (auto* famous = getDialog<CFamousLayer>()) famous->OpenFamousInfoDialog(id);
    });
    answer(asked.openPetDialog, openPetDialog);
    answer(asked.openSkillDialog, openSkillDialog);
    answer(asked.openStorePage, openStorePage);
    answer(asked.openPrivateChatDialog, openPrivateChatDialog);
    answer(asked.openPKAnswerDialog, openPKAnswerDialog);
    answer(asked.openItemSetListDialog, openItemSetListDialog);
    answer(asked.openShopKitbagDialog, openShopKitbagDialog);
    answer(asked.openTreasureShopKitbagDialog, openTreasureShopKitbagDialog);
    answer(asked.openBattleActivityDialog, openBattleActivityDialog);
    answer(asked.openBattleActivityFixTimeDialogIfDue, openBattleActivityFixTimeDialogIfDue);
    answer(asked.openFightResultDialog, openFightResultDialog);
    answer(asked.addQuickAttackAward, addQuickAttackAward);
    // Named with its namespace, so that a member of the layer with the same name can't be taken
    // for it.
    answer(asked.closeAllUI, Tarnhold::closeAllUI);
    answer(asked.closeChargeInput, closeChargeInput);
    // The argument type is deduced as a reference here, so what prepareFamousDialog writes lands
    // in the asker's variable.
    answer(asked.prepareFamousDialog, prepareFamousDialog);
    answer(asked.prepareDynastyFightDialog, prepareDynastyFightDialog);
}

}  // namespace Tarnhold
