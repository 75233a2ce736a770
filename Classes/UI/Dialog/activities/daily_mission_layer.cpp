// The daily missions; the layout is ui_config_daily_mission_layer.xml.
#include "Classes/UI/Dialog/activities/daily_mission_layer.h"

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_set_attribute.h"
#include "Classes/att/mission_daily_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/subject/missions/qx_subject_mission_daily.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_functions.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kAllTag = 100,
    kMissionsTag,
    kGoalsTag,
    kClaimTag,
    kAwardTag,
    kCompletionTag,
    kClaimableTag,
    kClaimedTag,
    kUnfinishedTag,
};

int countOf(const QXMissionDailySubject& today, const MissionDaily_SingleAttribute& goal) {
    return size_t(goal.counter) < today.dailyCounters.size() ? today.dailyCounters[size_t(goal.counter)] : 0;
}

int percentDone(const QXMissionDailySubject& today, const MissionDailyAttribute& mission) {
    const auto done = std::ranges::count_if(
        mission.conditions,
        [&](const MissionDaily_SingleAttribute& goal) { return countOf(today, goal) >= goal.target; });
    return int(done * 100 / std::ssize(mission.conditions));
}

XString awardText(int kind, int amount) {
    constexpr const char* kTexts[] = {"粮票X%d", "天魂X%d", "元宝X%d", "铜币X%d", "声望X%d", "强化石X%d"};
    return size_t(kind) < std::size(kTexts) ? translateFormat(kTexts[kind], amount) : XString();
}

}  // namespace

const CallbackTable<DailyMissionLayer> DailyMissionLayer::callbacks = {
    {"rewardCallback", &DailyMissionLayer::rewardCallback},
};

bool DailyMissionLayer::initAfterCreate() {
    if (!need(missions_, kMissionsTag)) return false;
    findOrMake(goals_, kGoalsTag);
    for (const MissionDailyAttribute& mission : theAtt.table<MissionDailyAttribute>()) {
        auto* row = UIXMLMgr::createNodeFromCommonCtlName<DailyMissionTypeLable>("common_label_mission");
        if (!row) return false;
        row->clickEvent += [this, id = mission.ID] {
            chosenId_ = id;
            renew();
        };
        missions_->addUnit(row, CommonPageScroll::kAppend, false, false);
        if (chosenId_ == 0) chosenId_ = mission.ID;
    }
    missions_->placePages(true, true, 0);
    if (const auto today = leadSubject<QXMissionDailySubject>())
        changed_ = today->event.subscribe([this](auto...) { renew(); });
    return true;
}

void DailyMissionLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (!visible) return;
    askAgain();
    WaitingNote::awaitAnswers(*this, find(kAllTag));
}

void DailyMissionLayer::askAgain() {
    if (const auto today = leadSubject<QXMissionDailySubject>()) today->QueryFlushAll();
}

void DailyMissionLayer::renew() {
    const auto today = leadSubject<QXMissionDailySubject>();
    if (!today) return;
    UpdataTypeLable(*today);
    UpdataGotoLable(*today);
}

void DailyMissionLayer::UpdataTypeLable(const QXMissionDailySubject& today) {
    int index = 0;
    for (const MissionDailyAttribute& mission : theAtt.table<MissionDailyAttribute>()) {
        auto* row = static_cast<DailyMissionTypeLable*>(missions_->getUnit(index++));
        XString text;
        text.Format("%s %2d%%", mission.description.c_str(), percentDone(today, mission));
        if (row) row->setLableData(text, mission.ID == chosenId_);
    }
}

void DailyMissionLayer::UpdataGotoLable(const QXMissionDailySubject& today) {
    goals_->clear();
    const auto* mission = theAtt.table<MissionDailyAttribute>().find(chosenId_);
    if (!mission) return;
    for (const MissionDaily_SingleAttribute& goal : mission->conditions) {
        auto* row = UIXMLMgr::createNodeFromCommonCtlName<DailyMissionGotoLable>("common_label_missiontype");
        if (!row) continue;
        row->setLableData(goal, countOf(today, goal));
        goals_->addUnit(row, CommonPageScroll::kAppend, false, false);
    }
    goals_->placePages(true, true, 0);
    showAward(today, *mission);
}

