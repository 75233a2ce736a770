#include "Classes/UI/Controller/game/rows/offer_rows.h"

#include "Classes/UI/Controller/controls/TapGuard.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/att/activity_attribute.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/guild_tables.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_sale_attribute.h"
#include "Classes/subject/activities/qx_subject_gameactivity.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/menu.h"
#include "foundation/log.h"
#include "foundation/translate.h"

namespace Tarnhold {

// ---- NewbicActivityShopGoodsCtl

void NewbicActivityShopGoodsCtl::SetGoods(const NewbieSaleAttribute* offer) {
    if (!offer) return;
    offer_ = offer;
    const ItemAttribute* item = offer->GetItemAtt();
    if (!item) return;
    showPartPicture(this, kIconTag, item->icon.IsEmpty() ? uiXml().BattleDlevChooseImgPath[0] : item->icon);
    setPartText(this, kNameTag, item->Name);
    setPartText(this, kTextTag, item->secondDescription);
    if (auto* price = find<IconValueCtl>(kPriceTag)) price->setString(MoneyConvert(int(offer->price)));
}

void NewbicActivityShopGoodsCtl::SetGoodsState(bool available) {
    engine::Node* bought = find(kBoughtTag);
    if (!bought) return;
    bought->setVisible(!available);
    setEnable(available);
}

// ---- GameActivityCtl

const CallbackTable<GameActivityCtl> GameActivityCtl::callbacks = {
    {"btnEnter", &GameActivityCtl::btnEnterCallback},
    {"btnAddNum", &GameActivityCtl::btnAddNumCallback},
};

void GameActivityCtl::SetActivityUnit(unsigned id) {
    id_ = id;
    const auto activities = leadSubject<QXGameActivity>();
    const QXGameActivity::Entry* entry = activities ? activities->GetGameActivity(id) : nullptr;
    if (!entry) return;
    const CounterpartData* pictured =
        entry->record->icon.IsEmpty() ? theAtt.table<CounterpartData>().find(1) : entry->record;
    showPartPicture(this, kPictureTag, pictured ? pictured->icon : XString());
    showPartPicture(this, kAwardTag, entry->record->awardIcon);
    mark(findControl(this, kBuyEntry), kOnlyItself | kCostly);
}

void GameActivityCtl::SetSign(bool shown) {
    showPart(this, kSignTag, shown);
}

// ---- ContributionCtl

void ContributionCtl::initData(const GuildContributionAtt& row, unsigned kind) {
    static constexpr const char* kCaptions[] = {"小助宗门", "倾囊相助", "宗门财主"};
    setEnable(true);

    if (const XString path = formatPath(PathFormat::Donation, int(kind)); !path.IsEmpty()) {
        icon_.load(path, [this](engine::Texture* texture) {
            if (!texture) return logLine("ContributionCtl::setFuncImg cannot create pFuncImg");
            if (auto* sprite = find<engine::Sprite>(kIconTag)) sprite->setTexture(texture);
        });
    }
    if (!contribution_.show(this, kContributionTag, row.contribution)) logLine("tagContribution  is null");
    if (!prestige_.show(this, kPrestigeTag, row.prestige)) logLine("tagPrestige  is null");
    if (auto* cost = find<IconValueCtl>(kCostTag)) {
        cost->initData(row.price > 0 ? ValueIcon_Gold : ValueIcon_Copper, 0);
        cost->setString(MoneyConvert(int(std::abs(int64_t(row.price)))));
    }
    if (kind < std::size(kCaptions)) setPartText(this, kButtonTag, translate(kCaptions[kind]));
}

void ContributionCtl::setEnable(bool enabled) {
    dimPart(this, kIconTag, !enabled, 150);
    showPart(this, kGlowTag, enabled);
}

void ContributionCtl::setListener(const engine::Callback<engine::Object*>& donate) {
    auto* button = find<engine::MenuItem>(kButtonTag);
    if (!button) return;
    onClick(*button, donate);
    button->setEnabled(true);
}

}  // namespace Tarnhold
