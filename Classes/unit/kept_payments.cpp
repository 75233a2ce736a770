#include "Classes/unit/kept_payments.h"

#include <cstdlib>

#include "Classes/app/GameApp.h"
#include "Classes/unit/qx_herounit.h"
#include "foundation/text.h"

namespace Tarnhold {

namespace {

constexpr char kPayment[] = "Payment", kHero[] = "Hero", kOrder[] = "Order", kAmount[] = "Amount";

// Another server may have a hero of the same name.
XString idOfHero() {
    const auto hero = leadHero();
    return hero ? _Guid2StringA(hero->guid) : XString();
}

}  // namespace

void keepPayment(const XString& order, int amountHundredths) {
    XmlNode& payment = *gameApp().profileDoc.AddNode(kPayment);
    payment.AddAttrib(kHero) = idOfHero();
    payment.AddAttrib(kOrder) = order;
    payment.AddAttrib(kAmount).Format("%d", amountHundredths);
    gameApp().saveProfile();
}

void reportKeptPayments() {
    const auto hero = leadHero();
    if (!hero) return;
    XmlNode& profile = gameApp().profileDoc;
    std::vector<REF<XmlNode>> due;
    for (const REF<XmlNode>& node : profile.children()) {
        // Empty when the game had none any more, and his name in older profiles.
        const XString payer = node->FindAttribValue(kHero);
        if (node->name == kPayment && (payer.IsEmpty() || payer == idOfHero() || payer == hero->get_Name()))
            due.push_back(node);
    }
    for (const REF<XmlNode>& payment : due) {
        profile.DelNode(payment.get());
        gameApp().PaymentSucceeded(payment->FindAttribValue(kOrder), atoi(payment->FindAttribValue(kAmount)));
    }
    if (!due.empty()) gameApp().saveProfile();
}

}  // namespace Tarnhold
