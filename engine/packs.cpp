// Zip archives that stand for folders of files.
#include "engine/packs.h"

#include <unordered_map>

#include "engine/zip_archive.h"
#include "foundation/log.h"
#include "foundation/path.h"

namespace engine {

namespace {

// No file of the game comes near; an entry that claims more is damaged or made to fill the memory.
constexpr uint64_t kLongestEntry = 256 << 20;

}  // namespace

class Packs::Pack {
public:
    // False when the archive is missing or damaged.
    bool open(const XString& path);
    bool has(const char* name) const { return entries_.find(name) != entries_.end(); }
    REF<ByteArray> read(const char* name);

private:
    XString path_;
    ZipArchive archive_;
    std::unordered_map<XString, const ZipArchive::Entry*, Tovic::hash_string, Tovic::equal_string> entries_;
};

bool Packs::Pack::open(const XString& path) {
    path_ = path;
    if (!archive_.open(path)) return false;
    for (const ZipArchive::Entry& entry : archive_.entries()) {
        XString file = _tovicFileFixupPathA(entry.name);
        if (!file.view().ends_with('/')) entries_.insert_or_assign(file, &entry);
    }
    return true;
}

REF<ByteArray> Packs::Pack::read(const char* name) {
    auto found = entries_.find(name);
    if (found == entries_.end()) return nullptr;
    if (const ZipArchive::Entry& entry = *found->second; entry.size <= kLongestEntry) {
        REF<ByteArray> data(new ByteArray(entry.size));
        if (archive_.read(entry, {data->data(), data->length()})) return data;
    }
    logLine("damaged: %s in %s", name, path_.c_str());
    return nullptr;
}

Packs::Packs() = default;
Packs::~Packs() = default;

void Packs::add(int number, const XString& archive) {
    std::lock_guard lock(reading_);
    archives_.insert_or_assign(number, archive);
}

void Packs::unlist() {
    std::lock_guard lock(reading_);
    archives_.clear();
}

void Packs::open() {
    std::lock_guard lock(reading_);
    std::vector<Pack> packs;
    for (auto archive = archives_.rbegin(); archive != archives_.rend(); ++archive) {
        Pack pack;
        if (pack.open(archive->second)) {
            packs.push_back(std::move(pack));
        } else {
            logLine("pack %d is left out: can't read %s", archive->first, archive->second.c_str());
        }
    }
    replace(std::move(packs));
}

void Packs::close() {
    std::lock_guard lock(reading_);
    replace({});
}

void Packs::forget() {
    std::lock_guard lock(reading_);
    archives_.clear();
    replace({});
}

void Packs::replace(std::vector<Pack> packs) {
    std::lock_guard lock(listing_);
    packs_.swap(packs);
}

bool Packs::has(const char* name) const {
    std::shared_lock lock(listing_);
    for (const Pack& pack : packs_) {
        if (pack.has(name)) return true;
    }
    return false;
}

REF<ByteArray> Packs::read(const char* name) {
    std::lock_guard lock(reading_);
    for (Pack& pack : packs_) {
        if (REF<ByteArray> data = pack.read(name)) return data;
    }
    return nullptr;
}

}  // namespace engine
