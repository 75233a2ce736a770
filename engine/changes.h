// Timed changes of one property of a node: to a value, by a value, or from one value to another.
#pragma once

#include "engine/action.h"

namespace engine {

class ProgressTimer;

// What can be changed, and on which side of the node it is found. On a node without that side a change does
// nothing.
namespace property {

template <class Side>
struct Of {
    void bind(Node* node) { side = dynamic_cast<Side*>(node); }
    explicit operator bool() const { return side; }

    Side* side = nullptr;
};

struct Position : Of<Node> {
    using Value = Point;
    Value get() const { return side->getPosition(); }
    void set(Value value) const { side->setPosition(value); }
};

struct Scale : Of<Node> {
    // One factor or two.
    struct Value : Point {
        Value() = default;
        Value(float both) : Point{both, both} {}
        Value(float x, float y) : Point{x, y} {}
        Value(Point factors) : Point(factors) {}
    };
    Value get() const { return {side->getScaleX(), side->getScaleY()}; }
    void set(Value value) const { side->setScale(value.x, value.y); }
};

struct Skew : Of<Node> {
    using Value = Point;
    Value get() const { return {side->getSkewX(), side->getSkewY()}; }
    void set(Value value) const { side->setSkew(value.x, value.y); }
};

struct Rotation : Of<Node> {
    using Value = float;
    Value get() const { return side->getRotation(); }
    void set(Value value) const { side->setRotation(value); }
};

struct TurnAngle : Of<Node> {
    using Value = float;
    Value get() const { return side->getTurn(); }
    void set(Value value) const { side->setTurn(value); }
};

inline uint8_t toByte(float value) {
    return uint8_t(std::clamp(value, 0.0f, 255.0f));
}

struct Opacity : Of<Tintable> {
    using Value = float;
    Value get() const { return side->getOpacity(); }
    void set(Value value) const { side->setOpacity(toByte(value)); }
};

struct Colour : Of<Tintable> {
    // Also a difference of two colours.
    struct Value {
        Value() = default;
        Value(float r, float g, float b) : r(r), g(g), b(b) {}
        Value(Rgb colour) : Value(colour.r, colour.g, colour.b) {}
        Value operator+(Value other) const { return {r + other.r, g + other.g, b + other.b}; }
        Value operator-(Value other) const { return {r - other.r, g - other.g, b - other.b}; }
        Value operator*(float factor) const { return {r * factor, g * factor, b * factor}; }

        float r = 0, g = 0, b = 0;
    };
    Value get() const { return side->getColor(); }
    void set(Value value) const { side->setColor({toByte(value.r), toByte(value.g), toByte(value.b)}); }
};

struct Percentage {
    using Value = float;
    void bind(Node* node);
    explicit operator bool() const { return side; }
    Value get() const;
    void set(Value value) const;

    ProgressTimer* side = nullptr;
};

}  // namespace property

// From the value that the action finds when it begins to a given one.
template <class Property>
class ChangeTo : public TimedAction {
public:
    using Value = typename Property::Value;

    static ChangeTo* create(float seconds, Value end) { return make<ChangeTo>(seconds, end); }
    bool init(float seconds, Value end) {
        end_ = end;
        return initWithDuration(seconds);
    }

    void startWithTarget(Node* target) override {
        TimedAction::startWithTarget(target);
        property_.bind(target);
        if (property_) startFrom(property_.get());
    }
    void update(float t) override {
        if (property_) property_.set(t == 1 ? end_ : Value(start_ + difference_ * t));
    }

protected:
    Action* makeCopy() override { return create(getDuration(), end_); }
    void startFrom(Value start) {
        start_ = start;
        difference_ = end_ - start_;
    }

    Property property_;
    Value start_{}, difference_{}, end_{};
};

template <class Property>
class ChangeFromTo : public ChangeTo<Property> {
public:
    using Value = typename Property::Value;

    static ChangeFromTo* create(float seconds, Value from, Value to) {
        return make<ChangeFromTo>(seconds, from, to);
    }
    bool init(float seconds, Value from, Value to) {
        from_ = from;
        return ChangeTo<Property>::init(seconds, to);
    }

    void startWithTarget(Node* target) override {
        ChangeTo<Property>::startWithTarget(target);
        this->startFrom(from_);
    }
    Action* reverse() override { return create(this->getDuration(), this->end_, from_); }

protected:
    Action* makeCopy() override { return create(this->getDuration(), from_, this->end_); }

private:
    Value from_{};
};

// Adds up with all else that changes the value meanwhile.
template <class Property>
class ChangeBy : public TimedAction {
public:
    using Value = typename Property::Value;

