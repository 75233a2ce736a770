// Rows made from cells of text. A row names its members once, in the order of the columns:
//
//     bool FromCSV(Cells line) { return readCells(line, unread, level, item); }
//
// A cell that is no number reads as 0, one that is no GUID as none; cells beyond the members are ignored. An
// item of a list in db/global.xml is a row as well: `Serialize` reads it, and refuses it when a piece is
// missing.
#pragma once

#include <array>
#include <span>
#include <vector>

#include "foundation/text.h"

namespace Tarnhold {

using Cells = std::span<const XString>;
using Lines = std::span<const std::vector<XString>>;

// Stands for a column that is there for whoever edits the file.
inline constexpr struct Unread {
} unread;

void readCell(const XString& cell, int& number);
void readCell(const XString& cell, float& number);
void readCell(const XString& cell, bool& flag);  // any text is true, also "0"
void readCell(const XString& cell, XString& text);
void readCell(const XString& cell, _GUID& guid);
inline void readCell(const XString&, Unread) {}

const XString* takeCell(Cells& line);  // from its front; null at its end
Cells cellsFrom(const std::vector<XString>& line, size_t column);

// Takes a value's cells from the front of the line: one, or those of all its parts.
template <class T>
bool takeCells(Cells& line, T& value) {
    if constexpr (requires { value.take(line); }) {
        return value.take(line);
    } else {
        const XString* cell = takeCell(line);
        if (cell) readCell(*cell, value);
        return cell;
    }
}

template <class T, size_t N>
bool takeCells(Cells& line, std::array<T, N>& values) {
    for (T& value : values)
        if (!takeCells(line, value)) return false;
    return true;
}

// False when the line is too short.
bool readCells(Cells line, auto&... values) {
    return (takeCells(line, values) && ...);
}

// The same for one item of a list, whose cells are joined by ampersands: "5&200".
bool readPieces(const XString& item, auto&... values) {
    return readCells(piecesOf(item, "&"), values...);
}

struct Prize {
    _GUID item;
    int count = 0;

    bool take(Cells& line) { return takeCells(line, item) && takeCells(line, count); }
};

// One row for each line, read from `firstColumn` on. A single line that is too short empties the table.
template <class Row>
bool InitCSVContent(std::vector<Row>& table, Lines lines, size_t firstColumn = 0) {
    table = std::vector<Row>(lines.size());
    for (size_t i = 0; i < lines.size(); ++i) {
        if (lines[i].size() >= firstColumn && table[i].FromCSV(cellsFrom(lines[i], firstColumn))) continue;
        table = std::vector<Row>();
        return false;
    }
    return true;
}

}  // namespace Tarnhold
