// What the buttons of an item's description say and do.
#include "Classes/UI/Controller/game/descriptions/ItemDescCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/mission_purpose.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/common/hud_screens.h"
#include "Classes/common/question.h"
#include "Classes/common/sounds.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

using enum ItemDescFuncClassify;

namespace {

// Turns the functions offered for an item into captions, and a press into an action. setBtnFunc
// keeps the list in functions_, where onButton finds the function again by index. perform then
// hands a callback name to the icon, or acts through the lead hero after looking up what now lies
// in the slot. The bool that comes back through perform and performOnGoods decides whether
// onButton closes the panel. Discarding takes a longer way: it asks first, and the closing is left
// to onDelItemConfirmCallback.
bool use(HeroParts& hero, const GoodsPtr& goods) {
    return hero.unit().Wallet_TestUseGoods(goods) && hero.unit().Wallet_UseGoods(goods->slot, goods->wallet);
}

// The room for the money is tested first, so a refusal sends no request, and the sound plays only
// after the request went out.
bool sell(const HeroParts& hero, const QXGoods& goods) {
    if (!hero.TestChgCurrency(Money_Copper, int(goods.record->sellPrice)))
        return refuse("你的金钱不能再多了");
    if (!hero.unit().sendWalletRequest(WalletOperation::Sell, goods.wallet, goods.slot)) return false;
    playConfiguredSound("Sound/SellGoods");
    return true;
}

// What lies there now: the same piece or stack. Empty when it is used up, or has gone into another stack.
GoodsPtr findAgain(const HeroParts& hero, const GoodsPtr& goods) {
    const GoodsPtr now = hero.unit().get_Goods(goods->wallet, goods->slot);
    // The same pointer passes whatever it is. Another object passes only if it has the same record
    // and that record stacks; a sword replaced by a second sword of the same record gives null.
    const bool isSame = now == goods || (now && now->record == goods->record && now->record->stacks);
    return isSame ? now : nullptr;
}

// A gem in its hole lies in no wallet.
bool shows(const ItemIconCtl& icon, const ItemAttribute* item, const GoodsPtr& goods) {
    // In these cases comparing the record is enough. Otherwise the icon must still hold the very
    // instance that the panel describes.
    const bool isLikeAnother = item->stacks || !goods || goods->wallet == WalletClassify::None;
    return icon.getItemAtt() == item && (isLikeAnother || icon.getItem() == goods);
}

void walkTo(const _GUID& npc) {
    NavigateRefPopulace way{.target = npc};
    gameApp().NavigateToNpc(way);
    screens<HudScreens>().closeAllUI();
}

}  // namespace

// A row without a second string has no callback, and that is what makes perform carry the function
// out itself. A function missing from the table, such as None, gets the caption 无 and no callback.
DescPanel::ButtonKind ItemDescCtl::kindOf(ItemDescFuncClassify function) {
    static constexpr std::pair<ItemDescFuncClassify, ButtonKind> kKinds[] = {
        {Use, {"使用"}},
        {Sell, {"贩卖"}},
        {Equip, {"装备"}},
        {TakeOff, {"卸下"}},
        {Discard, {"丢弃"}},
        {Inlay, {"镶嵌", "itemcallback_Inlay"}},
        {Compose, {"合成", "itemcallback_Compose"}},
        {DismountGem, {"拆卸", "itemcallback_DismountGem"}},
        {EquipMagic, {"装备", "itemcallback_EquipMagicEquip"}},
        {TakeOffMagic, {"卸下", "itemcallback_UnequipMagicEquip"}},
        {AdvanceMagic, {"升阶", "itemcallback_MagicEquipUp"}},
        {StarUpMagic, {"升星", "itemcallback_MagicEquipStarUp"}},
        {Hatch, {"孵化"}},
        {Devour, {"吞噬", "itemcallback_PetEgg_GobbleUp"}},
        {CancelDevour, {"取消", "itemcallback_PetEgg_GobbleUp_Cancel"}},
        {Receive, {"领取", "itemcallback_ShootSun_Award_Receive"}},
        {OpenSkill, {"使用"}},
        {ComposeInlaid, {"合成", "itemcallback_Gem_ComposeInlay"}},
        {ComposeAll, {"全部合成", "itemcallback_Gem_AllCompose"}},
        {ComposeFragments, {"合成碎片"}},
        {UseAndClose, {"使用"}},
        {GoTo, {"前往"}},
    };
    for (const auto& [known, kind] : kKinds) {
        if (known == function) return kind;
    }
    return {"无"};
}

