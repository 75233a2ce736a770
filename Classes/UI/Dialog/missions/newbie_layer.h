// A page of a dialog's guide, which the player leafs through. Nothing in the game opens one yet.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CNewbieLayer : public CommonFullScreenFuncLayer {
public:
    // Only its own names: a page has no button that closes it.
    MenuSelector getMenuSelectorFunc(const char* name) override { return callbacks.find(name); }
    static const CallbackTable<CNewbieLayer> callbacks;

    bool initAfterCreate() override;
    void backKeyPressed() override {}
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

    void setPage(CommonLayer& owner, int page);
    void close();  // its picture flies to the button in the owner that brings the guide back

    // The page to show in place of this one. With the flag the guide is over.
    Tovic::MultDelegate<void(engine::Node* owner, int flag, int page)> pageAsked;

private:
    void nextpage(engine::Object*) { pageAsked(owner_.get(), 0, page_ + 1); }
    void prepage(engine::Object*);
    void endGuide() { pageAsked(owner_.get(), 1, 0); }

    engine::Weak<CommonLayer> owner_;
    int page_ = 0;
    bool turnsBySliding_ = false;
};

}  // namespace Tarnhold
