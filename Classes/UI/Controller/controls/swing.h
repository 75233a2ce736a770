// Motions that lead a control away from its size or angle and back: a bounce, a shake. Whatever ends one, be
// it another motion in mid-way or a stop of all, the control is as it was before.
#pragma once

#include "engine/changes.h"

namespace Tarnhold {

// `Property` is one of engine::property.
template <class Property>
class Swing : public engine::Action {
public:
    using Value = typename Property::Value;

    static Swing* create(engine::Action* way, Value from) { return engine::make<Swing>(way, from); }
    bool init(engine::Action* way, Value from) {
        way_ = way;
        from_ = from;
        return way != nullptr;
    }

    float getDuration() const override { return way_->getDuration(); }
    void startWithTarget(engine::Node* target) override {
        Action::startWithTarget(target);
        property_.bind(target);
        home_ = property_.get();
        property_.set(from_);
        way_->startWithTarget(target);
    }
    void step(float dt) override { way_->step(dt); }
    void update(float t) override { way_->update(t); }
    bool isDone() const override { return way_->isDone(); }
    void stop() override {
        way_->stop();
        property_.set(home_);
        Action::stop();
    }

private:
    engine::Held<engine::Action> way_;
    Property property_;
    Value from_{}, home_{};
};

// In place of the node's former swing with that tag, from where that had led it. `makeWay` gets the value to
// which the way leads back.
template <class Property>
void swing(engine::Node& node, int tag, auto&& makeWay) {
    Property property;
    property.bind(&node);
    const typename Property::Value present = property.get();
    node.stopActionByTag(tag);
    const typename Property::Value home = property.get();
    node.runAction(Swing<Property>::create(makeWay(home), present))->setTag(tag);
}

}  // namespace Tarnhold
