// Files and zip archives that tests lay out on disk, and what the engine then finds.
#pragma once

#include <gtest/gtest.h>
#include <minizip/zip.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "engine/files.h"

namespace fs = std::filesystem;

using Contents = std::vector<std::pair<std::string, std::string>>;

// Makes the missing parent folders first, since a stream does not. An existing file is replaced,
// and binary mode keeps each byte as given.
inline void write(const fs::path& path, std::string_view text) {
    fs::create_directories(path.parent_path());
    std::ofstream(path, std::ios::binary) << text;
}

// Starts a new archive and deflates the entries into it in the given order, so names may differ in
// case or end in a slash as a test needs.
inline void writePack(const fs::path& path, const Contents& contents) {
    zipFile archive = zipOpen(path.c_str(), APPEND_STATUS_CREATE);
    for (const auto& [name, text] : contents) {
        zipOpenNewFileInZip(archive, name.c_str(), nullptr, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED, 6);
        zipWriteInFileInZip(archive, text.data(), unsigned(text.size()));
        zipCloseFileInZip(archive);
    }
    zipClose(archive, nullptr);
}

// The archive's bytes.
inline std::string zipped(const Contents& contents) {
    // The process id keeps test runs that go on at the same time from overwriting each other's
    // archive.
    const fs::path path = testing::TempDir() + "zipped." + std::to_string(getpid());
    writePack(path, contents);
    REF<ByteArray> bytes = readDiskFile(path.c_str());
    fs::remove(path);
    return {bytes->data(), bytes->length()};
}

// A missing file gives "(none)", which keeps it apart from an empty one, which gives "".
inline std::string read(const char* name, bool useCache = false) {
    REF<ByteArray> data = engine::files().getFileData(name, "rb", useCache);
    return data ? std::string(data->data(), data->length()) : "(none)";
}

// The engine's writable folder is root/home, its assets are in root/assets.
struct DiskTest : testing::Test {
    DiskTest() {
        // mkdtemp writes the final name into this array, so it cannot be a string constant.
        char name[] = "/tmp/files_test.XXXXXX";
        root = mkdtemp(name);
        engine::files().setWritableFolder((root / "home").c_str());
        engine::files().setAssetsFolder((root / "assets").c_str());
    }
    ~DiskTest() override {
        engine::files().end();
        fs::remove_all(root);
    }

    fs::path root;
};
