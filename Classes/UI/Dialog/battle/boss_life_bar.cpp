// How the bars follow the boss's life.
#include "Classes/UI/Dialog/battle/boss_life_bar.h"

#include <cmath>

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/ui_paths.h"

namespace Tarnhold {

BossLifeBar* BossLifeBar::create(engine::Node* panel) {
    if (!panel) return nullptr;
    auto* bar = engine::make<BossLifeBar>();
    for (size_t i = 0; i < bar->bars_.size(); ++i)
        bar->bars_[i] = findControl<CProgressTimer>(panel, kFirstBarTag + int(i));
    bar->pips_ = findControl<CProgressTimer>(panel, kPipsTag);
    panel->addChild(bar);
    return bar;
}

// A boss may have less life than bars.
void BossLifeBar::begin(unsigned bossId, const XString& head, int life, int lifePerBar) {
    const auto perBar = float(std::max(lifePerBar, 1));
    if (bossId_ == bossId && perBar_ == perBar) return;
    bossId_ = bossId;
    perBar_ = perBar;
    life_ = shownLife_ = float(life);
    fillBars();
    if (engine::Node* face = findControl(getParent(), kHeadTag))
        NodeUtil::createBgImage(face, pathOrDefault(head, DefaultPicture::Head));
}

void BossLifeBar::setLife(int life) {
    if (perBar_ == 0) return;
    life_ = float(std::max(life, 0));
    getParent()->setVisible(true);
    fillBars();
    scheduleUpdate();
}

// A second for each whole bar; it slows down as it comes near.
void BossLifeBar::update(float dt) {
    const float gap = std::abs(life_ - shownLife_);
    const float step = std::clamp(4 * gap, 0.05f * perBar_, perBar_) * dt;
    shownLife_ = gap <= step ? life_ : shownLife_ + std::copysign(step, life_ - shownLife_);
    fillBars();
    if (shownLife_ != life_) return;
    unscheduleUpdate();
    if (life_ == 0) getParent()->setVisible(false);
}

void BossLifeBar::fillBars() {
    for (size_t i = 0; i < bars_.size(); ++i) {
        if (bars_[i]) bars_[i]->setPercentage(100 * (shownLife_ / perBar_ - float(i)));
    }
    if (pips_) pips_->setPercentage(std::ceil(life_ / perBar_) * 100 / float(bars_.size()));
}

}  // namespace Tarnhold
