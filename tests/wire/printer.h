// A stream that turns a message into its line of values.txt (see README.md).
#pragma once

#include <string>

#include "Classes/netpkt/wire.h"

namespace Tarnhold {

// Appends each value it is given to `line`, behind one blank. LineReader makes a new Printer(0)
// for every value and cuts off the first two characters, "0 ", so an overload that left out the
// blank or added a second one would break its comparison.
class Printer : public WireWords<Printer> {
public:
    static constexpr bool reads = false;

    explicit Printer(uint16_t id) : line(std::to_string(id)) {}

    std::string line;

    void raw(std::integral auto word) { line += ' ' + std::to_string(word); }
    // Nine significant digits are enough to tell any two floats apart.
    void raw(float word) { print(" %.9g", word); }
    void raw(const _GUID& guid) {
        print(" {%08X-%04X-%04X-", guid.number, guid.words[0], guid.words[1]);
        for (uint8_t byte : guid.bytes) {
            print("%02X", byte);
        }
        line += '}';
    }
    // Packed numbers are printed as their values, so the line doesn't show how they were packed.
    void varint(uint64_t word) { raw(word); }
    void zigzag(int64_t word) { raw(word); }

    Printer& text(const XString& value) {
        line += " \"";
        for (char c : value.view()) {
            // The backslash keeps a quote within the text from looking like its end.
            if (c == '\\' || c == '"') line += '\\';
            // The cast matters where char is signed: bytes from 0x80 up, as in UTF-8, would be
            // negative there and be taken for control characters.
            if (uint8_t(c) < 0x20 || c == 0x7F)
                print("\\x%02x", c);
            else
                line += c;
        }
        line += '"';
        return *this;
    }
    // An empty value still leaves an x, so it keeps its place in the line.
    Printer& binary(const Bytes& value) {
        line += " x";
        for (uint8_t byte : value) {
            print("%02x", byte);
        }
        return *this;
    }

private:
    void print(const char* format, auto... values) {
        // Holds 31 characters, and snprintf cuts off what goes beyond. The longest piece so far is
        // the start of a GUID, with 21; longer values must be printed in parts, as its last bytes
        // are.
        char piece[32];
        snprintf(piece, sizeof piece, format, values...);
        line += piece;
    }
};

}  // namespace Tarnhold
