// Data tables of about a megabyte, read and written: XML against pugixml, JSON against RapidJSON.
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

constexpr int kRows = 4500, kRounds = 6;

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

struct PugiText : pugi::xml_writer {
    void write(const void* data, size_t size) override { text.append(static_cast<const char*>(data), size); }
    std::string text;
};

void measureXml() {
    const std::string text =
        makeTable("<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<ItemTable>\n",
                  "\t<Item ID=\"%08X-%04X-4abc-8001-00A0C91EFB8B\" Name=\"%s%u\" Icon=\"icon/item/%03u.png\" "
                  "Level=\"%u\" "
                  "Price=\"%u\" Weight=\"%.3f\" Bound=\"%s\" Desc=\"可在商店购买，使用后恢复生命。\" />\n",
                  "</ItemTable>\n");
    XmlParse ours;
    pugi::xml_document theirs;
    auto read = compare(
        kRounds,
        [&] { return timeOf([&] { require(XmlParse().Parse(text.data(), unsigned(text.size()))); }); },
        [&] { return timeOf([&] { require(pugi::xml_document().load_buffer(text.data(), text.size())); }); });
    report("XML table of a megabyte, read", read[0], "pugixml", read[1]);

    require(ours.Parse(text.data(), unsigned(text.size())) && theirs.load_buffer(text.data(), text.size()));
    auto written = compare(
        kRounds,
        [&] {
            return timeOf([&] {
                XString out;
                ours.ToString(out);
            });
        },
        [&] {
            return timeOf([&] {
                PugiText out;
                theirs.save(out);
            });
        });
    report("XML table of a megabyte, written", written[0], "pugixml", written[1]);
}

void measureJson() {
    const std::string text =
        makeTable("{\"items\":[\n",
                  "{\"id\":\"%08X-%04X-4abc-8001-00A0C91EFB8B\",\"name\":\"%s%u\",\"icon\":\"icon/item/"
                  "%03u.png\",\"level\":%u,"
                  "\"price\":%u,\"weight\":%.3f,\"bound\":%s,\"desc\":\"可在商店购买，使用后恢复生命。\"},\n",
                  "{\"id\":\"end\"}]}\n");
    JsonAccessor ours;
    rapidjson::Document theirs;
    auto read = compare(
        kRounds,
        [&] { return timeOf([&] { require(JsonAccessor().Parse(text.data(), int(text.size()))); }); },
        [&] {
            return timeOf(
                [&] { require(!rapidjson::Document().Parse(text.data(), text.size()).HasParseError()); });
        });
    report("JSON table of a megabyte, read", read[0], "RapidJSON", read[1]);

    require(ours.Parse(text.data(), int(text.size())) &&
            !theirs.Parse(text.data(), text.size()).HasParseError());
    auto written = compare(
        kRounds, [&] { return timeOf([&] { ours.ToJsonString(); }); },
        [&] {
            return timeOf([&] {
                rapidjson::StringBuffer out;
                rapidjson::PrettyWriter<rapidjson::StringBuffer> writer(out);
                writer.SetIndent('\t', 1);
                theirs.Accept(writer);
            });
        });
    report("JSON table of a megabyte, written", written[0], "RapidJSON", written[1]);
}

}  // namespace

void measureDocuments() {
    measureXml();
    measureJson();
}
