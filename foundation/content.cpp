// Content files: reading through the engine's hook, XML documents and CSV tables.
#include "foundation/content.h"

#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdio>
#include <memory>

#include "foundation/log.h"
#include "foundation/replace_file.h"
#include "foundation/resource.h"
#include "foundation/xml.h"

namespace {

std::atomic<ContentReader> contentReader = nullptr;
thread_local int saveError = 0;

bool writeDiskFile(const char* path, std::string_view text) {
    FILE* file = fopen(path, "wb");
    if (!file) return false;
    bool written = fwrite(text.data(), 1, text.size(), file) == text.size();
    return fclose(file) == 0 && written;
}

bool isInFile(const char* path, std::string_view text) {
    const REF<ByteArray> file = readDiskFile(path);
    return file && std::string_view(file->data(), file->length()) == text;
}

// The closing quote of a field that starts behind `start`, or the end of the text.
size_t closingQuote(std::string_view text, size_t start) {
    size_t at = text.find('"', start);
    while (at != text.npos && text.substr(at + 1).starts_with('"'))
        at = text.find('"', at + 2);
    return std::min(at, text.size());
}

XString fieldText(std::string_view raw) {
    if (raw.find_first_of("\"\r") == raw.npos) return XString(raw.data(), int(raw.size()));
    XString field;
    char* out = field.GetBuffer(int(raw.size()));
    int length = 0;
    for (size_t i = 0; i < raw.size(); ++i) {
        if (raw[i] == '\r') continue;
        out[length++] = raw[i];
        if (raw[i] == '"' && raw.substr(i + 1).starts_with('"')) ++i;
    }
    field.ReleaseBuffer(length);
    return field;
}

}  // namespace

void setContentReader(ContentReader reader) {
    contentReader = reader;
}

REF<ByteArray> getFileData(const char* name, const char* mode, bool useCache) {
    ContentReader reader = contentReader;
    if (!name) name = "";
    return reader ? reader(name, mode, useCache) : readDiskFile(name);
}

REF<ByteArray> readDiskFile(const char* path) {
    std::unique_ptr<FILE, int (*)(FILE*)> file(fopen(path ? path : "", "rb"), fclose);
    struct stat found;
    if (!file || fstat(fileno(file.get()), &found) != 0 || !S_ISREG(found.st_mode)) return nullptr;
    REF<ByteArray> data(new ByteArray(size_t(found.st_size)));
    return fread(data->data(), 1, data->length(), file.get()) == data->length() ? data : nullptr;
}

bool LoadXmlFromFile(XmlParse& doc, const char* path, bool logErrors, bool useCache) {
    REF<ByteArray> data = getFileData(path, "rb", useCache);
    if (data && doc.Parse(data->data(), unsigned(data->length()))) return true;
    if (logErrors) {
        logLine("LoadXmlFromFile(%s) failed to %s xml file", path, data ? "serialize" : "load");
    }
    return false;
}

// Cheap phones take a second until it is safe, so what stands there already isn't written again.
bool SaveXmlToFile(const XmlParse& doc, const char* path) {
    TvMemFile file;
    file.Open(nullptr, 0);
    const bool complete = file.Write("\xEF\xBB\xBF", 3) == 3 && doc.Write(file, 0) && file.Write("", 1) == 1;
    const std::string_view text(file.data(), size_t(file.GetLength()));
    if (complete && isInFile(path, text)) return true;
    XString fresh = XString(path) + ".new";
    if (complete && writeDiskFile(fresh, text) && replaceDiskFile(path, fresh)) return true;
    saveError = errno;
    logLine("SaveXmlToFile(%s) failed", path);
    unlink(fresh);
    return false;
}

const char* whyNotSaved() {
    return saveError == ENOSPC || saveError == EDQUOT ? "磁盘已满，无法保存。请先腾出空间。"
                                                      : "无法保存。请检查磁盘和文件夹的权限。";
}

void LoadCSVFromString(CSVRows& rows, const char* start, unsigned length) {
    rows.clear();
    const std::string_view text(start, length);
    size_t longestRow = 0;
    bool newRow = true;
    // Each round reads a field and steps over the byte behind it.
    for (size_t at = 0; at < text.size(); ++at) {
        if (newRow) rows.emplace_back().reserve(longestRow);
        bool quoted = text[at] == '"';
        size_t begin = at + quoted;
        size_t end =
            quoted ? closingQuote(text, begin) : std::min(text.find_first_of(",\n", at), text.size());
        rows.back().push_back(fieldText(text.substr(begin, end - begin)));
        longestRow = std::max(longestRow, rows.back().size());
        at = quoted ? std::min(text.find_first_not_of('\r', end + 1), text.size()) : end;
        newRow = at < text.size() && text[at] == '\n';
    }
}

bool LoadCSVFromFile(CSVRows& rows, const char* path) {
    REF<ByteArray> data = getFileData(path, "rb", true);
    if (!data) return false;
    LoadCSVFromString(rows, data->data(), unsigned(data->length()));
    return true;
}

bool TransposeTwoDimensional(const CSVRows& in, CSVRows& out) {
    CSVRows columns(in.empty() ? 0 : in[0].size());
    for (auto& column : columns)
        column.reserve(in.size());
    for (const auto& row : in) {
        if (row.size() < columns.size()) return false;
        for (size_t i = 0; i < columns.size(); ++i)
            columns[i].push_back(row[i]);
    }
    out = std::move(columns);
    return true;
}
