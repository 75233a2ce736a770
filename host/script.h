// Reads a script: one action a line.
#pragma once

#include <iosfwd>
#include <optional>
#include <string>
#include <vector>

#include "engine/values.h"
#include "host/target.h"

// A thing on the screen, or a point of the design space.
struct Spot {
    std::optional<Target> thing;
    engine::Point point;
};

struct Step {
    enum Kind { wait, expect, gone, tap, drag, type, key, hold, release, shot, until, again, roam, clock };

    Kind kind = wait;
    int line = 0;
    std::string source;

    // What follows the first word, as far as this kind needs it.
    std::vector<Spot> places = {};
    double seconds = 0;
    std::optional<unsigned> seed = {};
    std::string text = {};  // to type, or the name of a file
    void (*press)() = nullptr;
    int padKey = 0;
    size_t partner = 0;       // of an until the place of its again, and the other way round
    bool mayFail = false;     // the script goes on all the same
    bool needsField = false;  // the key means something only while a text field has the focus
};

// Nothing when there is a mistake; then the log names each of them.
std::optional<std::vector<Step>> readScript(const std::string& file);
std::optional<std::vector<Step>> readScript(const std::string& name, std::istream& lines);
