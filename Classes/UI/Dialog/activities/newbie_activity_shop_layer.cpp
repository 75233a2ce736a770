// The shop for newcomers; the layout is ui_config_newbie_activity_shop_layer.xml.
#include "Classes/UI/Dialog/activities/newbie_activity_shop_layer.h"

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/rows/offer_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_sale_attribute.h"
#include "Classes/common/bits.h"
#include "Classes/common/question.h"
#include "Classes/common/toast.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/hero/hero_gifts.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag { kTimeTag = 1001, kGoldTag, kScrollTag = 2000, kGridTag };

constexpr const char* kBuysWithoutAsking = "Affirm/SureBuyGoods/Value";

}  // namespace

bool NewbieActivityShopLayer::initAfterCreate() {
    if (!need(grid_, kGridTag)) return false;
    findOrMake(scroll_, kScrollTag);
    events_.listen(screens<NewbieScreens>().goodsBought, [this] { RefreshGoods(); });
    events_.listen(screens<NewbieScreens>().timeChanged, [this] {
        RefreshTime();
        if (isVisible() && leadHero()->newbieSecondsLeft == 0) toast("活动已结束");
    });
    RefreshGoods();
    RefreshTime();
    if (const auto hero = leadHero()) {
        showPurses(*this, {{Money_Gold, kGoldTag}}, events_);
        hero->gifts->NewbieActivity_QueryLastSecs();  // he has heard it a while ago
    }
    WaitingNote::awaitAnswers(*this, find(kTimeTag));
    return true;
}

void NewbieActivityShopLayer::RefreshTime() {
    const auto hero = leadHero();
    if (auto* countdown = find<TimeCountCtl>(kTimeTag))
        countdown->countDown(hero ? hero->newbieSecondsLeft : 0, TimeCountCtl::kWordsWithDays);
}

void NewbieActivityShopLayer::RefreshGoods() {
    grid_->clear();
    const auto hero = leadHero();
    if (!hero) return;
    const auto& offers = theAtt.table<NewbieSaleAttribute>();
    for (unsigned id = 1; id <= offers.size(); ++id) {
        auto* cell = UIXMLMgr::createNodeFromCommonCtlName<NewbicActivityShopGoodsCtl>(
            "common_newbic_activity_shop_goods_unit");
        if (!cell) break;
        cell->SetGoods(offers.find(id));
        cell->setListener(this, &NewbieActivityShopLayer::btnBuyGoodsCallBack);
        cell->SetGoodsState(!hasBitOrLast(uint32_t(hero->newbieGoods), id));
        grid_->addUnit(cell, int(id) - 1, int(id) - 1, false);
    }
    grid_->placeUnits(true);
    scroll_->setContentSize(grid_->getContentSize());
}

void NewbieActivityShopLayer::btnBuyGoodsCallBack(engine::Node* cell) {
    const NewbieSaleAttribute* offer = static_cast<NewbicActivityShopGoodsCtl*>(cell)->getGoods();
    const ItemAttribute* item = offer ? offer->GetItemAtt() : nullptr;
    if (!item) return;
    const XString question =
        translateFormat("是否花费 %d 元宝购买 %s", int(offer->price), item->Name.c_str());
    askForGoldWith(
        question, offer->price, kBuysWithoutAsking,
        [id = offer->ID] {
            if (const auto hero = leadHero()) hero->gifts->NewbieActivity_BuyGoods(id);
        },
        "确认");
}

}  // namespace Tarnhold
