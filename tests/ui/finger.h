// A finger at a point of the world, for what the scripted player does not do. The next frame delivers it.
#pragma once

#include "engine/input.h"
#include "engine/view.h"

namespace finger {

inline void report(void (engine::Input::*what)(int64_t, float, float), engine::Point at, int id) {
    const engine::Point pixel = engine::view().toFrame(at);
    (engine::input().*what)(id, pixel.x, pixel.y);
}
inline void down(engine::Point at, int id = 0) {
    report(&engine::Input::fingerDown, at, id);
}
inline void move(engine::Point at, int id = 0) {
    report(&engine::Input::fingerMove, at, id);
}
inline void up(engine::Point at, int id = 0) {
    report(&engine::Input::fingerUp, at, id);
}

}  // namespace finger
