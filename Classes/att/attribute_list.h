// One data table: its records in the order of their ids, found by id or by GUID.
#pragma once

#include <atomic>
#include <iterator>
#include <mutex>
#include <unordered_map>

#include "Classes/att/attributes.h"

namespace Tarnhold {

// All that does not depend on the class of the records.
class AttributeListBase {
public:
    virtual ~AttributeListBase() = default;

    size_t size() const { return records.size(); }
    bool empty() const { return records.empty(); }

    // The place of the first record that has the same id as this one; -1 for an unknown GUID.
    int IndexOfAttribute(const _GUID& guid) const;

    uint32_t nextId() const { return nextId_; }

    // Read from a file of another version, and not written since.
    bool isModified() const { return modified; }

    // Every child element of the root is a record. A GUID that comes a second time ends the reading with the
    // result 0; the records before it stay.
    int SerializeXml(XmlNode& root, int read);

protected:
    explicit AttributeListBase(TableFile file) : file(file) {}

    const Attributes* findRecord(const _GUID& guid) const;
    const Attributes* findRecord(uint32_t id) const;

    std::vector<REF<Attributes>> records;

private:
    friend class AttributeContent;

    virtual REF<Attributes> newRecord() const = 0;

    void loadOnce();
    void clear();
    bool readFile(const char* path);
    bool readRecord(XmlNode& element);
    void finishReading(XmlNode& root);
    uint32_t rootFields(XmlFields x);
    size_t firstPlaceOf(uint32_t id) const;

    const TableFile file;
    std::atomic<bool> loaded = false;
    std::mutex loading;
    std::unordered_map<_GUID, const Attributes*> byGuid;
    uint32_t nextId_ = 1;
    int32_t reuseId = 1;
    bool modified = false;
};

// A look-up that misses gives null. Ids may repeat: then the first of those records is found.
template <class T>
class _AttributeList final : public AttributeListBase {
public:
    _AttributeList() : AttributeListBase(T::Table) {}

    const T* find(const _GUID& guid) const { return static_cast<const T*>(findRecord(guid)); }
    const T* find(uint32_t id) const { return static_cast<const T*>(findRecord(id)); }
    const T* at(size_t index) const {
        return index < size() ? static_cast<const T*>(records[index].get()) : nullptr;
    }

    struct Iterator {
        using iterator_category = std::forward_iterator_tag;
        using difference_type = std::ptrdiff_t;
        using value_type = T;

        const REF<Attributes>* place = nullptr;

        const T& operator*() const { return static_cast<const T&>(**place); }
        const T* operator->() const { return &**this; }
        Iterator& operator++() { return *this = {place + 1}; }
        Iterator operator++(int) { return {place++}; }
        bool operator==(const Iterator&) const = default;
    };
    Iterator begin() const { return {records.data()}; }
    Iterator end() const { return {records.data() + records.size()}; }

private:
    REF<Attributes> newRecord() const override { return REF<Attributes>(new T); }
};

}  // namespace Tarnhold
