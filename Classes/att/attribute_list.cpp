// Reading, writing and searching a data table.
#include "Classes/att/attribute_list.h"

#include <algorithm>

#include "foundation/content.h"
#include "foundation/log.h"
#include "foundation/path.h"

namespace Tarnhold {

namespace {

constexpr uint32_t kVersion = 1;

uint32_t idOf(const REF<Attributes>& record) {
    return record->ID;
}

// What the player reads stands in the files as translation keys.
void translateTexts(XmlNode& element) {
    for (int i = 0; i < element.attribCount(); ++i) {
        const XString& text = element.attribValue(i);
        if (text.view().starts_with("LL@"))
            *element.FindAttrib(element.attribName(i)) = ConvertLanguageString(text);
    }
    for (const auto& child : element.children())
        translateTexts(*child);
}

}  // namespace

const Attributes* AttributeListBase::findRecord(const _GUID& guid) const {
    auto found = byGuid.find(guid);
    return found == byGuid.end() ? nullptr : found->second;
}

const Attributes* AttributeListBase::findRecord(uint32_t id) const {
    const size_t place = firstPlaceOf(id);
    return place < size() && records[place]->ID == id ? records[place].get() : nullptr;
}

size_t AttributeListBase::firstPlaceOf(uint32_t id) const {
    return size_t(std::ranges::lower_bound(records, id, {}, idOf) - records.begin());
}

int AttributeListBase::IndexOfAttribute(const _GUID& guid) const {
    const Attributes* record = findRecord(guid);
    return record ? int(firstPlaceOf(record->ID)) : -1;
}

// Returns the version.
uint32_t AttributeListBase::rootFields(XmlFields x) {
    uint64_t typeId = file.typeId;
    uint32_t version = kVersion;
    x("IID", typeId)("NextID", nextId_)("ReuseID", reuseId)("Version", version);
    return version;
}

int AttributeListBase::SerializeXml(XmlNode& root, int read) {
    if (read) {
        clear();
        const bool whole =
            std::ranges::all_of(root.children(), [&](auto& child) { return readRecord(*child); });
        finishReading(root);
        return whole;
    }
    rootFields({root, false});
    for (const auto& record : records)
        record->SerializeXml(*root.AddNode("item"), 0);
    modified = false;
    return 1;
}

bool AttributeListBase::readRecord(XmlNode& element) {
    if (element.isComment()) return true;
    translateTexts(element);
    REF<Attributes> record = newRecord();
    record->SerializeXml(element, 1);
    if (!byGuid.emplace(record->Guid, record.get()).second) {
        logLine("加载数据失败！ %s的guid重复", record->Name.c_str());
        return false;
    }
    records.push_back(std::move(record));
    return true;
}

void AttributeListBase::finishReading(XmlNode& root) {
    if (!std::ranges::is_sorted(records, {}, idOf)) std::ranges::stable_sort(records, {}, idOf);
    modified = rootFields({root, true}) != kVersion;
    nextId_ = std::max({nextId_, empty() ? 1 : records.back()->ID + 1, uint32_t(size() + 1)});
}

// Record by record: the elements of a whole table would be several times as large as the table.
bool AttributeListBase::readFile(const char* path) {
    const REF<ByteArray> text = getFileData(path, "rb", false);
    XmlParse root;
    bool goesOn = true;
    auto readRow = [&](XmlNode& element) { goesOn = goesOn && readRecord(element); };
    if (!text || !root.Parse(text->data(), unsigned(text->length()), readRow)) return false;
    finishReading(root);
    return true;
}

void AttributeListBase::loadOnce() {
    std::lock_guard lock(loading);
    if (loaded) return;
    const XString path = _tovicFileFixupPathA(file.path);
    if (!path.IsEmpty() && !readFile(path)) {
        clear();
        logLine("AttributeContent::__LoadAttributeList__ faild: file[%s]", path.c_str());
    }
    loaded = true;
}

void AttributeListBase::clear() {
    byGuid.clear();
    records.clear();
    nextId_ = reuseId = 1;
    modified = false;
}

}  // namespace Tarnhold
