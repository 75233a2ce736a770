#include "Classes/UI/Dialog/settings/ChangeNameLayer.h"

#include "Classes/UI/Controller/controls/CTextField.h"
#include "Classes/UI/Dialog/roles/role_name.h"
#include "Classes/unit/goods/goods_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/platform.h"

namespace Tarnhold {

const CallbackTable<ChangeNameLayer> ChangeNameLayer::callbacks = {
    {"Confirm", &ChangeNameLayer::btnConfirmCallback},
    {"Paste", &ChangeNameLayer::btnPasteCallback},
};

bool ChangeNameLayer::initAfterCreate() {
    constexpr int kNameFieldTag = 27001;
    nameField_ = find<CTextField>(kNameFieldTag);
    cardChosen_ = screens<GoodsScreens>().renameCardChosen.subscribe(
        [this](int slot) { SetWalletSlot(unsigned(slot)); });
    return true;
}

void ChangeNameLayer::btnCloseCallback(engine::Object* sender) {
    if (nameField_) nameField_->setString(nameField_->getPlaceholder());
    CommonFullScreenFuncLayer::btnCloseCallback(sender);
}

void ChangeNameLayer::btnConfirmCallback(engine::Object* sender) {
    const auto hero = leadHero();
    if (hero && checkRoleName(nameField_) && hero->ChangeName(walletSlot_, nameField_->getString()))
        btnCloseCallback(sender);
}

// Pasted text may be longer than what can be typed: the server decides.
void ChangeNameLayer::btnPasteCallback(engine::Object*) {
    const XString text = engine::getClipboardText();
    if (nameField_ && !text.IsEmpty()) nameField_->setString(text);
}

}  // namespace Tarnhold
