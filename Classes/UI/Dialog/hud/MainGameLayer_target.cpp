// What the HUD shows of whatever the player meets: a selected player, a resident within reach, a new map.
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/swing.h"
#include "Classes/UI/Controller/game/MainFuncBtn.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/replace_action.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/UI/Dialog/town/InteractiveLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/role_attribute.h"
#include "Classes/common/UIDefine.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/qx_playerunit.h"
#include "Classes/unit/qx_populace_unit.h"
#include "engine/actions.h"

using namespace engine;

namespace Tarnhold {

namespace {

enum Tag {
    kTargetPanel = 4350,
    kTargetName,
    kTargetProfession,
    kTargetLevel,
    kTalkButton = 4360,
    kBanner = 4750
};
constexpr float kSlideSeconds = 0.2f;
constexpr Point kBesideName{-50, -20};  // of the talk button

}  // namespace

// ---- The selected player

int CMainGameLayer::initTargetRoleArea() {
    targetPanel_ = getChildByTag(kTargetPanel);
    if (!targetPanel_) return kTargetPanel;
    targetPanelAway_ = targetPanel_->getPosition() - Point{targetPanel_->getContentSize().width, 0};
    targetPanel_->setPosition(targetPanelAway_);
    targetPanel_->setVisible(false);

    talkButton_ = find<MainFuncBtn>(kTalkButton);
    ShowTalkToNpcBtn(nullptr);
    banner_ = find<CTTFLabel>(kBanner);
    if (banner_) bannerHome_ = banner_->getPosition();
    return 0;
}

void CMainGameLayer::setTargetRoleDataShowOrHide(bool show) {
    if (targetPanel_) show ? showTargetPanel() : hideTargetPanel();
}

void CMainGameLayer::showTargetPanel() {
    const Point width{targetPanel_->getContentSize().width, 0};
    targetPanel_->setPosition(targetPanelAway_);
    targetPanel_->setVisible(true);
    slide(*targetPanel_, Ease::backOut(MoveTo::create(kSlideSeconds, targetPanelAway_ + width)));

    const auto target = targetUnit_.lock();
    if (!target || !target->role) return;
    setPartText(targetPanel_, kTargetName, target->get_ShowName());
    setPartText(targetPanel_, kTargetProfession, professionName(target->role->profession));
    setPartText(targetPanel_, kTargetLevel, "Lv" + numberText(target->role->level));
    for (const auto& [button, home] : {panelButton_, reminder_})
        slide(*button, Ease::backIn(MoveTo::create(kSlideSeconds, home - width)));
}

// A hidden button comes home too, or it would be missing when it has something to say.
void CMainGameLayer::hideTargetPanel() {
    slide(*targetPanel_,
          Sequence::create(Ease::backIn(MoveTo::create(kSlideSeconds, targetPanelAway_)), Hide::create()));
    for (const auto& [button, home] : {panelButton_, reminder_})
        slide(*button, Ease::backOut(MoveTo::create(kSlideSeconds, home)));
}

void CMainGameLayer::acquireTargetDetails() {
    const auto target = targetUnit_.lock();
    if (dynamic_cast<const QXPlayerUnit*>(target.get())) requestDetailsOf(target->get_ShowName());
}

void CMainGameLayer::requestDetailsOf(const XString& player) {
    asker_ = isEmpty() ? this : getTopmostUI();
    sendUntilAnswered(kViewPlayer(player));
    WaitingNote::awaitDialog();
}

bool CMainGameLayer::awaitsDetails() const {
    return asker_.get() == this || isStacked(asker_.get());
}

// ---- Residents

void CMainGameLayer::ShowTalkToNpcBtn(const QXPopulaceUnit* npc) {
    if (!talkButton_) return;
    talkButton_->setValid(npc != nullptr);
    if (!npc) return;

    Point name;
    npc->GetNameWorldPos(name);
    talkButton_->setPosition(toNode(name) + kBesideName);
    if (statusArea_ && !statusArea_->isVisible()) return;  // it comes back with that area
    talkButton_->setVisible(true);
    swing<property::Scale>(*talkButton_, MainFuncBtn::kSizeSwingTag, [](property::Scale::Value home) {
        return Sequence::create(ScaleTo::create(0, home * 0.5f), ScaleTo::create(0.2f, home * 1.2f),
                                ScaleTo::create(0.05f, home));
    });
}

InteractiveLayer* CMainGameLayer::getInteractiveLayer() {
    if (!talkDialog_ && (talkDialog_ = InteractiveLayer::create(this))) talkDialog_->setVisible(false);
    return talkDialog_;
}

// ---- The map's name drops in, stays for a second and sinks away

void CMainGameLayer::showSceneName(const XString& name) {
    const MainGameScene* town = gameApp().mainScene.get();
    if (!banner_ || (name.IsEmpty() && !(town && town->mapScene))) return;
    const XString& text = name.IsEmpty() ? town->mapScene->SceneName : name;
    if (text.IsEmpty() || text == shownSceneName_) return banner_->setVisible(false);

    shownSceneName_ = text;
    banner_->stopAllActions();
    banner_->setString(text);
    banner_->setOpacity(0);
    banner_->setVisible(true);
    const Point height{0, banner_->getContentSize().height};
    banner_->setPosition(bannerHome_ + height);
    banner_->runAction(Sequence::create(
        Group::create(FadeIn::create(1), MoveTo::create(1, bannerHome_)), Delay::create(1),
        Group::create(FadeOut::create(0.8f), MoveTo::create(0.8f, bannerHome_ - height * 0.5f)),
        Hide::create()));
}

}  // namespace Tarnhold
