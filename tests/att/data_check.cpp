// What refers to what in the data, and the walk that follows each reference.
#include "tests/att/data_check.h"

#include <map>
#include <set>

#include "Classes/att/activity_tables.h"
#include "Classes/att/all_tables.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/contest_tables.h"
#include "Classes/att/forge_tables.h"
#include "Classes/att/global_data.h"
#include "Classes/att/global_files.h"
#include "Classes/att/guild_tables.h"
#include "Classes/att/hero_tables.h"
#include "Classes/att/pet_tables.h"
#include "Classes/att/screen_tables.h"
#include "Classes/att/vip_tables.h"
#include "foundation/content.h"
#include "foundation/path.h"

namespace Tarnhold {
namespace {

// A table that references lead into.
struct Target {
    // Besides naming the file to load, this is what a fault prints as the place where a reference
    // was not found.
    const char* path;
    // Both lookups are plain function pointers, so that targets with different record types fit
    // into one array and one vector.
    bool (*hasGuid)(const _GUID&);
    bool (*hasId)(uint32_t);
};

// The lambdas capture nothing and ask the registry at the time of the call, so the table has to be
// loaded by then, not when the constant is made.
template <class T>
constexpr Target to = {T::Table.path,
                       [](const _GUID& guid) { return theAtt.table<T>().find(guid) != nullptr; },
                       [](uint32_t id) { return theAtt.table<T>().find(id) != nullptr; }};

// The attributes that hold GUIDs or IDs. "file:attribute" or "element:attribute" goes before the bare name.
const std::pair<Target, const char*> links[] = {
    {to<ItemAttribute>,
     "FBG AwardItems Goods GuidItem GuidForge guidItem Item Swap Itemid Item1 Item2 Item3 goodguid good1 "
     "good2 guidAward "
     "gameItemID gameItemGUID redeemitemattribute:Guid"},
    {to<ItemSetAttribute>,
     "NormalSet GoldSet GuidItemSet RandomItemList ProduceItemList Box GoldBox LBox LGoldBox "
     "lotterydrawitemattribute:Item "
     "shootdayitemattribute:Item"},
    {to<ItemDropSumListAttribute>, "CommonDrop"},
    {to<ObtainWayAttribute>, "ObtainWayGuid"},
    {to<SkillAttribute>,
     "SkillId Skills Skill SkillBase skillguid LearnActive LearnPassive LearnXP LearnFamous "
     "itemattribute:GuidForge"},
    {to<ItemAttribute>, "itemattribute:GuidForge"},  // the next item, or the skill of a book
    {to<SkillAttribute>, "Lv1 NextSkill TriggerSkill TriggerList"},
    {to<ItemAttribute>, "UpItem UseItem"},
    {to<FamousAttribute>, "FamousPerson Purpose:Famous"},
    {to<BuffAttribute>, "Buff"},
    {to<BattleAIAttribute>, "AI"},
    {to<MonsterShowAttribute>, "BShow"},
    {to<PopulaceAttribute>,
     "RefPopulace nNpcGuid npcID guidNavigateNpc GuidNpc Monster NPC AcceptNavigate CompletedNavigate"},
    {to<PopulaceAttribute>, "battlestagedlevelattribute:RefPopulace"},
    {to<CounterpartData>, "R_nActivityID battlestagedlevelattribute:RefPopulace"},
    {to<BattleNpcAttribute>, "Purpose:Monster PassCondition:Monster ExtraM Flash:M"},
    {to<MissionAttribute>, "Mission AcceptMission CompleteMission R_Mission m_nID PreQuest PreQuestChoose"},
    {to<MissionAnimateAttribute>,
     "m_Animate1 m_Animate2 m_Animate3 m_Animate4 m_FamousAnimate AAnimate CAnimate Animate"},
    {to<FamousAttribute>, "ObtainByFamous GuidFamous GUID guidItem m_nID"},
    {to<FormationAttribute>, "nextFormation FormationLev1"},
    {to<PetEggAttribute>, "PetEgg"},
    {to<PetAttribute>, "GuidActFiles"},
    {to<BattleStageDLevelAttribute>, "DLvels mapid PreBattle"},
    {to<BattleStageAttribute>, "OwnerStage"},
    {to<BattleSceneAttribute>, "BattleScens"},
    {to<BattleActivityAttribute>, "nBattleID"},
    {to<BattleActivityUnit>, "battleGUID:Guid"},
    {to<HelperOptionAttribute>, "OptionGrid"},
};

// Gives the targets in the order of `links`. "itemattribute:GuidForge" stands in two entries and
// yields the skills first, then the items; `follow` accepts a hit in either and names the first in
// its fault.
std::vector<Target> targetsOf(const XString& key) {
    std::vector<Target> targets;
    // The keys are compared as entire words, so "Item" matches neither "Item1" nor
    // "lotterydrawitemattribute:Item".
    for (const auto& [target, keys] : links)
        if (std::ranges::count(piecesOf(keys, " "), key)) targets.push_back(target);
    return targets;
}

// Gives every attribute a text that no type reads as its default: a record then writes back all that it
// reads. The kind of a mission's goal stays, since it decides what else is read.
void fillAttributes(XmlNode& element) {
    // Overwrites the values in place, so whatever needs the real ones has to run before. The
    // digits up to the first dash come to 1, and the entire text is a GUID other than zero.
    for (int i = 0; i < element.attribCount(); ++i) {
        const XString& name = element.attribName(i);
        if (name != "PurposeType") *element.FindAttrib(name) = "00000001-0000-0000-0000-000000000001";
    }
    for (const auto& child : element.children())
        fillAttributes(*child);
}

// Runs the checks one after the other and collects what they find. They share `file` and `row`,
// which say where the check stands: a check sets `file` before its first fault and leaves `row`
// empty at its end, or the next one would report a stale place.
class Check {
public:
    std::vector<std::string> faults;

