// The forge's tabs, the cells of what the hero wears, and his purse.
#include "Classes/UI/Dialog/forge/equipment_forge_layer.h"

#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/forge/advance_tags.h"
#include "Classes/UI/Dialog/forge/equipment_advanced_layer.h"
#include "Classes/UI/Dialog/forge/equipment_gem_layer.h"
#include "Classes/UI/Dialog/forge/forge_tags.h"
#include "Classes/UI/Dialog/forge/gem_tags.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/item_attribute.h"
#include "Classes/common/screen_events.h"
#include "Classes/common/toast.h"
#include "Classes/unit/goods/forge_due.h"
#include "Classes/unit/goods/goods_screens.h"
#include "Classes/unit/hero/hero_functions.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/checked_format.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

struct ForgeTabKind {
    OpenMainBtnClassify function;
    int tag;
};
constexpr ForgeTabKind kTabKinds[] = {
    {OpenMainBtn_Forge, ForgeTag::kForgeTab},
    {OpenMainBtn_Advance, ForgeTag::kAdvanceTab},
    {OpenMainBtn_InlayGem, ForgeTag::kGemTab},
    {OpenMainBtn_ComposeGem, ForgeTag::kComposeTab},
};
constexpr int kTabDotTag = 3, kGlowTag = 77777;
constexpr int kLastLevelWithGlow = 19;

}  // namespace

const CallbackTable<CEquipmentForgeLayer> CEquipmentForgeLayer::callbacks = {
    {"btnGoToForge", &CEquipmentForgeLayer::btnGoToForge},
    {"btnGoToAdvanced", &CEquipmentForgeLayer::btnGoToAdvanced},
    {"btnGoToGem", &CEquipmentForgeLayer::btnGoToGemCallback},
    {"btnGoToCompare", &CEquipmentForgeLayer::btnCompose},
    {"btnForge", &CEquipmentForgeLayer::btnForgeCallback},
    {"btnForgeFive", &CEquipmentForgeLayer::btnForgeFiveCallback},
    {"btnOpen", &CEquipmentForgeLayer::btnOpen},
};

bool CEquipmentForgeLayer::initAfterCreate() {
    if (!leadUnit()) return false;
    findOrMake(tabs_, ForgeTag::kTabs);
    findOrMake(grid_, ForgeTag::kGrid);
    tabs_->setDelegate(this);
    buildCells();
    glowAsBefore();
    events_.listen(screens<HeroScreens>().equipmentChanged, [this] { SetTabNotifyVisible(); });
    events_.listen(screens<GoodsScreens>().forged, [this](int result) { PlayAnimate(result); });
    return true;
}

void CEquipmentForgeLayer::buildCells() {
    const auto choose = [this](int index, EquipmentForgeLevCtl::Click click) {
        CLeadInfoLayer::Close(nullptr);
        setChooseEquip(index + 1);
        if (click == EquipmentForgeLevCtl::kBuy) openEquipKitbagDialog();
    };
    addEquipmentCells<EquipmentForgeLevCtl>(*grid_, EquipSlot_LastOrdinary, events_, choose);
}

void CEquipmentForgeLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    standsStill_ = false;
    eventsWhileShown_.clear();
    const auto hero = leadUnit();
    if (!visible || !hero) return CLeadInfoLayer::Close(nullptr);

    eventsWhileShown_.listen(hero->moneyEvent, [this](MoneyClassify kind, int value, int change) {
        OnMoneyChanged(kind, value, change);
    });
    if (const auto& worn = hero->wallets[size_t(WalletClassify::Equipment)]) {
        eventsWhileShown_.listen(
            worn->event, [this](QXWallet*, WalletEvent event, int slot) { OnWalletChanged(event, slot); });
    }
    if (const auto& materials = hero->wallets[size_t(WalletClassify::Backpack)]) {
        eventsWhileShown_.listen(materials->event, [this](QXWallet*, WalletEvent event, int) {
            if (event == WalletEvent::Slot && getChooseIndex() == kAdvanceTab) updateEquipmentGrid();
        });
    }
    screens<MainButtonScreens>().glow(OpenMainBtn_Forge, false);
    showPurses();
    updateEquipmentGrid();
}

