// Zip archives that stand for folders of files.
#include "engine/packs.h"

#include <sys/stat.h>

#include <algorithm>
#include <tuple>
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
    // Whether that archive is the one that is open here, as it was then.
    bool isStill(const XString& path) const;
    bool has(const char* name) const { return entries_.find(name) != entries_.end(); }
    REF<ByteArray> read(const char* name);

private:
    static auto stampOf(const struct stat& file) {
        return std::tuple(file.st_dev, file.st_ino, file.st_size, file.st_mtim.tv_sec, file.st_mtim.tv_nsec);
    }

    XString path_;
    struct stat opened_ = {};
    ZipArchive archive_;
    std::unordered_map<XString, const ZipArchive::Entry*, Tovic::hash_string, Tovic::equal_string> entries_;
};

bool Packs::Pack::open(const XString& path) {
    path_ = path;
    if (stat(path, &opened_) != 0 || !archive_.open(path)) return false;
    entries_.reserve(archive_.entries().size());
    for (const ZipArchive::Entry& entry : archive_.entries()) {
        XString file = _tovicFileFixupPathA(entry.name);
        if (!file.view().ends_with('/')) entries_.insert_or_assign(file, &entry);
    }
    return true;
}

bool Packs::Pack::isStill(const XString& path) const {
    struct stat now;
    return path == path_ && stat(path, &now) == 0 && stampOf(now) == stampOf(opened_);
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

// An update changes few of the packs or none, and reading the lists of all takes a moment.
void Packs::open() {
    std::lock_guard lock(reading_);
    Open packs;
    for (auto archive = archives_.rbegin(); archive != archives_.rend(); ++archive) {
        const auto& [number, path] = *archive;
        const auto same = std::ranges::find_if(packs_, [&](auto& pack) { return pack->isStill(path); });
        auto pack = same != packs_.end() ? *same : std::make_shared<Pack>();
        if (same != packs_.end() || pack->open(path)) {
            packs.push_back(std::move(pack));
        } else {
            logLine("pack %d is left out: can't read %s", number, path.c_str());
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

void Packs::replace(Open packs) {
    std::lock_guard lock(listing_);
    packs_.swap(packs);
}

bool Packs::has(const char* name) const {
    std::shared_lock lock(listing_);
    return std::ranges::any_of(packs_, [name](auto& pack) { return pack->has(name); });
}

REF<ByteArray> Packs::read(const char* name) {
    std::lock_guard lock(reading_);
    for (const auto& pack : packs_) {
        if (REF<ByteArray> data = pack->read(name)) return data;
    }
    return nullptr;
}

}  // namespace engine
