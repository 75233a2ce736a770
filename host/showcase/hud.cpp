// Shows the hero's state in the corners of the screen.
#include "host/showcase/hud.h"

#include "engine/actions.h"

namespace showcase {

bool Hud::init(Belongings& hero, const std::vector<Function>& functions) {
    hero_ = &hero;
    shownCoins_ = float(hero.coins);
    const Rect seen = seenArea();
    fillPlate(addPlate(this, "role/lin/head.png"));
    coins_ = addPurse(this, "coin", {seen.right() - kEdge - 2 * 144 - 12, seen.top() - kEdge - 36});
    jade_ = addPurse(this, "gem", {seen.right() - kEdge - 144, seen.top() - kEdge - 36});
    Point place{seen.right() - kEdge - 44, seen.y + kEdge + 56};
    for (const Function& function : functions) {
        addRoundButton(this, function.icon, place, function.caption, function.click);
        place.x -= 96;
    }
    changes_ = hero.changed.subscribe({this, &Hud::showBars});
    showBars();
    scheduleUpdate();
    return Layer::init();
}

void Hud::fillPlate(Node* plate) {
    addText(plate, "林小满", {100, 62}, Horizontal::left, {20, colour::paper, true});
    addText(plate, "Lv 27", {316, 62}, Horizontal::right, {18, colour::gold});
    addPart(plate, "bar_well", {100, 36, 216, 12});
    addPart(plate, "bar_well", {100, 20, 216, 12});
    life_ = addBar(plate, "bar_life", {102, 38, 212, 8});
    spirit_ = addBar(plate, "bar_spirit", {102, 22, 212, 8});
}

void Hud::showBars() {
    life_->runAction(ProgressTo::create(0.4f, float(hero_->life)));
    spirit_->runAction(ProgressTo::create(0.4f, float(hero_->spirit)));
    jade_->setString(withCommas(hero_->jade));
}

// Coins count up to what the purse holds.
void Hud::update(float dt) {
    float missing = float(hero_->coins) - shownCoins_;
    shownCoins_ += std::abs(missing) < 1 ? missing : missing * std::min(1.0f, 8 * dt);
    coins_->setString(withCommas(int(std::round(shownCoins_))));
}

}  // namespace showcase
