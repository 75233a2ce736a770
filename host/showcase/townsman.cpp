// Moves a person about, frame by frame and step by step.
#include "host/showcase/townsman.h"

#include "engine/actions.h"
#include "engine/texture_cache.h"

namespace showcase {

namespace {

// A strip of frames, and where the feet are in each of them.
constexpr int kFrames = 8;
constexpr Size kFrame{210, 203};
constexpr Point kFeet{98 / 210.0f, 20 / 203.0f};

constexpr Size kBody{88, 172};     // what a finger meets
constexpr float kWalkTime = 0.9f;  // s for two steps
constexpr float kSpeed = 124 / kWalkTime;

Animation* loadAct(const Person& person, const char* act, float seconds) {
    Texture* strip = textures().load(XString("role/") + person.folder + "/" + act + ".png");
    if (!strip) return nullptr;
    Animation* animation = Animation::create();
    for (int i = 0; i < kFrames; ++i) {
        Rect area({kFrame.width * float(i), 0}, kFrame);
        animation->addFrame(SpriteFrame::create(strip, area), seconds / kFrames);
    }
    return animation;
}

}  // namespace

bool Townsman::init(const Person& person) {
    person_ = &person;
    dice_.seed(unsigned(std::hash<std::string_view>()(person.folder)));
    idle_ = loadAct(person, "idle", 1.2f);
    walk_ = loadAct(person, "run", kWalkTime);
    if (!idle_ || !walk_) return false;

    setContentSize(kBody);
    setAnchorPoint({0.5f, 0});
    setTouchFlags(touch::kNodeWord | touch::kPress | touch::kClick);
    addPicture(this, "fx/shade.png", {kBody.width / 2, 0});
    body_ = Sprite::create();
    body_->setAnchorPoint(kFeet);
    body_->setPosition({kBody.width / 2, 0});
    addChild(body_);
    name_ = addText(this, person.name, {}, Horizontal::centre, {20, person.nameColour, true, true});

    setPosition(somewhere());
    scheduleUpdate();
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
    Point goal = somewhere();
    Point way = goal - getPosition();
    facing_ = way.x < 0 ? -1 : 1;
    play(walk_);
    runAction(
        Sequence::create(MoveTo::create(way.length() / kSpeed, goal), Call::create(this, &Townsman::rest)));
}

void Townsman::rest() {
    play(idle_);
    runAction(Sequence::create(Delay::create(random(1, 4)), Call::create(this, &Townsman::stroll)));
}

void Townsman::play(Animation* act) {
    act_ = act;
    actTime_ = 0;
}

// Who is farther up the street is smaller and stands behind the others.
void Townsman::update(float dt) {
    const auto& steps = act_->getSteps();
    actTime_ += dt;
    body_->setFrame(steps[size_t(actTime_ / steps[0].seconds) % steps.size()].frame);

    float height = getPosition().y, size = 1.05f - height / 1100;
    body_->setScale(facing_ * size, size);
    name_->setPosition({kBody.width / 2, 187 * size});
    setZ(1000 - int(height));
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
    stopAllActions();
    play(idle_);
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
