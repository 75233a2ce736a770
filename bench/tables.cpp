// The data tables at a hundred times the size of the sample content, loaded as the loader thread does it.
#include <cstdio>
#include <cstdlib>
#include <map>
#include <pugixml.hpp>
#include <string>

#include "Classes/att/all_tables.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/global_data.h"
#include "Classes/att/global_files.h"
#include "bench/measure.h"
#include "foundation/content.h"
#include "foundation/path.h"

namespace {

using namespace Tarnhold;

// Multiplies the sample tables in memory and times the game's loading of them against a mere
// parser on the same bytes. growTable() and growCsv() put the grown files into a map, and the
// content reader that measureTables() installs answers from that map. The XML and the CSV tables
// take turns: each measurement fills the map, unloads before each timed load, and leaves the map
// to be emptied afterwards. A table that can't be read ends the program through require().
constexpr uint32_t kTimes = 100;

// In memory, so that the disk counts for neither side.
std::map<XString, REF<ByteArray>> files;

void require(bool holds, const char* file) {
    if (holds) return;
    printf("tables: %s was not read\n", file);
    exit(1);
}

REF<ByteArray> sampleFile(const char* name) {
    REF<ByteArray> file = readDiskFile(XString(BUILD_FOLDER "/content/") + name);
    require(bool(file), name);
    return file;
}

// Each copy of a record gets a number, a GUID and a name of its own. Returns the number of records.
size_t growTable(const XString& name) {
    XmlParse table;
    require(table.Parse(sampleFile(name)->data()), name);
    // The children are counted as records below, so comments must not be among them.
    table.DelNode("!--", true);
    // A list taken before the first copy is added, so that each round copies the sample records
    // and not their copies.
    const auto sample = table.children();
    for (uint32_t round = 1; round < kTimes; ++round) {
        for (const auto& element : sample) {
            XmlNode& copy = *table.AddNode({}) = *element;
            // Counts the copy itself: with 30 sample records the first copy gets 100031.
            const int number = int(table.children().size());
            _GUID guid = _String2Guid(copy.FindAttribValue("Guid"));
            // The rounds 1 to 99 each flip different bits, so the copies of one record differ from
            // it and from each other.
            guid.words[1] ^= uint16_t(round);
            copy.AddAttrib("Guid") = _Guid2StringA(guid);
            // Keeps the spelling that the record has; one with neither gets "ID".
            copy.AddAttrib(copy.FindAttrib("Id") ? "Id" : "ID").Format("%d", 100000 + number);
            if (XString* text = copy.FindAttrib("Name")) *text += std::to_string(round).c_str();
        }
    }
    XString text;
    files[name] = REF<ByteArray>(new ByteArray(table.ToString(text).c_str()));
    return table.children().size();
}

// The heading stays single and only the rows are repeated: 20 rows become 2,000. The sample has to
// end with a line break, or the last row of one copy and the first of the next would become one.
void growCsv(const XString& name) {
    std::string text = sampleFile(name)->data();
    const std::string rows = text.substr(text.find('\n') + 1);
    for (uint32_t round = 1; round < kTimes; ++round)
        text += rows;
    files[name] = REF<ByteArray>(new ByteArray(text));
}

void measureXmlTables() {
    size_t records = 0, bytes = 0;
    AllTables::forEach([&]<class T>() {
        const XString name = _tovicFileFixupPathA(T::Table.path);
        const size_t count = growTable(name);
        // The game must hold as many records as the file has. One lost, for instance as a
        // duplicate, ends the program.
        require(theAtt.table<T>().size() == count, name);
        records += count;
        bytes += files[name]->length();
    });

    auto load = [] {
        // Not timed, but needed so that each round loads from nothing.
        theAtt.unload();
        return timeOf([] { theAtt.LoadAllAttribute(); });
    };
    auto peerParses = [] {
        return timeOf([] {
            // The document is a temporary, so freeing it counts into the time as well.
            for (const auto& [name, file] : files)
                require(pugi::xml_document().load_buffer(file->data(), file->length()), name);
        });
    };
    auto [ours, theirs] = compare(3, load, peerParses);
    XString what;
    what.Format("All XML tables, loaded: %zu records, %.1f MB", records, double(bytes) / 1e6);
    report(what, ours, "pugixml, only parsing", theirs);
}

void measureCsvTables() {
    forEachCsvTable(theAtt.global(),
                    [](const char* name, auto&, int) { growCsv(XString("db/csv/") + name + ".csv"); });
    // Taken before the two XML lists join the map, because the splitter must get CSV only.
    const auto csvFiles = files;
    for (const char* name : {"db/global.xml", "db/vip.xml"})
        files[name] = sampleFile(name);

    auto load = [] {
        theAtt.unload();
        return timeOf([] { theAtt.initGlobalDatabase(); });
    };
    auto split = [&] {
        return timeOf([&] {
            CSVRows rows;
            for (const auto& [name, file] : csvFiles)
                LoadCSVFromString(rows, file->data(), unsigned(file->length()));
        });
    };
    auto [ours, least] = compare(3, load, split);
    // A table left empty would pass for a quick load, so each is checked.
    forEachCsvTable(theAtt.global(),
                    [](const char* name, auto& table, int) { require(!table.empty(), name); });
    report("All CSV tables and global lists, loaded", ours, "only split into cells", least);
}

}  // namespace

void measureTables() {
    setContentReader([](const char* name, const char*, bool) { return files[name]; });
    for (auto measure : {measureXmlTables, measureCsvTables}) {
        measure();
        theAtt.unload();
        files.clear();
    }
    // The reader above would go on answering from the emptied map.
    setContentReader(nullptr);
}
