// Names of files and folders: taken apart, joined, compared and cleaned. Slash and backslash both separate.
#pragma once

#include "foundation/xstring.h"

XString _tovicFileGetRootA(const char* path);   // a/b/f.txt: a/b
XString _tovicFileGetNameA(const char* path);   // a/b/f.txt: f.txt; a/b/: b
XString _tovicFileGetExtA(const char* path);    // a/f.tar.gz: gz
XString _tovicFileGetTitleA(const char* path);  // a/f.tar.gz: f.tar
XString _tovicFileRemoveExtA(const char* path);

// /x/y and ../z: /x/z. An absolute path stays as it is.
XString _tovicFileGetFullPathA(const char* base, const char* path);
// /a/b and /a/e/d: ../e/d. Letter case doesn't count. A path that shares nothing with the base stays as it
// is.
XString _tovicFileGetRelativePathA(const char* base, const char* path);

// One slash between names, no "." and no "name/.." inside. The names need not exist: a/b.xml/../c.png is
// a/c.png. The first form also turns A to Z into small letters. A length of -1 means up to the NUL.
XString _tovicFileFixupPathA(const char* path, int length = -1);
XString _tovicFileFixupPathExA(const char* path, bool lower, int length = -1);

// For names from outside: whether one stays below any folder that it is joined to. It doesn't when it is
// empty, begins with a separator, or has a colon or a ".." step.
bool staysBelowFolder(const char* name);

bool _tovicFileMakeSurePathExists(const char* folder);
bool _tovicFileComparePathA(const char* a, const char* b);

XString _tovicFileGetCurrentPathA();
// Where the symbolic link leads; null means the running program.
XString _tovicFileGetModulePathA(const char* link = nullptr);
XString _tovicFileGetModuleNameA(const char* link = nullptr);

// Takes away the leading characters that path has in common with prefix.
void _tovicCutFilePath(const char* prefix, XString& path);
