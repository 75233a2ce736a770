// What the result says, and its show.
#include "Classes/UI/Dialog/battle/battle_result_layer.h"

#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/common/sounds.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "engine/actions.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr int kStars = 5;
constexpr float kAboveScreen = 800;

}  // namespace

bool CBattleResultLayer::initAfterCreate() {
    for (int tag :
         {int(kBoardTag), int(kTimeRowTag), int(kComboRowTag), int(kSweepTag), int(kSecondSweepTag)})
        remember(tag);
    return true;
}

void CBattleResultLayer::remember(int tag) {
    if (Node* control = find(tag)) rests_.emplace_back(control, control->getPosition());
}

void CBattleResultLayer::initResult(const NetPacket_BattleCompleteResult& message, int bestCombo) {
    stars_ = int(std::min<uint32_t>(message.stars, kStars));
    firstKill = message.firstKill != 0;
    showNumbers(message.seconds, bestCombo);
    const auto hero = leadUnit();
    Node* head = find(kHeadTag);
    if (head && hero && hero->get_Record())
        NodeUtil::createBgImage(head, pathOrDefault(hero->get_Record()->headIcon2, DefaultPicture::Head));
}

void CBattleResultLayer::showNumbers(unsigned seconds, int bestCombo) {
    if (!leadUnit()) return;
    XString time;
    time.Format("%.2u : %.2u : %.2u", seconds / 3600, seconds / 60 % 60, seconds % 60);
    setPartText(this, kTimeTag, time);
    setPartText(this, kComboTag, numberText(bestCombo));
}

void CBattleResultLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    if (!visible) return;
    gameApp().StopPlayMusic();
    playConfiguredSound("Sound/BattleEnd");
    rewind();
    showStartAnimation();
}

// ---- The show

void CBattleResultLayer::rewind() {
    stopAllActions();
    for (auto& [control, rest] : rests_) {
        control->stopAllActions();
        if (auto* tinted = dynamic_cast<Tintable*>(control)) tinted->setOpacity(255);
        control->setPosition(rest);
        control->setScale(1);
    }
}

void CBattleResultLayer::showStartAnimation() {
    if (Node* panel = find(kBoardTag)) {
        panel->setPosition(panel->getPosition() + Point{0, kAboveScreen});
        showAt(0.2f, panel, Ease::backOut(MoveBy::create(0.3f, {0, -kAboveScreen})));
    }
    slideInRows(0.5f, 0.2f);
    constexpr float kStarsAt = 0.9f;
    for (int star = 0; star < stars_; ++star)
        showStar(kStarsAt + 0.25f * float(star), star);
    showAt(kStarsAt + 1.8f, find(kLastTag), FadeIn::create(0.5f));
    sweepAndFinish(kStarsAt);
}

void CBattleResultLayer::showAt(float start, Node* control, Action* action) const {
    if (!control) return;
    control->setVisible(false);
    control->runAction(Sequence::create(Delay::create(start), Show::create(), action));
}

void CBattleResultLayer::slideInRows(float start, float fall) {
    constexpr float kHeight = 50;
    for (int tag : {kTimeRowTag, kComboRowTag}) {
        Node* row = find(tag);
        if (!row) continue;
        row->setPosition(row->getPosition() + Point{0, kHeight});
        showAt(start + (tag == kComboRowTag ? 0.05f : 0), row,
               Group::create(FadeIn::create(0.1f), Ease::backOut(MoveBy::create(fall, {0, -kHeight}))));
    }
    for (int tag : {kFadingTag, kFadingToo})
        showAt(start + 0.2f, find(tag), FadeIn::create(0.1f));
}

// It strikes the panel, which gives way for a moment.
void CBattleResultLayer::showStar(float start, int star) {
    if (Node* face = find(kStarTag + star)) {
        face->setScale(10);
        showAt(start, face,
               Sequence::create(Ease::backInOut(ScaleTo::create(0.1f, 0.9f)), ScaleTo::create(0, 1)));
    }
    auto* flash = find<CommonSprite>(kFlashTag + star);
    if (flash && flash->storedAction) {
        flash->stopAllActions();
        showAt(start, flash, Sequence::create(flash->storedAction->copy(), Hide::create()));
    }
    if (Node* panel = find(kBoardTag)) {
        panel->runAction(
            Sequence::create(Delay::create(start), ScaleTo::create(0.1f, 0.95f), ScaleTo::create(0, 1)));
    }
}

// Light runs over the panel twice.
void CBattleResultLayer::sweepAndFinish(float start) {
    const Point halfWay{250, 0};
    for (const auto& [tag, after] : {std::pair(kSweepTag, 1.25f), std::pair(kSecondSweepTag, 1.6f)}) {
        const auto half = [&](Action* fade, ScaleTo::Value scale) {
            return Group::create(fade, MoveBy::create(0.2f, halfWay), ScaleTo::create(0.2f, scale));
        };
        showAt(start + after, find(tag),
               Sequence::create(half(FadeIn::create(0.2f), {2, 1}), half(FadeOut::create(0.2f), {1, 1}),
                                Hide::create(), MoveBy::create(0, halfWay * -2)));
    }
    runAction(callAfter(start + 2.2f, {this, &CBattleResultLayer::leave}));
}

// The screen stays dark behind it: the chests come next.
void CBattleResultLayer::leave() {
    constexpr float kSeconds = 0.1f;
    if (Node* panel = find(kBoardTag)) {
        panel->stopAllActions();
        panel->runAction(Group::create(FadeOut::create(kSeconds), ScaleTo::create(kSeconds, 0)));
    }
    runAction(callAfter(kSeconds, [this] {
        setVisible(false);
        if (onFinished) onFinished();
    }));
}

// ---- The arena's

void CJJCResultLayer::initResult(const NetPacket_JJCBattleCompleteResult& message, int bestCombo) {
    const auto hero = leadUnit();
    if (!hero) return;
    auto* head = find<Sprite>(kHeadTag);
    if (head && hero->get_Record()) {
        head->init(pathOrDefault(hero->get_Record()->headIcon2, DefaultPicture::Head));
        head->setColor(message.won ? Rgb{255, 255, 255} : Rgb{166, 166, 166});
    }
    setPartText(this, kNameTag, hero->get_ShowName());
    showPart(this, kWonTag, message.won);
    showPart(this, kLostTag, !message.won);
    showNumbers(message.seconds, bestCombo);
}

void CJJCResultLayer::showStartAnimation() {
    constexpr float kTooFar = 200;
    if (Node* panel = find(kBoardTag)) {
        panel->setPosition(panel->getPosition() + Point{0, kAboveScreen});
        showAt(0.2f, panel,
               Sequence::create(MoveBy::create(0.3f, {0, -kAboveScreen - kTooFar}),
                                MoveBy::create(0.1f, {0, kTooFar})));
    }
    slideInRows(0.6f, 0.1f);
    constexpr float kSignAt = 0.8f;
    if (Node* sign = find(kPulsingTag)) {
        sign->runAction(
            Sequence::create(Delay::create(kSignAt), ScaleTo::create(0.3f, 1.2f), ScaleTo::create(0.3f, 1)));
    }
    if (Node* weapon = find(kSwingingTag)) {
        weapon->runAction(Sequence::create(Delay::create(kSignAt + 0.6f), MoveBy::create(0, {-20, 20}),
                                           RotateBy::create(0.3f, 50), RotateBy::create(0.2f, -20),
                                           RotateBy::create(0.2f, 20)));
    }
    sweepAndFinish(kSignAt);
}

}  // namespace Tarnhold
