// A person in the street: strolls about, rests, and has a word for whoever taps him.
#pragma once

#include <random>

#include "engine/animation.h"
#include "host/showcase/widgets.h"

namespace showcase {

struct Person {
    const char* folder;  // of the pictures, below role/
    const char* name;
    Rgb nameColour;
    Rect home;  // where he strolls
    const char* words[2];
};

// Stands on its anchor, between the feet.
class Townsman : public Node {
public:
    static Townsman* create(const Person& person) { return make<Townsman>(person); }
    using Node::init;
    bool init(const Person& person);

    // The light of the day falls on him.
    void tint(Rgb light, float seconds);

    void update(float dt) override;
    uint32_t qmOnNativeTouchEvent(Point point, uint32_t event, Touch* touch) override;

private:
    void greet();
    void stroll();
    void rest();
    void play(Animation* act);
    void say(const XString& words);
    void hush();
    float random(float low, float high);
    Point somewhere();

    const Person* person_ = nullptr;
    std::minstd_rand dice_;
    Held<Animation> idle_, walk_, act_;
    float actTime_ = 0;
    Sprite* body_ = nullptr;
    TextLabel* name_ = nullptr;
    float facing_ = 1;  // -1 to the left
    Held<Node> bubble_;
    int greetings_ = 0;
};

}  // namespace showcase
