// What the login screen shows, how that comes in, and what its buttons do.
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/controls/button_pause.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/entry/ActivityOperationLayer.h"
#include "Classes/UI/Dialog/entry/LoginScene.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/login_progress.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/packet.h"
#include "engine/actions.h"
#include "engine/director.h"
#include "engine/menu.h"
#include "foundation/log.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

enum Tag {
    kEnterTag = 1004,
    kFirstUnusedTag = 1005,  // buttons that no platform of this build shows
    kLastUnusedTag = 1010,
    kQuitTag = 1011,
    kResourceVersionTag = 1012,
    kVersionTag = 1013,
    kServerBoxTag = 1112,
    kServerNameTag = 1113,
    kWelcomeTag = 1114,
    kRoleCreationTag = 1300,
    kIntroTag = 2305,
    kTitleTag = 2306,
    kFirstTimeTag = 2307,
    kControlsTag = 9999,
};

// The first entry, in seconds from its start.
constexpr float kIntroAt = 0.21f, kTitleAt = 2.52f, kAnnouncementAt = 2.82f, kControlsAt = 2.94f;
constexpr float kFadeSeconds = 0.3f;

enum LoginAction { kEntered, kRegistered, kChangedAccount };

void showAfter(Node& node, float wait, Action* then = nullptr) {
    node.runAction(Sequence::create(Delay::create(wait), Show::create(), then));
}

}  // namespace

const CallbackTable<CLoginLayer> CLoginLayer::callbacks = {
    {"btnEnter", &CLoginLayer::btnEnterCallback},
    {"btnServerList", &CLoginLayer::btnServerListCallback},
    {"btnRegister", &CLoginLayer::btnRegisterCallback},
    {"btnChgAcc", &CLoginLayer::btnChgAccCallback},
    {"btnAutoRegister", &CLoginLayer::btnAutoRegisterCallback},
    {"btnChangesPwd", &CLoginLayer::btnChangesPwdCallback},
    {"btnCallback", &CLoginLayer::btnCallback},
};

template <class Control>
Control* CLoginLayer::findOrLog(int tag) const {
    auto* control = find<Control>(tag);
    if (!control) logLine("CLoginLayer::initAfterCreate() faild: cannot find btn by tag[%d]", tag);
    return control;
}

bool CLoginLayer::initAfterCreate() {
    if (auto* enter = findOrLog<MenuItem>(kEnterTag)) WaitingNote::attach(*this, *enter, doingOfLogin);
    for (int tag = kFirstUnusedTag; tag <= kLastUnusedTag; ++tag) {
        if (auto* button = findOrLog<MenuItem>(tag)) button->setVisible(false);
    }
    XString resourceVersion;
    resourceVersion.Format("RVersion: %d.%d.%d", kMajorVersion, kMinorVersion, kPatchVersion);
    setPartText(this, kResourceVersionTag, resourceVersion);
    setPartText(this, kVersionTag,
                translateFormat("当前版本: %d.%d.%d", kMajorVersion, kMinorVersion, kPatchVersion));

    serverName_ = findOrLog<CTTFLabel>(kServerNameTag);
    if (const Node* box = find(kServerBoxTag)) serverBoxPlace_ = box->getPosition();
    welcome_ = findOrLog<CTTFLabel>(kWelcomeTag);
    if (welcome_) {
        welcomePlace_ = welcome_->getPosition();
        welcome_->setVisible(true);
        if (const XString& account = gameApp().account; !account.IsEmpty() && !loginProgress().lacksHero) {
            welcome_->setString(translateFormat("%s,欢迎你归来！", account.c_str()));
            welcome_->setOpacity(0);
        }
    }
    announcement_ = CActivityOperationLayer::create(this);
    return true;
}

void CLoginLayer::onEnter() {
    CommonLayer::onEnter();
    updateData();
    gameApp().PlayMusic(gameApp().configDoc.FindAttribValueEx("LoginScene/Music"), true);

    presentTitle();
    if (announcement_ && !introPlayed) showAfter(*announcement_, kAnnouncementAt);
    if (const Node* controls = find(kControlsTag)) {
        for (const auto children = controls->getChildren(); Node * control : *children)
            presentControl(*control, introPlayed ? 0 : kControlsAt);
    }
    introPlayed = true;
}

