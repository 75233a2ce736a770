#include "Classes/unit/hero/kept_payments.h"

#include <cstdlib>

#include "Classes/netpkt/requests.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

namespace {

constexpr char kPayment[] = "Payment", kHero[] = "Hero", kOrder[] = "Order", kAmount[] = "Amount";

// A server takes it only from a hero who has logged in.
void report(const REF<XmlNode>& payment) {
    if (!game().gameClient.isConnected() || !leadHero()) return;
    const auto news = kPaymentDone(atoi(payment->FindAttribValue(kAmount)), payment->FindAttribValue(kOrder));
    unansweredRequests().send(news, UnansweredRequests::Kind::action, [payment] {
        game().profileDoc.DelNode(payment.get());
        game().saveProfile();
    });
}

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
    report(REF<XmlNode>::share(&payment));
}

void reportKeptPayments() {
    const auto hero = leadHero();
    if (!hero) return;
    for (const REF<XmlNode>& node : game().profileDoc.children()) {
        // In older profiles it is a name. It is empty when nobody had played since the start.
        const XString his = node->FindAttribValue(kHero);
        if (node->name == kPayment && (his.IsEmpty() || his == payer() || his == hero->get_Name()))
            report(node);
    }
}

}  // namespace Tarnhold
