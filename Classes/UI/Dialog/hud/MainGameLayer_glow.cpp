// The glow with which a function button asks for attention. The hero's configuration remembers it.
#include <algorithm>

#include "Classes/UI/Controller/game/MainFuncBtn.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/forge/equipment_forge_layer.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/subject/cooldown.h"
#include "Classes/subject/lotteries/qx_subject_lotterydraw.h"
#include "Classes/subject/missions/qx_subject_achievement.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

namespace {

constexpr float kToggleGlowScale = 1.1f;

XString glowKey(OpenMainBtnClassify function) {
    XString key;
    key.Format("Eff/%d", function);
    return key;
}

// The tabs of a dialog glow on the button that opens it.
OpenMainBtnClassify buttonFunctionOf(OpenMainBtnClassify function) {
    switch (function) {
        case OpenMainBtn_InternalDan:
            return OpenMainBtn_Pet;
        case OpenMainBtn_Advance:
        case OpenMainBtn_InlayGem:
        case OpenMainBtn_ComposeGem:
            return OpenMainBtn_Forge;
        case OpenMainBtn_Visit:
        case OpenMainBtn_Formation:
        case OpenMainBtn_Present:
            return OpenMainBtn_Famous;
        default:
            return function;
    }
}

void startGlow(const FunctionButtons& buttons, OpenMainBtnClassify function) {
    const auto found = std::ranges::find_if(buttons, [function](const MainFuncBtn* button) {
        return button->getFuncClassify() == function && button->getValid();
    });
    if (found != buttons.end()) (*found)->setRunAction(true);
}

// False when the function has a button there that does not glow.
bool endGlow(const FunctionButtons& buttons, OpenMainBtnClassify function) {
    MainFuncBtn* button = firstButtonOf(buttons, function);
    if (!button) return true;
    if (!button->getValid() || !button->getRunAction()) return false;
    button->setRunAction(false);
    return true;
}

bool hasSomethingToTake(const QXHeroUnit& hero, OpenMainBtnClassify function) {
    const auto& wheel = hero.lotteryDrawSubject;
    switch (function) {
        case OpenMainBtn_FirstPay:
            return true;
        case OpenMainBtn_Achievement:
            return hero.achievementSubject && hero.achievementSubject->IsShowNotify();
        case OpenMainBtn_Lottery:
            return wheel && wheel->freeSpins != 0 && cooldownLeft(wheel->cooldown) == 0;
        default:
            return false;
    }
}

}  // namespace

void CMainGameLayer::setMainBtnEffect(OpenMainBtnClassify id, bool on) {
    gameApp().setDataToHeroConfig(glowKey(id), on ? "1" : "0");
    const OpenMainBtnClassify function = buttonFunctionOf(id);
    if (auto* forge = dynamic_cast<CEquipmentForgeLayer*>(findDialog("CEquipmentForgeLayer")))
        forge->setMainBtnEffect(id, on);
    if (on) {
        startGlow(allButtons_, function);
        startGlow(closedColumn_.buttons, function);
    } else if (!endGlow(allButtons_, function) || !endGlow(closedColumn_.buttons, function)) {
        return;
    }
    setTotalBtnEffect();
}

void CMainGameLayer::updateMainEffect(OpenMainBtnClassify id) {
    if (const auto hero = leadHero(); hero && hasSomethingToTake(*hero, id)) setMainBtnEffect(id, true);
}

void CMainGameLayer::initMainBtnEffect() {
    for (MainFuncBtn* button : mainRow_.buttons) {
        if (atoi(gameApp().getDataFromHeroConfig(glowKey(button->getFuncClassify()))) != 0)
            button->setRunAction(true);
    }
    setTotalBtnEffect();
}

// The toggle glows for the buttons that are folded away behind it.
void CMainGameLayer::setTotalBtnEffect() {
    if (!toggle_) return;
    if (mainRow_.isVisible()) continueNewFunctionGuide();
    const bool glows =
        !mainRow_.isVisible() && std::ranges::any_of(mainRow_.buttons, &MainFuncBtn::getRunAction);

    engine::Node* effect = toggle_->getChildByTag(MainFuncBtn::kEffectTag);
    if (glows && !effect) {
        effect = UIXMLMgr::createCommonCtrlByName("mainbtn_effect", toggle_);
        if (effect) effect->setScale(kToggleGlowScale);
    }
    if (effect) effect->setVisible(glows);
}

}  // namespace Tarnhold
