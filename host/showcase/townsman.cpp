// Lets a person stroll and talk.
#include "host/showcase/townsman.h"

#include "engine/actions.h"

namespace showcase {

namespace {

constexpr float kSpeed = 138;  // points a second

}  // namespace

bool Townsman::init(const Person& person) {
    Figure::init(XString("role/") + person.folder, person.name, person.nameColour);
    person_ = &person;
    dice_.seed(unsigned(std::hash<std::string_view>()(person.folder)));
    setTouchFlags(touch::kNodeWord | touch::kPress | touch::kClick);
    setPosition(somewhere());
    rest();
    return true;
}

float Townsman::random(float low, float high) {
    return std::uniform_real_distribution<float>(low, high)(dice_);
}

Point Townsman::somewhere() {
    const Rect& home = person_->home;
    return {random(home.x, home.right()), random(home.y, home.top())};
}

// ---- on the way

void Townsman::stroll() {
    walkTo(somewhere(), kSpeed, Call::create(this, &Townsman::rest));
}

void Townsman::rest() {
    runAction(Sequence::create(Delay::create(random(1, 4)), Call::create(this, &Townsman::stroll)));
}

void Townsman::tint(Rgb light, float seconds) {
    body_->runAction(TintTo::create(seconds, light));
}

// ---- a word with the hero

uint32_t Townsman::qmOnNativeTouchEvent(Point point, uint32_t event, Touch* touch) {
    if (event & touch::kClick) greet();
    return Node::qmOnNativeTouchEvent(point, event, touch);
}

void Townsman::greet() {
    stand();
    say(person_->words[greetings_++ % 2]);
    runAction(JumpBy::create(0.3f, {}, 18, 1));
    runAction(Sequence::create(Delay::create(3), Call::create(this, &Townsman::hush),
                               Call::create(this, &Townsman::stroll)));
}

void Townsman::say(const XString& words) {
    hush();
    bubble_ = Node::create();
    TextLabel* text = addText(bubble_, words, {0, 40}, Horizontal::centre, {18, colour::ink});
    float width = std::ceil(text->getContentSize().width / 8) * 8 + 32;
    Sprite* tip = addPicture(bubble_, "ui/parts/bubble_tip.png", {0, 9});
    addPart(bubble_, "bubble", {-width / 2, 16, width, 48})->setZ(-1);
    tip->setZ(1);

    bubble_->setPosition(getPosition() + Point{0, name_->getPosition().y + 16});
    bubble_->setScale(0);
    bubble_->runAction(Ease::backOut(ScaleTo::create(0.2f, 1)));
    getParent()->addChild(bubble_, 2000);
}

void Townsman::hush() {
    if (bubble_) bubble_->removeFromParent();
    bubble_ = nullptr;
}

}  // namespace showcase
