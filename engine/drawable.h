// Which letters the game can show.
#pragma once

namespace engine {

// False for one that the default font would draw as an empty box, and for one of which nothing is seen.
bool isDrawable(char32_t letter);

}  // namespace engine
