// A file takes the place of an older one.
#pragma once

// A power cut finds the old file or the fresh one, and that whole. False when the old one stays.
bool replaceDiskFile(const char* path, const char* fresh);
