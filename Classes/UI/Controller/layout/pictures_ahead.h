// Pictures of what will be shown soon: they are read in the background and kept, so that building it takes
// little of a frame.
#pragma once

#include <initializer_list>

#include "foundation/xstring.h"

namespace Tarnhold {

enum class Soon { screens, loadingPage, next, kinds };  // next: what the player is about to open

// Each takes the place of what was read for the same kind before.
void readPictureAhead(Soon kind, const XString& picture);
// All that these files, or common controls, show.
void readLayoutsAhead(Soon kind, std::initializer_list<const char*> layouts);

void forgetPicturesAhead();

}  // namespace Tarnhold
