// The update screen's message boxes, and what follows from their answers.
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/update/DownloadLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/java_calls.h"
#include "engine/director.h"
#include "engine/platform.h"
#include "foundation/log.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr unsigned kFirst = MessageLayer::kButton1, kSecond = MessageLayer::kButton2;

// All but the text are literals. A button without a caption is left out.
struct Question {
    XString text;
    const char* title = nullptr;
    const char* first = nullptr;
    const char* second = nullptr;
    unsigned main = kFirst;
    float seconds = -1;  // until the first button presses itself
};

void ask(const Question& question, CDownloadLayer* screen, void (CDownloadLayer::*answered)(unsigned)) {
    const unsigned buttons = (question.first ? kFirst : 0) | (question.second ? kSecond : 0);
    MessageLayer* box =
        MessageLayer::create(question.text, buttons, question.title ? translate(question.title) : nullptr);
    if (!box) return;
    if (question.first) box->setBtnText(kFirst, translate(question.first), question.seconds);
    if (question.second) box->setBtnText(kSecond, translate(question.second));
    box->setMainButton(question.main);
    box->setMessageCallback(screen, answered);
}

}  // namespace

void CDownloadLayer::endGame() {
    worker_.stop();
    unscheduleUpdate();  // a transfer that was broken off is no failure to tell of
    engine::director().requestEnd();
}

void CDownloadLayer::backKeyPressed() {
    ask({.text = translate("正在更新数据\n终止更新并退出游戏吗?"),
         .first = "确定",
         .second = "取消",
         .main = 0},
        this, &CDownloadLayer::onBreakDownloadCallback);
}

void CDownloadLayer::onBreakDownloadCallback(unsigned answer) {
    if (answer == kFirst) endGame();
}

// ---- The network

void CDownloadLayer::askToRetry() {
    ask({.text = worker_.retryQuestion, .first = "退出游戏", .second = "重  试", .main = kSecond}, this,
        &CDownloadLayer::onNoNetCallback);
}

void CDownloadLayer::askForNetwork() {
    ask({.text = translate("没有检测到网络链接\n是否要开启网络设置？"),
         .first = "退出游戏",
         .second = "设置网络",
         .main = kSecond},
        this, &CDownloadLayer::onNoNetCallback);
}

void CDownloadLayer::onNoNetCallback(unsigned answer) {
    if (answer == kFirst) return endGame();
    if (engine::getNetState() != 0) {
        startOver();
    } else {
        engine::openWirelessSettings();
        askForNetwork();
    }
}

// Mobile data costs the player money.
void CDownloadLayer::askBeforeDownload(Answer answered) {
    constexpr int kWifi = 1;
    const int network = engine::getNetState();
    if (network == 0) return askForNetwork();
    if (network & kWifi || atoi(gameApp().configDoc.FindAttribValue("no_wifi_tip")) != 0)
        return (this->*answered)(kFirst);
    ask({.text = translate("手机没有链接到WIFI，即将下载的更新将会消耗网络流量\n继续更新数据吗?"),
         .first = "继  续",
         .second = "退  出"},
        this, answered);
}

void CDownloadLayer::onNoWifiCallback_DownloadUpdate(unsigned answer) {
    (answer & kFirst) ? worker_.start(&UpdateWorker::_startDownloadUpdate) : endGame();
}

void CDownloadLayer::onNoWifiCallback_DownloadApk(unsigned answer) {
    (answer & kFirst) ? worker_.start(&UpdateWorker::_startDownloadApk) : endGame();
}

// ---- A newer client

void CDownloadLayer::offerClient() {
    if (!worker_.client.url.IsEmpty())
        return askBeforeDownload(&CDownloadLayer::onNoWifiCallback_DownloadApk);
    if (worker_.client.marketUrl.IsEmpty())
        return sendToUpdateByHand("检测到程序有更新，请务必更新后再进入游戏\n请通过官网或者其他平台手工更新");
    ask({.text = translate("检测到程序有更新，请务必更新后再进入游戏\n现在去更新吗？"),
         .first = "更  新",
         .second = "退  出"},
        this, &CDownloadLayer::onMarketCallback);
}

void CDownloadLayer::onMarketCallback(unsigned answer) {
    if (!(answer & kFirst)) return endGame();
    UpdateAppInMarket(worker_.client.marketUrl);
    offerClient();  // he may come back without it
}

void CDownloadLayer::sendToUpdateByHand(const char* literal) {
    ask({.text = translate(literal), .title = "更  新", .second = "退  出"}, this,
        &CDownloadLayer::onInstallApkCallback);
}

void CDownloadLayer::offerInstallation() {
    ask({.text = translate("检测到新版本，需要安装新版本才能继续\n安装新版本吗?"),
         .title = "更  新",
         .first = "安  装",
         .second = "退  出",
         .seconds = 10},
        this, &CDownloadLayer::onInstallApkCallback);
}

void CDownloadLayer::onInstallApkCallback(unsigned answer) {
    if (!(answer & kFirst)) return endGame();
    ask({.text = translateFormat("即将安装\n%s\n如果安装失败，可进入文件浏览器手工安装",
                                 worker_.packagePath().c_str()),
         .title = "安  装",
         .first = "确定",
         .seconds = 30},
        this, &CDownloadLayer::onInstallApkCallback_Affirm);
}

void CDownloadLayer::onInstallApkCallback_Affirm(unsigned) {
    logLine("install apk %s", worker_.packagePath().c_str());
    engine::installPackage(worker_.packagePath());
}

}  // namespace Tarnhold