    // Checks one table in two ways. It follows the references of each element, then reads the
    // element into a record, writes that record out again and looks for what got lost on the way.
    template <class T>
    void table() {
        // Has to come first: `fault` prints it, and `followReferences` takes the name of the table
        // from it.
        file = _tovicFileFixupPathA(T::Table.path);
        const auto& records = theAtt.table<T>();
        XmlParse document;
        // A table without records and a file that does not load give the same fault, and there is
        // nothing further to compare.
        if (records.empty() || !LoadXmlFromFile(document, file, false, false)) return fault("is empty");

        size_t elements = 0;
        for (const auto& element : document.children()) {
            if (element->isComment()) continue;
            ++elements;
            // The tables spell this attribute in two ways; joining both values gives the one that
            // is there.
            row = element->FindAttribValue("ID") + element->FindAttribValue("Id");
            // Must run before `fillAttributes`, which replaces the GUIDs and IDs that are followed
            // here.
            followReferences(*element);

            XmlNode written;
            T record;
            fillAttributes(*element);
            // With 1 the record reads from the node, with 0 it writes to it. A fresh record for
            // each element keeps values of the one before from hiding a gap.
            record.SerializeXml(*element, 1);
            record.SerializeXml(written, 0);
            compare(*element, written);
        }
        // The next fault concerns the table as a whole, so it must not name the last element.
        row.Empty();
        if (elements != records.size()) fault("ends at a GUID that it holds twice");
    }

    void csvTables() {
        forEachCsvTable(theAtt.global(), [&](const char* name, const auto& table, int) {
            file = XString("db/csv/") + name + ".csv";
            if (table.empty()) fault("is empty");
            CSVRows lines;
            LoadCSVFromFile(lines, file);
            // Goes over the cells of the file and not over the loaded rows, so a picture is looked
            // for whatever column or line it stands in.
            for (const auto& line : lines)
                for (const XString& cell : line)
                    picture(cell);
        });
        file = "db/csv/level.csv";
        // The growth is kept by profession, so the container can have entries although the list of
        // one profession is empty.
        for (const auto& [profession, levels] : heroTables().heroGrowth)
            if (levels.empty()) fault("lacks the growth of profession " + std::to_string(profession));
        file = "db/csv/tipinfo.csv";
        for (const auto& [kind, tip] : screenTables().tipButtons)
            if (!kind.view().starts_with('_')) unknown(kind);
    }

    // Who gives a mission, and who takes it back, stands with the mission and with the NPC.
    void missions() {
        // Each tuple joins the two sides of one relation: the attribute and member of the mission
        // that name an NPC, and the attribute and member of the NPC that list missions. One loop
        // can then check giving and taking back alike.
        const auto ends = {std::tuple("AcceptNavigate", &MissionAttribute::acceptNpc, "AcceptMission",
                                      &PopulaceAttribute::missionsGiven),
                           std::tuple("CompletedNavigate", &MissionAttribute::completeNpc, "CompleteMission",
                                      &PopulaceAttribute::missionsTakenBack)};
        file = _tovicFileFixupPathA(MissionAttribute::Table.path);
        for (const auto& mission : theAtt.table<MissionAttribute>()) {
            row.Format("%u", mission.ID);
            // Compares two yes-or-no answers, which finds errors in both directions. If mission 7
            // names an NPC, that NPC must list 7, and an NPC that it does not name must not list
            // it.
            for (const auto& [ofMission, npc, ofNpc, list] : ends)
                for (const auto& one : theAtt.table<PopulaceAttribute>())
                    if ((one.Guid == mission.*npc) != (std::ranges::count(one.*list, mission.ID) > 0))
                        fault(ofMission + std::string(" disagrees with ") + ofNpc + " of NPC " +
                              std::to_string(one.ID));
        }
        row.Empty();
    }

