// A zip archive that is open for reading. One thread at a time.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "foundation/xstring.h"

namespace engine {

class ZipArchive {
public:
    struct Entry {
        XString name;   // as the archive has it
        uint64_t size;  // unpacked, as the archive claims
        uint64_t place, number;
    };

    // False when the archive is missing or its list of entries is damaged.
    bool open(const XString& path);
    const std::vector<Entry>& entries() const { return entries_; }

    // Unpacks into the buffer and shows `take` each filling. False when that says false, and when the bytes
    // don't have the entry's size or checksum.
    bool read(const Entry& entry, std::span<char> buffer,
              const std::function<bool(std::string_view)>& take = {});

private:
    struct Close {
        void operator()(void* archive) const;
    };

    std::unique_ptr<void, Close> archive_;
    std::vector<Entry> entries_;
};

}  // namespace engine
