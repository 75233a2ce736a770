// Texts in the player's language. The Chinese literal in the source is the key of its translation.
#pragma once

#include <source_location>

#include "foundation/xstring.h"

// The translation of a literal, or the literal itself as long as there is none. The characters stay until the
// language is dropped, also when it is loaded anew.
const char* __language_translate_utf8(const char* text);

// Complains in a message box when a literal is not UTF-8, and returns it in any case.
const char* __check_utf8__(const char* text, const char* function, const char* file, unsigned line);

// Both together: what a place that shows a text needs.
inline const char* translate(const char* literal,
                             const std::source_location& at = std::source_location::current()) {
    return __language_translate_utf8(__check_utf8__(literal, at.function_name(), at.file_name(), at.line()));
}

// printf in the player's language; the compiler checks the arguments against the literal.
XString translateFormat(const char* literal, ...) __attribute__((format(printf, 1, 2)));
XString translateFormatV(const char* literal, va_list args) __attribute__((format(printf, 1, 0)));

// Loads "language/<language>/list.xml" and the files that it names, in place of what was loaded before. False
// without a list. Texts may be shown meanwhile.
bool __language_initialize(const char* language);

// Adds the translations of one file; known keys keep theirs. In the file a line ":key" is followed by a line
// ">translation"; \b \n \r \t and \p (a space) stand for single characters. All other lines are comments.
bool __language_readfile(const char* path);

bool __language_destroy();
