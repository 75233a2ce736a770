// The game's log and its message box: plain lines, from any thread, of any length.
#pragma once

// printf-style; a line break is added. The text is UTF-8.
void logLine(const char* format, ...) __attribute__((format(printf, 1, 2)));

// For failed assertions and faults in texts. Returns at once; on a desktop it is one log line.
void showMessageBox(const char* text, const char* title);
