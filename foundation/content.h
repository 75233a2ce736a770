// Content files read whole: bytes, XML documents and tables of comma-separated values.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "foundation/refobject.h"
#include "foundation/xstring.h"

namespace tovic_singlebyte {
class XmlParse;
}

// The bytes of one file. The length never changes; whoever makes it fills the bytes before handing it on.
// A NUL follows the last byte. Any thread may hold it.
class ByteArray : public AuxIUnknown<ByteArray> {
public:
    explicit ByteArray(size_t length) : bytes_(length, '\0') {}
    explicit ByteArray(std::string bytes) : bytes_(std::move(bytes)) {}

    char* data() { return bytes_.data(); }
    const char* data() const { return bytes_.data(); }
    size_t length() const { return bytes_.size(); }

private:
    std::string bytes_;
};

// How content is found (packs, cache, folders) is up to the engine, which sets its reader at the start.
// Without one, names are plain paths on disk.
using ContentReader = REF<ByteArray> (*)(const char* name, const char* mode, bool useCache);
void setContentReader(ContentReader reader);

// Null when the file can't be read. Callable from any thread.
REF<ByteArray> getFileData(const char* name, const char* mode, bool useCache);
REF<ByteArray> readDiskFile(const char* path);

bool LoadXmlFromFile(tovic_singlebyte::XmlParse& doc, const char* path, bool logErrors, bool useCache);
// The old file stays whole until the new one is complete. A failure is logged.
bool SaveXmlToFile(const tovic_singlebyte::XmlParse& doc, const char* path);
// Why that has failed on this thread: what the player reads, for the caller to translate.
const char* whyNotSaved();

using CSVRows = std::vector<std::vector<XString>>;

// Fields may stand in quotes, with "" for a quote inside. The first line is row 0 like any other.
void LoadCSVFromString(CSVRows& rows, const char* text, unsigned length);
bool LoadCSVFromFile(CSVRows& rows, const char* path);

// Turns columns into rows. False, and out unchanged, when a row is shorter than the first.
bool TransposeTwoDimensional(const CSVRows& in, CSVRows& out);
