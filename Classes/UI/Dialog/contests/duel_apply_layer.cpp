#include "Classes/UI/Dialog/contests/duel_apply_layer.h"

#include <algorithm>

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/common/UIDefine.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

const CallbackTable<CPKApplyLayer> CPKApplyLayer::callbacks = {
    {"btnApply", &CPKApplyLayer::btnApply},
    {"btnAdd1", &CPKApplyLayer::btnAdd<1>},
    {"btnAdd10", &CPKApplyLayer::btnAdd<10>},
    {"btnAdd100", &CPKApplyLayer::btnAdd<100>},
};

void CPKApplyLayer::setVisible(bool visible) {
    constexpr int kOwnPointsTag = 100041;
    CommonFullScreenFuncLayer::setVisible(visible);
    const auto hero = leadHero();
    if (!visible || !hero) return;
    ownPoints_ = hero->GetCurrency(Money_Skill);
    setPartText(this, kOwnPointsTag, numberText(ownPoints_));
    setStake(0);
}

void CPKApplyLayer::SetTargetName(const XString& name) {
    constexpr int kPromptTag = 100010;
    opponent_ = name;
    setPartText(this, kPromptTag, translateFormat("是否向%s发起切磋请求", name.c_str()));
}

void CPKApplyLayer::setStake(int points) {
    constexpr int kStakeTag = 100021;
    stake_ = std::min(points, ownPoints_);
    setPartText(this, kStakeTag, numberText(stake_));
}

void CPKApplyLayer::btnApply(engine::Object* sender) {
    if (ownPoints_ < stake_) return toast("斗神点不足");
    if (!sendRequest(kChallengeToDuel(stake_, opponent_))) return;
    toast("切磋邀请已发送");
    btnCloseCallback(sender);
}

}  // namespace Tarnhold
