// What the steps of skills and those of entrances have in common: acts, effects, shakes and sounds.
#pragma once

#include "Classes/att/xml_fields.h"
#include "engine/values.h"

namespace Tarnhold {

class ActionShape;
class QXBattleUnit;

// An act in so many passes or, with none, for so long. Then the figure stands idle again.
struct StepAct {
    XString name;
    uint32_t duration = 0, repeats = 0;

    float playOn(ActionShape* figure) const;  // the seconds that it takes; 0 when it didn't start
    void fields(XmlFields& x) { x("Action", name)("MSecs", duration)("Times", repeats); }
};

// A frame animation in so many passes or, with none, for so long.
struct StepEffect {
    struct Placing {
        engine::Point at;        // before the offset
        bool mirrored = false;   // the picture
        bool leftwards = false;  // the offset and the drift
        bool attached = false;
        int order = 0;
    };

    XString file;
    uint32_t duration = 0, repeats = 0;
    TPoint<int32_t> offset, drift;  // for a unit that faces right
    uint32_t driftTime = 0;         // ms
    bool attached = false;  // it goes along with the unit, which puts it at its feet whatever the offset

    Placing placingAt(const QXBattleUnit& unit) const;  // where its figure is now
    // The seconds for which it is shown; 0 when the unit has no figure or the file gives no animation.
    float show(QXBattleUnit& unit, const Placing& placing) const;

    void fileFields(XmlFields& x) { x("E", file)("M", duration)("Times", repeats); }
    void placeFields(XmlFields& x) {
        x("X", offset.x)("Y", offset.y)("MX", drift.x)("MY", drift.y)("MD", driftTime)("SC", attached);
    }
};

// Shakes the map of the running battle.
struct StepShake {
    int32_t duration = 0;  // ms
    uint8_t style = 0, count = 0, amplitude = 0;

    void play() const;
    void fields(XmlFields& x) {
        x("MSecs", duration)("ShakeStyle", style)("ShakeTimes", count)("ShakeLength", amplitude);
    }
};

// Plays once. With a duration it loops for that long, but only in a battle.
struct StepSound {
    XString file;
    uint32_t duration = 0;  // ms

    void play() const;
    void fields(XmlFields& x) { x("Path", file)("MSecs", duration); }
};

inline float secondsOf(int64_t ms) {
    return float(ms) / 1000;
}

// A distance towards the left or towards the right, as a change of x.
inline float towards(bool left, float distance) {
    return left ? -distance : distance;
}

}  // namespace Tarnhold