    // From each scene of a level but the last, a resident of its map leads to the next.
    void waysOn() {
        file = _tovicFileFixupPathA(BattleStageDLevelAttribute::Table.path);
        for (const auto& level : theAtt.table<BattleStageDLevelAttribute>()) {
            row.Format("%u", level.ID);
            // Adding 1 on the left matters: the size is unsigned, so size() - 1 would wrap round
            // for a level without scenes. With three scenes, this looks at scenes 0 and 1.
            for (size_t i = 0; i + 1 < level.scenes.size(); ++i) {
                // A scene that the table does not hold gives null and is passed over here.
                const auto* scene = theAtt.table<BattleSceneAttribute>().find(level.scenes[i]);
                if (scene && !hasWayOn("scene/" + scene->map))
                    fault(("no way on from scene/" + scene->map + " to the next scene").c_str());
            }
        }
        row.Empty();
    }

    // Who wants to pass a gate tells the server only whose it is.
    void gates() {
        constexpr uint64_t kGate = 1950901419968198854;
        file = _tovicFileFixupPathA(PopulaceAttribute::Table.path);
        XmlParse document;
        LoadXmlFromFile(document, file, false, false);
        for (const auto& person : document.children()) {
            // The ID is too long for 32 bits, hence strtoull. Base 0 lets the text be decimal or
            // begin with 0x.
            const auto isGate = [](const auto& function) {
                return function->name == "Effector" &&
                       strtoull(function->FindAttribValue("ID"), nullptr, 0) == kGate;
            };
            row = person->FindAttribValue("ID");
            // Looks at the direct children of the person only, not at anything nested deeper.
            if (std::ranges::count_if(person->children(), isGate) > 1)
                fault("has two gates, and only the first is used");
        }
        row.Empty();
    }

    // The store finds its goods by another number than the table.
    void storeGoods() {
        file = _tovicFileFixupPathA(StoreGoodsAttribute::Table.path);
        // insert() tells whether the number is new, so the first goods with a number pass and each
        // later one with the same number is reported.
        std::set<uint32_t> known;
        for (const auto& goods : theAtt.table<StoreGoodsAttribute>())
            if (!known.insert(goods.goodsID).second)
                fault("goodsID " + std::to_string(goods.goodsID) + " stands there twice");
    }

    // `forEach` calls its argument for each list of the file.
    void lists(const char* path, auto forEach) {
        // Sets `known` while `forEach` goes through the lists the game has, then turns round and
        // looks for elements of the file that are not among them.
        file = path;
        XmlParse document;
        LoadXmlFromFile(document, path, false, false);
        std::set<XString> known;
        // Further arguments arrive in `zeros`. A list that has one is not held to the number of
        // its items, because a list of numbers may drop zeros: "20,0,40" can become two numbers.
        forEach([&](const char* key, const auto& list, auto... zeros) {
            known.insert(key);
            // An element that is missing counts as one without items, so both are reported as
            // empty.
            const XmlNode* element = document.FindFirstNode(key);
            const size_t items = element ? piecesOf(element->text, ",;\r\n\t ").size() : 0;
            if (items == 0) fault(key + std::string(" is empty"));
            // An item that lacks pieces is dropped in loading, which leaves the list shorter than
            // its text. A longer list is no fault, as some begin with a value that the file does
            // not contain.
            if (sizeof...(zeros) == 0 && list.size() < items) fault(key + std::string(" has a short item"));
        });
        // Has to follow `forEach`, since before that `known` is not complete.
        for (const auto& element : document.children())
            if (!element->isComment() && !known.contains(element->name)) unknown(element->name);
    }

    // `reference` gives the GUID or the ID in a row. A column that may stay empty is `optional`.
    template <class Row>
    void column(const char* name, const std::vector<Row>& rows, auto reference, std::vector<Target> targets,
                bool optional = false) {
        file = name;
        // The number in a fault counts the loaded rows from 0. It is not the line of the file,
        // where a header may come first.
        for (size_t i = 0; i < rows.size(); ++i) {
            row.Format("%zu", i);
            // std::invoke takes a pointer to a member as well as a lambda. The const reference
            // keeps a value alive that a lambda returns by copy.
            const auto& value = std::invoke(reference, rows[i]);
            // In an optional column an ID of 0 means that there is no reference. Elsewhere 0 is
            // looked up like any other and reported unless the table has it.
            if (!optional || value) follow("", textOf(value), targets);
        }
        row.Empty();
    }

private:
    // The place that the next fault names. An empty `row` stands for the file as a whole.
    XString file, row;

