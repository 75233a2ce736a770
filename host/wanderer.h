// A player without a plan: he does whatever his finger can reach, most likely what he has not tried often.
#pragma once

#include <map>
#include <random>
#include <string>

#include "engine/values.h"

class Wanderer {
public:
    explicit Wanderer(unsigned seed) : random_(seed) {}
    // What he does next, as a line of a script.
    std::string next();
    // He stays in the game: no finger of his may end it.
    static bool mayTouch(engine::Point point);

private:
    int below(int limit) { return int(random_() % unsigned(limit)); }
    // Of the screen, and as a script writes it. A control's has its name behind it.
    engine::Point anyPoint();
    std::string anyPlace();
    std::string anyControl();

    std::mt19937 random_;
    std::map<std::string, int> tries_;  // by the name of the control
};
