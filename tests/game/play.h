// The scripted player inside of a test: real touches, and only what is really drawn.
//
//     ASSERT_TRUE(play(R"(tap #12
//                         expect "铜币" 1
//                         shot purse.png)"));
#pragma once

#include <string>

// False when a line does not hold; the log names it and tells what is on the screen.
[[nodiscard]] bool play(const std::string& script);

// Drawing is slow, so tests draw and `shot` leaves its picture only when PICTURES names a folder.
const char* picturesFolder();