void CEquipmentForgeLayer::callbackVisibleTrue() {
    CommonFullScreenFuncLayer::callbackVisibleTrue();
    standsStill_ = true;
    if (!leadUnit()) return;  // thrown out in this very frame
    if (gems_ && gems_->isVisible()) return gems_->showGuide();
    if (advance_ && advance_->isVisible()) return advance_->showGuide();
    updateEquipmentData();
    constexpr unsigned kToGems = 510, kToAdvancing = 520;
    if (CLeadInfoLayer::ShowLead(kToGems, this, nullptr)) return;
    if (leadUnit()->IsShowAdvanceNotify() && leadUnit()->functions->IsFuncOpened(OpenMainBtn_Advance))
        CLeadInfoLayer::ShowLead(kToAdvancing, this, nullptr);
}

// ---- Tabs

bool CEquipmentForgeLayer::BeforeUnitBtnActive(unsigned index) {
    if (index >= std::size(kTabKinds)) return false;
    const ForgeTabKind& tab = kTabKinds[index];
    const auto hero = leadUnit();
    if (!hero || !hero->functions->IsFuncOpened(tab.function))
        return refuseWith(HeroFunctions::GetFuncOpenRuleDescription(tab.function));
    return true;
}

template <class Page>
bool CEquipmentForgeLayer::buildPage(Page*& page) {
    if (page) return true;
    page = UIXMLMgr::createLayerWithXmlByPath<Page>(Page::kLayout, getPageGround());
    if (!page) return false;
    page->SetParent(*this);
    showPurses();
    return true;
}

void CEquipmentForgeLayer::showPage(const engine::Node* page) {
    // Left alone, "advance here" would frame the buttons of the forge.
    if (page != advance_ && CLeadInfoLayer::HideStepOf(advance_)) CLeadInfoLayer::Close(nullptr);
    for (engine::Node* one :
         std::initializer_list<engine::Node*>{find(ForgeTag::kForgePage), advance_, gems_}) {
        if (one && (one == page || one->isVisible())) one->setVisible(one == page);
    }
    updateEquipmentGrid();
    screens<MainButtonScreens>().glow(kTabKinds[getChooseIndex()].function, false);
}

void CEquipmentForgeLayer::btnGoToForge(engine::Object*) {
    showPage(find(ForgeTag::kForgePage));
}

void CEquipmentForgeLayer::btnGoToAdvanced(engine::Object*) {
    if (!buildPage(advance_)) return;
    showPage(advance_);
    if (standsStill_) advance_->showGuide();
}

void CEquipmentForgeLayer::showGems(Tab tab) {
    if (!buildPage(gems_)) return;
    gems_->ShowCompose(tab == kComposeTab, slot_);
    showPage(gems_);
}

void CEquipmentForgeLayer::setMainBtnEffect(OpenMainBtnClassify function, bool on) {
    const auto* kind = std::ranges::find(kTabKinds, function, &ForgeTabKind::function);
    engine::Node* tab = kind == std::end(kTabKinds) ? nullptr : find(kind->tag);
    if (!tab) return;
    engine::Node* glow = tab->getChildByTag(kGlowTag);
    if (on && !glow) UIXMLMgr::createCommonCtrlByName("btn_effect", tab);
    if (!on && glow) glow->removeFromParent();
}

// A beginner's new functions glow until he has looked at them.
void CEquipmentForgeLayer::glowAsBefore() {
    if (leadUnit()->get_Level() > kLastLevelWithGlow) return;
    for (const ForgeTabKind& tab : kTabKinds) {
        const XString key = formatWithNumber("Eff/%d", tab.function);
        if (tab.function != OpenMainBtn_Forge && atoi(gameApp().getDataFromHeroConfig(key)) != 0)
            setMainBtnEffect(tab.function, true);
    }
}

