// What the game asks of the activity that hosts it: the platform's dialogs, payments and reports. A call that
// the activity does not know does nothing. Main thread only.
#pragma once

#include "foundation/xstring.h"

namespace engine {
class TextField;
}

namespace Tarnhold {

// Has the game act on what the activity tells it: logins, payments, typed texts.
void listenToJava();

// ---- Accounts

extern "C" void GetRealAuth();  // which platform is this?
void ShowLoginDialog(bool first, bool second, int style);
void ShowCreateAccountDialog();
void ShowChangePasswordDialog(bool bind, bool outsideGame);
void ShowUserCenter(int);  // the game slows down until the player is back
void UpdateToken(const XString& token, const XString& detail);
void SetAwardNotifyToken(const XString& first, const XString& second);
bool GuideRegisterAsFormalMember();
void GameExitAuth(bool exitGame);  // logs out

// ---- The platform's own screens

void GamePaused();
void AuthBack();  // the back key
void ShowInput(engine::TextField* field, const XString& text);
void ShowAppBBS(const XString& url);
void ShowFeedback();
void CheckSdkUpdate();
void UpdateAppInMarket(const XString& url);

// ---- Reports

void ReportRoleData(int levels, int roleNumber, const XString& name, const XString& text);
void NotifyZone(const XString& first, const XString& second);
void NotifyRunMe(const XString& url, const XString& device, const XString& platform);

// ---- Payments

void PaymentAuth(const XString& heroName, int amount, const XString& roleText, const XString& order,
                 const XString& order2, const XString& order3);
void PaymentAuthEx(const XString& heroName, int amount, const XString& roleText, const XString& product,
                   const XString& roleNumber, const XString& token, const XString& extra,
                   const XString& title);

// ---- Purchases in the device's own store

bool _IAP_enablePurchase();
void _IAP_startPurchase();  // or tells the player that he can't
void _IAP_makePurchase(const XString& product);
void _IAP_ResponePurchase(const XString& text);
bool _IAP_confirmPurchase(int&, int&);  // for a loading overlay: is it over?

inline bool g_bFinishedConfirmPurchase = false;

}  // namespace Tarnhold
