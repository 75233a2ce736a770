// The HUD shows who the hero is and what he owns.
#include "Classes/GameApp.h"
#include "Classes/UI/Dialog/Message/TipInfoLayer.h"
#include "Classes/UI/Dialog/SceneMainGame/MainGameLayer.h"
#include "Classes/att/role_attribute.h"
#include "Classes/interim/widgets.h"
#include "Classes/java_calls.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/toast.h"
#include "Classes/unit/qx_herounit.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

using namespace interim;

namespace {

constexpr int kHeroTag = 1, kSceneNameTag = 2;

}  // namespace

bool CMainGameLayer::init() {
    reportKeys(true);
    const Rect seen = seenArea();
    addText(this, "", {640, seen.top() - kEdge - 18}, Horizontal::centre, {26, colour::paper, true, true})
        ->setTag(kSceneNameTag);
    const Point corner{seen.right() - kEdge - 44, seen.y + kEdge + 56};
    addRoundButton(this, "sword", corner, translate("出战"),
                   onClick([] { gameApp().netSend(NetPacket_IntInt(260, 11, 1)); }));
    addRoundButton(this, "map", {seen.x + kEdge + 44, corner.y}, translate("返回登录"),
                   onClick([] { gameApp().SwitchTo_LoginScene(false); }));
    if (auto hero = gameApp().get_LeadPlayer()) {
        auto changed = [this](auto...) { showHero(); };
        subscriptions_ = {hero->moneyEvent.subscribe(changed), hero->singleValueEvent.subscribe(changed)};
    }
    showHero();
    return true;
}

void CMainGameLayer::showHero() {
    auto hero = gameApp().get_LeadPlayer();
    if (!hero || !hero->role) return;
    removeChildByTag(kHeroTag);
    Node* status = Node::create();
    addChild(status, 0, kHeroTag);

    Node* plate = addPlate(status, hero->role->headIcon);
    setTextWithin(addText(plate, "", {100, 60}, Horizontal::left, {20, colour::paper, true}),
                  hero->get_ShowName(), 148);
    addText(plate, translateFormat("Lv %d", hero->role->level), {316, 60}, Horizontal::right,
            {18, colour::gold});
    addText(plate, translate("体力"), {100, 32}, Horizontal::left, {17, colour::dust});
    addText(plate,
            translateFormat("%u/%d", hero->GetSingleValue(SingleValue_Stamina), hero->get_MaxStamina()),
            {316, 32}, Horizontal::right);

    const Point corner{seenArea().right() - kEdge - 144, seenArea().top() - kEdge - 36};
    setTextWithin(addPurse(status, "coin", corner - Point{156, 0}),
                  withCommas(hero->GetCurrency(Money_Copper)), 88);
    setTextWithin(addPurse(status, "gem", corner), withCommas(hero->GetCurrency(Money_Gold)), 88);
}

void CMainGameLayer::showSceneName(const XString& name) {
    static_cast<TextLabel*>(getChildByTag(kSceneNameTag))->setString(name);
}

// clang-format off
void CMainGameLayer::showCorner(unsigned) {}
void CMainGameLayer::closeScdBtns(bool) {}
void CMainGameLayer::setMainBtnEffect(OpenMainBtnClassify, bool) {}
void CMainGameLayer::btnOpenStoreCallback(Object*) { requestStoreDialog(); }
void CMainGameLayer::btnExchangeCoinCallback(Object*) { openExchangeCoinDialog(); }
void CMainGameLayer::btnBagCallback(Object*) { openEquipKitbagDialog(); }
// clang-format on

}  // namespace Tarnhold
