// What every dialog and panel is: a layer that a layout builds, that hears of the keys and may pop up.
#pragma once

#include "Classes/UI/Controller/layout/callback_protocols.h"
#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "Classes/common/renewals.h"
#include "engine/scene.h"

namespace Tarnhold {

class CommonLayer : public Tagged<engine::Layer>, public CallbackNodeProtocol {
public:
    // The direct children of a popup: what grows and shrinks, and what dims the screen behind it.
    static constexpr int kPanelTag = 70997, kMaskTag = 70996;
    static constexpr int kCoverTag = 70993;  // in the panel of a large dialog: hides what stays beside it
    static constexpr int kCrossTag = 70994;  // of the button that closes it, on whatever page
    // For a popup to come or to go, and for all that makes way for it or comes back.
    static constexpr float kPopSeconds = 0.2f;

    static CommonLayer* create() { return engine::make<CommonLayer>(); }

    // The layout's controls are there: the place to find them and to subscribe. False fails the build.
    virtual bool initAfterCreate() { return true; }
    // It is time to be hidden; for a popup, after its animation.
    virtual void callbackVisibleFalse();
    // A popup has reached its full size.
    virtual void callbackVisibleTrue();
    // The HUD has closed it.
    virtual void afterClose() {}

    // Shows what the server has told. It comes whenever the layer appears, and again while it is seen when
    // the server has told that as a whole. What the player has chosen, typed or paid for stays.
    virtual void renew() {}
    // What the server tells only to who asks may have changed while the line was lost.
    virtual void askAgain() {}

    void setVisible(bool visible) override;
    void visit() override;
    void popupAnimation(bool show);  // stands still while the layer is off the stage
    bool isHiding() const;           // a popup that is still visible, but shrinks away
    engine::Node* getPanel();        // without one the layer itself
    // The parent of its pages. They are laid out in the whole layer, and come and go with the panel.
    engine::Node* getPageGround();
    // It is gone at once, but its picture leaves like that of a hidden one.
    void removeSoftly();
    // Its buttons mean something else from now on. They take no tap before that can have been seen or, where
    // he hasn't asked for it, read.
    enum Notice { kSeen, kRead };
    void turnPage(Notice needed);
    // What stands there now has been on the screen. A slow phone shows it late.
    bool wasSeen() const { return pictures_ > 1; }
    // Since it was shown, whatever its page. What nobody has seen needs no way out.
    bool wasDrawn() const { return wasDrawn_; }
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

    bool releaseOnClose = true;  // else the HUD keeps it for the next opening
    bool isPopup = false;

protected:
    void renewInPlace();  // while the player looks at it: his lists stay where he has scrolled to

private:
    void comeAnew() { pictures_ = 0; }

    unsigned shownState_ = stateRenewals - 1;  // none yet
    unsigned knownLine_ = lineRenewals;
    int pictures_ = 0;  // since it came, up to 2: by then the first one is on the screen
    bool wasDrawn_ = false;
};

// The base of the feature dialogs. It opens with a sound, and answers "btnClose" and "btnQuestion".
class CommonFullScreenFuncLayer : public CommonLayer {
public:
    LAYOUT_CALLBACKS(CommonFullScreenFuncLayer, CommonLayer);

    void setVisible(bool visible) override;
    void backKeyPressed() override { btnCloseCallback(nullptr); }  // where its layout takes the key
    virtual void btnCloseCallback(engine::Object* sender);
    virtual void btnQuestionCallback(engine::Object* /*sender*/) {}  // there are no help pages
};

// A page of rules: "btnClose" and the back key hide it.
class CRuleLayer : public CommonLayer {
public:
    LAYOUT_CALLBACKS(CRuleLayer, CommonLayer);

    void backKeyPressed() override { setVisible(false); }
    void btnCloseCallBack(engine::Object* /*sender*/) { backKeyPressed(); }
};

}  // namespace Tarnhold
