// Zip archives that stand for folders of files.
#include "engine/packs.h"

#include <minizip/unzip.h>

#include <memory>
#include <unordered_map>

#include "foundation/log.h"
#include "foundation/path.h"

namespace engine {

namespace {

// No file of the game comes near; an entry that claims more is damaged or made to fill the memory.
constexpr uint64_t kLongestEntry = 256 << 20;

struct CloseArchive {
    void operator()(void* archive) const { unzClose(archive); }
};

}  // namespace

class Packs::Pack {
public:
    // False when the archive is missing or damaged.
    bool open(const XString& path);
    bool has(const char* name) const { return entries_.find(name) != entries_.end(); }
    REF<ByteArray> read(const char* name);

private:
    REF<ByteArray> readEntry(unz64_file_pos place);

    XString path_;
    std::unique_ptr<void, CloseArchive> archive_;
    std::unordered_map<XString, unz64_file_pos, Tovic::hash_string, Tovic::equal_string> entries_;
};

// The list of entries is walked once, here.
bool Packs::Pack::open(const XString& path) {
    path_ = path;
    archive_.reset(unzOpen64(path.c_str()));
    unz_global_info64 archive;
    if (!archive_ || unzGetGlobalInfo64(archive_.get(), &archive) != UNZ_OK) return false;
    if (archive.number_entry == 0) return true;

    std::string name(UINT16_MAX + 1, '\0');
    int state = unzGoToFirstFile(archive_.get());
    for (; state == UNZ_OK; state = unzGoToNextFile(archive_.get())) {
        unz_file_info64 info;
        unz64_file_pos place;
        if (unzGetCurrentFileInfo64(archive_.get(), &info, name.data(), name.size(), nullptr, 0, nullptr,
                                    0) != UNZ_OK ||
            unzGetFilePos64(archive_.get(), &place) != UNZ_OK)
            return false;
        XString file = _tovicFileFixupPathExA(name.c_str(), true);
        if (!file.view().ends_with('/')) entries_.insert_or_assign(file, place);
    }
    return state == UNZ_END_OF_LIST_OF_FILE;
}

REF<ByteArray> Packs::Pack::read(const char* name) {
    auto entry = entries_.find(name);
    if (entry == entries_.end()) return nullptr;
    REF<ByteArray> data = readEntry(entry->second);
    if (!data) logLine("damaged: %s in %s", name, path_.c_str());
    return data;
}

REF<ByteArray> Packs::Pack::readEntry(unz64_file_pos place) {
    unz_file_info64 info;
    void* archive = archive_.get();
    if (unzGoToFilePos64(archive, &place) != UNZ_OK ||
        unzGetCurrentFileInfo64(archive, &info, nullptr, 0, nullptr, 0, nullptr, 0) != UNZ_OK ||
        info.uncompressed_size > kLongestEntry || unzOpenCurrentFile(archive) != UNZ_OK)
        return nullptr;
    REF<ByteArray> data(new ByteArray(info.uncompressed_size));
    int length = unzReadCurrentFile(archive, data->data(), unsigned(data->length()));
    bool intact = unzCloseCurrentFile(archive) == UNZ_OK;
    return intact && length == int(data->length()) ? data : nullptr;
}

Packs::Packs() = default;
Packs::~Packs() = default;

void Packs::add(int number, const XString& archive) {
    std::lock_guard lock(reading_);
    archives_.insert_or_assign(number, archive);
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
