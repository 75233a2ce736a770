// Gold for real money: what the platform tells of payments and goods, and what it is told of the hero.
#include <algorithm>
#include <cstdlib>

#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/role_attribute.h"
#include "Classes/common/java_calls.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/goods/purchase_interface.h"
#include "Classes/unit/hero/kept_payments.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "engine/java.h"
#include "foundation/json.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

void addStoreProduct(std::vector<IAPSaleAttribute>& goods, const char* json) {
    JsonAccessor product;
    if (!product.Parse(json) || product->GetType() != JSON_Object) return;

    auto text = [&](const char* name) {
        XString value;
        if (JsonBase* member = product->FindObject(name)) member->GetValue(value);
        return value;
    };
    IAPSaleAttribute row;
    row.icon = "ui/image/function/iap/gold.png";
    row.title = text("title");
    row.description = text("description");
    row.price = text("price");
    row.productId = text("productId");
    // The store lists everything anew each time.
    std::erase_if(goods, [&](const IAPSaleAttribute& known) {
        return !row.productId.IsEmpty() && known.productId == row.productId;
    });
    goods.push_back(row);
}

// Gold comes first, by the amount that its id names; the rest follows by title.
bool isListedBefore(const IAPSaleAttribute& a, const IAPSaleAttribute& b) {
    constexpr const char* gold = "quarrymoor.gold";
    const char* goldA = strstr(a.productId, gold);
    const char* goldB = strstr(b.productId, gold);
    if (goldA && goldB) return atoi(goldA + strlen(gold)) < atoi(goldB + strlen(gold));
    if (goldA || goldB) return goldA != nullptr;
    return a.title < b.title;
}

}  // namespace

void GameApp::PaymentSucceeded(const XString& order, int amountHundredths) {
    keepPayment(order, amountHundredths);
}

void GameApp::IAB_BuyInventory(bool succeeded, const XString& message, const XString& /*detail*/) {
    if (!succeeded) MessageLayer::create(message);
}

// The store names one product a call and ends with an empty text. Null: it has none.
void GameApp::IAB_ListInventory(const char* json) {
    if (!purchaseInterface) purchaseInterface = engine::make<InAppPurchaseInterface>();
    std::vector<IAPSaleAttribute>& goods = purchaseInterface->goods;

    if (!json) return goods.clear();
    if (*json) return addStoreProduct(goods, json);
    std::ranges::sort(goods, isListedBefore);
    openShopKitbagDialog(purchaseInterface);
}

void GameApp::SendRoleData(int kind) {
    if (!leadHero || !leadHero->role) return;

    const auto& guild = leadHero->guildSubject;
    XString guildName = guild && guild->HasGuild() ? guild->GetGuildName() : XString(translate("无帮派"));
    unsigned levels =
        unsigned(leadHero->role->level) * 1000 + leadHero->GetSingleValue(SingleValue_VipLevel) * 10 + kind;
    ReportRoleData(int(levels), heroKeptValue, leadHero->get_ShowName(), heroKeptText + "#!&" + guildName);
}

void _IAP_makePurchase(const XString& product) {
    auto hero = gameApp().get_LeadPlayer();
    if (!hero) return;
    LoadingLayer::createAlways(nullptr, 0);  // until the store has answered
    paymentBegins(0);
    engine::callJava("MakePurchase", {product, hero->get_Name(), gameApp().heroKeptText});
}

}  // namespace Tarnhold
