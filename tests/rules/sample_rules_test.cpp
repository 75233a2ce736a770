// The rules of the data that the game ships with: their classes exist, and the records hold them.
#include <set>

#include "Classes/att/battle_ai_attribute.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/monster_show_attribute.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/populace_function.h"
#include "Classes/att/world_attribute.h"
#include "Classes/map/scene.h"
#include "Classes/rules/battle_ai_actions.h"
#include "Classes/rules/battle_area_effectors.h"
#include "Classes/rules/populace_functions.h"
#include "engine/scene.h"
#include "tests/game/game_test.h"
#include "tests/rules/rule_test.h"

namespace Tarnhold {
namespace {

using Faults = std::vector<std::string>;
using Check = void (*)(XmlNode& element, Faults& faults);

// These families write back all that they read, so a misspelt setting shows.
template <class Family>
constexpr bool kWritesAll =
    !std::is_same_v<Family, ItemEffector> && !std::is_same_v<Family, PopulaceFunctionEffector>;

template <class Family>
void check(XmlNode& element, Faults& faults) {
    const std::string id = element.FindAttribValue("ID").c_str();
    const REF<Family> rule = Family::read(element);
    if (!rule) return faults.push_back("no class " + id);
    if constexpr (requires { rule->IsValid(); }) {
        if (!rule->IsValid()) faults.push_back(id + " is not valid");
    }
    if constexpr (std::is_same_v<Family, BattleAIAction>) {
        if (rule->rate == 0) faults.push_back(id + " never runs");
    }
    XmlNode written;
    rule->SerializeXml(written, 0);
    for (int i = 0; kWritesAll<Family> && i < element.attribCount(); ++i) {
        const XString& name = element.attribName(i);
        if (name != "ID" && !written.FindAttrib(name)) faults.push_back(id + " ignores " + name.c_str());
    }
}

void checkShape(XmlNode& element, Faults& faults) {
    uint64_t id;
    XmlFields(element, true)("ClassID", id);
    const REF layer(new Layer);
    layer->Attach(engine::make<engine::Node>());
    if (!Shape::makeShapeFromClassID(layer.get(), id)) faults.push_back("no shape " + std::to_string(id));
}

// By the start of "file:element", the first that fits.
const std::pair<const char*, Check> kFamilies[] = {
    {"db/itemattribute.xml:", check<ItemEffector>},
    {"db/populaceattribute.xml:Effector", check<PopulaceFunctionEffector>},
    {"db/skillattribute.xml:Effector", check<SkillEffector>},
    {"db/skillattribute.xml:A", check<SkillActionAtt>},
    {"db/monstershowattribute.xml:A", check<MonsterShowActionAtt>},
    {"db/battleaiattribute.xml:A", check<BattleAIAction>},
    {"db/battlesceneattribute.xml:PassCondition", check<BattlePassCondition>},
    {"db/battlesceneattribute.xml:SceneArea", check<BattleHeroInAreaEffector>},
    {"db/timeprisionsceneattribute.xml:PassCondition", check<BattlePassCondition>},
    {"db/timeprisionsceneattribute.xml:SceneArea", check<BattleHeroInAreaEffector>},
    {"scene:Effector", check<PopulaceFunctionEffector>},
    {"scene:Shape", checkShape},
};

class SampleRules : public GameTest {
protected:
    // Below a table's records and a map's layers, whatever has a class id.
    Faults faultsOf(const std::string& file, XmlNode& document) {
        Faults faults;
        for (const auto& record : document.children())
            walk(file.starts_with("scene/") ? "scene" : file, *record, faults);
        return faults;
    }

    std::set<Check> used;

private:
    void walk(const std::string& file, XmlNode& owner, Faults& faults) {
        for (const auto& child : owner.children()) {
            walk(file, *child, faults);
            if (!child->FindAttrib("ID") && !child->FindAttrib("ClassID")) continue;
            const std::string key = file + ":" + child->name.c_str();
            const auto family =
                std::ranges::find_if(kFamilies, [&](auto& f) { return key.starts_with(f.first); });
            if (family == std::end(kFamilies)) {
                faults.push_back("no family for " + key);
                continue;
            }
            used.insert(family->second);
            family->second(*child, faults);
        }
    }
};

TEST_F(SampleRules, EveryClassThatTheTablesAndMapsNameExists) {
    for (const char* folder : {"db", "scene"}) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(contentFolder / folder)) {
            if (entry.path().extension() != ".xml") continue;
            const std::string file = entry.path().lexically_relative(contentFolder);
            XmlParse document;
            ASSERT_TRUE(LoadXmlFromFile(document, file.c_str(), false, false)) << file;
            EXPECT_EQ(faultsOf(file, document), Faults{}) << file;
        }
    }
    for (const auto& [key, family] : kFamilies)
        EXPECT_TRUE(used.contains(family)) << key;
}

