// The game's log and its message box.
#include "foundation/log.h"

#include <cstdarg>
#include <cstdio>
#include <memory>

#ifdef __ANDROID__
#include <android/log.h>
#endif

// Loader threads log until the very end of the process, so nothing here may be destroyed before them: each
// line is built on its own and leaves in one write to the unbuffered error stream.
void logLine(const char* format, ...) {
    va_list args, again;
    va_start(args, format);
    va_copy(again, args);
    char small[512];
    int length = vsnprintf(small, sizeof small - 1, format, args);
    va_end(args);

    std::unique_ptr<char[]> large;
    char* line = small;
    if (length >= int(sizeof small) - 1) {
        large.reset(new char[size_t(length) + 2]);
        line = large.get();
        vsnprintf(line, size_t(length) + 1, format, again);
    }
    va_end(again);
    if (length < 0) return;
#ifdef __ANDROID__  // where nobody sees the error stream
    __android_log_write(ANDROID_LOG_INFO, "quarrymoor", line);
#else
    line[length] = '\n';
    fwrite(line, 1, size_t(length) + 1, stderr);
#endif
}

void showMessageBox(const char* text, const char* title) {
    logLine("[%s] %s", title ? title : "", text ? text : "");
}
