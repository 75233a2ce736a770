// Whoever starts the game may choose its language, in place of the configuration.
#pragma once

#include <cstdlib>

constexpr char kLanguageVariable[] = "QUARRYMOOR_LANGUAGE";

inline const char* chosenLanguage() {
    return getenv(kLanguageVariable);
}
