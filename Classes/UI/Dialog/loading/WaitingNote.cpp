#include "Classes/UI/Dialog/loading/WaitingNote.h"

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/login_progress.h"
#include "Classes/netpkt/unanswered.h"
#include "engine/scroll_view.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr char kLoading[] = "正在加载中……";

engine::Node* townsOverlay() {
    const MainGameScene* town = gameApp().mainScene.get();
    return town ? town->m_pMainFuncLayer : nullptr;
}

}  // namespace

WaitingNote* WaitingNote::attach(engine::Node& screen, engine::Node* place) {
    auto* note = UIXMLMgr::createNodeFromCommonCtlName<WaitingNote>("waiting_note");
    if (!note) return nullptr;
    note->place_ = place;
    note->setVisible(false);
    screen.addChild(note);
    note->scheduleUpdate();
    return note;
}

void WaitingNote::attach(engine::Node& screen, engine::Node& place, const Doing& doing) {
    if (WaitingNote* note = attach(screen, &place)) note->doing_ = doing;
}

void WaitingNote::attachWhile(const std::function<bool()>& loads, engine::Node& screen, engine::Node& place,
                              float hidesAfter) {
    WaitingNote* note = attach(screen, &place);
    if (!note) return;
    note->hidesAfter_ = 0;
    note->doing_ = [note, loads, hidesAfter]() -> const char* {
        if (loads()) return kLoading;
        note->hidesAfter_ = hidesAfter;  // the first page is there
        return nullptr;
    };
}

WaitingNote* WaitingNote::findAt(const engine::Node& screen, const engine::Node* place) {
    for (engine::Node* child : *screen.getChildren()) {
        auto* note = dynamic_cast<WaitingNote*>(child);
        if (note && note->place_ == place) return note;
    }
    return nullptr;
}

WaitingNote* WaitingNote::attachOnce(engine::Node& screen, engine::Node* place) {
    WaitingNote* note = findAt(screen, place);
    return note ? note : attach(screen, place);
}

void WaitingNote::awaitAnswers(engine::Node& screen, engine::Node* place, float hidesAfter) {
    WaitingNote* note = attachOnce(screen, place);
    if (!note) return;
    note->hidesAfter_ = note->hides_ ? 0 : hidesAfter;
    note->awaited_ = unansweredRequests().latest();
    note->doing_ = [note] {
        return unansweredRequests().awaitsAnswerTo(note->awaited_) ? kLoading : nullptr;
    };
    note->update(0);
}

void WaitingNote::awaitDialog() {
    engine::Node* overlay = townsOverlay();
    WaitingNote* note = overlay ? attachOnce(*overlay, nullptr) : nullptr;
    if (!note) return;
    note->awaited_ = unansweredRequests().latest();
    note->doing_ = [note, before = topmostDialog(), waits = true, isOnTop = true]() mutable {
        UnansweredRequests& requests = unansweredRequests();
        const CMainGameLayer* hud = gameApp().mainLayer.get();
        waits = waits && requests.awaitsAnswerTo(requests.latest());
        if (waits && before && hud && !hud->isStacked(before)) {
            requests.takeBack(note->awaited_);
            waits = false;
        }
        isOnTop = isOnTop && topmostDialog() == before;
        return waits && isOnTop ? kLoading : nullptr;
    };
}

bool WaitingNote::takeBackDialog() {
    engine::Node* overlay = townsOverlay();
    WaitingNote* note = overlay ? findAt(*overlay, nullptr) : nullptr;
    if (!note || !note->doing_()) return false;
    unansweredRequests().takeBack(note->awaited_);
    note->doing_ = [] { return nullptr; };
    return true;
}

void WaitingNote::update(float dt) {
    const char* doing = doing_();
    waited_ = doing ? waited_ + dt : 0;
    const bool isLong = waited_ >= kPatience;
    const bool hides = doing && waited_ >= hidesAfter_;
    if (std::exchange(hides_, hides) != hides && place_) place_->setVisible(!hides);
    if (!isLong) doing = nullptr;
    if (std::exchange(shown_, doing) == doing) return;
    if (doing) say(translate(doing));
    setVisible(doing);
}

// In the middle of its place, and as wide as the text. Beside a narrow one it leaves the caption alone.
void WaitingNote::say(const char* text) {
    constexpr int kTextTag = 1;
    constexpr float kMargin = 16;
    setPartText(this, kTextTag, text);
    if (const Node* label = find(kTextTag))
        NodeUtil::resizeWithBackground(this,
                                       {label->getBoundingBox().right() + kMargin, getContentSize().height});
    const Node* place = place_ ? place_ : getParent();
    const auto* list = dynamic_cast<const engine::ScrollView*>(place);
    const engine::Size size = list ? list->getViewSize() : place->getContentSize();
    const auto at = [&](float share) {
        return getParent()->toNode(place->toWorld({size.width * share, size.height / 2}));
    };
    engine::Point middle = at(0.5f);
    middle.x = std::max(middle.x, at(0).x + getContentSize().width / 2);
    setPosition(middle);
}

const char* doingOfLogin() {
    using enum LoginProgress::Step;
    switch (loginProgress().step()) {
        case none:
            return nullptr;
        case connecting:
            return "正在连接服务器……";
        case loggingIn:
            return "正在登录……";
        case makingHero:
            return "正在创建角色……";
        case loadingHero:
            return "正在读取角色……";
    }
    return nullptr;
}

}  // namespace Tarnhold
