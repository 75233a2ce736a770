// The glow with which a function button asks for attention. The hero's configuration remembers it.
#include <algorithm>

#include "Classes/UI/Controller/game/MainFuncBtn.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/forge/equipment_forge_layer.h"
#include "Classes/UI/Dialog/hud/function_rows.h"
#include "Classes/UI/Dialog/hud/main_buttons.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/screen_tables.h"
#include "Classes/subject/activities/qx_subject_active.h"
#include "Classes/subject/cooldown.h"
#include "Classes/subject/lotteries/qx_subject_lotterydraw.h"
#include "Classes/subject/missions/qx_subject_achievement.h"
#include "Classes/unit/hero/hero_mail.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_tipinfo.h"

namespace Tarnhold {

namespace {

constexpr float kToggleGlowScale = 1.1f;
constexpr auto kWholeTipList = TipInfoEvent(3);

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

bool hasSomethingToTake(const HeroParts& hero, OpenMainBtnClassify function) {
    const auto& wheel = hero.lotteryDrawSubject;
    switch (function) {
        case OpenMainBtn_FirstPay:
            return true;
        case OpenMainBtn_Achievement:
            return hero.achievementSubject && hero.achievementSubject->IsShowNotify();
        case OpenMainBtn_Lottery:
            return wheel && wheel->isOpen && wheel->freeSpins != 0 && cooldownLeft(wheel->cooldown) == 0;
        case OpenMainBtn_Activeness:
            return hero.activeSubject && hero.activeSubject->isBoxWaiting();
        default:
            return false;
    }
}

// Any other kind is a mail.
bool isForFunctionButton(const XString& kind) {
    return kind.c_str()[0] == '_';
}

bool holdsMail(const QXTipinfo& tips) {
    return std::ranges::any_of(tips.entries,
                               [](const auto& entry) { return !isForFunctionButton(entry.second->type); });
}

}  // namespace

void MainButtons::setMainBtnEffect(OpenMainBtnClassify id, bool on) {
    gameApp().setDataToHeroConfig(glowKey(id), on ? "1" : "0");
    const OpenMainBtnClassify function = buttonFunctionOf(id);
    if (auto* forge = dynamic_cast<CEquipmentForgeLayer*>(findDialog("CEquipmentForgeLayer")))
        forge->setMainBtnEffect(id, on);
    if (on) {
        startGlow(all_, function);
        startGlow(rows_->closedColumn.buttons, function);
    } else if (!endGlow(all_, function) || !endGlow(rows_->closedColumn.buttons, function)) {
        return;
    }
    setTotalBtnEffect();
}

void MainButtons::updateMainEffect(OpenMainBtnClassify id) {
    if (const auto hero = leadHero(); hero && hasSomethingToTake(*hero, id)) setMainBtnEffect(id, true);
}

void MainButtons::initMainBtnEffect() {
    for (MainFuncBtn* button : rows_->main.buttons) {
        if (atoi(gameApp().getDataFromHeroConfig(glowKey(button->getFuncClassify()))) != 0)
            button->setRunAction(true);
    }
    setTotalBtnEffect();
}

// The toggle glows for the buttons that are folded away behind it.
void MainButtons::setTotalBtnEffect() {
    if (!rows_->toggle) return;
    if (rows_->main.isVisible()) onSeen();
    const bool glows =
        !rows_->main.isVisible() && std::ranges::any_of(rows_->main.buttons, &MainFuncBtn::getRunAction);

    engine::Node* effect = rows_->toggle->getChildByTag(MainFuncBtn::kEffectTag);
    if (glows && !effect) {
        effect = UIXMLMgr::createCommonCtrlByName("mainbtn_effect", rows_->toggle);
        if (effect) effect->setScale(kToggleGlowScale);
    }
    if (effect) effect->setVisible(glows);
}

// ---- Mail, and the notices of features

void MainButtons::showNotices() {
    updateTipInfos(kWholeTipList, 0, {});
}

void MainButtons::updateTipInfos(TipInfoEvent event, long long id, const XString& name) {
    const auto hero = leadHero();
    if (!hero) return;
    const QXTipinfo& tips = *hero->mail->tipinfo;
    bool lit = reminder.button && reminder.button->getRunAction();
    auto announce = [&](const XString& kind) {
        isForFunctionButton(kind) ? setMainBtnShowTip(kind, true) : void(lit = true);
    };

    if (event == kWholeTipList) {
        for (const auto& [_, entry] : tips.entries)
            announce(entry->type);
    } else if (event == TipInfoEvent::Added) {
        if (const TipinfoPtr entry = tips.FindTipinfo(id)) announce(entry->type);
    } else if (event != TipInfoEvent::Deleted) {
        return;
    } else if (isForFunctionButton(name)) {
        setMainBtnShowTip(name, false);
    } else {
        lit = lit && holdsMail(tips);
    }
    showReminder(lit);
}

void MainButtons::showReminder(bool lit) {
    MainFuncBtn* button = reminder.button;
    if (!button) return;
    button->setRunAction(lit);
    button->setValid(lit);
    button->setEnabled(lit);
    if (lit) reminder.show(reminder.hasRoom);
}

void MainButtons::setMainBtnShowTip(const XString& name, bool on) {
    const TipInfoAtt* row = rowOrNothing(screenTables().tipButtons, name);
    MainFuncBtn* button = row ? findFuncButton(row->buttonTag) : nullptr;
    if (!button) return;
    button->setRunAction(on);
    if (button->linkedBtn) button->linkedBtn->setRunAction(on);
}

}  // namespace Tarnhold
