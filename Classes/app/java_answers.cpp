// What the game does when Java tells it something. These run on the main thread, in the order of Java's
// calls.
#include <climits>

#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/update/DownloadScene.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/java_calls.h"
#include "engine/director.h"
#include "engine/java.h"
#include "engine/text_field.h"
#include "foundation/log.h"

namespace Tarnhold {

namespace {

using Text = engine::JavaAnswers::Text;
using TextOrNull = engine::JavaAnswers::TextOrNull;

// An update may still bring other tables and towns, or a newer client. The login screen comes behind it, and
// there the platform is asked.
bool isUpdating() {
    return dynamic_cast<CDownloadScene*>(engine::director().getTopScene());
}

// Taken like typed words, so that a name keeps to its length.
void InputOver(int handle, Text text) {
    engine::Held<engine::TextField> field = engine::TextField::find(handle);
    if (!field) return;
    field->setString("");
    field->insertText(text);
    field->detach();
}

void LoginAuth(int code, Text text, Text tokenId, Text label) {
    if (code < 1 || tokenId.IsEmpty() || !isUpdating())
        return gameApp().LoginThirdAuth(code, text, tokenId, label);
    gameApp().account = tokenId;  // the login screen greets him
    gameApp().password = text;
}

// From 0 up the game ends after that many seconds. Below, it goes back to the login: at once for -1 and -2,
// else after that many seconds.
void LogoutAuth(int delay) {
    if (delay >= 0) {
        gameApp().DelayEndGame(delay);
        logLine("LogoutGameEnd %d", delay);
    } else if (isUpdating()) {
        return;
    } else if (delay >= -2) {
        gameApp().SwitchTo_LoginScene(false);
    } else {
        gameApp().DelaySwitchToLoginScene(-std::max(delay, -INT_MAX));
    }
}

void CreateAccountFast() {
    if (isUpdating()) return;
    gameApp().account.Empty();
    gameApp().password.Empty();
    gameApp().quickLoginGameServer();
}

void CreateAccount(Text account, Text password) {
    if (!isUpdating()) gameApp().createNewAccount(account, password);
}

void ChangeAccountPassword(Text account, Text password, int bind, int outsideGame) {
    if (account.IsEmpty() || password.IsEmpty() || isUpdating()) return;
    if (bind) {
        gameApp().BindAccount(account, password);
    } else if (outsideGame) {
        gameApp().changePasswordOutGame(password);
    } else {
        gameApp().ChangePassword(account, password);
    }
}

void IABListInventory(TextOrNull list) {
    if (!list) LoadingLayer::endAlways();
    gameApp().IAB_ListInventory(list ? list->c_str() : nullptr);
}

void IABBuyInventory(int succeeded, TextOrNull product, TextOrNull receipt) {
    if (!succeeded && !product) return LoadingLayer::endAlways();
    gameApp().IAB_BuyInventory(succeeded, product.value_or(""), receipt.value_or(""));
}

}  // namespace

void listenToJava() {
    engine::javaAnswers() = {
        .InputOver = InputOver,
        .SetAuth = [](Text word) { gameApp().SetAuth(word); },
        .LoginAuth = LoginAuth,
        .LogoutAuth = LogoutAuth,
        .ReturnGame = [] { gameApp().customAnimationInterval(); },
        .CreateAccountFast = CreateAccountFast,
        .SdkExitGame = [] { engine::director().requestEnd(); },
        .CreateAccount = CreateAccount,
        .ChangeAccountPassword = ChangeAccountPassword,
        .PaymentSucceeded = [](Text order, int hundredths) { gameApp().PaymentSucceeded(order, hundredths); },
        .ReportSdkUpdate = [](int code, Text text) { gameApp().ReportSdkUpdate(code, text); },
        .IABListInventory = IABListInventory,
        .IABBuyInventory = IABBuyInventory,
    };
}

}  // namespace Tarnhold
