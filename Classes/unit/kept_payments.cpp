#include "Classes/unit/kept_payments.h"

#include <cstdlib>

#include "Classes/unit/qx_herounit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

namespace {

constexpr char kPayment[] = "Payment", kHero[] = "Hero", kOrder[] = "Order", kAmount[] = "Amount";

}  // namespace

XString& payer() {
    static XString number;
    return number;
}

void keepPayment(const XString& order, int amountHundredths) {
    XmlNode& payment = *game().profileDoc.AddNode(kPayment);
    payment.AddAttrib(kHero) = payer();
    payment.AddAttrib(kOrder) = order;
    payment.AddAttrib(kAmount).Format("%d", amountHundredths);
    game().saveProfile();
}

void reportKeptPayments() {
    const auto hero = leadHero();
    if (!hero) return;
    XmlNode& profile = game().profileDoc;
    std::vector<REF<XmlNode>> due;
    for (const REF<XmlNode>& node : profile.children()) {
        // In older profiles it is a name. It is empty when nobody had played since the start.
        const XString his = node->FindAttribValue(kHero);
        if (node->name == kPayment && (his.IsEmpty() || his == payer() || his == hero->get_Name()))
            due.push_back(node);
    }
    for (const REF<XmlNode>& payment : due) {
        profile.DelNode(payment.get());
        game().PaymentSucceeded(payment->FindAttribValue(kOrder), atoi(payment->FindAttribValue(kAmount)));
    }
    if (!due.empty()) game().saveProfile();
}

}  // namespace Tarnhold
