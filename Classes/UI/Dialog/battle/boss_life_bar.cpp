// How the bars follow the boss's life.
#include "Classes/UI/Dialog/battle/boss_life_bar.h"

#include <cmath>

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/ui_paths.h"

namespace Tarnhold {

BossLifeBar* BossLifeBar::create(const engine::Node& hud) {
    engine::Node* panel = findControl(&hud, kPanelTag);
    if (!panel) return nullptr;
    auto* bar = engine::make<BossLifeBar>();
    for (size_t i = 0; i < bar->bars_.size(); ++i)
        bar->bars_[i] = findControl<CProgressTimer>(&hud, kFirstBarTag + int(i));
    bar->pips_ = findControl<CProgressTimer>(&hud, kPipsTag);
    bar->face_ = findControl(&hud, kHeadTag);
    panel->addChild(bar);
    panel->setVisible(false);
    return bar;
}

// A boss may have less life than bars.
void BossLifeBar::begin(unsigned bossId, const XString& head, int life, int lifePerBar) {
    const auto perBar = float(std::max(lifePerBar, 1));
    if (bossId_ == bossId && perBar_ == perBar) return;
    bossId_ = bossId;
    perBar_ = perBar;
    left_ = shown_ = to_ = float(life) / perBar;
    empties_ = false;
    unscheduleUpdate();
    fillBars();
    if (face_) NodeUtil::createBgImage(face_, pathOrDefault(head, DefaultPicture::Head));
}

// However fast the blows come, a bar that empties goes on.
void BossLifeBar::setLife(int life) {
    if (perBar_ == 0) return;
    left_ = float(std::max(life, 0)) / perBar_;
    getParent()->setVisible(true);
    fillBars();
    if (empties_ ? to_ < endOfFullBars() : to_ != left_) move();
    scheduleUpdate();
}

// Above it all bars will be empty.
float BossLifeBar::endOfFullBars() const {
    return std::floor(left_) + 1;
}

// The bars above the life that is left empty one after the other, a whole one in a second. The last one takes
// a second for whatever it loses.
void BossLifeBar::move() {
    empties_ = shown_ > endOfFullBars();
    from_ = shown_;
    to_ = empties_ ? std::ceil(shown_) - 1 : left_;
    seconds_ = empties_ ? from_ - to_ : 1;
    elapsed_ = 0;
}

void BossLifeBar::update(float dt) {
    constexpr float kRate = 4;
    elapsed_ += dt;
    if (const float time = elapsed_ / seconds_; time < 1) {
        const float way = empties_ ? std::pow(time, kRate) : 1 - std::pow(1 - time, kRate);
        shown_ = from_ + (to_ - from_) * way;
        return fillBars();
    }
    shown_ = to_;
    fillBars();
    if (empties_) return move();
    unscheduleUpdate();
    if (left_ == 0) getParent()->setVisible(false);
}

void BossLifeBar::fillBars() {
    for (size_t i = 0; i < bars_.size(); ++i) {
        if (bars_[i]) bars_[i]->setPercentage(100 * (shown_ - float(i)));
    }
    if (pips_) pips_->setPercentage(std::ceil(left_) * 100 / float(bars_.size()));
}

}  // namespace Tarnhold
