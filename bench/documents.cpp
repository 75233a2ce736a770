// Data tables of about a megabyte, read and written: XML against pugixml, JSON against RapidJSON.
#include <malloc.h>
#include <rapidjson/document.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/stringbuffer.h>

#include <cstdio>
#include <cstdlib>
#include <pugixml.hpp>
#include <random>
#include <string>

#include "bench/measure.h"
#include "foundation/json.h"
#include "foundation/resource.h"
#include "foundation/xml.h"

namespace {

constexpr int kRows = 4500;

// The rows name what the game's goods have: an identifier, texts that repeat themselves, and numbers.
std::string makeTable(const char* head, const char* row, const char* tail) {
    const char* const names[] = {"铁剑", "青铜盾", "回春散", "玄铁重甲", "木弓", "强化石", "传送卷轴"};
    std::mt19937 random(7);
    auto below = [&](unsigned limit) { return unsigned(random() % limit); };
    std::string table = head;
    for (unsigned i = 0; i < kRows; ++i) {
        char line[512];
        snprintf(line, sizeof line, row, unsigned(random()), i, names[below(7)], below(40), below(400),
                 below(100), below(100000), below(1000) / 8.0, below(2) ? "true" : "false");
        table += line;
    }
    return table + tail;
}

void require(bool whole) {
    if (whole) return;
    puts("documents: a table was not read");
    exit(1);
}

template <class Ours, class Theirs>
void race(const char* what, Ours ours, const char* peer, Theirs theirs) {
    auto [our, their] = compare(
        20, [&] { return timeOf(ours); }, [&] { return timeOf(theirs); });
    report(what, our, peer, their);
}

struct PugiText : pugi::xml_writer {
    void write(const void* data, size_t size) override { text.append(static_cast<const char*>(data), size); }
    std::string text;
};

// The documents that are written are read first, as at the start of a game: later the memory is in pieces.
void measureXml() {
    const std::string text = makeTable(
        "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<ItemTable>\n",
        R"(<Item ID="%08X-%04X-4abc-8001-00A0C91EFB8B" Name="%s%u" Icon="icon/item/%03u.png" Level="%u")"
        R"( Price="%u" Weight="%.3f" Bound="%s" Desc="可在商店购买，使用后恢复生命。" />)"
        "\n",
        "</ItemTable>\n");
    const unsigned length = unsigned(text.size());
    XmlParse ours;
    pugi::xml_document theirs;
    require(ours.Parse(text.data(), length) && theirs.load_buffer(text.data(), length));

    auto read = [&] { XmlParse().Parse(text.data(), length); };
    auto peerReads = [&] { pugi::xml_document().load_buffer(text.data(), length); };
    race("XML table of a megabyte, read", read, "pugixml, which makes no strings", peerReads);

    auto write = [&] {
        XString out;
        ours.ToString(out);
    };
    auto peerWrites = [&] {
        PugiText out;
        theirs.save(out);
    };
    race("XML table of a megabyte, written", write, "pugixml", peerWrites);
}

void measureJson() {
    const std::string text = makeTable(
        "{\"items\":[\n",
        R"({"id":"%08X-%04X-4abc-8001-00A0C91EFB8B","name":"%s%u","icon":"icon/item/%03u.png","level":%u,)"
        R"("price":%u,"weight":%.3f,"bound":%s,"desc":"可在商店购买，使用后恢复生命。"},)"
        "\n",
        "{\"id\":\"end\"}]}\n");
    JsonAccessor ours;
    rapidjson::Document theirs;
    require(ours.Parse(text.data(), int(text.size())) &&
            !theirs.Parse(text.data(), text.size()).HasParseError());

    auto read = [&] { JsonAccessor().Parse(text.data(), int(text.size())); };
    auto peerReads = [&] { rapidjson::Document().Parse(text.data(), text.size()); };
    race("JSON table of a megabyte, read", read, "RapidJSON", peerReads);

    auto write = [&] { ours.ToJsonString(); };
    auto peerWrites = [&] {
        rapidjson::StringBuffer out;
        rapidjson::PrettyWriter<rapidjson::StringBuffer> writer(out);
        writer.SetIndent('\t', 1);
        theirs.Accept(writer);
    };
    race("JSON table of a megabyte, written", write, "RapidJSON", peerWrites);
}

}  // namespace

void measureDocuments() {
    // Freed memory stays with this measurement's process. Else whoever takes large blocks waits for the
    // system's fresh pages, or doesn't, by what was freed before: that alone triples a peer's time.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
    measureXml();
    measureJson();
}