void DailyMissionLayer::showAward(const QXMissionDailySubject& today, const MissionDailyAttribute& mission) {
    const int id = int(mission.ID);
    const bool claimed = today.claimedAwards.contains(id), done = today.CanAward(id);
    setPartText(this, kCompletionTag, numberText(percentDone(today, mission)) + "%");
    setPartText(this, kAwardTag, awardText(mission.awardColumn, today.GetAwardNum(id)));
    enablePart(this, kClaimTag, done && !claimed);
    showPart(this, kClaimableTag, done && !claimed);
    showPart(this, kClaimedTag, claimed);
    showPart(this, kUnfinishedTag, !done && !claimed);
}

void DailyMissionLayer::rewardCallback(engine::Object*) {
    if (const auto today = leadSubject<QXMissionDailySubject>()) today->QueryAward(int(chosenId_));
}

// ---- A mission

const CallbackTable<DailyMissionTypeLable> DailyMissionTypeLable::callbacks = {
    {"TypeCallback", &DailyMissionTypeLable::TypeCallback},
};

void DailyMissionTypeLable::setLableData(const XString& text, bool chosen) {
    constexpr int kButtonTag = 3, kFrameTag = 5;
    setPartText(this, kButtonTag, text);
    frameAsChosen(*this, kFrameTag, chosen);
}

// ---- A goal

const CallbackTable<DailyMissionGotoLable> DailyMissionGotoLable::callbacks = {
    {"GotoCallback", &DailyMissionGotoLable::GotoCallback},
};

void DailyMissionGotoLable::setLableData(const MissionDaily_SingleAttribute& goal, int count) {
    constexpr int kTextTag = 1, kProgressTag = 2, kButtonTag = 3;
    counter_ = goal.counter;
    setPartText(this, kTextTag, goal.description);
    setPartText(this, kProgressTag, numberText(std::min(count, goal.target)) + "/" + numberText(goal.target));
    if (count < goal.target) return;
    setPartText(this, kButtonTag, translate("完成"));
    enablePart(this, kButtonTag, false);
}

void DailyMissionGotoLable::GotoCallback(engine::Object*) {
    if (!leadSubject(&HeroParts::homeSubject)) return;
    switch (counter_) {
        case DailyCounter_Farm1:
        case DailyCounter_Farm2:
        case DailyCounter_Farm3:
        case DailyCounter_Farm4:
            return toast("鬼雾农场暂未开启");
        case DailyCounter_Kitchen1:
        case DailyCounter_Kitchen2:
            return toast("恶食坊暂未开启");
        case DailyCounter_Graveyard:
            return toast("墓地暂未开启");
        case DailyCounter_Mine:
            return toast("矿场暂未开启");
        case DailyCounter_EarthSoul:
            return toast("地魂暂未开启");
        case DailyCounter_LifeSoul:
            return toast("命魂暂未开启");
        case DailyCounter_Arena:  // it stands empty for who can't fight there yet
            if (leadHero()->functions->IsFuncOpened(OpenMainBtn_Arena)) return openAthleticsDialog();
            return toastWith(HeroFunctions::GetFuncOpenRuleTip(OpenMainBtn_Arena));
        case DailyCounter_Stamina:
            return gameApp().notifyBuyStamina(false);
        case DailyCounter_Hometown:
            return closeScdBtns(false);
        case DailyCounter_TreasureShop: {  // it stands empty below the level of its first goods
            const auto& sets = theAtt.table<TreasureItemSetAttribute>();
            const auto first = std::ranges::min_element(sets, {}, &TreasureItemSetAttribute::level);
            const QXWallet* offers = leadHero()->get_Wallet(WalletClassify::TreasureShop);
            const bool hasOffers = offers && offers->get_NumItemSlot() > 0;  // some servers begin earlier
            if (!hasOffers && first != sets.end() && leadHero()->get_Level() < int(first->level))
                return toastWith(translateFormat("%d级开放", int(first->level)));
            return openTreasureShopKitbagDialog(0u);
        }
        case DailyCounter_Guild:
        case DailyCounter_Prayers:
        case DailyCounter_Donations:
            return openGuildDialog();
        case DailyCounter_WorldBoss:
            return enterGlobalBoss();
        case DailyCounter_Forge:
            return openEquipForgeDialg(0);
    }
}

}  // namespace Tarnhold
