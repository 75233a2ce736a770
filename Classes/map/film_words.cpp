// Puts an animation's words on its sprite.
#include "Classes/map/film_words.h"

#include "engine/actions.h"
#include "engine/label.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr int kWordsTag = 0x3A0D5;

// In shares of the film's length.
constexpr float kRise = 0.12f, kSettle = 0.06f, kFade = 0.12f;

}  // namespace

void FilmWords::showOn(Sprite& sprite, Point feet, float seconds) const {
    if (text.IsEmpty() || sprite.getChildByTag(kWordsTag)) return;
    TextLabel* label = TextLabel::create(text, {.font = "font/bold.ttf", .size = size, .outline = true});
    const float own = label->getContentSize().width, fit = own > width ? width / own : 1;
    label->setColor({uint8_t(colour >> 16), uint8_t(colour >> 8), uint8_t(colour)});
    label->setAnchorPoint({0.5f, 0.5f});
    label->setScale(fit);
    sprite.addChild(label, 0, kWordsTag);
    follow(sprite, feet);
    if (!once) return;

    label->setScale(fit * 0.3f);
    label->runAction(Sequence::create(
        Group::create(FadeIn::create(seconds * kRise), ScaleTo::create(seconds * kRise, fit * 1.2f)),
        ScaleTo::create(seconds * kSettle, fit), Delay::create(seconds * (1 - kRise - kSettle - kFade)),
        FadeOut::create(seconds * kFade)));
}

void FilmWords::follow(const Sprite& sprite, Point feet) const {
    Node* label = text.IsEmpty() ? nullptr : sprite.getChildByTag(kWordsTag);
    if (label) label->setPosition(feet + Point{0, height});
}

}  // namespace Tarnhold
