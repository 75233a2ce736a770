// printf formats that come from files: they are looked at before they are trusted with arguments.
#pragma once

#include <string>

#include "foundation/xstring.h"

// What a format asks for: "s;ld;" for "%s has %5ld%%". Whatever else stands behind a "%" counts as well,
// since printf may know it.
std::string conversionsOf(const char* format);

// The format filled with the number; empty unless it asks for exactly one (%d, %i or %u).
XString formatWithNumber(const XString& format, int number);
// Likewise for one %s.
XString formatWithText(const XString& format, const XString& text);
