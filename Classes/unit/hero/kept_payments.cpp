#include "Classes/unit/hero/kept_payments.h"

#include <algorithm>
#include <cstdlib>
#include <ranges>
#include <utility>
#include <vector>

#include "Classes/netpkt/requests/shops.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/world/game.h"
#include "engine/java.h"

namespace Tarnhold {

namespace {

constexpr char kPayment[] = "Payment", kHero[] = "Hero", kOrder[] = "Order", kAmount[] = "Amount";
constexpr char kBuyer[] = "Buyer";  // whose payment the platform is busy with
constexpr char kBegun[] = "BegunPayment", kYuan[] = "Yuan";

bool isHeld = false;

// In older profiles it has a name. It has nothing when nobody had played since the start.
bool isLeadHeros(const XmlNode& payment) {
    const XString his = payment.FindAttribValue(kHero);
    return his.IsEmpty() || his == payer() || his == leadUnit()->get_Name();
}

// A server takes it only from a hero who has logged in.
void report(const REF<XmlNode>& payment) {
    if (isHeld || !game().gameClient.isConnected() || !leadHero() || !isLeadHeros(*payment)) return;
    const auto news = kPaymentDone(atoi(payment->FindAttribValue(kAmount)), payment->FindAttribValue(kOrder));
    unansweredRequests().send(news, UnansweredRequests::Kind::action, [payment] {
        game().profileDoc.DelNode(payment.get());
        game().saveProfile();
        engine::forgetPayment(payment->FindAttribValue(kOrder));
    });
}

bool isBegun(const REF<XmlNode>& node) {
    return node->name == kBegun;
}

// The platform tells only the amount. Whoever began one of that amount last has paid it; where it differs
// from what was asked, whoever began the last one of all.
XString whoBegan(int amountHundredths) {
    XmlParse& profile = game().profileDoc;
    const XString latest = std::exchange(profile.AddAttrib(kBuyer), {});
    for (const REF<XmlNode>& payment : std::vector(profile.children()) | std::views::reverse) {
        if (!isBegun(payment) || int64_t(atoi(payment->FindAttribValue(kYuan))) * 100 != amountHundredths)
            continue;
        profile.DelNode(payment.get());
        return payment->FindAttribValue(kHero);
    }
    return latest;
}

REF<XmlNode> addPayment(const XString& order, int amountHundredths) {
    const XString begunBy = whoBegan(amountHundredths);
    XmlNode& payment = *game().profileDoc.AddNode(kPayment);
    payment.AddAttrib(kHero) = begunBy.IsEmpty() ? payer() : begunBy;
    payment.AddAttrib(kOrder) = order;
    payment.AddAttrib(kAmount).Format("%d", amountHundredths);
    return REF<XmlNode>::share(&payment);
}

}  // namespace

XString& payer() {
    static XString number;
    return number;
}

void paymentBegins(int yuan) {
    constexpr int kMost = 20;  // nobody tells of those that are cancelled
    XmlParse& profile = game().profileDoc;
    profile.AddAttrib(kBuyer) = payer();
    XmlNode& payment = *profile.AddNode(kBegun);
    payment.AddAttrib(kHero) = payer();
    payment.AddAttrib(kYuan).Format("%d", yuan);
    const auto& nodes = profile.children();
    if (std::ranges::count_if(nodes, isBegun) > kMost)
        profile.DelNode(std::ranges::find_if(nodes, isBegun)->get());
    game().saveProfile();  // a phone may end the game behind the platform's own screen
}

// The note that the engine made of it is told of again until the profile is saved, which a full disk
// prevents.
void keepPayment(const XString& order, int amountHundredths) {
    const auto isIt = [&](const REF<XmlNode>& node) {
        return node->name == kPayment && node->FindAttribValue(kOrder) == order &&
               atoi(node->FindAttribValue(kAmount)) == amountHundredths;
    };
    const bool isKept = std::ranges::any_of(game().profileDoc.children(), isIt);
    const REF<XmlNode> payment = isKept ? nullptr : addPayment(order, amountHundredths);
    if (game().saveProfile()) engine::forgetPayment(order);
    if (payment) report(payment);
}

void reportKeptPayments() {
    for (const REF<XmlNode>& node : game().profileDoc.children()) {
        if (node->name == kPayment) report(node);
    }
}

void holdPayments() {
    isHeld = true;
}

void releasePayments() {
    if (std::exchange(isHeld, false)) reportKeptPayments();
}

}  // namespace Tarnhold
