// How notices come and go.
#include "Classes/UI/Dialog/hud/notices.h"

#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/message/AchievementPopupLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/map/call_invoke_action.h"
#include "engine/actions.h"
#include "engine/view.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr float kRise = 50, kRising = 0.3f, kStanding = 1.4f, kFading = 0.2f;

bool mustWait() {
    const CMainGameLayer* hud = gameApp().mainLayer.get();
    return AchievementPopupLayer::isShown() || (hud && hud->holdsNews());
}

void flyUp(IconValueCtl& notice, Point place, float lag) {
    notice.setPosition(place - Point{0, kRise});
    notice.runAction(Sequence::create(
        Delay::create(lag),
        Group::create(FadeIn::create(0.1f), Ease::backOut(MoveBy::create(kRising, {0, kRise}))),
        Delay::create(kStanding), FadeOut::create(kFading), Hide::create()));
}

}  // namespace

void NoticeRow::build(Node& screen, float height) {
    screen_ = &screen;
    height_ = height;
}

// Until its turn it is there, but can't be seen.
void NoticeRow::add(IconValueCtl& notice) {
    notice.stopAllActions();
    notice.setOpacity(0);
    notice.setVisible(true);
    std::erase(waiting_, &notice);
    waiting_.push_back(&notice);
    constexpr float kUntilAllHasCome = 0.15f;  // of what one answer brings, a chest above all
    if (!std::exchange(isShowing_, true)) showNextAfter(kUntilAllHasCome);
}

void NoticeRow::showNextAfter(float seconds) {
    screen_->runAction(callAfter(seconds, [this] { showNext(); }));
}

void NoticeRow::showNext() {
    constexpr float kGap = 24, kLag = 0.05f;
    constexpr float kCorner = 90;  // of the town, where a button stands on either side
    if (mustWait()) return showNextAfter(0.1f);
    const float room = view().getVisibleSize().width - 2 * kCorner;
    float width = 0;
    size_t count = 0;
    for (; count < waiting_.size(); ++count) {
        const float more = waiting_[count]->getContentSize().width + kGap;
        if (count > 0 && width + more > room) break;
        width += more;
    }
    const std::vector<IconValueCtl*> row(waiting_.begin(), waiting_.begin() + ptrdiff_t(count));
    waiting_.erase(waiting_.begin(), waiting_.begin() + ptrdiff_t(count));
    isShowing_ = count > 0;
    if (!isShowing_) return;

    float x = (screen_->getContentSize().width - width) / 2, lag = 0;
    for (IconValueCtl* notice : row) {
        const float share = notice->getContentSize().width + kGap;
        flyUp(*notice, {x + share / 2, height_}, lag);
        x += share;
        lag += kLag;
    }
    showNextAfter(lag + kRising + kStanding + kFading);
}

}  // namespace Tarnhold
