// printf formats that come from files.
#include "foundation/checked_format.h"

#include <cstring>

std::string conversionsOf(const char* format) {
    std::string types;
    while ((format = strchr(format, '%')) != nullptr) {
        format += 1 + strspn(format + 1, "-+ #0123456789.");
        size_t size = strspn(format, "*hljzt");
        size += format[size] != 0;
        if (*format != '%') types.append(format, size) += ';';
        format += size;
    }
    return types;
}

XString formatWithText(const XString& format, const XString& text) {
    XString filled;
    if (conversionsOf(format) == "s;") filled.Format(format.c_str(), text.c_str());
    return filled;
}

XString formatWithNumber(const XString& format, int number) {
    const std::string asked = conversionsOf(format);
    XString text;
    if (asked == "d;" || asked == "i;" || asked == "u;") text.Format(format.c_str(), number);
    return text;
}
