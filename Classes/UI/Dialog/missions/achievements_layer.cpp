// The groups of achievements; the layout is ui_config_achievements_layer.xml.
#include "Classes/UI/Dialog/missions/achievements_layer.h"

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/activities/activity_unit_btn.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/missions/achievement_unit_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/subject/missions/qx_subject_achievement.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag { kScrollTag = 30001, kButtonsTag = 30003, kPageTag = 30010 };

constexpr int kButtonKind = 1;

struct Group {
    const char *title, *icon;
};

constexpr Group kGroups[] = {
    {"角色", "ui/image/function/achievement/male.png"},
    {"副本", "ui/image/function/achievement/dungeon.png"},
    {"装备", "ui/image/function/achievement/equip.png"},
    {"名人", "ui/image/function/achievement/famous.png"},
    {"宠物", "ui/image/function/achievement/pet.png"},
};

const char* iconOf(const Group& group) {
    constexpr int kWoman = 3;  // the only profession of women
    const auto hero = leadHero();
    const bool isWoman = hero && int(hero->get_Profession()) == kWoman;
    return &group == kGroups && isWoman ? "ui/image/function/achievement/female.png" : group.icon;
}

}  // namespace

bool CAchievementsLayer::initAfterCreate() {
    need(scroll_, kScrollTag);
    need(buttons_, kButtonsTag);
    need(pageArea_, kPageTag);
    if (scroll_ && buttons_ && pageArea_) InitBtns();
    answered_ = screens<AchievementScreens>().giftAnswered.subscribe([this](Achievement_Type) {
        if (page_) page_->renew();
        renew();
    });
    return true;
}

void CAchievementsLayer::RequestAchievementData() {
    game().netSend(NetPacket_Achievement());
}

// ---- The groups

ActivityUnitBtn* CAchievementsLayer::button(int index) const {
    return static_cast<ActivityUnitBtn*>(buttons_->getUnit(index));
}

void CAchievementsLayer::InitBtns() {
    for (const Group& group : kGroups) {
        auto* button = UIXMLMgr::createNodeFromCommonCtlName<ActivityUnitBtn>("activity_btn1");
        if (!button) return;
        button->setData(kButtonKind, translate(group.title), iconOf(group), "");
        button->setListener({this, &CAchievementsLayer::onUnitClicked});
        button->onSelect(false);
        button->number = int(&group - kGroups) + 1;
        const int index = buttons_->getUnitCount();
        buttons_->addUnit(button, index, index, false);
    }
    buttons_->placeUnits(true);
    scroll_->setContentSize(buttons_->getContentSize());
    onUnitClicked(button(0)->find(ActivityUnitBtn::kFaceTag));
}

// The groups with a gift to claim stand out, and so does the HUD's button that leads here.
void CAchievementsLayer::renew() {
    const auto achievements = leadSubject(&HeroParts::achievementSubject);
    for (int i = 0; buttons_ && i < buttons_->getUnitCount(); ++i) {
        const bool hasGift = achievements && achievements->IsShowTabNotify(unsigned(button(i)->number));
        showPart(button(i), ActivityUnitBtn::kDotTag, hasGift);
        showPart(button(i), ActivityUnitBtn::kNewsTag, hasGift);
    }
    OnAchievementActive(achievements && achievements->IsShowNotify());
}

void CAchievementsLayer::onUnitClicked(engine::Object* face) {
    auto* clicked = face ? dynamic_cast<ActivityUnitBtn*>(face->asNode()->getParent()) : nullptr;
    if (!clicked || clicked->isSelected()) return;
    for (int i = 0; i < buttons_->getUnitCount(); ++i) {
        if (button(i) == clicked || button(i)->isSelected()) button(i)->onSelect(button(i) == clicked);
    }
    openPage(clicked->number);
}

void CAchievementsLayer::openPage(int group) {
    if (page_) page_->removeFromParent();
    page_ = UIXMLMgr::createLayerWithXmlByPath<CAchievementUnitLayer>(
        "ui/config/ui_config_achievement_unit.xml", pageArea_);
    if (!page_) return;
    page_->setVisible(true);
    page_->updateShow(group);
}

}  // namespace Tarnhold
