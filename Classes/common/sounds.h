// The sounds whose files the configuration names.
#pragma once

namespace Tarnhold {

void playConfiguredSound(const char* key);  // such as "Sound/LevUp"; once

}  // namespace Tarnhold
