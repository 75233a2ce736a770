#include "Classes/unit/kept_payments.h"

#include <cstdlib>

#include "Classes/app/GameApp.h"
#include "Classes/unit/qx_herounit.h"

namespace Tarnhold {

namespace {

constexpr char kPayment[] = "Payment", kHero[] = "Hero", kOrder[] = "Order", kAmount[] = "Amount";

XString nameOfHero() {
    const auto hero = leadHero();
    return hero ? hero->get_Name() : XString();
}

}  // namespace

void keepPayment(const XString& order, int amountHundredths) {
    XmlNode& payment = *gameApp().profileDoc.AddNode(kPayment);
    payment.AddAttrib(kHero) = nameOfHero();
    payment.AddAttrib(kOrder) = order;
    payment.AddAttrib(kAmount).Format("%d", amountHundredths);
    gameApp().saveProfile();
}

void reportKeptPayments() {
    XmlNode& profile = gameApp().profileDoc;
    std::vector<REF<XmlNode>> due;
    for (const REF<XmlNode>& node : profile.children()) {
        const XString payer = node->FindAttribValue(kHero);  // empty when the game had none any more
        if (node->name == kPayment && (payer.IsEmpty() || payer == nameOfHero())) due.push_back(node);
    }
    for (const REF<XmlNode>& payment : due) {
        profile.DelNode(payment.get());
        gameApp().PaymentSucceeded(payment->FindAttribValue(kOrder), atoi(payment->FindAttribValue(kAmount)));
    }
    if (!due.empty()) gameApp().saveProfile();
}

}  // namespace Tarnhold
