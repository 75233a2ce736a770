#include "Classes/UI/Dialog/contests/duel_activity_layer.h"

#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/ImageButton.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/contests/duel_activity_exchange.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/att/contest_attribute.h"
#include "Classes/battle/battle_screens.h"
#include "Classes/common/UIDefine.h"
#include "Classes/subject/contests/qx_subject_duels.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_chat.h"
#include "engine/actions.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag { kCountTag = 100021, kProgressTag = 100022, kRewardTag = 100023, kOwnPointsTag = 100041 };

}  // namespace

const CallbackTable<CPKActivityLayer> CPKActivityLayer::callbacks = {
    {"btnShop", &CPKActivityLayer::btnShop},
    {"btnAward", &CPKActivityLayer::btnAward},
    {"btnTalk", &CPKActivityLayer::btnTalk},
};

bool CPKActivityLayer::initAfterCreate() {
    findOrMake(progress_, kProgressTag);
    findOrMake(reward_, kRewardTag);
    return true;
}

void CPKActivityLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    changes_.clear();
    const auto duels = leadSubject<QXPKActivitySubject>();
    if (!visible || !duels) return;
    changes_.listen(duels->event, [this](auto...) { renew(); });
    changes_.listen(leadHero()->moneyEvent, [this](MoneyClassify kind, auto...) {
        if (kind == Money_Skill) renew();
    });
    changes_.listen(screens<BattleSceneScreens>().OnBattleSceneExit, [this] { askAgain(); });
    askAgain();
    WaitingNote::awaitAnswers(*this, find(kCountTag));
}

void CPKActivityLayer::askAgain() {
    if (const auto duels = leadSubject<QXPKActivitySubject>()) duels->GetInfo();
}

void CPKActivityLayer::renew() {
    const PKActivityAttribute* activity = PKActivityAttribute::ofEachDay();
    const auto duels = leadSubject<QXPKActivitySubject>();
    if (!activity || !duels) return;
    setPartText(this, kOwnPointsTag, numberText(leadHero()->GetCurrency(Money_Skill)));
    XString count;
    count.Format("%d/%d", duels->duelsToday, activity->duels);
    setPartText(this, kCountTag, count);
    progress_->stopAllActions();
    progress_->runAction(engine::ProgressTo::create(1, percentOf(duels->duelsToday, activity->duels)));

    const char* picture = duels->rewardTaken ? "ui/image/function/activity/shenggong1.png"
                                             : "ui/image/function/activity/shenggong.png";
    for (engine::Sprite* face :
         {reward_->getNormalPicture(), reward_->getSelectedPicture(), reward_->getDisabledPicture()}) {
        if (face) face->init(picture);
    }
}

void CPKActivityLayer::btnShop(engine::Object*) {
    const PKActivityAttribute* activity = PKActivityAttribute::ofEachDay();
    if (activity) openShopKitbagDialog(PKActivityExchange::create(activity->exchange));
}

void CPKActivityLayer::btnAward(engine::Object*) {
    if (const auto duels = leadSubject<QXPKActivitySubject>()) duels->GetReward();
}

void CPKActivityLayer::btnTalk(engine::Object*) {
    if (const auto hero = leadHero())
        hero->chat->Chat_sayMsg(Chat_World, translate(QXPKActivitySubject::kOpenChallenge), {});
}

}  // namespace Tarnhold