// One caption is made for each function, in the same order, so that a button's index is also its
// index in functions_.
void ItemDescCtl::setBtnFunc(const ItemDescButtons& buttons) {
    functions_ = buttons;
    std::vector<const char*> captions;
    for (const ItemDescFuncClassify function : buttons)
        captions.push_back(kindOf(function).caption);
    setCaptions(captions);
}

void ItemDescCtl::onButton(size_t index) {
    if (perform(functions_[index])) close();
}

// The order of the tests matters: functions with a callback belong to the icon, GoTo and OpenSkill
// need only the record, and what comes after them needs goods.
bool ItemDescCtl::perform(ItemDescFuncClassify function) {
    if (const char* callback = kindOf(function).callback) {
        // A bag that is sorted while he reads shows other goods there.
        auto* icon = dynamic_cast<ItemIconCtl*>(anchor_.get());
        if (icon && shows(*icon, item_, goods_)) icon->CallBackDescLayer(callback);
        // The panel closes even if the icon is gone or shows something else; then nothing is
        // called.
        return true;
    }
    if (function == GoTo) {
        walkTo(item_->npc);
        return true;
    }
    if (function == OpenSkill) {
        openSkillOf(*item_);
        return true;
    }
    if (!goods_) return false;
    // This comes before findAgain, so goods_ stays as it is and the confirmation can compare the
    // slot with that very pointer.
    if (function == Discard) return askToDiscard(*leadUnit());
    goods_ = findAgain(*leadUnit(), goods_);
    // Goods that are gone close the panel without any action. Otherwise goods_ now holds the
    // current object, also for the next press if the panel stays.
    return !goods_ || performOnGoods(function, *leadUnit());
}

// Needs goods_ to be set, which perform has seen to just before.
bool ItemDescCtl::performOnGoods(ItemDescFuncClassify function, HeroParts& hero) {
    switch (function) {
        case Use:
        case Hatch:  // it stays for the next piece of a stack
            // The stack is read after the use: at 3 the panel stays, at 1 it closes. A use that
            // was refused leaves it open too.
            return use(hero, goods_) && goods_->get_Stack() <= 1;
        case UseAndClose:
            // The result is dropped, so the panel closes even when the use was refused.
            use(hero, goods_);
            return true;
        case Sell:
            return sell(hero, *goods_);
        case Equip:
            return hero.unit().Wallet_TestEquipGoods(goods_) &&
                   hero.unit().sendWalletRequest(WalletOperation::Equip, goods_->wallet, goods_->slot);
        case TakeOff:
            // Taking off sends the same operation as putting on; the wallet named, Equipment,
            // makes the difference.
            return hero.unit().sendWalletRequest(WalletOperation::Equip, WalletClassify::Equipment,
                                                 goods_->slot);
        case ComposeFragments:
            hero.unit().Wallet_ComposeFragment(goods_);
            return true;
        default:
            return false;
    }
}

// The book's `forge` is the key into the skill table. If no skill is found there, no dialog opens.
void ItemDescCtl::openSkillOf(const ItemAttribute& book) {
    constexpr int kTab = 1;
    const SkillAttribute* skill = theAtt.table<SkillAttribute>().find(book.forge);
    if (skill) screens<HudScreens>().openSkillDialog(kTab, int(skill->ID));
}

bool ItemDescCtl::askToDiscard(const HeroParts& hero) {
    if (!hero.unit().Wallet_TestAbandonGoods(goods_->slot, goods_->wallet))
        return refuse("你不能丢弃这件物品");
    // The question keeps hold of the panel, since the answer is called on it later. Until then the
    // panel stays open, hence the false below.
    ask("确定要丢弃物品？", [held = engine::Held(this)] { held->onDelItemConfirmCallback(); });
    return false;
}

void ItemDescCtl::onDelItemConfirmCallback() {
    const auto hero = leadUnit();
    // Both are looked at again, because time has passed since the question was put.
    if (!hero || !goods_) return;
    // While the player made up his mind, something else may have come into the slot.
    const bool isThere = hero->get_Goods(goods_->wallet, goods_->slot) == goods_;
    // If the piece has gone, the panel closes and nothing is sent. Only a request that could not
    // be sent leaves it open.
    if (!isThere || hero->sendWalletRequest(WalletOperation::Discard, goods_->wallet, goods_->slot)) close();
}

}  // namespace Tarnhold
