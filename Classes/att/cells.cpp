// How a cell of text becomes a value.
#include "Classes/att/cells.h"

#include <cstdlib>

#include "Classes/att/text_forms.h"

namespace Tarnhold {

void readCell(const XString& cell, int& number) {
    number = int(strtol(cell, nullptr, 10));
}

void readCell(const XString& cell, float& number) {
    number = float(strtod(cell, nullptr));
}

void readCell(const XString& cell, bool& flag) {
    flag = !cell.IsEmpty();
}

void readCell(const XString& cell, XString& text) {
    text = ConvertLanguageString(cell);
}

void readCell(const XString& cell, _GUID& guid) {
    guid = _String2Guid(cell);
}

const XString* takeCell(Cells& line) {
    if (line.empty()) return nullptr;
    const XString* cell = &line.front();
    line = line.subspan(1);
    return cell;
}

Cells cellsFrom(const std::vector<XString>& line, size_t column) {
    return Cells(line).subspan(column);
}

}  // namespace Tarnhold
