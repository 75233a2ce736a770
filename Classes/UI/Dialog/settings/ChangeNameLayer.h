// The dialog of a rename card. It does not wait for the server, whose answer renames the hero.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CTextField;

class ChangeNameLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(ChangeNameLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void btnCloseCallback(engine::Object* sender) override;

    void SetWalletSlot(unsigned slot) { walletSlot_ = slot; }  // where the card lies in the backpack

private:
    static constexpr unsigned kNoSlot = 0xFFFFFFFF;

    void btnConfirmCallback(engine::Object* sender);
    void btnPasteCallback(engine::Object* sender);

    CTextField* nameField_ = nullptr;
    unsigned walletSlot_ = kNoSlot;
    Tovic::Subscription cardChosen_;
};

}  // namespace Tarnhold
