// The guide; the layout is ui_config_helper.xml.
#include "Classes/UI/Dialog/activities/helper_layer.h"

#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/activities/helper_unit.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/helper_attribute.h"

namespace Tarnhold {

namespace {

enum Tag { kTabsTag = 102, kFirstTopicTag = 1000, kScrollTag = 2000, kGoalsTag = 2002 };

}  // namespace

const CallbackTable<HelperLayer> HelperLayer::callbacks = {
    {"btnCallback", &HelperLayer::btnCallback},
    {"btnDailyMission", &HelperLayer::btnDailyMissionCallback},
};

bool HelperLayer::initAfterCreate() {
    findOrMake(scroll_, kScrollTag);
    findOrMake(goals_, kGoalsTag);
    initBtns();
    return true;
}

void HelperLayer::initBtns() {
    for (const HelperAttribute& topic : theAtt.table<HelperAttribute>()) {
        if (auto* tab = find<CTabBtnUnit>(kFirstTopicTag + int(topic.ID))) tab->setString(topic.Name);
    }
}

void HelperLayer::setChoose(unsigned topic) {
    topic_ = topic;
    if (auto* tabs = find<CTabControlButton>(kTabsTag)) tabs->activateBtn(int(topic) - 1, false);
    renew();
}

void HelperLayer::btnCallback(engine::Object* tab) {
    topic_ = unsigned(tab->asNode()->getTag() - kFirstTopicTag);
    renew();
}

void HelperLayer::btnDailyMissionCallback(engine::Object*) {
    openCanDODialog();
}

void HelperLayer::renew() {
    goals_->clear();
    const auto* topic = theAtt.table<HelperAttribute>().find(topic_);
    if (!topic) return;
    for (const HelperOptionUnit& option : topic->options) {
        const auto* goal = theAtt.table<HelperOptionAttribute>().find(option.option);
        auto* row = goal ? UIXMLMgr::createNodeFromCommonCtlName<HelperUnit>("helper_ctl") : nullptr;
        if (!row) continue;
        row->SetUnit(*goal);
        goals_->addUnit(row, goals_->getUnitCount(), goals_->getUnitCount(), false);
    }
    goals_->placeUnits(true);
    scroll_->setContentSize(goals_->getContentSize());
}

}  // namespace Tarnhold