    static XString textOf(const _GUID& guid) { return _Guid2StringA(guid); }
    static XString textOf(int id) { return std::to_string(id).c_str(); }

    // Gives "file row: what", or "file: what" while no row is set.
    void fault(const std::string& what) {
        faults.push_back((row.IsEmpty() ? file : file + " " + row).c_str() + (": " + what));
    }

    // A map has layers, and these have shapes, whose "Populace" is the GUID of a resident. One
    // resident of the right kind is enough; a map without layers or shapes gives false.
    static bool hasWayOn(const XString& map) {
        constexpr int kWayOn = 9;
        XmlParse document;
        LoadXmlFromFile(document, map, false, false);
        return std::ranges::any_of(document.children(), [](const auto& layer) {
            return std::ranges::any_of(layer->children(), [](const auto& shape) {
                const _GUID guid = _String2Guid(shape->FindAttribValue("Populace"));
                const auto* resident = theAtt.table<PopulaceAttribute>().find(guid);
                return resident && resident->classify == kWayOn;
            });
        });
    }

    void unknown(const XString& name) { fault(std::string("nothing reads ") + name.c_str()); }

    // Any text may come in, since callers pass attributes and cells of all kinds; what does not
    // end in ".png" in small letters is passed over.
    void picture(const XString& text) {
        if (text.view().ends_with(".png") && !getFileData(text, "rb", false))
            fault(std::string("no picture ") + text.c_str());
    }

    // The reference may lead into any of the targets, so the first hit ends the search. `targets`
    // must not be empty, because the fault names its first entry.
    void follow(const XString& label, const XString& reference, const std::vector<Target>& targets) {
        // Only text made of digits alone is an ID: "12" is one, "12-a" is taken for a GUID. Empty
        // text also passes as digits and is looked up as ID 0.
        const bool isId = reference.SpanIncluding("0123456789") == reference;
        for (const Target& target : targets)
            if (isId ? target.hasId(uint32_t(atoi(reference))) : target.hasGuid(_String2Guid(reference)))
                return;
        fault((label + reference + " is not in " + targets.front().path).c_str());
    }

    void followReferences(const XmlNode& element) {
        // Takes off "db/" and the ending: "db/itemattribute.xml" gives "itemattribute", the form
        // in which `links` puts the table before the colon.
        const XString table = file.Mid(3).SpanExcluding(".");
        for (int i = 0; i < element.attribCount(); ++i) {
            const XString &name = element.attribName(i), &value = element.attribValue(i);
            picture(value);
            // Goes from the narrowest key to the widest and stops at the first that has targets;
            // they are not merged. GuidForge in the item table therefore leads to skills or items,
            // and in other tables to items alone.
            auto targets = targetsOf(table + ":" + name);
            if (targets.empty()) targets = targetsOf(element.name + ":" + name);
            if (targets.empty()) targets = targetsOf(name);
            for (const XString& reference : piecesOf(value, ";")) {
                // Without a '*', Find gives -1 and Mid starts at 0, which keeps the entire piece.
                // An attribute without targets is reported if it holds a GUID, so a new one needs
                // an entry in `links`; a bare "Guid" is exempt.
                if (!targets.empty())
                    follow(name + " ", reference.Mid(reference.Find('*') + 1),
                           targets);  // "3*GUID" has a count
                else if (name != "Guid" && _String2Guid(reference))
                    fault(std::string("the check has no table for ") + name.c_str());
            }
        }
        for (const auto& child : element.children())
            followReferences(*child);
    }