void CLoginLayer::updateData() {
    if (gameApp().lastServer.name.IsEmpty()) {
        gameApp().connectToSvrlist();
    } else {
        updateServerBtn();
    }
}

void CLoginLayer::updateServerBtn() {
    if (serverName_) serverName_->setString(gameApp().lastServer.name);
}

// ---- the entry

void CLoginLayer::presentTitle() {
    if (auto* intro = find<CommonSprite>(kIntroTag)) {
        intro->stopAllActions();  // its layout has started it
        intro->setVisible(false);
        if (!introPlayed && intro->storedAction) showAfter(*intro, kIntroAt, intro->storedAction->copy());
    }
    showPart(this, kFirstTimeTag, !introPlayed);
    if (auto* title = find<Sprite>(kTitleTag)) {
        title->setOpacity(0);
        showAfter(*title, introPlayed ? 0 : kTitleAt, FadeIn::create(kFadeSeconds));
    }
}

void CLoginLayer::presentControl(Node& control, float wait) {
    const int tag = control.getTag();
    if (tag >= kFirstUnusedTag && tag <= kLastUnusedTag) return;
    control.setVisible(false);
    control.stopAllActions();
    switch (tag) {
        case kEnterTag:
            control.setScale(1);
            return showAfter(control, wait + kFadeSeconds);
        case kServerBoxTag:
            control.setPosition({-control.getContentSize().width, serverBoxPlace_.y});
            return showAfter(control, wait, Ease::out(MoveTo::create(0.1f, serverBoxPlace_), 3));
        case kWelcomeTag:
            return presentWelcome(wait + kFadeSeconds);
        default:
            return showAfter(control, wait, FadeIn::create(kFadeSeconds));
    }
}

// It sinks in, stays for a moment and sinks away. A layout keeps it out with a leading space.
void CLoginLayer::presentWelcome(float wait) {
    if (!welcome_ || welcome_->getString().IsEmpty() || welcome_->getString().view().starts_with(' ')) return;
    welcome_->setPosition(welcomePlace_ + Point{0, 100});
    Action* come = Group::create(MoveTo::create(1, welcomePlace_), FadeIn::create(1));
    Action* go = Group::create(MoveTo::create(0.8f, welcomePlace_ - Point{0, 50}), FadeOut::create(0.8f));
    showAfter(*welcome_, wait, Sequence::create(come, Delay::create(2), go));
}

// ---- the buttons

void CLoginLayer::btnEnterCallback(Object* sender) {
    gameApp().WriteOperateLog(Log_Login, kEntered, 0);
    if (auto* button = dynamic_cast<MenuItem*>(sender))
        pauseButton(*button, [] { return loginProgress().isUnderWay(); });
    gameApp().quickLoginGameServer();
}

void CLoginLayer::btnServerListCallback(Object*) {
    gameApp().SwitchTo_ServerSelectScene(false);
}

void CLoginLayer::btnRegisterCallback(Object*) {
    gameApp().SwitchTo_CreateAccountScene();
    gameApp().WriteOperateLog(Log_Login, kRegistered, 0);
}

void CLoginLayer::btnChgAccCallback(Object*) {
    gameApp().SwitchTo_InputUserScene();
    gameApp().WriteOperateLog(Log_Login, kChangedAccount, 0);
}

void CLoginLayer::btnAutoRegisterCallback(Object*) {
    gameApp().account = gameApp().password = "";
    gameApp().quickLoginGameServer();
}

void CLoginLayer::btnChangesPwdCallback(Object*) {
    gameApp().changePasswordOutGame();
}

void CLoginLayer::btnCallback(Object* sender) {
    const int tag = sender->asNode()->getTag();
    if (tag == kQuitTag) return backKeyPressed();
    if (tag == kRoleCreationTag) return gameApp().SwitchTo_RoleCreationScene();
    logLine("btn of tag[%d] pressed", tag);
}

// The page that covers it while the town loads lets the key through.
void CLoginLayer::backKeyPressed() {
    if (!LoadingLayer::isShown()) director().requestEnd();
}

}  // namespace Tarnhold
