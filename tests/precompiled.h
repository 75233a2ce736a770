// What all tests read; the build compiles it once.
#pragma once

#include <gtest/gtest.h>

#include "tools/precompiled.h"
