// What most tests read; the build compiles it once.
#pragma once

#include <gtest/gtest.h>

#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"
#include "tools/precompiled_game.h"
