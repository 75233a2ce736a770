#include "Classes/UI/Dialog/battle/battle_begin_layer.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/battle/fight_fail_layer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/app/GameApp.h"
#include "Classes/netpkt/log_kinds.h"
#include "engine/actions.h"

using namespace engine;

namespace Tarnhold {

void callOut(Node* call, float start, float seconds, float fadeSeconds) {
    if (!call) return;
    call->stopAllActions();
    call->setVisible(false);
    call->setScale(1);
    call->runAction(Sequence::create(
        Delay::create(start), Show::create(),
        Group::create(Ease::out(ScaleTo::create(seconds, 3), 3), FadeOut::create(fadeSeconds)),
        Hide::create()));
}

void BattleBeginLayer::doAction() {
    constexpr float kEach = 0.7f;
    float start = 0;
    for (int tag : {2202, 2203, 2204}) {
        callOut(find(tag), start, kEach, 0.5f);
        start += kEach;
    }
}

const CallbackTable<BattleFailLayer> BattleFailLayer::callbacks = {
    {"btnCallback", &BattleFailLayer::btnCallback},
};

bool BattleFailLayer::initAfterCreate() {
    auto* advice = UIXMLMgr::createLayerWithXmlByPath<FightFail>(FightFail::kLayout, find(kPanelTag));
    if (advice) advice->left = [this] { btnCloseCallback(nullptr); };
    return true;
}

void BattleFailLayer::btnCallback(Object*) {
    constexpr int kGettingStronger = 1;
    const Held<Node> alive = this;
    btnCloseCallback(nullptr);
    openHelperDialog(kGettingStronger);
    gameApp().WriteOperateLog(Log_Defeat, 1, 0);
}

}  // namespace Tarnhold
