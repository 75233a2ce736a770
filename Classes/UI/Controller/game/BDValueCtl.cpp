#include "Classes/UI/Controller/game/BDValueCtl.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/battle_data.h"
#include "Classes/common/UIDefine.h"
#include "engine/changes.h"
#include "engine/composites.h"

namespace Tarnhold {

bool BDValueCtl::onAfterChildPrepared() {
    label_ = find<CTTFLabel>(kValueTag);
    if (label_) layoutColour_ = label_->getColor();
    return true;
}

void BDValueCtl::setTitle(const XString& title) {
    setPartText(this, kTitleTag, title);
}

void BDValueCtl::setTitle(BattleDataClassify stat) {
    stat_ = stat;
    setTitle(BattleDataTitle(int(stat), unify_atk));
}

void BDValueCtl::setData(int value, bool animate) {
    showNumber(value, written(value), animate);
}

void BDValueCtl::setData(BattleDataClassify stat, int value, bool animate) {
    setTitle(stat);
    setData(value, animate);
}

void BDValueCtl::setData(const BattleData& figures, bool animate) {
    const auto [value, perMille] = figures.getValueByIndex(unsigned(stat_));
    if (perMille == 0) return setData(value, animate);
    showNumber(perMille, written(perMille / 10) + "%", animate);
}

XString BDValueCtl::written(int number) const {
    return mark && number >= 0 ? "+" + numberText(number) : numberText(number);
}

void BDValueCtl::showNumber(int number, const XString& text, bool animate) {
    setDataStr(text, animate && number != shown_, number > shown_);
    shown_ = number;
}

void BDValueCtl::setDataStr(const XString& text, bool animate, bool up) {
    if (!label_) return;
    label_->setString(text);
    if (!animate) return;
    const engine::Rgb flash = up ? engine::Rgb{20, 255, 20} : engine::Rgb{255, 20, 20};
    label_->stopAllActions();
    label_->runAction(
        engine::Repeat::create(engine::Sequence::create(engine::TintTo::create(0.3f, flash),
                                                        engine::TintTo::create(0.3f, layoutColour_)),
                               2));
}

void BDValueCtl::setValueColor(engine::Rgb colour) {
    if (label_) label_->setColor(colour);
}

}  // namespace Tarnhold
