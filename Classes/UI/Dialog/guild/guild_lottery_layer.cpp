#include "Classes/UI/Dialog/guild/guild_lottery_layer.h"

#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

namespace {

enum Tag { kFirstPrizeTag = 29001, kDrawTag = 29009, kContributionTag = 29010, kLightTag = 29012 };

constexpr float kStepSeconds = 0.05f;
constexpr int kSlowLap = 3;  // it stops in the lap after that

}  // namespace

const CallbackTable<GuildLotteryLayer> GuildLotteryLayer::callbacks = {
    {"Lottery", &GuildLotteryLayer::btnLotteryCallback},
};

bool GuildLotteryLayer::initAfterCreate() {
    for (int place = 0; place < kPrizes; ++place) {
        if (!need(prizes_[size_t(place)], kFirstPrizeTag + place)) return false;
    }
    refreshContributionValue();
    if (const auto membership = leadSubject(&HeroParts::guildSubject))
        news_.listen(membership->event,
                     [this](GuildEvent event, int value, const XString&) { OnGuildChanged(event, value); });
    return true;
}

void GuildLotteryLayer::btnLotteryCallback(engine::Object*) {
    const auto membership = leadSubject(&HeroParts::guildSubject);
    if (membership && membership->Activity_Lottery()) enablePart(this, kDrawTag, false);
}

void GuildLotteryLayer::refreshContributionValue() {
    const auto membership = leadSubject(&HeroParts::guildSubject);
    if (auto* value = find<IconValueCtl>(kContributionTag))
        value->setValue(membership ? membership->get_ConsumeContribution() : 0);
}

void GuildLotteryLayer::OnGuildChanged(GuildEvent event, int value) {
    if (event == GuildEvent::SpendableChanged) refreshContributionValue();
    if (event == GuildEvent::LotteryAward && value >= 0 && value < kPrizes) startLottery(value);
    if (event == GuildEvent::LotteryState) {
        awardKind_ = unsigned(value) & 15;
        awardAmount_ = value >> 4;
    }
}

// ---- The light

void GuildLotteryLayer::startLottery(int target) {
    target_ = target;
    stepSeconds_ = kStepSeconds;
    schedule(&GuildLotteryLayer::updateSecs, stepSeconds_);
}

void GuildLotteryLayer::updateSecs(float) {
    place_ = (place_ + 1) % kPrizes;
    laps_ += place_ == 0;
    if (engine::Node* light = find(kLightTag)) light->setPosition(prizes_[size_t(place_)]->getPosition());
    if (laps_ == kSlowLap) schedule(&GuildLotteryLayer::updateSecs, stepSeconds_ += kStepSeconds);
    if (laps_ <= kSlowLap || place_ != target_) return;
    laps_ = 0;
    unschedule(&GuildLotteryLayer::updateSecs);
    enablePart(this, kDrawTag, true);
    showLotteryAward();
}

void GuildLotteryLayer::showLotteryAward() const {
    const MainGameScene* town = gameApp().mainScene.get();
    if (town && town->m_pMainFuncLayer && awardKind_ <= ValueIcon_Gold)
        town->m_pMainFuncLayer->setValueCtlData(ValueIconShow(awardKind_), numberText(awardAmount_), true);
}

}  // namespace Tarnhold
