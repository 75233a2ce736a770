// The HUD shows who the hero is and what he owns. It stacks dialogs, but has none of its own yet.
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

constexpr int kHeroTag = 1, kSceneNameTag = 2, kFirstDialogZ = 40001;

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

void CMainGameLayer::backKeyPressed() {
    stack_.empty() ? AuthBack() : closeTopmostUI();
}

// ---- the stack

void CMainGameLayer::pushUI(Node* node, unsigned, bool fullscreen) {
    if (!node || findEntry(node) < stack_.size()) return;
    stack_.push_back({node, 0, fullscreen});
    node->removeFromParent(false);
    addChild(node, kFirstDialogZ + int(stack_.size()));
    keepEntries(stack_.size());
}

void CMainGameLayer::replaceUI(Node* node, unsigned mask, bool fullscreen) {
    if (!node || findEntry(node) < stack_.size()) return;
    keepEntries(0);
    pushUI(node, mask, fullscreen);
}

void CMainGameLayer::popTopmostUI(Node* node, bool) {
    if (!node) return;
    node->setVisible(false);
    keepEntries(findEntry(node));
}

void CMainGameLayer::closeTopmostUI() {
    if (!stack_.empty()) keepEntries(stack_.size() - 1);
}

size_t CMainGameLayer::findEntry(const Node* node) const {
    return size_t(std::ranges::find_if(stack_, [&](const StackEntry& entry) { return entry.node == node; }) -
                  stack_.begin());
}

// Hides the others. Of those that stay, all down to the topmost full-screen one are shown.
void CMainGameLayer::keepEntries(size_t count) {
    for (; stack_.size() > count; stack_.pop_back()) {
        stack_.back().node->setVisible(false);
    }
    bool covered = false;
    for (auto entry = stack_.rbegin(); entry != stack_.rend(); ++entry) {
        entry->node->setVisible(!covered);
        covered |= entry->fullscreen;
    }
}

// ---- the dialogs

// clang-format off
CommonLayer* CMainGameLayer::getBattleStageChooseLayer() { return nullptr; }
CommonLayer* CMainGameLayer::getChargeInputLayer() { return nullptr; }
CommonLayer* CMainGameLayer::getFamousLayer() { return nullptr; }
ChargeMainLayer* CMainGameLayer::getChargeMainLayer() { return nullptr; }
StoreLayer* CMainGameLayer::getStoreLayer() { return nullptr; }

void CMainGameLayer::openChargeInputDialog() { notOpenYet(); }
void CMainGameLayer::openLeadLayerForMainMissionTrack(int, int) { notOpenYet(); }
void CMainGameLayer::openBattleFailLayer() { TipInfoLayer::create(translate("战斗失败")); }
void CMainGameLayer::openEquipAdvancedDialg(int) { notOpenYet(); }
void CMainGameLayer::openEquipForgeDialg(int) { notOpenYet(); }
void CMainGameLayer::openHomeDialog() { notOpenYet(); }
void CMainGameLayer::openPrivateChatDialog(const XString&) { notOpenYet(); }
void CMainGameLayer::openPetDialog(int) { notOpenYet(); }
void CMainGameLayer::openFamousDialog() { notOpenYet(); }
void CMainGameLayer::openCombatSortDialg() { notOpenYet(); }
void CMainGameLayer::openMoJinDialog() { notOpenYet(); }
void CMainGameLayer::openChangeNameLayer() { notOpenYet(); }
void CMainGameLayer::openShopKitbagDialog(PurchaseInterface*) { notOpenYet(); }
void CMainGameLayer::openTargetDialog() { notOpenYet(); }
void CMainGameLayer::openStoreDialog() { notOpenYet(); }
void CMainGameLayer::openLandReward() { notOpenYet(); }
void CMainGameLayer::openItemSetListDialog(const ItemDropSumListAttribute*) { notOpenYet(); }
void CMainGameLayer::btnOpenStoreCallback(Object*) { notOpenYet(); }
void CMainGameLayer::btnExchangeCoinCallback(Object*) { notOpenYet(); }
void CMainGameLayer::btnBagCallback(Object*) { notOpenYet(); }

void CMainGameLayer::openShopKitbagDialog(const PopulaceFunction_Shop_Effector*, unsigned) { notOpenYet(); }
void CMainGameLayer::openTreasureShopKitbagDialog(unsigned) { notOpenYet(); }
void CMainGameLayer::openBattleStageChooseDialog() { notOpenYet(); }
void CMainGameLayer::openRedeemCodeDialog() { notOpenYet(); }
void CMainGameLayer::openGolbalMapLayer() { notOpenYet(); }
void CMainGameLayer::openEquipGemDialg(int) { notOpenYet(); }
void CMainGameLayer::openGuiBaiDialog() { notOpenYet(); }
void CMainGameLayer::openMoJinAwardDialog() { notOpenYet(); }
void CMainGameLayer::openBattleActivityDialog(const _GUID&, unsigned) { notOpenYet(); }
void CMainGameLayer::openBattleActivityFixTimeDialogIfDue(unsigned) { notOpenYet(); }
// clang-format on

}  // namespace Tarnhold