    // Names what the file has and its record did not write back.
    void compare(const XmlNode& element, const XmlNode& written) {
        // Compares names and not values, and in one direction: what the record writes beyond the
        // file is no fault.
        for (int i = 0; i < element.attribCount(); ++i)
            if (!written.FindAttrib(element.attribName(i))) unknown(element.attribName(i));

        // Keeps a place for each name of a child, starting at 0, so that the second child of a
        // name is compared with the second one written and not with the first again.
        std::map<XString, int> positions;
        for (const auto& child : element.children()) {
            if (child->isComment() || child->FindAttrib("ID")) continue;  // rules have a check of their own
            if (const XmlNode* counterpart = written.FindNextNode(positions[child->name], child->name))
                compare(*child, *counterpart);
            else
                unknown("<" + child->name + ">");
        }
    }
};

// The names given here only serve the faults. The references themselves come from the loaded rows,
// so the data must be there before this runs.
void checkColumns(Check& check, const GlobalData& data) {
    const Target item = to<ItemAttribute>, set = to<ItemSetAttribute>, mission = to<MissionAttribute>;
    // Being generic, it serves all row types that have a prize.
    const auto prize = [](const auto& row) { return row.prize.item; };
    const bool optional = true;

    check.column("advanced_data", data.advanceRows, &ItemAdvanced::material, {item}, optional);
    check.column("vip", data.vipLevels, &VipCapability::giftBag, {item}, optional);
    check.column("total_login_gift", data.totalLoginGifts, prize, {item});
    check.column("level_gift", data.levelGifts, &LevelGiftAtt::item, {item});
    check.column("shootsun_award", data.shootSunAwards, prize, {item});
    check.column("time_prision", data.prisonFloors, &TimePrisionAtt::giftSet, {set}, optional);
    // A subject may be an item or a famous person, and either table satisfies the check.
    check.column("leadinfo", data.guideSteps, &LeadInfoAttribute::subject, {item, to<FamousAttribute>},
                 optional);
    check.column("leadinfo", data.guideSteps, &LeadInfoAttribute::mission, {mission}, optional);
    check.column("athletics_top_list_award", data.arenaRankAwards, &TopListAwardAtt::gift, {item}, optional);
    check.column("online_award", data.onlineAwards, &OnlineAwardAttribute::dropList,
                 {to<ItemDropSumListAttribute>});
    check.column("global_boss_award", data.bossAwardGoods, &GlobalBossAwardGoodsAtt::item, {item});
    check.column("loginsevenday", data.sevenDayGifts, &SevenDay::itemID, {item});
    check.column("firstpay", data.firstPayGifts, &FirstPayAttribute::item, {item});
    check.column("guildskill", data.guildSkillRows, &GuildSkillAtt::skill, {to<SkillAttribute>});
    for (auto condition : {&MainBtnOpenRuleAtt::completedMission, &MainBtnOpenRuleAtt::acceptedMission})
        check.column("main_btn_open_rule", data.mainButtonRules, condition, {mission}, optional);
    using Place = SortListAwardAtt;
    for (auto board : {&Place::combat, &Place::level, &Place::recharge, &Place::pet})
        check.column("sortaward", data.rankingAwards, [&](auto& row) { return (row.*board).item; }, {item});
    for (size_t chest = 0; chest < 4; ++chest) {
        // The numbers of the first row are not looked up: for it this gives 0, which an optional
        // column skips. The row is known by its address, so it must come by reference from this
        // very vector.
        auto setOf = [&](auto& row) { return &row == &data.activeChests[0] ? 0 : row.chests[chest]; };
        check.column("activeitem", data.activeChests, setOf, {set}, optional);
    }

    check.column("LandReward", data.LandReward, prize, {item});
    check.column("DynastyJoin", data.dynastyJoinAwards, prize, {item}, optional);
    check.column("DynastyWin", data.dynastyWinAwards, prize, {item}, optional);
    check.column("DynastyLose", data.dynastyLoseAwards, prize, {item}, optional);
    check.column("DynastySort", data.dynastyRankAwards, prize, {item});
    // Here the row itself is the reference, so nothing has to be picked out of it.
    check.column("RandNpcID", data.RandNpcID, std::identity(), {to<PopulaceAttribute>}, optional);
    check.column("PetOptionConsume", data.petMaterials, &PetOptionConsume::material, {item});
    check.column("PetOpenAcupointRequest", data.petAcupoints, &PetOpenAcupointRequest::material, {item});
    check.column("FirstDrawLotteryAward", data.firstDrawAwards, &FirstDrawLotteryAward::item, {item});
}

}  // namespace

std::vector<std::string> faultsOfTheData() {
    // Has to come before the checks and before global(): a reference taken earlier would go on
    // showing the data from before the load.
    AttributeLoadThreadMain();
    const GlobalData& data = theAtt.global();

    Check check;
    AllTables::forEach([&]<class T>() { check.table<T>(); });
    check.missions();
    check.waysOn();
    check.gates();
    check.storeGoods();
    check.csvTables();
    check.lists("db/global.xml", [&](auto list) { forEachGlobalList(data, list); });
    check.lists("db/vip.xml", [&](auto list) { forEachVipList(data, list); });
    checkColumns(check, data);
    return check.faults;
}

}  // namespace Tarnhold
