// A person in the street: strolls about, rests, and has a word for whoever taps him.
#pragma once

#include <random>

#include "host/showcase/figure.h"
#include "host/showcase/widgets.h"

namespace showcase {

struct Person {
    const char* folder;  // of the pictures, below role/
    const char* name;
    Rgb nameColour;
    Rect home;  // where he strolls
    const char* words[2];
};

class Townsman : public Figure {
public:
    static Townsman* create(const Person& person) { return make<Townsman>(person); }
    using Figure::init;
    bool init(const Person& person);

    // The light of the day falls on him.
    void tint(Rgb light, float seconds);

    uint32_t qmOnNativeTouchEvent(Point point, uint32_t event, Touch* touch) override;

private:
    void greet();
    void stroll();
    void rest();
    void say(const XString& words);
    void hush();
    float random(float low, float high);
    Point somewhere();

    const Person* person_ = nullptr;
    std::minstd_rand dice_;
    Held<Node> bubble_;
    int greetings_ = 0;
};

}  // namespace showcase
