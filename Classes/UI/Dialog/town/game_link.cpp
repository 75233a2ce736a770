#include "Classes/UI/Dialog/town/game_link.h"

#include "Classes/UI/Controller/controls/CommonScene.h"
#include "Classes/UI/Controller/layout/pictures_ahead.h"
#include "Classes/UI/Dialog/entry/LoginScene.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/renewals.h"
#include "Classes/netpkt/requests/activities.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/requests/guild.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/unit/hero/kept_payments.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

// One question at a time: the scene before may have been told while this one loaded.
void offerToReconnect() {
    static engine::Weak<MessageLayer> question;
    if (question) question->removeFromParent();
    MessageLayer* box = MessageLayer::create(
        translate("与游戏服务器的连接已断开\n是否尝试连接服务器，并继续游戏?"), MessageLayer::kBothButtons);
    question = box;
    if (!box) return;
    readLayoutsAhead(Soon::next, {LoginScene::kLayout});
    box->setBtnText(1, translate("重连"))->setBtnText(2, translate("返回登录"));
    box->setDefaultCallback(MessageLayer::kButton1);  // who closes what the box has just covered plays on
    box->setMessageCallback([](unsigned answer) {
        if (answer != MessageLayer::kButton1) return gameApp().SwitchTo_LoginScene(false);
        if (gameApp().connectToServer({})) TipInfoLayer::create(translate("正在连接服务器"), 0, true);
    });
}

}  // namespace

bool followGameLink(int link, int event) {
    if (link != CommonScene::kGameLink) return false;
    const auto hero = leadHero();
    if (!hero) {
        gameApp().SwitchTo_LoginScene(false);
    } else if (event != CommonScene::kConnected) {
        offerToReconnect();
    } else {
        holdPayments();
        unansweredRequests().send(kResumeSession(hero->get_Name(), _Guid2StringA(hero->guid)),
                                  UnansweredRequests::Kind::action, [] {
                                      ++lineRenewals;
                                      ++stateRenewals;
                                  });
        askWhatTheHudShows();
        unansweredRequests().sendLostOnes();
        return true;
    }
    return false;
}

void offerToReconnectIfLost() {
    if (gameApp().gameClient.state() == TcpClient::State::closed) offerToReconnect();
}

void askWhatTheHudShows() {
    GameApp& app = gameApp();
    app.netSend(kAskForRobSoulState());
    app.netSend(kAskForBossState());
    app.netSend(kGameActivity(0, 6));
    app.netSend(kAskForArenaTopThree());
    app.netSend(kAskForFirstGuilds());
}

}  // namespace Tarnhold
