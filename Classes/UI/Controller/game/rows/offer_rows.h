// Rows that offer something: goods of the newbie shop, a timed activity, a donation to the guild.
#pragma once

#include "Classes/UI/Controller/controls/AsyncPicture.h"
#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/layout/callback_protocols.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class NewbieSaleAttribute;
struct GuildContributionAtt;

// The common control "common_newbic_activity_shop_goods_unit". A click means to buy.
class NewbicActivityShopGoodsCtl : public Clickable<CommonNode> {
public:
    enum Tag { kNameTag = 1, kIconTag = 2, kTextTag = 3, kPriceTag = 4, kBoughtTag = 5 };

    void SetGoods(const NewbieSaleAttribute* offer);
    const NewbieSaleAttribute* getGoods() const { return offer_; }
    void SetGoodsState(bool available);  // else it is marked as bought and takes no click

private:
    const NewbieSaleAttribute* offer_ = nullptr;
};

// The common control "gameactivity".
class GameActivityCtl : public CommonNode, public CallbackNodeProtocol {
public:
    enum Tag { kPictureTag = 1, kAwardTag = 2, kSignTag = 101 };
    enum Choice : unsigned { kEnter = 6, kBuyEntry = 9 };
    LAYOUT_CALLBACKS(GameActivityCtl, CallbackNodeProtocol);

    void SetActivityUnit(unsigned id);
    unsigned getActivityId() const { return id_; }
    void SetSign(bool shown);

    Tovic::MultDelegate<void(int /*activity*/, unsigned /*Choice*/)> clickEvent;

private:
    void btnEnterCallback(engine::Object*) { clickEvent(int(id_), kEnter); }
    void btnAddNumCallback(engine::Object*) { clickEvent(int(id_), kBuyEntry); }

    unsigned id_ = 0;
};

// The common control "guild_contribution_unit".
class ContributionCtl : public CommonNode {
public:
    enum Tag { kIconTag = 1, kContributionTag, kPrestigeTag, kButtonTag, kCostTag, kGlowTag };

    // A price below 1 is in copper, with its sign turned; any other in gold.
    void initData(const GuildContributionAtt& row, unsigned kind);
    void setEnable(bool enabled);                                       // the look; the button still calls
    void setListener(const engine::Callback<engine::Object*>& donate);  // gets the button

private:
    AsyncPicture icon_;
    FormatLabel contribution_, prestige_;
};

}  // namespace Tarnhold
