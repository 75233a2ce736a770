#include "Classes/UI/Dialog/lotteries/tombs_layer.h"

#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/controls/button_pause.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/activity_attribute.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_purpose.h"
#include "Classes/common/toast.h"
#include "Classes/map/town_errand.h"
#include "Classes/subject/cooldown.h"
#include "Classes/subject/lotteries/qx_subject_tombs.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/menu.h"

namespace Tarnhold {

namespace {

enum Tag {
    kTalismansTag = 31001,
    kReadyTag = 32001,
    kWaitTag = 32002,
    kCountdownBoxTag = 32003,
    kCountdownTag = 32004,
    kGoTag = 34001,

    kTextTag = 40001,
    kClosedTag = 42001,
    kRaidedTag = 42002,
    kRaidTag = 44001,
};

const MoJinAttribute* findTomb(unsigned id) {
    return theAtt.table<MoJinAttribute>().find(id);
}

}  // namespace

// ---- Which tomb, and whether it is time

const CallbackTable<CActivityMoJinLayer> CActivityMoJinLayer::callbacks = {
    {"btnGotoCallback", &CActivityMoJinLayer::btnGotoCallback},
};

// Midnight brings talismans, and settles the dust.
bool CActivityMoJinLayer::initAfterCreate() {
    const auto hero = leadHero();
    if (!hero) return false;
    talismansCame_ = hero->singleValueEvent.subscribe([this](SingleValueClassify kind, auto...) {
        if (kind == SingleValue_MoJin) renew();
    });
    return true;
}

void CActivityMoJinLayer::setVisible(bool visible) {
    const long tombs = long(theAtt.table<MoJinAttribute>().size());
    if (visible) tomb_ = tombs > 0 ? unsigned(lrand48() % tombs) + 1 : 1;
    CommonFullScreenFuncLayer::setVisible(visible);
}

void CActivityMoJinLayer::renew() {
    const auto hero = leadHero();
    if (!hero || !hero->moJinSubject) return;
    XString talismans;
    talismans.Format("%u", hero->GetSingleValue(SingleValue_MoJin));
    setPartText(this, kTalismansTag, talismans);
    const MoJinAttribute* tomb = findTomb(tomb_);
    if (!tomb) return;

    const int64_t wait = cooldownLeft(hero->moJinSubject->cooldown);
    setPartText(this, kReadyTag, tomb->descriptions[0]);
    setPartText(this, kWaitTag, tomb->descriptions[1]);
    showPart(this, kReadyTag, wait <= 0);
    for (const int tag : {kWaitTag, kCountdownBoxTag})
        showPart(this, tag, wait > 0);
    enablePart(this, kGoTag, wait <= 0);
    auto* countdown = find<TimeCountCtl>(kCountdownTag);
    if (!countdown || wait <= 0) return;
    countdown->setListener(this, &CActivityMoJinLayer::OnCDTimerOut);
    countdown->countDown(wait);
}

void CActivityMoJinLayer::OnCDTimerOut() {
    if (const auto tombs = leadSubject<QXMoJinSubject>()) tombs->cooldown = 0;
    renew();
}

void CActivityMoJinLayer::btnGotoCallback(engine::Object*) {
    const auto hero = leadHero();
    if (!hero || !hero->moJinSubject) return;
    if (int(hero->GetSingleValue(SingleValue_MoJin)) <= 0) return toast("摸金符不足");
    if (cooldownLeft(hero->moJinSubject->cooldown) > 0) return toast("CD时间未冷却！");
    const MoJinAttribute* tomb = findTomb(tomb_);
    TownErrand* errand = gameApp().getErrand();
    if (!tomb || !errand) return;
    NavigateRefPopulace guide{.target = tomb->npc};
    if (!gameApp().NavigateToNpc(guide)) return;
    errand->m_nPendingActivityId = tomb_;
    closeAllUI();  // those that have led here would hide his way
}

// ---- At the tomb

const CallbackTable<CActivityMoJinAwardLayer> CActivityMoJinAwardLayer::callbacks = {
    {"btnAward", &CActivityMoJinAwardLayer::btnCallback},
};

bool CActivityMoJinAwardLayer::initAfterCreate() {
    raided_ = screens<MoJinScreens>().raided.subscribe([this] { RefreshUI(); });
    return true;
}

// The dust tells that he has been there, even if the answer was lost with the line.
void CActivityMoJinAwardLayer::renew() {
    const TownErrand* errand = gameApp().getErrand();
    const MoJinAttribute* tomb = errand ? findTomb(errand->m_nPendingActivityId) : nullptr;
    if (tomb) setPartText(this, kTextTag, tomb->descriptions[2]);
    const auto tombs = leadSubject<QXMoJinSubject>();
    if (tombs && cooldownLeft(tombs->cooldown) > 0) RefreshUI();
}

// The tomb is his until the server has let him in: he may have no room for the treasure yet.
void CActivityMoJinAwardLayer::btnCallback(engine::Object*) {
    const auto tombs = leadSubject<QXMoJinSubject>();
    const TownErrand* errand = gameApp().getErrand();
    auto* button = find<engine::MenuItem>(kRaidTag);
    if (tombs && errand && button && tombs->Activity_MoJin(errand->m_nPendingActivityId, true))
        pauseButton(*button);
}

void CActivityMoJinAwardLayer::RefreshUI() {
    showPart(this, kClosedTag, false);
    showPart(this, kRaidedTag, true);
    if (auto* button = find<engine::MenuItem>(kRaidTag)) {
        resumeButton(*button);
        button->setEnabled(false);
    }
}

}  // namespace Tarnhold
