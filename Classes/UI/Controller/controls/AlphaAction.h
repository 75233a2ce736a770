// Fades a node from one opacity to another.
#pragma once

#include "engine/action.h"

namespace Tarnhold {

class AlphaAction : public engine::TimedAction {
public:
    static AlphaAction* create(float seconds, uint8_t from, uint8_t to) {
        return engine::make<AlphaAction>(seconds, from, to);
    }
    bool init(float seconds, uint8_t from, uint8_t to) {
        from_ = from;
        to_ = to;
        return initWithDuration(seconds);
    }

    void update(float t) override {
        if (auto* tinted = dynamic_cast<engine::Tintable*>(getTarget()))
            tinted->setOpacity(uint8_t(std::clamp(from_ + float(to_ - from_) * t, 0.0f, 255.0f)));
    }
    engine::Action* reverse() override { return create(0, to_, from_); }  // at once

protected:
    engine::Action* makeCopy() override { return create(getDuration(), from_, to_); }

private:
    uint8_t from_ = 0, to_ = 0;
};

}  // namespace Tarnhold
