// Reads the CSV tables and the global lists.
#include "Classes/att/global_data.h"

#include "Classes/att/battle_tables.h"
#include "Classes/att/contest_tables.h"
#include "Classes/att/forge_tables.h"
#include "Classes/att/global_files.h"
#include "Classes/att/hero_tables.h"
#include "Classes/att/screen_tables.h"
#include "Classes/att/vip_tables.h"
#include "foundation/content.h"
#include "foundation/xml.h"

namespace Tarnhold {
namespace {

std::vector<XString> LoadStringList(const XmlNode& root, const char* key) {
    const XmlNode* list = root.FindFirstNode(key);
    return list ? piecesOf(list->text, ",;\r\n\t\b ") : std::vector<XString>();
}

void LoadIntList(std::vector<int>& numbers, const XmlNode& root, const char* key, Zeros zeros) {
    if (!root.FindFirstNode(key) || zeros == Zeros::OnlyInFront) numbers.push_back(0);
    for (const XString& item : LoadStringList(root, key)) {
        int number = 0;
        readCell(item, number);
        if (number != 0 || zeros == Zeros::Kept) numbers.push_back(number);
    }
}

struct ListReader {
    const XmlNode& root;

    void operator()(const char* key, std::vector<int>& numbers, Zeros zeros) const {
        LoadIntList(numbers, root, key, zeros);
    }

    template <class Row>
    void operator()(const char* key, std::vector<Row>& rows) const {
        for (const XString& item : LoadStringList(root, key))
            if (Row row; row.Serialize(item)) rows.push_back(std::move(row));
    }
};

template <class Row>
std::vector<Row> rowsOf(Lines lines, size_t firstColumn = 0) {
    std::vector<Row> rows;
    InitCSVContent(rows, lines, firstColumn);
    return rows;
}

template <class Row>
void fill(std::vector<Row>& table, Lines lines) {
    InitCSVContent(table, lines);
}

// Three columns for each profession follow the level and its experience.
void fill(RowGroups<AttFromLevel>& growth, Lines lines) {
    for (unsigned profession = 1; profession <= 3; ++profession)
        growth[profession] = rowsOf<AttFromLevel>(lines, 2 + 3 * (profession - 1));
}

// A column of labels, then a column for each level.
void fill(std::vector<VipCapability>& levels, Lines lines) {
    CSVRows columns;
    if (TransposeTwoDimensional({lines.begin(), lines.end()}, columns))
        InitCSVContent(levels, Lines(columns).subspan(1));
}

// The goods stand side by side in one line, above their counts.
void fill(std::vector<GlobalBossAwardGoodsAtt>& table, Lines lines) {
    std::array<GlobalBossAwardGoodsAtt, GlobalBossAwardAtt::goods> goods;
    if (readCells(lines.front(), unread, goods)) table.assign(goods.begin(), goods.end());
}

// Of two lines for a state the later one counts.
void fill(std::unordered_map<unsigned, BuffStateShowAttribute>& states, Lines lines) {
    for (const auto& state : rowsOf<BuffStateShowAttribute>(lines))
        states[unsigned(state.id)] = state;
}

// Of two lines for a kind the earlier one counts.
void fill(std::unordered_map<XString, TipInfoAtt>& tips, Lines lines) {
    for (const auto& tip : rowsOf<TipInfoAtt>(lines))
        tips.emplace(tip.kind, tip);
}

// The steps of a slot stand together; when the slot comes up again, it starts anew.
void fill(RowGroups<MagicEquipForgeAttribute>& steps, Lines lines) {
    int previous = -1;
    for (const auto& step : rowsOf<MagicEquipForgeAttribute>(lines)) {
        if (step.slot != previous) steps[step.slot].clear();
        steps[step.slot].push_back(step);
        previous = step.slot;
    }
}

void groupRows(GlobalData& data) {
    for (const auto& row : data.forgeRows)
        data.forgeRowsOfSlot[unsigned(row.slot)].push_back(row);

    for (int index = 0; auto& place : data.npcPlaces) {
        place.index = index++;
        data.npcPlacesOfScene[unsigned(place.scene)].push_back(place);
    }

    for (const auto& row : data.guildSkillRows) {
        auto& group = data.guildSkillRowsOfSkill[unsigned(row.skill)];
        if (group.empty()) data.guildSkills.push_back(row);
        group.push_back(row);
    }
}

}  // namespace

bool GlobalData::load() {
    XmlParse global;
    if (!LoadXmlFromFile(global, "db/global.xml", false, true)) return false;
    forEachGlobalList(*this, ListReader{global});

    forEachCsvTable(*this, [](const char* name, auto& table, size_t firstLine) {
        CSVRows lines;
        if (LoadCSVFromFile(lines, XString("db/csv/") + name + ".csv") && lines.size() >= 2)
            fill(table, Lines(lines).subspan(firstLine));
    });
    groupRows(*this);

    XmlParse vip;
    if (LoadXmlFromFile(vip, "db/vip.xml", false, true)) forEachVipList(*this, ListReader{vip});
    return true;
}

}  // namespace Tarnhold
