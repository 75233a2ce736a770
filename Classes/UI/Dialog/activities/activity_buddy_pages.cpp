// Which buddies can be won says the element GuiPuID of the configuration: for each one whether he comes to
// VIPs (class), his number (str) and a picture (img).
#include "Classes/UI/Dialog/activities/activity_buddy_pages.h"

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/claim_stamp.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/missions.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/checked_format.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr unsigned kSteps = 3;

enum Tag {
    kRecruitTag = 101,
    kNewTag,
    kPictureTag,
    kStampTag,
    kNameTag,
    kInfoTag,
    kFirstStepTag = 200,
    kStepTags = 100
};

XString setting(const char* format, int buddy) {
    return gameApp().configDoc.FindAttribValueEx(formatWithNumber(format, buddy));
}

}  // namespace

// ---- The pages

bool CActivityCommonPageScroll::initAfterCreate() {
    constexpr int kPagesTag = 100;
    need(pages_, kPagesTag);
    const auto hero = leadHero();
    if (!hero) return true;
    events_.listen(hero->buddies->buddyEvent, [this](auto&&...) { updateShow(); });
    events_.listen(screens<HeroScreens>().vipLevelChanged, [this] { updateShow(); });
    if (hero->missionSubject)
        events_.listen(hero->missionSubject->event, [this](auto&&...) { updateShow(); });
    return true;
}

void CActivityCommonPageScroll::addUintName(unsigned kind) {
    kind_ = kind;
    updateShow();
}

void CActivityCommonPageScroll::updateShow() {
    const XmlNode* buddies = gameApp().configDoc.FindFirstNode("GuiPuID");
    if (!pages_) return;
    const int chosen = pages_->getChoosedPageIndex();
    pages_->clear();
    for (int i = 0; buddies && i < buddies->attribCount() / 3; ++i) {
        const bool comesToVips = atoi(setting("GuiPuID/class%d", i)) != 0;
        if (comesToVips != (kind_ == kByVip)) continue;
        CActivityVipBagPageScrollUnit* page;
        if (comesToVips) {
            page = UIXMLMgr::createLayerWithXmlByPath<CActivityVipBagPageScrollUnit>(
                "ui/config/activity/ui_config_activity_vipbag_page.xml");
        } else {
            page = UIXMLMgr::createLayerWithXmlByPath<CActivityTaskBagPageScrollUnit>(
                "ui/config/activity/ui_config_activity_taskbag_page.xml");
        }
        if (!page) continue;
        page->setID(unsigned(atoi(setting("GuiPuID/str%d", i))), setting("GuiPuID/img%d", i));
        pages_->addPage(page, pages_->getPageCount(), i, false);
    }
    pages_->placePages(true, true, chosen);
}

// ---- A buddy

const CallbackTable<CActivityVipBagPageScrollUnit> CActivityVipBagPageScrollUnit::callbacks = {
    {"enterCallback", &CActivityVipBagPageScrollUnit::enterCallback},
};

void CActivityVipBagPageScrollUnit::setID(unsigned buddy, const XString& picture) {
    buddy_ = theAtt.table<BuddyAttribute>().find(buddy);
    changePartPicture(this, kPictureTag, picture);
    if (!buddy_) return;
    setPartText(this, kNameTag, buddy_->Name);
    setPartText(this, kInfoTag, buddy_->info);
    if (leadHero()) showOffer();
}

void CActivityVipBagPageScrollUnit::showOffer() {
    const bool isVip = leadHero()->get_VipLevel() >= int(buddy_->requiredVip);
    showState(isVip ? getState(kOpen) : kClosed);
}

CActivityVipBagPageScrollUnit::State CActivityVipBagPageScrollUnit::getState(State ofStranger) const {
    const auto hero = leadHero();
    if (hero->buddies->Buddy_FindFiredBuddy(buddy_)) return kDismissed;
    return hero->buddies->get_EquipableUnit(buddy_->Guid) ? kHired : ofStranger;
}

