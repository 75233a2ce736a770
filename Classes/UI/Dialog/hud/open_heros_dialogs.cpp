// The way to the dialogs of the hero, his goods and his followers, and to the shops beside his bag.
#include "Classes/UI/Dialog/dialogs.h"

#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Dialog/famous/famous_layer.h"
#include "Classes/UI/Dialog/forge/equipment_forge_layer.h"
#include "Classes/UI/Dialog/hero/equip_layer.h"
#include "Classes/UI/Dialog/hero/kitbag_layer.h"
#include "Classes/UI/Dialog/hero/original_spirit_layer.h"
#include "Classes/UI/Dialog/hero/role_att_layer.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/pets/pet_info_layer.h"
#include "Classes/UI/Dialog/pets/pet_layer.h"
#include "Classes/UI/Dialog/shops/buy_from_store.h"
#include "Classes/UI/Dialog/shops/shop_layer.h"
#include "Classes/UI/Dialog/skills/skill_layer.h"
#include "Classes/UI/Dialog/town/InteractiveLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/toast.h"
#include "Classes/unit/hero/hero_functions.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_playerunit.h"

namespace Tarnhold {

namespace {

using enum InventoryScreenMode;

// Tells him when it will open.
bool testFuncOpened(OpenMainBtnClassify function) {
    const auto hero = leadHero();
    return hero && (hero->functions->IsFuncOpened(function) ||
                    refuseWith(HeroFunctions::GetFuncOpenRuleTip(function)));
}

void showInBag(WalletClassify wallet) {
    const auto hero = leadHero();
    auto* bag = getDialog<CKitbagLayer>();
    if (hero && bag) bag->BindWallet(hero->unit().wallets[size_t(wallet)]);
}

// An open left one goes first, with all above it, so that its former partner leaves too. Another pair may lie
// below the dialog that leads here, as when somebody challenges him: its buttons would take themselves for
// this pair's.
void openPair(InventoryScreenMode pair, std::string_view left, std::string_view right) {
    gameApp().inventoryScreenMode = pair;
    if (pair == EquipmentAndBag || pair == EquipmentAndAttributes) gameApp().popTopmostUI(findDialog(left));
    for (const char* former : {"CKitbagLayer", "RoleAttLayer", "CEquipLayer", "CTargetEquipLayer",
                               "CShopLayer", "CTreasureShopLayer"})
        closeUI(findDialog(former));
    if (pair == ShopAndBag) closeUI(gameApp().mainLayer ? gameApp().mainLayer->getTalkDialog() : nullptr);
    openFullscreen(left);
    openCentred(right, kNoArea);
}

void openForge(int tab, int equipIndex) {
    auto* forge = getDialog<CEquipmentForgeLayer>();
    if (forge && !forge->setChooseIndex(tab)) return;
    if (forge && equipIndex >= 1 && equipIndex <= EquipSlot_LastOrdinary) forge->setChooseEquip(equipIndex);
    openFullscreen("CEquipmentForgeLayer");
}

}  // namespace

// ---- Two dialogs side by side

void openRoleAttDialog() {
    openPair(EquipmentAndAttributes, "CEquipLayer", "RoleAttLayer");
}

void openEquipKitbagDialog() {
    openPair(EquipmentAndBag, "CEquipLayer", "CKitbagLayer");
    if (auto* equipment = getDialog<CEquipLayer>()) equipment->setLinkTitleState(false);
    showInBag(WalletClassify::Backpack);
}

void requestTargetDialog(const XString& player) {
    if (gameApp().mainLayer) gameApp().mainLayer->requestDetailsOf(player);
}

void openTargetDialog() {
    if (!leadHero() || !leadHero()->viewedPlayer.unit) return;
    if (gameApp().mainLayer && !gameApp().mainLayer->awaitsDetails()) return;
    if (!getDialog("CTargetEquipLayer")) return;
    const ViewedPlayer& viewed = leadHero()->viewedPlayer;
    openPair(OtherPlayer, "CTargetEquipLayer", "RoleAttLayer");
    if (auto* equipment = getDialog<CTargetEquipLayer>()) equipment->showTargetEquip(viewed.unit);
    if (auto* attributes = getDialog<RoleAttLayer>())
        attributes->refresh(viewed.unit->role.get(), viewed.combatValues);
}

void openShopKitbagDialog(PurchaseInterface* goods) {
    const engine::Held<PurchaseInterface> held = goods;
    if (!getDialog("CShopLayer")) return;
    openPair(ShopAndBag, "CShopLayer", "CKitbagLayer");
    if (auto* shop = getDialog<CShopLayer>()) shop->setShopAtt(goods);
    showInBag(goods ? goods->getWallet() : WalletClassify::Backpack);
}

void openShopKitbagDialog(const PopulaceFunction_Shop_Effector* shop, unsigned npcId) {
    openShopKitbagDialog(BuyFromStore::create(shop, npcId));
}

void openTreasureShopKitbagDialog(unsigned) {
    openPair(TreasureShopAndBag, "CTreasureShopLayer", "CKitbagLayer");
    showInBag(WalletClassify::Backpack);
}

// ---- The forge

void openEquipForgeDialg(int equipIndex) {
    if (!testFuncOpened(OpenMainBtn_Forge)) return;
    CLeadInfoLayer::Close(nullptr);
    openForge(CEquipmentForgeLayer::kForgeTab, equipIndex);
}

void openEquipAdvancedDialg(int equipIndex) {
    openForge(CEquipmentForgeLayer::kAdvanceTab, equipIndex);
}

void openEquipGemDialg(int equipIndex) {
    openForge(CEquipmentForgeLayer::kGemTab, equipIndex);
}

void openEquipGemComposeDialg() {
    openForge(CEquipmentForgeLayer::kComposeTab, 0);
}

// ---- The hero himself

void openSkillDialog(int tab, int skill) {
    if (!testFuncOpened(OpenMainBtn_Skill)) return;
    if (auto* skills = getDialog<CSkillLayer>()) {
        skills->SetMaster(leadHero());
        if (tab >= 0 && tab < CSkillLayer::kTabs) skills->switchChildLayer(tab, skill);
    }
    openFullscreen("CSkillLayer");
}

void openFashionDialog() {
    screens<MainButtonScreens>().glow(OpenMainBtn_Fashion, false);
    if (testFuncOpened(OpenMainBtn_Fashion)) openFullscreen("FashionLayer");
}

void openChangeNameLayer() {
    openCentred("ChangeNameLayer");
}

// ---- His followers

void openPetDialog(int index) {
    CPetLayer::open(leadHero(), index);
}

void openPetInfoDialog(const stl::shared_ptr<QXPetUnit>& pet) {
    if (auto* card = getDialog<CPetInfoLayer>()) card->InitDatas(pet);
    openCentred("CPetInfoLayer", kNoArea);
}

void openOriginalDialog() {
    if (auto* spirit = getDialog<OriginalspiritLayer>()) spirit->SetMaster(leadHero());
    openFullscreen("OriginalspiritLayer");
}

void openFamousDialog() {
    if (auto* famous = getDialog<CFamousLayer>()) famous->SetMaster(leadHero());
    openFullscreen("CFamousLayer");
}

void openFamousInfoDialog(unsigned personId) {
    if (auto* famous = getDialog<CFamousLayer>()) famous->OpenFamousInfoDialog(personId);
}

void prepareFamousDialog(bool& isOpen) {
    const CommonLayer* dialog = getDialog("CFamousLayer");
    isOpen = dialog && dialog->isVisible();
}

}  // namespace Tarnhold
