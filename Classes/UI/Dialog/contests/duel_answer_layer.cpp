#include "Classes/UI/Dialog/contests/duel_answer_layer.h"

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/contests/player_actions.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/common/UIDefine.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/director.h"
#include "engine/scheduler.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag { kPromptTag = 100010, kAgreeTag = 100011, kStakeTag = 100021, kOwnPointsTag = 100041 };

constexpr int64_t kMillisecondsToAnswer = 20'000;
constexpr float kSecondsToRead = 1;  // who asks, and for how much
constexpr int kTimeoutTag = 1;       // of an action

}  // namespace

const CallbackTable<CPKAnswerLayer> CPKAnswerLayer::callbacks = {
    {"btnAgree", &CPKAnswerLayer::btnAnswer<1>},
    {"btnRefuse", &CPKAnswerLayer::btnAnswer<0>},
    {"btnLook", &CPKAnswerLayer::btnLook},
};

// While he fights, the town and all that is in it stands still, but not the challenger's time.
void CPKAnswerLayer::onEnter() {
    CommonFullScreenFuncLayer::onEnter();
    if (end_ != 0) awaitAnswer();
}

void CPKAnswerLayer::renew() {
    if (const auto hero = leadHero())
        setPartText(this, kOwnPointsTag, numberText(hero->GetCurrency(Money_Skill)));
}

// The time of an earlier challenge would end this one too soon. And a tap may still be meant for that one, or
// for what lies below: this one comes unasked.
void CPKAnswerLayer::SetInfo(const XString& challenger, int stake) {
    challenger_ = challenger;
    setPartText(this, kPromptTag, translateFormat("%s向你发起切磋请求!", challenger.c_str()));
    setPartText(this, kStakeTag, numberText(stake));
    end_ = engine::clockMilliseconds() + kMillisecondsToAnswer;
    awaitAnswer();
    enablePart(this, kAgreeTag, false);
    secondsToRead_ = kSecondsToRead;
    scheduleUpdate();
}

// Nobody reads it while it is covered: by another page, or by the one that hides a town as it loads.
void CPKAnswerLayer::update(float dt) {
    engine::Node* scene = engine::director().getRunningScene();
    const engine::Node* agree = find(kAgreeTag);
    if (!agree) return unscheduleUpdate();
    const auto [width, height] = agree->getContentSize();
    const engine::Point middle = scene->toNode(agree->toWorld({width / 2, height / 2}));
    const uint32_t clicks = engine::touch::kSearchChildren | engine::touch::kClick;
    if (scene->qmGetChildNodeFromPoint(middle, clicks) == agree) secondsToRead_ -= dt;
    if (secondsToRead_ > 0) return;
    enablePart(this, kAgreeTag, true);
    unscheduleUpdate();
}

// Other pages may have come over it, which aren't read yet.
void CPKAnswerLayer::awaitAnswer() {
    const int64_t left = std::max<int64_t>(end_ - engine::clockMilliseconds(), 0);
    stopActionByTag(kTimeoutTag);
    runAction(callAfter(float(left) / 1000, [this] { closeUI(this); }))->setTag(kTimeoutTag);
}

template <int consent>
void CPKAnswerLayer::btnAnswer(engine::Object* sender) {
    const Request<NetPacket_Int>& answer = consent ? kAcceptChallenge : kAnswerChallenge;
    if (sendRequest(answer(consent))) btnCloseCallback(sender);
}

void CPKAnswerLayer::btnLook(engine::Object*) {
    viewPlayer(challenger_);
}

}  // namespace Tarnhold
