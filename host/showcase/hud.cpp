// Shows the hero's state in the corners of the screen.
#include "host/showcase/hud.h"

#include "engine/actions.h"

namespace showcase {

namespace {

constexpr float kMargin = 16;

// 12,860
XString withCommas(int number) {
    XString digits;
    digits.Format("%d", number);
    for (int place = digits.GetLength() - 3; place > 0; place -= 3) {
        digits.Insert(place, ',');
    }
    return digits;
}

}  // namespace

bool Hud::init(Belongings& hero, const std::vector<Function>& functions) {
    hero_ = &hero;
    shownCoins_ = float(hero.coins);
    Rect seen(view().getVisibleOrigin(), view().getVisibleSize());
    addPlate({seen.x + kMargin, seen.top() - kMargin - 88});
    coins_ = addPurse("coin", {seen.right() - kMargin - 2 * 144 - 12, seen.top() - kMargin - 36});
    jade_ = addPurse("gem", {seen.right() - kMargin - 144, seen.top() - kMargin - 36});
    Point place{seen.right() - kMargin - 44, seen.y + kMargin + 56};
    for (const Function& function : functions) {
        addFunction(function, place);
        place.x -= 96;
    }
    changes_ = hero.changed.subscribe({this, &Hud::showBars});
    showBars();
    scheduleUpdate();
    return Layer::init();
}

void Hud::addPlate(Point corner) {
    Node* plate = Node::create();
    plate->setPosition(corner);
    addChild(plate);
    addPart(plate, "plate", {40, 12, 292, 68});
    addPicture(plate, "role/lin/head.png", {44, 44});
    addPicture(plate, "ui/parts/ring.png", {44, 44});
    addText(plate, "林小满", {100, 62}, Horizontal::left, {20, colour::paper, true});
    addText(plate, "Lv 27", {316, 62}, Horizontal::right, {18, colour::gold});
    addPart(plate, "bar_well", {100, 36, 216, 12});
    addPart(plate, "bar_well", {100, 20, 216, 12});
    life_ = addBar(plate, "bar_life", {102, 38, 212, 8});
    spirit_ = addBar(plate, "bar_spirit", {102, 22, 212, 8});
}

TextLabel* Hud::addPurse(const char* icon, Point corner) {
    addPart(this, "pill", {corner, {144, 36}});
    Sprite* picture = addPicture(this, XString("ui/icon/") + icon + ".png", corner + Point{22, 18});
    picture->setScale(0.4f);
    return addText(this, "", corner + Point{130, 18}, Horizontal::right, {20});
}

// The caption belongs to the button: a thumb may hit either.
void Hud::addFunction(const Function& function, Point middle) {
    constexpr float kCaption = 24;
    auto item = ImageItem::create("ui/parts/round.png", "ui/parts/round_pressed.png", "", function.click);
    item->getNormalPicture()->setPosition({0, kCaption});
    item->getSelectedPicture()->setPosition({0, kCaption});
    item->setContentSize({72, 72 + kCaption});
    item->setPosition(middle);
    item->setClickSound("sound/click.wav");
    Sprite* icon = addPicture(item, XString("ui/icon/") + function.icon + ".png", {36, 36 + kCaption});
    icon->setScale(0.625f);
    addText(item, function.caption, {36, kCaption / 2}, Horizontal::centre, {18, colour::paper, true, true});
    addChild(item);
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
