// The stamina handout; the layout is ui_config_fixtimeactivity.xml.
#include "Classes/UI/Dialog/activities/fix_time_activity_layer.h"

#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/subject/activities/qx_subject_fixtimeactivity.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "engine/changes.h"
#include "engine/composites.h"

namespace Tarnhold {

namespace {

enum Tag {
    kLightTag = 1001,
    kUnlitTag,
    kHandTag,
    kClaimTag = 1008,
    kOilTag = 2001,
    kFlameTag,
    kGlowTag,
};

bool isTaken() {
    const auto handout = leadSubject(&HeroParts::fixTimeSubject);
    return handout && handout->GetRewardFlg();
}

}  // namespace

const CallbackTable<CFixTimeActivityLayer> CFixTimeActivityLayer::callbacks = {
    {"btnAddStamina", &CFixTimeActivityLayer::btnAddStamina},
    {"btnAddLight", &CFixTimeActivityLayer::btnAddStamina},
};

bool CFixTimeActivityLayer::initAfterCreate() {
    auto& news = screens<GameActivityScreens>();
    news_.listen(news.everyDayChanged, [this] { renew(); });  // the next handout has begun
    news_.listen(news.staminaTaken, [this](int) {
        playAnimation();
        enablePart(this, kClaimTag, !isTaken());
    });
    return bool(leadHero());
}

void CFixTimeActivityLayer::renew() {
    SetCandleLight(isTaken());
    enablePart(this, kClaimTag, !isTaken());
}

void CFixTimeActivityLayer::SetCandleLight(bool lit) {
    showPart(this, kFlameTag, lit);
    showPart(this, kGlowTag, lit);
    showPart(this, kUnlitTag, !lit);
    enablePart(this, kLightTag, !lit);
}

void CFixTimeActivityLayer::btnAddStamina(engine::Object*) {
    const auto handout = leadSubject(&HeroParts::fixTimeSubject);
    if (!handout || !handout->GetStaminaValue()) return;
    enablePart(this, kLightTag, false);
    unansweredRequests().onFailure([page = engine::Weak(this)] {
        if (page) enablePart(page.get(), kLightTag, !isTaken());
    });
}

// ---- A hand pours oil, and the lamp burns.

void CFixTimeActivityLayer::playAnimation() {
    constexpr float kTilt = 30, kSeconds = 0.5f;
    showPart(this, kUnlitTag, false);
    engine::Node* hand = find(kHandTag);
    if (!hand) return;
    hand->stopAllActions();
    hand->runAction(engine::Sequence::create(
        engine::Show::create(), engine::RotateBy::create(kSeconds, -kTilt),
        callAfter(0, [this] { callbackAddOilAnim(); }), engine::RotateBy::create(kSeconds, kTilt),
        engine::Hide::create(), callAfter(0, [this] { SetCandleLight(true); })));
}

void CFixTimeActivityLayer::callbackAddOilAnim() {
    auto* oil = find<CommonSprite>(kOilTag);
    if (!oil || !oil->storedAction) return;
    oil->stopAllActions();
    oil->runAction(
        engine::Sequence::create(engine::Show::create(), oil->storedAction->copy(), engine::Hide::create()));
}

}  // namespace Tarnhold
