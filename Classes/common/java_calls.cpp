// The game's calls into Java. A method's signature follows from the arguments given here.
#include "Classes/common/java_calls.h"

#include "Classes/common/question.h"
#include "Classes/world/game.h"
#include "engine/java.h"
#include "engine/text_field.h"
#include "foundation/log.h"
#include "foundation/translate.h"

using engine::callJava;

namespace Tarnhold {

// ---- Accounts

void GetRealAuth() {
    callJava("GetRealAuth");
}

void ShowLoginDialog(bool first, bool second, int style) {
    callJava("ShowLoginDialog", {first, second, style});
}

void ShowCreateAccountDialog() {
    callJava("ShowCreateAccountDialog", {2});
}

void ShowChangePasswordDialog(bool bind, bool outsideGame) {
    callJava("ShowChangePasswordDialog", {2, bind, outsideGame, game().account});
}

void ShowUserCenter(int) {
    game().setFrameInterval(0.5);
    callJava("ShowUserCenter");
}

void UpdateToken(const XString& token, const XString& detail) {
    callJava("UpdateToken", {token, detail});
}

void SetAwardNotifyToken(const XString& first, const XString& second) {
    callJava("SetAwardNotifyToken", {first, second});
}

bool GuideRegisterAsFormalMember() {
    return engine::askJava("GuideRegisterAsFormalMember");
}

void GameExitAuth(bool exitGame) {
    logLine("LogoutGameBegin");
    callJava("LogoutGame", {exitGame});
}

// ---- The platform's own screens

void GamePaused() {
    callJava("PauseGame");
}

void AuthBack() {
    callJava("AuthBack");
}

// The field may be gone when the answer comes, so Java gets only its handle.
void ShowInput(engine::TextField* field, const XString& text) {
    callJava("ShowInput", {field ? field->getHandle() : 0, text});
}

void ShowAppBBS(const XString& url) {
    if (!url.IsEmpty()) callJava("ShowAppBBS", {url});
}

void ShowFeedback() {
    callJava("ShowFeedback");
}

void CheckSdkUpdate() {
    callJava("CheckSdkUpdate");
}

void UpdateAppInMarket(const XString& url) {
    if (!url.IsEmpty()) callJava("UpdateAppInMarket", {url});
}

// ---- Reports

void ReportRoleData(int levels, int roleNumber, const XString& name, const XString& text) {
    callJava("ReportRoleData", {levels, roleNumber, name, text});
}

void NotifyZone(const XString& first, const XString& second) {
    callJava("NotifyZone", {first, second});
}

void NotifyRunMe(const XString& url, const XString& device, const XString& platform) {
    callJava("NotifyRunMe", {url, device, platform});
}

// ---- Payments: Java takes the amount as its third value

void PaymentAuth(const XString& heroName, int amount, const XString& roleText, const XString& order,
                 const XString& order2, const XString& order3) {
    callJava("PaymentAuth", {heroName, roleText, amount, order, order2, order3});
}

void PaymentAuthEx(const XString& heroName, int amount, const XString& roleText, const XString& product,
                   const XString& roleNumber, const XString& token, const XString& extra,
                   const XString& title) {
    callJava("PaymentAuthEx", {heroName, roleText, amount, product, roleNumber, token, extra, title});
}

// ---- Purchases in the device's own store

bool _IAP_enablePurchase() {
    return engine::askJavaNumber("IABEnable") != 0;
}

void _IAP_startPurchase() {
    if (_IAP_enablePurchase()) {
        callJava("StartPurchase");
    } else {
        tellWith(translate("您不能使用应用内购买"), translate("提 示"));
    }
}

void _IAP_ResponePurchase(const XString& text) {
    callJava("ResponePurchase", {text});
}

bool _IAP_confirmPurchase(int&, int&) {
    return g_bFinishedConfirmPurchase;
}

}  // namespace Tarnhold