void CEquipmentForgeLayer::SetTabNotifyVisible() {
    const auto hero = leadUnit();
    if (!hero) return;
    const auto showDot = [&](int tab, OpenMainBtnClassify function, bool waits) {
        showPart(find(tab), kTabDotTag, waits && hero->functions->IsFuncOpened(function));
    };
    showDot(ForgeTag::kForgeTab, OpenMainBtn_Forge, hero->IsShowForgeNotify());
    showDot(ForgeTag::kAdvanceTab, OpenMainBtn_Advance, hero->IsShowAdvanceNotify());
    showDot(ForgeTag::kGemTab, OpenMainBtn_InlayGem, hero->IsShowInlayGemNotify());
    screens<RedDotScreens>().show(OpenMainBtn_Forge, hero->IsShowNotify());
}

// ---- What he wears

void CEquipmentForgeLayer::updateEquipmentGrid() {
    const auto hero = leadUnit();
    if (!hero) return;
    for (int i = 0; i < grid_->getUnitCount(); ++i) {
        auto* cell = static_cast<EquipmentForgeLevCtl*>(grid_->getUnit(i));
        const int slot = cell->getTag() + 1;
        cell->setData(hero->get_Equipment(unsigned(slot)), getParent(), ItemIcon_Display);
        cell->setChoose(slot == slot_);
        showPart(cell, EquipmentForgeLevCtl::kRedDotTag, isDue(unsigned(slot)));
    }
    SetTabNotifyVisible();
    updateEquipmentData();
    if (advance_ && advance_->isVisible()) advance_->setChoosedEquipId(slot_);
    if (gems_ && gems_->isVisible()) gems_->setChooseEquip(slot_);
}

bool CEquipmentForgeLayer::isDue(unsigned slot) const {
    if (getChooseIndex() == kForgeTab) return shouldForge(*leadUnit(), slot);
    if (getChooseIndex() == kAdvanceTab) return shouldAdvance(*leadUnit(), slot);
    return getChooseIndex() == kGemTab && shouldSetGem(*leadUnit(), slot);
}

void CEquipmentForgeLayer::setChooseEquip(int slot) {
    slot_ = slot;
    updateEquipmentGrid();
}

void CEquipmentForgeLayer::OnWalletChanged(WalletEvent event, int slot) {
    if (event != WalletEvent::Slot || slot > EquipSlot_LastOrdinary) return;
    const GoodsPtr piece = leadUnit() ? leadUnit()->get_Equipment(unsigned(slot_)) : nullptr;
    const int more = piece && slot == slot_ ? piece->record->gemSockets - sockets_ : 0;
    if (more > 0) {
        toastWith(piece->record->gemSockets == 1 ? translateFormat("装备获得%d个孔槽", more)
                                                 : translateFormat("装备获得%d个可开孔的孔槽", more),
                  4);
    }
    updateEquipmentGrid();
}

// ---- His purses: a page may bring its own

constexpr Purse kPurses[] = {{Money_Copper, ForgeTag::kCopper},   {Money_Gold, ForgeTag::kGold},
                             {Money_Copper, AdvanceTag::kCopper}, {Money_Gold, AdvanceTag::kGold},
                             {Money_Copper, GemTag::kCopper},     {Money_Gold, GemTag::kGold}};

void CEquipmentForgeLayer::showShortage(int64_t copper, int64_t gold) {
    constexpr engine::Rgb kShort{255, 0, 0};
    for (const auto& [money, tag] : kPurses) {
        auto* purse = find<IconValueCtl>(tag);
        if (!purse) continue;
        const bool canPay = leadUnit()->canPay(money, money == Money_Copper ? copper : gold);
        canPay ? purse->ReSetColor() : purse->setStringColor(kShort);
    }
}

void CEquipmentForgeLayer::showPurses() {
    for (const MoneyClassify kind : {Money_Copper, Money_Gold})
        OnMoneyChanged(kind, leadUnit()->GetCurrency(kind), 0);
}

void CEquipmentForgeLayer::OnMoneyChanged(MoneyClassify kind, int value, int change) {
    if (kind != Money_Copper && kind != Money_Gold) return;
    for (const auto& [money, tag] : kPurses) {
        auto* purse = money == kind ? find<IconValueCtl>(tag) : nullptr;
        if (purse) purse->showPurse(value, change);
    }
    updateEquipmentData();
    if (advance_ && advance_->isVisible()) advance_->setChoosedEquipId(slot_);
}

}  // namespace Tarnhold
