// Screens where all of their texts must be readable.
#pragma once

#include <gtest/gtest.h>

#include <string>

#include "foundation/translate.h"

// A text as the script of a play names it, in the player's language.
inline std::string quoted(const char* chinese) {
    return '"' + std::string(translate(chinese)) + '"';
}

// In English on a small screen, where texts need the most room.
template <class Screen>
class SmallEnglish : public Screen {
protected:
    void SetUp() override { this->startOn(800, 480, "en"); }
};

// With true in English on a small screen, with false in Chinese on a large one.
template <class Screen>
class Looks : public Screen, public testing::WithParamInterface<bool> {
protected:
    void SetUp() override { GetParam() ? this->startOn(800, 480, "en") : this->startOn(1280, 720); }
    // Lines of a play that leave a picture of what has come to rest.
    static std::string shot(const std::string& name, const char* wait = "0.6") {
        return "\nwait " + std::string(wait) + "\nshot " + name + (GetParam() ? "_en.png\n" : ".png\n");
    }
};
