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

int AttributeListBase::SerializeXml(XmlNode& root, int read) {
    if (read) clear();
    uint64_t typeId = file.typeId;
    uint32_t version = kVersion;
    XmlFields(root, read)("IID", typeId)("NextID", nextId_)("ReuseID", reuseId)("Version", version);
    if (read) {
        if (!readRecords(root)) return 0;
        nextId_ = std::max({nextId_, empty() ? 1 : records.back()->ID + 1, uint32_t(size() + 1)});
    } else {
        for (const auto& record : records)
            record->SerializeXml(*root.AddNode("item"), 0);
    }
    modified = version != kVersion;
    return 1;
}

bool AttributeListBase::readRecords(XmlNode& root) {
    records.reserve(root.children().size());
    byGuid.reserve(root.children().size());
    bool unique = true;
    for (const auto& element : root.children()) {
        if (element->isComment()) continue;
        REF<Attributes> record = newRecord();
        record->SerializeXml(*element, 1);
        unique = byGuid.emplace(record->Guid, record.get()).second;
        if (!unique) {
            logLine("加载数据失败！ %s的guid重复", record->Name.c_str());
            break;
        }
        records.push_back(std::move(record));
    }
    if (!std::ranges::is_sorted(records, {}, idOf)) std::ranges::stable_sort(records, {}, idOf);
    return unique;
}

void AttributeListBase::loadOnce() {
    std::lock_guard lock(loading);
    if (loaded) return;
    if (file.path) {
        const XString path = _tovicFileFixupPathA(file.path);
        XmlParse document;
        if (LoadXmlFromFile(document, path, false, false)) {
            SerializeXml(document, 1);
        } else {
            logLine("AttributeContent::__LoadAttributeList__ faild: file[%s]", path.c_str());
        }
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