    static ChangeBy* create(float seconds, Value change) { return make<ChangeBy>(seconds, change); }
    bool init(float seconds, Value change) {
        change_ = change;
        return initWithDuration(seconds);
    }

    void startWithTarget(Node* target) override {
        TimedAction::startWithTarget(target);
        property_.bind(target);
        if (property_) start_ = last_ = property_.get();
    }
    void update(float t) override { apply(change_ * t); }
    Action* reverse() override { return create(getDuration(), change_ * -1); }

protected:
    Action* makeCopy() override { return create(getDuration(), change_); }
    // `change` counts from the start, and the start moves along with what others have done to the value.
    void apply(Value change) {
        if (!property_) return;
        start_ = start_ + (property_.get() - last_);
        property_.set(start_ + change);
        last_ = property_.get();
    }

    Property property_;
    Value start_{}, last_{}, change_{};
};

using MoveTo = ChangeTo<property::Position>;
using MoveBy = ChangeBy<property::Position>;
using ScaleTo = ChangeTo<property::Scale>;  // one factor or {x, y}
using SkewTo = ChangeTo<property::Skew>;
using RotateTo = ChangeTo<property::Rotation>;  // the plain difference, no shortest way
using RotateBy = ChangeBy<property::Rotation>;
using FadeTo = ChangeTo<property::Opacity>;
using FadeFromTo = ChangeFromTo<property::Opacity>;
using TintTo = ChangeTo<property::Colour>;
using TintBy = ChangeBy<property::Colour>;  // signed differences
using ProgressTo = ChangeTo<property::Percentage>;
using ProgressFromTo = ChangeFromTo<property::Percentage>;

struct FadeIn {
    static FadeFromTo* create(float seconds) { return FadeFromTo::create(seconds, 0, 255); }
};

struct FadeOut {
    static FadeFromTo* create(float seconds) { return FadeFromTo::create(seconds, 255, 0); }
};

// About the vertical axis, which draws the node narrower; the turn stays afterwards. Of a camera's orbit this
// is the change of its z angle: radius and x angle would change nothing.
struct Turn {
    using Change = ChangeFromTo<property::TurnAngle>;
    static Change* create(float seconds, float angle, float change) {
        return Change::create(seconds, angle, angle + change);
    }
};

// Multiplies the scale that the action finds when it begins by one factor or two.
class ScaleBy : public ChangeBy<property::Scale> {
public:
    static ScaleBy* create(float seconds, Value factors) { return make<ScaleBy>(seconds, factors); }
    bool init(float seconds, Value factors);
    void startWithTarget(Node* target) override;
    Action* reverse() override;

protected:
    Action* makeCopy() override { return create(getDuration(), factors_); }

private:
    Value factors_;
};

// A parabola of a height, once or several times.
class JumpTo : public MoveTo {
public:
    static JumpTo* create(float seconds, Point end, float height, int jumps) {
        return make<JumpTo>(seconds, end, height, jumps);
    }
    bool init(float seconds, Point end, float height, int jumps);
    void update(float t) override;

protected:
    Action* makeCopy() override { return create(getDuration(), end_, height_, jumps_); }

private:
    float height_ = 0;
    int jumps_ = 1;
};

class JumpBy : public MoveBy {
public:
    static JumpBy* create(float seconds, Point change, float height, int jumps) {
        return make<JumpBy>(seconds, change, height, jumps);
    }
    bool init(float seconds, Point change, float height, int jumps);
    void update(float t) override;
    Action* reverse() override { return create(getDuration(), change_ * -1, height_, jumps_); }

protected:
    Action* makeCopy() override { return create(getDuration(), change_, height_, jumps_); }

private:
    float height_ = 0;
    int jumps_ = 1;
};

struct Cubic {
    Point control1, control2, end;

    // The way from (0, 0) to the end.
    Point at(float t) const;
};

// The path lies in the parent's space.
class CubicMoveTo : public MoveTo {
public:
    static CubicMoveTo* create(float seconds, const Cubic& path) { return make<CubicMoveTo>(seconds, path); }
    bool init(float seconds, const Cubic& path);
    void startWithTarget(Node* target) override;
    void update(float t) override;

protected:
    Action* makeCopy() override { return create(getDuration(), path_); }

    Cubic path_, fromStart_;
};

// The path counts from where the node is.
class CubicMoveBy : public MoveBy {
public:
    static CubicMoveBy* create(float seconds, const Cubic& path) { return make<CubicMoveBy>(seconds, path); }
    bool init(float seconds, const Cubic& path);
    void update(float t) override { apply(path_.at(t)); }
    Action* reverse() override;

protected:
    Action* makeCopy() override { return create(getDuration(), path_); }

private:
    Cubic path_;
};

}  // namespace engine
