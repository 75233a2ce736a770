// A key that casts a skill or drinks the potion.
#include "Classes/UI/Controller/game/icons/SkillKeyCtl.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "engine/actions.h"
#include "engine/changes.h"
#include "engine/composites.h"
#include "engine/progress_timer.h"
#include "foundation/log.h"
#include "foundation/translate.h"

namespace Tarnhold {

using namespace engine::touch;

SkillKeyCtl::SkillKeyCtl() {
    setTouchFlags(getTouchFlags() | kClickWord | kSlide | kSlideEnd);
}

bool SkillKeyCtl::initAfterCreate() {
    cover_ = find<engine::ProgressTimer>(kCooldownTag);
    readyFlash_ = dynamic_cast<CommonSprite*>(getChildByTag(kReadyFlashTag));
    if (readyFlash_) readyFlash_->setVisible(false);
    return true;
}

// ---- What it shows

bool SkillKeyCtl::setBindUnit(const stl::shared_ptr<QXSkillUnit>& unit) {
    icon_ = nullptr;
    unit_ = unit;
    if (!unit) {
        showPart(this, kHolderTag, false);
        setPartText(this, kRecordNameTag, "");
        return false;
    }
    setEnable(true);
    slideArea_ = {{}, getContentSize()};
    return setSkillAtt(unit->skill);
}

bool SkillKeyCtl::setSkillAtt(const SkillAttribute* skill) {
    if (!skill) return false;
    if (engine::Node* holder = find(kHolderTag))
        showIcon(*holder, pathOrDefault(skill->icon, DefaultPicture::Skill));
    setPartText(this, kRecordNameTag, skill->Name);
    return true;
}

bool SkillKeyCtl::setSkillIcon(engine::Node* holder) {
    if (holder) showIcon(*holder, "ui/image/function/fight/xueping.png");
    return holder != nullptr;
}

void SkillKeyCtl::showIcon(engine::Node& holder, const XString& path) {
    NodeUtil::createBgImageNoDelay(&holder, path);
    holder.setVisible(true);
    icon_ = dynamic_cast<engine::Sprite*>(NodeUtil::getBgImg(&holder));
    tintIcon();
}

void SkillKeyCtl::setSkillName(const XString& name) {
    setPartText(this, kGivenNameTag, name);
}

void SkillKeyCtl::setItemCount(unsigned count, bool showCost) {
    if (auto* label = dynamic_cast<CTTFLabel*>(getChildByTag(kCountTag))) {
        label->setString(numberText(int(count)));
        label->setVisible(count != kUncounted);
    }
    if (engine::Node* cost = getChildByTag(kCostTag))
        cost->setVisible(showCost && (count == 0 || count == kUncounted));
}

void SkillKeyCtl::setCost(unsigned cost) {
    auto* display = dynamic_cast<IconValueCtl*>(getChildByTag(kCostTag));
    if (!display) return;
    if (cost != 0) display->setValue(int(cost));
    display->setVisible(false);
}

void SkillKeyCtl::setPayable(bool payable) {
    payable_ = payable;
    tintIcon();
}

// ---- The cooldown

void SkillKeyCtl::setCDMSecs(unsigned milliseconds) {
    constexpr float kTick = 0.1f;
    const bool cooling = milliseconds > 0;
    unschedule(&SkillKeyCtl::updateSecs);
    elapsed_ = 0;
    cooldown_ = cooling ? float(milliseconds) * 0.001f : -1;
    tintIcon();
    showCover(cooling ? 99 : 0);
    if (!cooling) return;
    if (cover_) cover_->runAction(engine::ProgressTo::create(cooldown_, 0));
    schedule(&SkillKeyCtl::updateSecs, kTick);
}

void SkillKeyCtl::updateSecs(float dt) {
    if (cooldown_ < 0) return;
    elapsed_ += dt;
    // While a heavy blow holds the hero, his skills don't cool down.
    if (elapsed_ < cooldown_ || (unit_ && unit_->cooldown > 0)) return;
    setCDMSecs(0);
    flash();
}

void SkillKeyCtl::showCover(float percentage) {
    if (!cover_) return;
    cover_->stopAllActions();
    cover_->setPercentage(percentage);
    cover_->setVisible(percentage > 0);
}

void SkillKeyCtl::tintIcon() {
    constexpr engine::Rgb kGreyWeights = {76, 150, 29}, kDarkWeights = {30, 60, 12};
    if (!icon_) return;
    const bool grey = cooldown_ >= 0 || !payable_;
    icon_->setColor(!payable_ ? kDarkWeights : grey ? kGreyWeights : engine::Rgb());
    icon_->setShader(grey ? "ShaderGrey" : "ShaderColour");
}

void SkillKeyCtl::flash() {
    if (!readyFlash_ || !readyFlash_->storedAction) return;
    readyFlash_->stopAllActions();
    readyFlash_->runAction(engine::Sequence::create(engine::Show::create(), readyFlash_->storedAction->copy(),
                                                    engine::Hide::create()));
}

// ---- Touch

void SkillKeyCtl::setEnable(bool enabled) {
    enabled_ = enabled;
    if (!enabled) {
        showCover(100);
    } else if (cooldown_ < 0) {
        showCover(0);
    }
}

void SkillKeyCtl::setUseInBattle(bool inBattle) {
    constexpr uint32_t kOutsideBattle = kDoubleClick | kPress | kFree | kLeave;
    inBattle_ = inBattle;
    setTouchFlags(inBattle ? getTouchFlags() & ~kOutsideBattle : getTouchFlags() | kOutsideBattle);
}

uint32_t SkillKeyCtl::qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch*) {
    if (inBattle_) {
        if (!onBattleTouch(point, event)) return 0;
        return event & getTouchFlags();
    }
    // A click waits for a second one. Meanwhile the key is dark, also an empty one, so that he knows he has
    // hit it.
    if (event == kPress || event == kSlide || event == kLeave) {
        const bool isHit = event == kPress;
        dimPart(this, kPlateTag, isHit, 120);
        if (icon_) isHit ? icon_->setColor({120, 120, 120}) : tintIcon();
    }
    if (enabled_ && (event == kClick || event == kDoubleClick))
        (event == kDoubleClick && unit_ ? release_ : cast_)(this);
    return event & getTouchFlags();
}

bool SkillKeyCtl::onBattleTouch(engine::Point point, uint32_t event) {
    // A slide is told at every step, and only the first on the key counts.
    const bool wasOn = std::exchange(slidOn_, event == kSlide && slideArea_.contains(point));
    switch (event) {
        case kPress:
            logLine("%s", translate("TouchBegin 技能"));
            cast_(this);
            break;
        case kSlide:
            if (!slidOn_) return false;
            if (wasOn) break;
            logLine("%s", translate("Sliding 技能"));
            cast_(this);
            break;
        case kLeave:
            logLine("%s", translate("TouchLeave 技能"));
            release_(this);
            break;
        case kSlideEnd:
            logLine("%s", translate("SlidingEnd 技能"));
            break;
    }
    return true;
}

}  // namespace Tarnhold
