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

// The caller holds the mutex.
XmlParse readNotes() {
    XmlParse notes;
    if (!notes.ParseFromFile(notesFile())) notes.Clear();
    notes.name = "payments";
    return notes;
}

bool note(const XString& order, int hundredths) {
    std::lock_guard lock(notesMutex());
    XmlParse notes = readNotes();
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
    std::unique_lock lock(notesMutex());
    const XmlParse notes = readNotes();
    lock.unlock();
    for (const REF<XmlNode>& payment : notes.children())
        deliver(payment->FindAttribValue(kOrder), atoi(payment->FindAttribValue(kAmount)));
}

void forgetPayment(const XString& order) {
    std::lock_guard lock(notesMutex());
    XmlParse notes = readNotes();
    int forgotten = 0;
    for (const REF<XmlNode>& payment : std::vector(notes.children())) {
        if (payment->FindAttribValue(kOrder) == order) forgotten += notes.DelNode(payment.get());
    }
    if (notes.children().empty()) {
        remove(notesFile());
    } else if (forgotten) {
        SaveXmlToFile(notes, notesFile());
    }
}

}  // namespace engine
