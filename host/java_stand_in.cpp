// Answers for the Java side on a desktop.
#include "host/java_stand_in.h"

#include <random>

#include "engine/files.h"
#include "foundation/log.h"
#include "host/home_password.h"

using engine::answerGame;
using engine::JavaAnswers;

namespace {

using Arguments = std::span<const engine::JavaValue>;

XString password() {
    return passwordOf(engine::files().getWritableFolder());
}

// Each payment has a number.
int pay(Arguments arguments) {
    XString order;
    order.Format("%s#%d", arguments[3].text()->c_str(), int(std::random_device()() / 2));
    engine::reportPayment(order, *arguments[2].number());
    return 0;
}

}  // namespace

JavaStandIn::JavaStandIn() {
    setAnswer("GetRealAuth", [](Arguments) {
        answerGame(&JavaAnswers::SetAuth, "desktop");
        return 0;
    });
    setAnswer("ShowLoginDialog", [](Arguments) {
        answerGame(&JavaAnswers::LoginAuth, 1, password(), kDesktopAccount, "");
        return 0;
    });
    // To the same password, or the next login would fail.
    setAnswer("ShowChangePasswordDialog", [](Arguments arguments) {
        answerGame(&JavaAnswers::ChangeAccountPassword, kDesktopAccount, password(), *arguments[1].number(),
                   *arguments[2].number());
        return 0;
    });
    setAnswer("ShowUserCenter", [](Arguments) {
        answerGame(&JavaAnswers::ReturnGame);
        return 0;
    });
    setAnswer("ShowInput", [](Arguments arguments) {
        answerGame(&JavaAnswers::InputOver, *arguments[0].number(), *arguments[1].text());
        return 0;
    });
    setAnswer("PaymentAuth", pay);
    setAnswer("PaymentAuthEx", pay);
}

int JavaStandIn::call(const char* method, char, Arguments arguments) {
    logLine("java: %s", method);
    auto answer = answers_.find(method);
    return answer == answers_.end() ? 0 : answer->second(arguments);
}
