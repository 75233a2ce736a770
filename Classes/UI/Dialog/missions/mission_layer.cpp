// The mission book; its layout is ui_config_mission.xml.
#include "Classes/UI/Dialog/missions/mission_layer.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/button_pause.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/menu.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kRowsTag = 13005,
    kCountTag = 13006,
    kTitleTag = 13010,
    kStoryTag = 13012,
    kExperienceTag = 13016,
    kCopperTag = 13017,
    kAwardsTag = 13019,
    kDetailsTag = 13020,  // all that is told of the chosen mission
    kEmptyTag = 13021,
};

constexpr int kAwardIcons = 3;

}  // namespace

const CallbackTable<CMissionLayer> CMissionLayer::callbacks = {
    {"GiveupCallback", &CMissionLayer::btnGiveupCallback},
    {"GotoCallback", &CMissionLayer::btnGotoCallback},
};

bool CMissionLayer::initAfterCreate() {
    if (!need(rows_, kRowsTag) || !need(count_, kCountTag) || !need(title_, kTitleTag) ||
        !need(story_, kStoryTag) || !need(awards_, kAwardsTag)) {
        return false;
    }
    for (int i = 0; i < kAwardIcons; ++i) {
        auto* icon = UIXMLMgr::createNodeFromCommonCtlName<ItemIconCtl>("common_item_icon");
        if (!icon) return false;
        icon->setIconClassify(ItemIcon_Display);
        icon->setDescLayerParent(getParent());
        awards_->addUnit(icon, i, i, false);
    }
    awards_->placeUnits(false);
    return true;
}

void CMissionLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    changes_.clear();
    if (!visible) return;
    if (const auto log = leadSubject(&HeroParts::missionSubject)) {
        changes_.listen(log->event, [this](QXMissionSubject* subject, MissionEvent event, unsigned id, int) {
            onMissionChanged(*subject, event, id);
        });
    }
    updateMissionList();
}

// ---- The list

// The chosen mission stays chosen; without one it is the first.
void CMissionLayer::updateMissionList() {
    rows_->clear();
    if (const auto log = leadSubject(&HeroParts::missionSubject)) {
        for (const auto& mission : log->get_ActiveMissions()) {
            if (!mission->attribute || mission->attribute->hidden) continue;
            auto* row = UIXMLMgr::createNodeFromCommonCtlName<MissionListUnit>("mission_list_unit");
            if (!row) break;
            rows_->addUnit(row, CommonPageScroll::kAppend, false, false);
            row->initWithMissionAttId(mission->get_ID());
            row->delegate = this;
        }
    }
    rows_->placePages(true, false, CommonPageScroll::kSamePage);

    const int count = rows_->getUnitCounts();
    count_->setString(translateFormat("%u/%d", unsigned(count), int(QXMissionSubject::kMaxActive)));
    showPart(this, kEmptyTag, count == 0);
    if (chosen_ < 0 && count > 0) {
        chosen_ = int(static_cast<MissionListUnit*>(rows_->getUnit(0))->getMissionId());
    }
    onMissionListUnitClicked(unsigned(chosen_));
}

void CMissionLayer::onMissionListUnitClicked(unsigned missionId) {
    for (int i = 0; i < rows_->getUnitCounts(); ++i) {
        auto* row = static_cast<MissionListUnit*>(rows_->getUnit(i));
        row->setChoose(row->getMissionId() == missionId);
    }
    chosen_ = updateMissionDesc(missionId) ? int(missionId) : -1;
    if (asked_) resumeButton(*asked_.get());
}

void CMissionLayer::onMissionChanged(const QXMissionSubject& log, MissionEvent event, unsigned missionId) {
    if (event > MissionEvent::Progressed) return;
    const auto mission = log.LookforMission(missionId);
    if (event == MissionEvent::Progressed && !log.IsPayable(mission.get())) {
        if (int(missionId) == chosen_) updateMissionDesc(missionId);
        return;
    }
    updateMissionList();  // one that can be handed in moves to the top
}

// ---- The chosen mission

bool CMissionLayer::updateMissionDesc(unsigned missionId) {
    const auto log = leadSubject(&HeroParts::missionSubject);
    const auto held = log ? log->LookforMission(missionId) : nullptr;
    const bool isHeld = held && held->attribute;
    for (const int tag : {kDetailsTag, kTitleTag, kStoryTag, kExperienceTag, kCopperTag, kAwardsTag})
        showPart(this, tag, isHeld);
    if (!isHeld) return false;

    const MissionAttribute& mission = *held->attribute;
    title_->setString(mission.Name.IsEmpty() ? XString(translate("无任务名")) : titleOf(mission));
    story_->setString(mission.content.IsEmpty() ? XString(translate("无")) : mission.content);
    setAmount(this, kExperienceTag, mission.awardExp);
    setAmount(this, kCopperTag, mission.awardMoney);
    updateAwards(mission);
    return true;
}

void CMissionLayer::updateAwards(const MissionAttribute& mission) {
    for (int i = 0; i < kAwardIcons; ++i) {
        auto* icon = static_cast<ItemIconCtl*>(awards_->getUnit(i));
        if (size_t(i) >= mission.awardItems.size()) {
            icon->setItemAtt(nullptr);
        } else if (const auto* item =
                       theAtt.table<ItemAttribute>().find(mission.awardItems[size_t(i)].first)) {
            icon->setItemAtt(item, mission.awardItems[size_t(i)].second);
        }
    }
}

void CMissionLayer::btnGiveupCallback(engine::Object* button) {
    giveUpMission(chosen_, button);
    asked_ = dynamic_cast<engine::MenuItem*>(button);
}

void CMissionLayer::btnGotoCallback(engine::Object*) {
    const int mission = chosen_;
    backKeyPressed();
    if (mission >= 0) followMission(unsigned(mission));
}

}  // namespace Tarnhold