TEST_F(SampleRules, TheCheckNamesWhatIsBroken) {
    XmlParse table = parse(
        "<table><item ID='1'><A0 ID='0x49817A5A528B3E11' Rate='1'><A0 ID='7'/></A0>"
        "<A1 ID='0x2A55D1F2528B2AEF' Idle='5'/><End ID='1'/></item></table>");
    EXPECT_EQ(faultsOf("db/battleaiattribute.xml", table),
              (Faults{"no class 7", "0x49817A5A528B3E11 is not valid", "0x2A55D1F2528B2AEF never runs",
                      "0x2A55D1F2528B2AEF ignores Idle", "no family for db/battleaiattribute.xml:End"}));
    XmlParse map = parse("<Scene><Layer><Shape ClassID='8'><Effector ID='9'/></Shape></Layer></Scene>");
    EXPECT_EQ(faultsOf("scene/a.xml", map), (Faults{"no class 9", "no shape 8"}));
}

template <class Record>
bool some(auto holds) {
    return std::ranges::any_of(theAtt.table<Record>(),
                               [&](const Record& record) { return bool(holds(record)); });
}

template <class Record>
void expectAll(auto holds) {
    EXPECT_FALSE(theAtt.table<Record>().empty());
    for (const Record& record : theAtt.table<Record>())
        EXPECT_TRUE(holds(record)) << Record::Table.path << " " << record.ID;
}

bool allHeld(const auto& steps) {
    return std::ranges::all_of(steps, [](auto& holder) { return bool(holder.action); });
}

TEST_F(SampleRules, EveryFamilyIsFilledFromTheTables) {
    EXPECT_TRUE(some<ItemAttribute>([](auto& item) { return item.effector; }));
    EXPECT_TRUE(some<PopulaceAttribute>([](auto& npc) { return npc.functions.size(); }));
    EXPECT_TRUE(some<SkillAttribute>([](auto& skill) { return skill.effector; }));
    EXPECT_TRUE(some<SkillAttribute>([](auto& skill) { return skill.castActions.size(); }));
    expectAll<SkillAttribute>([](auto& skill) {
        return allHeld(skill.castActions) &&
               std::ranges::all_of(skill.segments, [](auto& segment) { return allHeld(segment.actions); });
    });
    expectAll<MonsterShowAttribute>([](auto& show) {
        const auto inTime = [&](auto& step) { return step.action && step.action->delay < show.duration; };
        return !show.actions.empty() && std::ranges::all_of(show.actions, inTime);
    });
    expectAll<BattleAIAttribute>([](auto& ai) { return bool(ai.actions[0]); });
    expectAll<BattleSceneAttribute>([](auto& scene) { return bool(scene.passCondition); });
    expectAll<TimePrisionSceneAttribute>([](auto& scene) { return scene.isTimeCondition(); });
    EXPECT_TRUE(some<BattleSceneAttribute>([](auto& scene) { return scene.areas[0] && scene.areas[1]; }));
}

TEST_F(SampleRules, EveryMonsterHasAnAIThatCastsOnlyItsOwnSkills) {
    const auto& behaviours = theAtt.table<BattleAIAttribute>();
    expectAll<BattleNpcAttribute>([&](auto& monster) {
        const BattleAIAttribute* ai = behaviours.find(monster.Guid);
        if (!ai) ai = behaviours.find(monster.ai);  // that of its kind
        const auto* cast = ai ? dynamic_cast<const BattleAIAction_Skill*>(ai->actions[0].get()) : nullptr;
        const auto known = [&](auto& choice) { return std::ranges::count(monster.skills, choice.skill) > 0; };
        return cast && std::ranges::all_of(cast->choices, known);
    });
}

TEST_F(SampleRules, TheAreasOfASceneAreOnItsMap) {
    expectAll<BattleSceneAttribute>([](auto& scene) {
        const REF map(new Scene);
        map->AttachScene(running<engine::Scene>());
        const auto onMap = [&](auto& wave) { return !wave || wave->area - 1 < map->area.size(); };
        return map->LoadScene("scene/" + scene.map) && std::ranges::all_of(scene.areas, onMap);
    });
}

TEST_F(SampleRules, WhoeverArrivesStandsBesideTheResidents) {
    constexpr int kWidthOfAMan = 80;
    std::vector<PopulaceNavigate> arrivals;
    for (const GlobalMapAttribute& place : theAtt.table<GlobalMapAttribute>())
        arrivals.push_back({place.scene, {int(place.bornLocation.x), int(place.bornLocation.y)}});
    for (const PopulaceAttribute& npc : theAtt.table<PopulaceAttribute>()) {
        for (const auto& function : npc.functions) {
            const auto* gate = dynamic_cast<const PopulaceFunction_SwitchScene_Effector*>(function.get());
            if (gate) arrivals.push_back({gate->scene, gate->location});
        }
    }
    expectAll<PopulaceAttribute>([&](auto& npc) {
        return std::ranges::none_of(arrivals, [&](auto& arrival) {
            return std::ranges::any_of(npc.places, [&](auto& home) {
                return arrival.scene == "scene/" + home.scene &&
                       std::abs(arrival.location.x - home.location.x) < kWidthOfAMan;
            });
        });
    });
}

}  // namespace
}  // namespace Tarnhold
