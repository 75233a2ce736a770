#include "Classes/UI/Dialog/contests/duel_answer_layer.h"

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/contests/player_actions.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/common/UIDefine.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/scheduler.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag { kPromptTag = 100010, kAgreeTag = 100011, kStakeTag = 100021, kOwnPointsTag = 100041 };

constexpr int64_t kMillisecondsToAnswer = 20'000;
constexpr float kSecondsToRead = 1;              // who asks, and for how much
constexpr int kTimeoutTag = 1, kReadingTag = 2;  // of actions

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
    stopActionByTag(kReadingTag);
    runAction(callAfter(kSecondsToRead, [this] { enablePart(this, kAgreeTag, true); }))->setTag(kReadingTag);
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
