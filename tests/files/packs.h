// Resource packs for tests: their archives, a server's answers with them, and their list.
#pragma once

#include "tests/engine/disk_files.h"
#include "tests/foundation/http_server.h"

// Bytes that packing doesn't make shorter.
inline std::string noise(size_t length) {
    std::string bytes;
    for (uint32_t state = 1; bytes.size() < length; state = state * 1664525 + 1013904223)
        bytes += char(state >> 24);
    return bytes;
}

// Has one file of that name, beside the mark.
inline std::string packWith(const std::string& file) {
    return zipped({{"mark.txt", ""}, {file, noise(20000)}});
}

inline HttpServer::Pieces whole(const std::string& archive) {
    return {httpAnswer("200 OK", archive.size(), archive)};
}

// The second half comes when the server is told to go on.
inline HttpServer::Pieces inHalves(const std::string& archive) {
    const size_t half = archive.size() / 2;
    return {httpAnswer("200 OK", archive.size(), archive.substr(0, half)), HttpServer::kPause,
            archive.substr(half)};
}

// a.zip, b.zip and c.zip, wanted from the levels 10, 20 and 30 on.
inline std::string packList(const HttpServer& server) {
    return "<assemble url='" + server.url("/packs/") + R"('><ver min="10006" max="10006" url="v1">
        <lvl name="a.zip" level="10" length="1M"/>
        <lvl name="b.zip" level="20" length="2M"/>
        <lvl name="c.zip" level="30" length="3M"/></ver></assemble>)";
}
