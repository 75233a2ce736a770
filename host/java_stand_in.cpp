// Answers for the Java side on a desktop.
#include "host/java_stand_in.h"

#include <SDL.h>

#include <random>

#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "engine/files.h"
#include "foundation/log.h"
#include "foundation/translate.h"
#include "host/home_account.h"

using engine::answerGame;
using engine::JavaAnswers;

namespace {

using Arguments = std::span<const engine::JavaValue>;

HomeAccount account() {
    return accountOf(engine::files().getWritableFolder());
}

// Each payment has a number.
void pay(Arguments arguments) {
    XString order;
    order.Format("%s#%d", arguments[3].text()->c_str(), int(std::random_device()() / 2));
    engine::reportPayment(order, *arguments[2].number());
}

// As a phone does when the back key has nothing left to close.
void askWhetherToEnd(Arguments) {
    using Tarnhold::MessageLayer;
    auto* box = MessageLayer::create(translate("要退出游戏吗？"), MessageLayer::kBothButtons);
    if (!box) return;
    box->setBtnText(MessageLayer::kButton1, translate("退出游戏"))->setMainButton(0);
    box->setMessageCallback([](unsigned answer) {
        if (answer & MessageLayer::kButton1) answerGame(&JavaAnswers::SdkExitGame);
    });
}

constexpr struct {
    std::string_view method;
    void (*answer)(Arguments);
} kAnswers[] = {
    {"GetRealAuth", [](Arguments) { answerGame(&JavaAnswers::SetAuth, "desktop"); }},
    {"ShowLoginDialog",
     [](Arguments) {
         const auto [name, password] = account();
         answerGame(&JavaAnswers::LoginAuth, 1, password, name, "");
     }},
    // To the same password, or the next login would fail.
    {"ShowChangePasswordDialog",
     [](Arguments arguments) {
         const auto [name, password] = account();
         answerGame(&JavaAnswers::ChangeAccountPassword, name, password, *arguments[1].number(),
                    *arguments[2].number());
     }},
    {"ShowUserCenter", [](Arguments) { answerGame(&JavaAnswers::ReturnGame); }},
    {"ShowInput",
     [](Arguments arguments) {
         answerGame(&JavaAnswers::InputOver, *arguments[0].number(), *arguments[1].text());
     }},
    {"PaymentAuth", pay},
    {"PaymentAuthEx", pay},
    {"AuthBack", askWhetherToEnd},
    // The address comes from the update server.
    {"UpdateAppInMarket",
     [](Arguments arguments) {
         const XString& url = *arguments[0].text();
         if (url.view().starts_with("https://")) SDL_OpenURL(url);
     }},
};

}  // namespace

int JavaStandIn::call(const char* method, char, Arguments arguments) {
    logLine("java: %s", method);
    for (const auto& [name, answer] : kAnswers) {
        if (name == method) answer(arguments);
    }
    return 0;
}