void CActivityVipBagPageScrollUnit::showState(State state) {
    constexpr const char* kTexts[] = {"未开启", "招募鬼仆", "召回鬼仆", "已招募"};
    showPartText(this, kRecruitTag, translate(kTexts[state - kClosed]));
    enablePart(this, kRecruitTag, state == kOpen || state == kDismissed);
    showPart(this, kNewTag, state == kOpen);
}

void CActivityVipBagPageScrollUnit::enterCallback(engine::Object*) {
    const auto hero = leadHero();
    if (!hero || !buddy_) return;
    if (hero->buddies->hired.size() >= HeroBuddies::kMostBuddies) return toast("鬼仆数量达到上限");
    if (sendRequest(kRecruitBuddy(buddy_->Guid)))
        toastWith(translateFormat("招募鬼仆%s", buddy_->Name.c_str()));
}

// ---- His missions

const CallbackTable<CActivityTaskBagPageScrollUnit> CActivityTaskBagPageScrollUnit::callbacks = {
    {"btnAwardOne", &CActivityTaskBagPageScrollUnit::btnAwardOne},
    {"btnAwardTwo", &CActivityTaskBagPageScrollUnit::btnAwardTwo},
    {"btnAwardThree", &CActivityTaskBagPageScrollUnit::btnAwardThree},
};

// The steps show up one by one. When the last is done, only the stamp and the button remain.
void CActivityTaskBagPageScrollUnit::showOffer() {
    const size_t missions = buddy_->requiredMissions.size();
    unsigned done = 0;
    while (done < kSteps && done < missions && showStep(done))
        ++done;
    const bool isWon = done == kSteps;
    if (!isWon && done == missions) return;  // there is no next one
    for (unsigned step = 0; step < kSteps; ++step)
        showPart(this, int(kFirstStepTag + step * kStepTags), step <= done && !isWon);
    showPart(this, kStampTag, isWon);
    if (engine::Node* stamp = find(kStampTag); stamp && isWon) stampDown(*stamp, *this);
    const State state = getState(isWon ? kOpen : kClosed);
    showState(state);
    showPart(this, kRecruitTag, state != kClosed);
}

bool CActivityTaskBagPageScrollUnit::showStep(unsigned step) {
    const unsigned id = buddy_->requiredMissions[step];
    const auto* record = theAtt.table<MissionAttribute>().find(id);
    const auto log = leadSubject(&HeroParts::missionSubject);
    if (!record || !log) return false;
    const int panel = int(kFirstStepTag + step * kStepTags);
    const int status = panel + 1, text = panel + 2, award = panel + 3, stamp = panel + 4, button = panel + 10;
    const auto mission = log->LookforMission(id);
    const bool isDone = log->IsCompleted(id), isPayable = mission && log->IsPayable(mission.get());
    if (!isDone && !mission && !unansweredRequests().awaits(kTakeBuddysMission.id))
        sendRequest(kTakeBuddysMission(int(id)));
    if (auto* money = find<IconValueCtl>(award)) money->setString(MoneyConvert(int(record->awardMoney)));
    enablePart(this, button, isPayable);
    setPartText(this, text, record->Name);
    if (isDone) {
        setPartText(this, button, translate("已领取"));
        setPartText(this, status, translate("Good ！！！"));
        showPart(this, stamp, true);
        if (engine::Node* mark = find(stamp)) stampDown(*mark);
    } else if (isPayable) {
        setPartText(this, status, translate("任务完成"));
        if (step > 0) setPartText(this, text, translate("点击领取"));
    } else {
        setPartText(this, button, translate("未完成"));
        setPartText(this, status, record->purpose->GetDescription(mission.get(), log));
    }
    return isDone;
}

void CActivityTaskBagPageScrollUnit::handIn(unsigned step) {
    if (buddy_ && step < buddy_->requiredMissions.size())
        sendRequest(kHandInMission(0, int(buddy_->requiredMissions[step])));
}

}  // namespace Tarnhold
