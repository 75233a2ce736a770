#include "Classes/UI/Dialog/battle/battle_begin_layer.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/battle/fight_fail_layer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/battle_tables.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/rules/item_effectors.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

// What would have helped him and costs him least: it lies in his bag, or a shop in the first town has it.
XString closestHelp(const HeroParts& hero, bool hadFlask) {
    constexpr unsigned kBoots = 4;  // rings and jade behind them help little
    const QXWallet *bag = hero.get_Wallet(WalletClassify::Backpack),
                   *worn = hero.get_Wallet(WalletClassify::Equipment);
    if (!bag || !worn) return {};
    for (const GoodsPtr& goods : bag->get_Slots()) {
        if (goods && effectorOf<Item_Drop_Effector>(goods->record))
            return translateFormat("行囊里的%s还没打开，里面的东西也许正合用。", goods->record->Name.c_str());
    }
    for (unsigned place = EquipSlot_First; place <= kBoots; ++place) {
        if (!worn->IsHavePutOnEquip(EquipSlotClassify(place)))
            return translate("兵器、头盔、护甲、靴子还没穿齐，配齐了再来。");
    }
    if (!hadFlask || !tonic()) return translate("胜败乃兵家常事，大侠请重新来过。");
    return translate(bag->NumOfItem(tonic()) > 0 ? "行囊里还有红花药水，受伤时点一下药瓶就能喝。"
                                                 : "带几瓶红花药水再去，药铺里就有。");
}

}  // namespace

void callOut(Node* call, float start, float seconds, float fadeSeconds) {
    if (!call) return;
    call->stopAllActions();
    call->setVisible(false);
    call->setScale(1);
    call->runAction(Sequence::create(
        Delay::create(start), Show::create(),
        Group::create(Ease::out(ScaleTo::create(seconds, 3), 3), FadeOut::create(fadeSeconds)),
        Hide::create()));
}

void BattleBeginLayer::doAction() {
    constexpr float kEach = 0.7f;
    float start = 0;
    for (int tag : {2202, 2203, 2204}) {
        callOut(find(tag), start, kEach, 0.5f);
        start += kEach;
    }
}

const CallbackTable<BattleFailLayer> BattleFailLayer::callbacks = {
    {"btnCallback", &BattleFailLayer::btnCallback},
};

bool BattleFailLayer::initAfterCreate() {
    advice_ = UIXMLMgr::createLayerWithXmlByPath<FightFail>(FightFail::kLayout, getPanel());
    if (advice_) advice_->left = [this] { btnCloseCallback(nullptr); };
    return true;
}

void BattleFailLayer::setHint(bool hadFlask) {
    const auto hero = leadHero();
    if (advice_ && hero) advice_->SetTip(closestHelp(*hero, hadFlask));
}

void BattleFailLayer::btnCallback(Object*) {
    constexpr int kGettingStronger = 1;
    const Held<Node> alive = this;
    btnCloseCallback(nullptr);
    openHelperDialog(kGettingStronger);
    gameApp().WriteOperateLog(Log_Defeat, 1, 0);
}

}  // namespace Tarnhold
