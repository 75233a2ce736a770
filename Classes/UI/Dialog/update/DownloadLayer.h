// The update screen: starts the worker's jobs, shows their progress, and asks the player what they can't
// decide.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Dialog/loading/progress_gauge.h"
#include "Classes/UI/Dialog/update/update_worker.h"

namespace Tarnhold {

class CTTFLabel;

class CDownloadLayer : public CommonLayer {
public:
    enum Tag {
        kBarTag = 91002,
        kTextTag = 91003,
        kVersionTag = 91005,
        kMarkerTag = 91006,
        kFirstSplashTag = 91008,
        kSecondSplashTag = 91009,
    };

    CDownloadLayer();
    bool initAfterCreate() override;
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    void backKeyPressed() override;

private:
    using Answer = void (CDownloadLayer::*)(unsigned answer);

    void startFlashAuth();
    void startUpdateFlow();
    void startCheckUpdate();
    void showProgress(int percent, const XString& text);
    void finish();
    void goToLogin(float dt);
    void startOver();

    void askToRetry();
    void askForNetwork();
    void askBeforeDownload(Answer answered);
    void offerClient();
    void sendToUpdateByHand(const char* literal);
    void offerInstallation();

    void onBreakDownloadCallback(unsigned answer);
    void onNoNetCallback(unsigned answer);
    void onNoWifiCallback_DownloadUpdate(unsigned answer);
    void onNoWifiCallback_DownloadApk(unsigned answer);
    void onMarketCallback(unsigned answer);
    void onInstallApkCallback(unsigned answer);
    void onInstallApkCallback_Affirm(unsigned answer);
    void endGame();

    UpdateWorker worker_;
    ProgressGauge gauge_;
    CTTFLabel* text_ = nullptr;
};

}  // namespace Tarnhold
