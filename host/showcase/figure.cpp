// Moves a person about, frame by frame and step by step.
#include "host/showcase/figure.h"

#include "Classes/map/tpxml_animate.h"
#include "engine/actions.h"
#include "engine/composites.h"

namespace showcase {

namespace {

constexpr int kActTag = 1;

}  // namespace

bool Figure::init(const XString& folder, const XString& name, Rgb nameColour) {
    folder_ = folder;
    setContentSize(kBody);
    setAnchorPoint({0.5f, 0});
    addPicture(this, "fx/shadow/shade.png", {kBody.width / 2, 0});
    body_ = Sprite::create();
    body_->setPosition({kBody.width / 2, 0});
    addChild(body_);
    play("idle");
    name_ = addText(this, name, {}, Horizontal::centre, {20, nameColour, true, true});
    scheduleUpdate();
    return true;
}

void Figure::walkTo(Point goal, float speed, Action* then) {
    stopAllActions();
    const Point way = goal - getPosition();
    facing_ = way.x < 0 ? -1 : 1;
    play("run");
    runAction(Sequence::create(MoveTo::create(way.length() / speed, goal),
                               Call::create(this, &Figure::arrive), then));
}

void Figure::stand() {
    stopAllActions();
    arrive();
}

void Figure::play(const char* act) {
    body_->stopActionByTag(kActTag);
    auto* animation = Tarnhold::TpxmlAnimate::CreateWithFile(folder_ + "/" + act + ".tpxml");
    if (!animation) return;
    Action* forever = RepeatForever::create(animation);
    forever->setTag(kActTag);
    animation->playOn(*body_, forever);
}

// Who is farther up the street is smaller and stands behind the others.
void Figure::update(float) {
    const float height = std::clamp(getPosition().y, 0.0f, 400.0f), size = 1.05f - height / 1100;
    body_->setScale(facing_ * size, size);
    name_->setPosition({kBody.width / 2, 187 * size});
    setZ(1000 - int(height));
}

}  // namespace showcase
