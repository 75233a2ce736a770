// Accounts. The player types into the platform's own dialogs; what comes of them goes to the game server.
// Neither passwords nor tokens are ever logged or saved.
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/java_calls.h"
#include "Classes/common/login_progress.h"
#include "Classes/handlers/save_data.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/requests/connection.h"
#include "engine/platform.h"
#include "engine/scheduler.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

// Another account has a token of its own.
void remember(GameApp& game, const XString& account, const XString& password) {
    if (account != game.account) game.authToken.Empty();
    game.account = account;
    game.password = password;
}

void send(GameApp& game, const Request<NetPacket_5String>& request, const XString& first,
          const XString& second) {
    const bool isLogin = request.id == kLogIn.id || request.id == kCreateAccount.id;
    if (isLogin) loginProgress().reach(LoginProgress::Step::loggingIn);
    // On the maker's own platform an account belongs to its channel.
    bool byChannel = isLogin && game.IsPBGamePlatform() && !game.channel.IsEmpty();
    XString platform = byChannel ? game.channel : game.platformWord();
    game.netSend(request(first, second, platform, engine::getDeviceDescript(), game.channel));
}

void onceConnected(GameApp& game, const Tovic::Delegate<void()>& action) {
    if (game.gameClient.isConnected() && !loginProgress().isGivenUp()) {
        action();
    } else if (game.connectToServer(action)) {
        loginProgress().reach(LoginProgress::Step::connecting);
    }
}

// The platform may let the player try again while answers to the first login still come.
void logIn(GameApp& game, const Tovic::Delegate<void()>& request) {
    if (!loginProgress().isUnderWay()) onceConnected(game, request);
}

}  // namespace

void GameApp::SetAuth(const char* word) {
    sdkPlatform = word;
    sdkPlatform.MakeLower();
}

// ---- Logging in

// After a success the text is the password; else it says what went wrong, 0 being the graver code.
void GameApp::LoginThirdAuth(int code, const char* text, const char* tokenId, const char*) {
    if (code >= 1) {
        loginGameServer(tokenId, text);
    } else if (!text || !*text) {
        TipInfoLayer::closeTip();
    } else if (code == 0) {
        tellUntilRead(text, translate("登 录"));
    } else {
        TipInfoLayer::create(text, 3, false);
    }
}

bool GameApp::loginGameServer(const XString& newAccount, const XString& newPassword) {
    if (newAccount.IsEmpty()) return false;
    remember(*this, newAccount, newPassword);
    return loginGameServer();
}

bool GameApp::loginGameServer() {
    if (account.IsEmpty()) return false;
    logIn(*this, [this] { send(*this, kLogIn, account, password); });
    return true;
}

bool GameApp::quickLoginGameServer() {
    if (lastServer.name.IsEmpty() || lastServer.host.IsEmpty() || lastServer.port == 0) {
        SwitchTo_ServerSelectScene(false);
        return false;
    }
    ShowLoginDialog(false, false, 2);
    return true;
}

// ---- New accounts

void GameApp::createNewAccount(const XString& newAccount, const XString& newPassword) {
    if (newAccount.IsEmpty() || newPassword.IsEmpty()) return;
    remember(*this, newAccount, newPassword);
    logIn(*this, [=, this] { send(*this, kCreateAccount, newAccount, newPassword); });
}

void GameApp::createNewAccount() {
    if (account.IsEmpty()) return;
    logIn(*this, [this] { send(*this, kCreateAccount, account, password); });
}

void GameApp::BindAccount(const XString& newAccount, const XString& newPassword) {
    if (!newAccount.IsEmpty() && !newPassword.IsEmpty()) send(*this, kBindAccount, newAccount, newPassword);
}

// ---- Passwords

void GameApp::ChangePassword(const XString& first, const XString& second) {
    if (first.IsEmpty() || second.IsEmpty()) return;
    netSend(kChangePassword(first, second, platformWord(), engine::getDeviceDescript()));
}

void GameApp::changePasswordOutGame() {
    if (account.IsEmpty() || password.IsEmpty()) {
        MessageLayer::create(translate("您未曾留下任何登录记录，无法修改帐号密码"));
    } else {
        ShowChangePasswordDialog(false, true);
    }
}

// The server changes the password of an account that is logged in. It gets five seconds for that, in which
// the scene may well change. Another account or server, at which the player logs in meanwhile, is not meant.
void GameApp::changePasswordOutGame(const XString& newPassword) {
    if (newPassword.IsEmpty()) return;
    onceConnected(*this, [=, this] {
        send(*this, kLogIn, account, password);
        auto change = [=, this, player = SaveData::player()] {
            if (player == SaveData::player()) send(*this, kChangePasswordOutGame, password, newPassword);
        };
        engine::scheduler().runFreeAction(engine::Node::create(), callAfter(5, change));
    });
}

// ---- The platform's questions and news

void GameApp::ReportSdkUpdate(int code, const char* text) {
    if (code == 0 && text && *text) tellUntilRead(text, translate("更 新"));
}

bool GameApp::QueryAuthResult(std::string& out, const char* key, const char* value, bool wait) {
    if (!key || !value || !wait) return false;
    engine::postToMainThread([this, query = kQueryAuth(key, value)] { netSend(query); });
    authAnswerReady.acquire();
    std::lock_guard lock(authAnswerMutex);
    if (authAnswerKey != value) return false;
    out = authAnswerText.view();
    return true;
}

void GameApp::PostAuthResult(const XString& text, const XString& key) {
    {
        std::lock_guard lock(authAnswerMutex);
        authAnswerKey = key;
        authAnswerText = text;
    }
    authAnswerReady.release();
}

}  // namespace Tarnhold
