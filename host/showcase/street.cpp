// Puts the street together, and changes its light.
#include "host/showcase/street.h"

#include "engine/actions.h"
#include "engine/particle_system.h"

namespace showcase {

namespace {

// Everybody has a stretch of the street, so that names stay readable.
const Person kPeople[] = {
    {"smith",
     "铁匠·老石",
     {255, 206, 184},
     {90, 60, 130, 130},
     {"刀要千锤，人要好睡。", "修锅三文，修剑看缘分。"}},
    {"baizhi",
     "药师·白芷",
     {184, 244, 222},
     {320, 44, 130, 130},
     {"良药苦口，加糖另算。", "别跑太快，风寒又要犯了。"}},
    {"lin",
     "林小满",
     colour::paper,
     {560, 44, 130, 150},
     {"今天的风真好，适合出远门。", "你也在等城门开吗？"}},
    {"monk",
     "云游僧",
     {255, 226, 160},
     {800, 60, 120, 130},
     {"施主，竹杖借你一程？", "走得慢些，才看得见花。"}},
    {"scholar",
     "秀才·温言",
     {206, 212, 255},
     {1030, 136, 140, 60},
     {"这句诗，就差最后一个字了。", "字写得好，饭吃得少。"}},
};

// What shines at night: the lanterns at the houses, and the moon.
struct Light {
    const char* picture;
    Point place;
};
const Light kLights[] = {
    {"fx/glow.png", {144, 317}},  {"fx/glow.png", {356, 317}}, {"fx/glow.png", {922, 308}},
    {"fx/glow.png", {1097, 308}}, {"fx/moon.png", {700, 592}},
};

constexpr float kDusk = 1.5f;  // s

}  // namespace

bool Street::init() {
    setContentSize(kDesignSize);
    sky_ = addPicture(this, "scene/gate/back.png", {640, 360});
    ground_ = addPicture(this, "scene/gate/ground.png", {640, 260});
    if (!sky_ || !ground_) return false;
    for (const Light& light : kLights) {
        Sprite* glow = addPicture(this, light.picture, light.place);
        if (!glow) return false;
        glow->setBlend(Blend::additive);
        glow->setOpacity(0);
        lights_.push_back(glow);
    }
    for (const Person& person : kPeople) {
        Townsman* townsman = Townsman::create(person);
        if (!townsman) return false;
        people_.push_back(townsman);
        addChild(townsman, 0, int(people_.size()));
    }
    for (float x : {420, 860, 1300}) {
        ParticleSystem* petals = ParticleSystem::create("fx/petals.prt");
        if (!petals) return false;
        petals->setPosition({x, 740});
        addChild(petals, 3000);
    }
    return Node::init();
}

void Street::turnDay() {
    night_ = !night_;
    const Rgb day, far{84, 98, 156}, near{112, 112, 158}, people{186, 178, 206};
    sky_->runAction(TintTo::create(kDusk, night_ ? far : day));
    ground_->runAction(TintTo::create(kDusk, night_ ? near : day));
    for (Townsman* townsman : people_) {
        townsman->tint(night_ ? people : day, kDusk);
    }
    for (Sprite* glow : lights_) {
        glow->runAction(FadeTo::create(kDusk, night_ ? 200 : 0));
    }
}

}  // namespace showcase
