// Table files that exist only in memory, and short ways to write records in a test.
#pragma once

#include <gtest/gtest.h>

#include <map>
#include <mutex>
#include <string>

#include "Classes/att/attribute_content.h"
#include "foundation/content.h"

namespace Tarnhold {

// Only the first field changes, so different numbers give different GUIDs, and even guid(0) is not
// the null GUID.
inline _GUID guid(uint32_t number) {
    return {number, {0xEF, 0xABCD}, {1, 2, 3, 4, 5, 6, 7, 8}};
}

// "#7" stands for the text of guid(7).
inline std::string withGuids(std::string text) {
    // Takes the "#" and exactly one digit: "#12" would become guid(1) followed by a 2. The search
    // can start from the front each time because the text of a GUID holds no "#".
    for (size_t at; (at = text.find('#')) != text.npos;)
        text.replace(at, 2, _Guid2StringA(guid(uint32_t(text[at + 1] - '0'))).view());
    return text;
}

inline XmlParse parse(const std::string& text) {
    XmlParse document;
    EXPECT_TRUE(document.Parse(withGuids(text).c_str())) << text;
    return document;
}

inline std::string textOf(const XmlNode& node) {
    XString text;
    return node.ToString(text).c_str();
}

// Reads the element into the value and gives that back.
template <class T>
T& readInto(T& value, const std::string& element) {
    // The last argument of SerializeXml gives the direction: 1 reads here, and 0 in written()
    // writes.
    XmlParse document = parse(element);
    SerializeXml(value, document, 1);
    return value;
}

// Takes the value without const because the same SerializeXml also reads into it.
template <class T>
std::string written(T& value) {
    XmlNode element;
    element.name = "item";
    SerializeXml(value, element, 0);
    return textOf(element);
}

class RecordTest : public testing::Test {
protected:
    // Static, so that the content reader reaches them without a capture. They outlive a test,
    // hence the clearing in TearDown.
    static inline std::map<std::string, std::string> files;
    static inline std::map<std::string, int> timesAsked;

    void SetUp() override {
        // Tables left from an earlier test would otherwise hide the files of this one.
        theAtt.unload();
        setContentReader([](const char* name, const char*, bool) {
            // Guards the counts, since operator[] may insert while another thread asks for a file.
            static std::mutex mutex;
            std::lock_guard lock(mutex);
            ++timesAsked[name];
            auto file = files.find(name);
            return file == files.end() ? nullptr : REF<ByteArray>(new ByteArray(withGuids(file->second)));
        });
    }

    void TearDown() override {
        setContentReader(nullptr);
        theAtt.unload();
        files.clear();
        timesAsked.clear();
    }
};

}  // namespace Tarnhold
