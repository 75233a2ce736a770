// A page of achievements; the layout is ui_config_achievement_unit.xml.
#include "Classes/UI/Dialog/missions/achievement_unit_layer.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/achievement_attribute.h"
#include "Classes/att/attribute_content.h"
#include "Classes/common/bits.h"
#include "Classes/subject/missions/qx_subject_achievement.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/hero/hero_gifts.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/sprite.h"

namespace Tarnhold {

namespace {

enum Tag {
    kValueIconTag = 1,
    kItemTag = 300,
    kClaimTag = 401,
    kPercentTag = 403,
    kTitleTag = 404,
    kCaptionTag = 405,
    kValueTag = 406,
    kGoalTag = 407,
    kBarTag = 499,
    kScrollTag = 100,
    kGridTag = 102,
    kAllClaimedTag = 103,
};

struct CurrentStep {
    int index = 0, percent = 0;
    bool claimable = false;
};

// The first step whose gift has not been claimed; the number of steps when there is none.
CurrentStep findCurrentStep(const AchievementAttribute& achievement, const AchievementProgress& progress) {
    const int count = int(achievement.steps.size());
    if (progress.type != achievement.type) return {};
    for (int i = 0; i < count; ++i) {
        const int goal = achievement.steps[size_t(i)].goal, value = progress.nParameter;
        if (value < goal) return {i, goal > 0 ? int(std::max(value, 0) * 100LL / goal) : 0, false};
        if (!hasBit(progress.giftFlags, i)) return {i, 100, true};
    }
    return {count, 100, false};
}

float widthOf(const engine::Node* label) {
    return label ? label->getContentSize().width * label->getScaleX() : 0;
}

// Large enough to be read on an icon of half the size.
void showCount(ItemIconCtl& icon, int count) {
    constexpr float kFontSize = 35, kHeight = 44;
    icon.setItemCount(count);
    auto* label = icon.find<CTTFLabel>(ItemIconCtl::kCountTag);
    if (!label) return;
    engine::TextStyle style = label->getStyle();
    style.size = kFontSize;
    style.box.height = kHeight;
    label->setStyle(style);
    label->setColor({255, 255, 0});
}

void moveTo(engine::Node* part, float x) {
    if (part) part->setPosition({x, part->getPosition().y});
}

}  // namespace

// ---- A row

const CallbackTable<AchievementPreviewUnit> AchievementPreviewUnit::callbacks = {
    {"btnAward", &AchievementPreviewUnit::btnAwardCallback},
};

void AchievementPreviewUnit::btnAwardCallback(engine::Object*) {
    if (const auto hero = leadHero()) hero->gifts->AwardAchievementGift(unsigned(type_), step_);
}

void AchievementPreviewUnit::Refresh(const AchievementAttribute& achievement, int index, int percent,
                                     bool claimable) {
    const Achievement_SubAttribute& step = achievement.steps[size_t(index)];
    type_ = achievement.type;
    step_ = index;
    claimable_ = claimable;
    enablePart(this, kClaimTag, claimable);
    setPartText(this, kTitleTag, step.Name);
    showGoal(
        QXAchievementSubject::GetAchievementSubTitle(step.specialValue, unsigned(type_), index, step.goal),
        percent);
    const bool hasValue = showValue(step), hasItem = showItem(step);
    centreAward(hasValue, hasItem);
}

// A goal that is told in words has no bar.
void AchievementPreviewUnit::showGoal(const XString& goal, int percent) {
    constexpr engine::Rgb kReached{0, 255, 0}, kAhead{128, 128, 128};
    showPart(this, kGoalTag, !goal.IsEmpty());
    setPartText(this, kGoalTag, goal);
    tintPart(this, kGoalTag, claimable_ ? kReached : kAhead);
    if (auto* bar = find<CProgressTimer>(kBarTag)) {
        bar->setPercentage(float(percent));
        bar->setVisible(goal.IsEmpty());
    }
    setPartText(this, kPercentTag, numberText(percent) + "%");
}

// There is room for one: gold comes first.
bool AchievementPreviewUnit::showValue(const Achievement_SubAttribute& step) {
    const std::pair<int, ValueIconShow> values[] = {{step.gold, ValueIcon_Gold},
                                                    {step.coin, ValueIcon_Copper},
                                                    {step.drug, ValueIcon_TrainingPills},
                                                    {step.potential, ValueIcon_Potential}};
    const auto* shown = std::ranges::find_if(values, [](const auto& value) { return value.first >= 1; });
    const bool hasValue = shown != std::end(values);
    showPart(this, kValueTag, hasValue);
    if (!hasValue) return false;
    setPartText(this, kValueTag, numberText(shown->first));
    if (auto* icon = findControl<engine::Sprite>(find(kValueTag), kValueIconTag)) {
        constexpr float kSide = 40, kLargerScale = 0.4f;
        icon->init(uiXml().IconPath[shown->second]);
        icon->setScale(icon->getContentSize() == engine::Size{kSide, kSide} ? 1 : kLargerScale);
    }
    return true;
}

bool AchievementPreviewUnit::showItem(const Achievement_SubAttribute& step) {
    auto* place = find<CommonGrid>(kItemTag);
    if (!place) return false;
    place->clear();
    const ItemAttribute* item = ItemRef(step.firstItem).record;
    auto* icon = item ? UIXMLMgr::createNodeFromCommonCtlName<ItemIconCtl>("common_item_icon") : nullptr;
    if (!icon) return false;
    icon->setScale(0.5f);
    icon->setIconClassify(ItemIcon_Plain);
    icon->setItemAtt(item);
    if (step.firstItemCount > 1) showCount(*icon, step.firstItemCount);
    place->addUnit(icon, 0, 1, false);
    place->placeUnits(false);
    return true;
}

// The caption, the value behind its icon, and the item stand side by side in the middle of the row.
void AchievementPreviewUnit::centreAward(bool hasValue, bool hasItem) {
    constexpr float kItemSpace = 120, kIconSpace = 30, kGap = 20;
    engine::Node *caption = find(kCaptionTag), *value = find(kValueTag);
    const float a = widthOf(caption), b = value ? widthOf(value) : a;
    const float all = a + b + kGap + (hasItem ? kItemSpace : 0) + kIconSpace + 1;
    const float captionX = a / 2 + (getContentSize().width - all) / 2;
    const float valueX = a / 2 + captionX + (b + kGap) / 2 + kIconSpace + 25;
    if (hasValue) moveTo(caption, captionX);
    moveTo(value, valueX);
    if (hasItem) moveTo(find(kItemTag), (b + kGap) / 2 + (valueX - 25) + kItemSpace / 2 + 1);
}

// ---- The page

bool CAchievementUnitLayer::initAfterCreate() {
    need(scroll_, kScrollTag);
    need(grid_, kGridTag);
    return true;
}

void CAchievementUnitLayer::updateShow(int group) {
    const auto achievements = leadSubject(&HeroParts::achievementSubject);
    if (!achievements || !scroll_ || !grid_) return;
    std::vector<const AchievementAttribute*> listed;
    for (const AchievementAttribute& achievement : theAtt.table<AchievementAttribute>()) {
        if (achievement.group == group) listed.push_back(&achievement);
    }
    std::ranges::stable_sort(listed, {}, &AchievementAttribute::order);

    for (const AchievementAttribute* achievement : listed) {
        const CurrentStep now =
            findCurrentStep(*achievement, achievements->GetAchievementProgress(achievement->type));
        if (size_t(now.index) >= achievement->steps.size()) continue;
        auto* row = UIXMLMgr::createNodeFromCommonCtlName<AchievementPreviewUnit>("achievement_unit_ctl");
        if (!row) break;
        row->Refresh(*achievement, now.index, now.percent, now.claimable);
        const int index = grid_->getUnitCount();
        grid_->addUnit(row, index, index, false);
        rows_[achievement->type] = row;
    }
    showPart(this, kAllClaimedTag, rows_.empty());
    AdjustListPos();
}

void CAchievementUnitLayer::renew() {
    const auto achievements = leadSubject(&HeroParts::achievementSubject);
    for (const auto& [type, row] : rows_) {
        const AchievementAttribute& achievement = QXAchievementSubject::GetAchievementData(type);
        if (!achievements || achievement.steps.empty()) continue;
        const CurrentStep now = findCurrentStep(achievement, achievements->GetAchievementProgress(type));
        const int last = int(achievement.steps.size()) - 1;
        row->Refresh(achievement, std::min(now.index, last), now.percent, now.claimable);
    }
}

// Begins with the first row, by type, that has a gift to claim.
void CAchievementUnitLayer::AdjustListPos() {
    grid_->placeUnits(true);
    scroll_->setContentSize(grid_->getContentSize());
    const auto claimable =
        std::ranges::find_if(rows_, [](const auto& row) { return row.second->GetButtonEnable(); });
    const float top = scroll_->getContentOffset().y;
    if (claimable == rows_.end() || top >= 0) return;
    const float pitch = grid_->getShape().unitSize.height + float(grid_->getShape().rowSpacing);
    scroll_->setContentOffset({0, std::min(top + pitch * float(claimable->second->getTag()), 0.0f)});
}

}  // namespace Tarnhold
