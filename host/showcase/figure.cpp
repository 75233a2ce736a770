// Moves a person about, frame by frame and step by step.
#include "host/showcase/figure.h"

#include "engine/actions.h"
#include "engine/texture_cache.h"

namespace showcase {

namespace {

// A strip of frames, and where the feet are in each of them.
constexpr int kFrames = 8;
constexpr Size kFrame{210, 203};
constexpr Point kFeet{98 / 210.0f, 20 / 203.0f};

Animation* loadAct(const XString& file, float seconds) {
    Texture* strip = textures().load(file);
    if (!strip) return nullptr;
    Animation* animation = Animation::create();
    for (int i = 0; i < kFrames; ++i) {
        Rect area({kFrame.width * float(i), 0}, kFrame);
        animation->addFrame(SpriteFrame::create(strip, area), seconds / kFrames);
    }
    return animation;
}

}  // namespace

bool Figure::init(const XString& folder, const XString& name, Rgb nameColour) {
    idle_ = loadAct(folder + "/idle.png", 1.2f);
    walk_ = loadAct(folder + "/run.png", 0.7f);
    setContentSize(kBody);
    setAnchorPoint({0.5f, 0});
    addPicture(this, "fx/shadow/shade.png", {kBody.width / 2, 0});
    body_ = Sprite::create();
    body_->setAnchorPoint(kFeet);
    body_->setPosition({kBody.width / 2, 0});
    addChild(body_);
    name_ = addText(this, name, {}, Horizontal::centre, {20, nameColour, true, true});
    scheduleUpdate();
    return true;
}

void Figure::walkTo(Point goal, float speed, Action* then) {
    stopAllActions();
    const Point way = goal - getPosition();
    facing_ = way.x < 0 ? -1 : 1;
    walking_ = true;
    runAction(Sequence::create(MoveTo::create(way.length() / speed, goal),
                               Call::create(this, &Figure::arrive), then));
}

void Figure::stand() {
    stopAllActions();
    arrive();
}

// Who is farther up the street is smaller and stands behind the others.
void Figure::update(float dt) {
    time_ += dt;
    if (const Animation* act = walking_ ? walk_ : idle_) {
        const auto& steps = act->getSteps();
        body_->setFrame(steps[size_t(time_ / steps[0].seconds) % steps.size()].frame);
    }
    const float height = std::clamp(getPosition().y, 0.0f, 400.0f), size = 1.05f - height / 1100;
    body_->setScale(facing_ * size, size);
    name_->setPosition({kBody.width / 2, 187 * size});
    setZ(1000 - int(height));
}

}  // namespace showcase
