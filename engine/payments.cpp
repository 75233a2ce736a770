// Payments on their way from the Java side to the game. A phone may end the process before the next frame, so
// each is on disk before Java goes on.
#include <climits>
#include <cmath>
#include <cstdio>
#include <mutex>

#include "engine/files.h"
#include "engine/java.h"
#include "foundation/content.h"
#include "foundation/xml.h"

namespace engine {

namespace {

constexpr char kOrder[] = "Order", kAmount[] = "Hundredths";

std::mutex& notesMutex() {
    static std::mutex& mutex = *new std::mutex;
    return mutex;
}

XString notesFile() {
    return files().getWritableFolder() + "payments.xml";
}

bool note(const XString& order, int hundredths) {
    std::lock_guard lock(notesMutex());
    XmlParse notes;
    if (!notes.ParseFromFile(notesFile())) notes.Clear();
    notes.name = "payments";
    XmlNode& payment = *notes.AddNode("payment");
    payment.AddAttrib(kOrder) = order;
    payment.AddAttrib(kAmount).Format("%d", hundredths);
    return SaveXmlToFile(notes, notesFile());
}

}  // namespace

// Rounded: a hundred times 19.99 is a little less than 1999.
void reportPayment(const XString& order, double amount) {
    if (order.IsEmpty() || !(amount > 0)) return;
    const int hundredths = int(std::lround(std::min<double>(amount * 100, INT_MAX)));
    if (note(order, hundredths)) {
        postToMainThread(deliverPayments);
    } else {
        answerGame(&JavaAnswers::PaymentSucceeded, order, hundredths);
    }
}

void deliverPayments() {
    const auto deliver = javaAnswers().PaymentSucceeded;
    if (!deliver) return;
    std::lock_guard lock(notesMutex());
    XmlParse notes;
    if (!notes.ParseFromFile(notesFile())) return;
    for (const REF<XmlNode>& payment : notes.children())
        deliver(payment->FindAttribValue(kOrder), atoi(payment->FindAttribValue(kAmount)));
    remove(notesFile());
}

}  // namespace engine
