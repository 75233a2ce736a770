#include "Classes/UI/Dialog/contests/pk_answer_layer.h"

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/contests/player_actions.h"
#include "Classes/common/UIDefine.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag { kPromptTag = 100010, kStakeTag = 100021, kOwnPointsTag = 100041 };

constexpr uint16_t kAnswer = 400;
constexpr float kSecondsToAnswer = 20;
constexpr int kTimeoutTag = 1;  // of an action

}  // namespace

const CallbackTable<CPKAnswerLayer> CPKAnswerLayer::callbacks = {
    {"btnAgree", &CPKAnswerLayer::btnAnswer<1>},
    {"btnRefuse", &CPKAnswerLayer::btnAnswer<0>},
    {"btnLook", &CPKAnswerLayer::btnLook},
};

void CPKAnswerLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    const auto hero = leadHero();
    if (visible && hero) setPartText(this, kOwnPointsTag, numberText(hero->GetCurrency(Money_Skill)));
}

// The time of an earlier challenge would end this one too soon.
void CPKAnswerLayer::SetInfo(const XString& challenger, int stake) {
    challenger_ = challenger;
    setPartText(this, kPromptTag, translateFormat("%s向你发起切磋请求!", challenger.c_str()));
    setPartText(this, kStakeTag, numberText(stake));
    stopActionByTag(kTimeoutTag);
    runAction(callAfter(kSecondsToAnswer, [this] { btnCloseCallback(nullptr); }))->setTag(kTimeoutTag);
}

template <int consent>
void CPKAnswerLayer::btnAnswer(engine::Object* sender) {
    sendRequest(NetPacket_Int(kAnswer, consent));
    btnCloseCallback(sender);
}

void CPKAnswerLayer::btnLook(engine::Object*) {
    viewPlayer(challenger_);
}

}  // namespace Tarnhold
