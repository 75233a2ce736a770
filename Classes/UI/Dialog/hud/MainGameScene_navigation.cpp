// The hero finds his way to an NPC. What is left of the way when he changes maps is written as a command,
// which travels to the server with the request and comes back with the next map.
#include <optional>

#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "Classes/UI/Dialog/town/global_map_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/activity_attribute.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/mission_purpose.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/world_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/map/figure_actions.h"
#include "Classes/rules/populace_functions.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_populace_unit.h"
#include "engine/composites.h"
#include "engine/sprite.h"
#include "foundation/text.h"
#include "foundation/translate.h"

using engine::Point;

namespace Tarnhold {

namespace {

using Kind = NavigateRefPopulace::Kind;
using Npc = stl::shared_ptr<QXPopulaceUnit>;

constexpr float kFarthest = 1e6f;  // beyond any map

// The numbers of a command: where to go, and the stage level to show after the talk there.
struct Goal {
    Point point;
    unsigned stage = 0;
    Kind kind = Kind::None;
};

std::optional<Goal> readGoal(const XString& numbers) {
    Goal goal;
    unsigned kind = 0;
    if (sscanf(numbers, "%f,%f,%u,%u", &goal.point.x, &goal.point.y, &goal.stage, &kind) < 2) return {};
    goal.kind = Kind(kind);
    return goal.point.length() < kFarthest ? std::optional(goal) : std::nullopt;
}

bool leadsToStagesNpc(Kind kind) {
    return kind == Kind::KillInStage || kind == Kind::PassStage || kind == Kind::CollectInStage;
}

bool carriesStage(Kind kind) {
    return leadsToStagesNpc(kind) || kind == Kind::MaterialStage || kind == Kind::PotentialStage;
}

const BattleStageDLevelAttribute* findStage(unsigned id) {
    return theAtt.table<BattleStageDLevelAttribute>().find(id);
}

engine::Action* talkWith(const Npc& npc, const Goal& goal = {}) {
    engine::Action* talk = PopulaceInteractionAction::create(npc);
    const BattleStageDLevelAttribute* stage = goal.stage ? findStage(goal.stage) : nullptr;
    if (!stage) return talk;
    const auto show = goal.kind == Kind::MaterialStage    ? &CMissionTrackLayer::ShowMaterial
                      : goal.kind == Kind::PotentialStage ? &CMissionTrackLayer::ShowQianneng
                                                          : &CMissionTrackLayer::ShowDungeon;
    // He came for the fight: whoever has more to offer doesn't keep him when that is over.
    return engine::Sequence::create(talk, callAfter(0, [=] {
                                        gameApp().showNpcInteraction(nullptr, false, false);
                                        show(stage);
                                    }));
}

Point placeOf(const QXUnit& unit) {
    return unit.GetActionShape() ? unit.GetActionShape()->get_Location() : Point{};
}

XString mapNameOf(const XString& path) {
    return _tovicFileGetRelativePathA("scene/", path);
}

bool isPortal(const QXPopulaceUnit& npc) {
    return npc.LookupFirstEffector(typeid(PopulaceFunction_GlobalMap_Effector)) != nullptr;
}

// The first of his gates to a map whose path is wanted.
const PopulaceFunction_SwitchScene_Effector* findGate(const QXPopulaceUnit& npc, auto isWanted) {
    using Gate = PopulaceFunction_SwitchScene_Effector;
    for (unsigned cursor = 0; const auto* function = npc.LookupNextEffector(cursor, typeid(Gate));) {
        if (const auto* gate = static_cast<const Gate*>(function); isWanted(gate->scene)) return gate;
    }
    return nullptr;
}

Npc firstResident(const SceneWithRole& map, auto suits) {
    for (const auto& [id, npc] : map.get_Populaces()) {
        if (suits(*npc)) return npc;
    }
    return nullptr;
}

// The last of those on that map, else the first of all.
const PopulaceNavigate& choosePlace(const PopulaceAttribute& npc, const XString& map) {
    const PopulaceNavigate* chosen = &npc.places.front();
    for (const PopulaceNavigate& place : npc.places) {
        if (place.scene == map) chosen = &place;
    }
    return *chosen;
}

// On the way he only meets a ferryman, or a map of the world.
bool sayWhereTo(const PopulaceAttribute& npc, const PopulaceNavigate& place) {
    for (const GlobalMapAttribute& map : theAtt.table<GlobalMapAttribute>()) {
        if (mapNameOf(map.scene) == place.scene)
            toastWith(translateFormat("先去%s，再找%s", map.Name.c_str(), npc.Name.c_str()));
    }
    return true;
}

bool runHudFunction(CMainGameLayer* hud, int function) {
    if (hud) hud->DelayFunctionCallback(function);
    return true;
}

}  // namespace

// ---- commands

void MainGameScene::ExecuteCommand(const XString& command) {
    const std::vector<XString> words = piecesOf(command, " ");
    if (!mapScene || !leadUnit() || words.size() < 2) return;

    if (words[0] == "talk" && words.size() >= 3) {
        runTalk(words[1], words[2]);
    } else if (words[0] == "world" && words.size() >= 4) {
        runWorld(words[1], words[2], words[3]);
    } else if (words[0] == "goto") {
        if (const auto goal = readGoal(words[1])) walkTo(goal->point, nullptr);
    }
}

void MainGameScene::runTalk(const XString& guid, const XString& numbers) {
    const auto goal = readGoal(numbers);
    if (!goal) return;
    const Npc npc = FindPopulaceUnit(_String2Guid(guid), goal->point.x, goal->point.y);
    prepareTalkWith(npc.get());
    walkTo(goal->point, npc ? talkWith(npc, *goal) : nullptr);
}

void MainGameScene::runWorld(const XString& map, const XString& guid, const XString& numbers) {
    m_strPendingCommand = "talk " + guid + " " + numbers;
    const Npc portal = firstResident(*mapScene, isPortal);
    if (!portal) return toast("未找到光阴之城传送门");
    if (auto* worldMap = m_pMainGameLayer ? getDialog<GlobalMapLayer>() : nullptr)
        worldMap->m_strTargetScene = map;
    walkTo(placeOf(*portal), talkWith(portal));
}

// ---- navigation

struct MainGameScene::Errand {
    const PopulaceAttribute& npc;
    const PopulaceNavigate& place;
    unsigned stage;
    Kind kind;

    XString talkCommand() const { return "talk " + arguments(); }
    XString worldCommand() const { return "world " + place.scene + " " + arguments(); }
    XString arguments() const {
        XString text;
        text.Format("%s %d,%d,%d,%d", _Guid2StringA(npc.Guid).c_str(), place.location.x, place.location.y,
                    int(stage), int(kind));
        return text;
    }
};

bool MainGameScene::NavigateToNpc(NavigateRefPopulace& reference) {
    if (reference.kind == Kind::HudFunction) return runHudFunction(m_pMainGameLayer, reference.value);
    const unsigned stageId = carriesStage(reference.kind) ? unsigned(reference.value) : 0;
    const auto* stage = leadsToStagesNpc(reference.kind) ? findStage(stageId) : nullptr;
    const _GUID& target = stage ? stage->npc : reference.target;

    const PopulaceAttribute* record = theAtt.table<PopulaceAttribute>().find(target);
    if (!record) {
        if (!theAtt.table<CounterpartData>().find(target)) return refuse("活动未开放");
        reference.kind = Kind::Activity;
        reference.value = OpenMainBtn_Daily;
        return runHudFunction(m_pMainGameLayer, reference.value);
    }
    if (record->places.empty()) return refuseWith(translateFormat("未找到目标NPC[%u]的寻路信息", record->ID));

    const PopulaceNavigate& place = choosePlace(*record, getMapName());
    const Goal goal{{float(place.location.x), float(place.location.y)}, stageId, reference.kind};
    const Npc npc = FindPopulaceUnit(target, goal.point.x, goal.point.y);
    if (!npc)
        return mapScene && leaveMapFor({*record, place, stageId, reference.kind}) &&
               sayWhereTo(*record, place);
    m_strPendingCommand.Empty();  // of a way to another map that he gives up for this one
    return approach(*npc, goal.point, talkWith(npc, goal)) || refuse("无法寻路至目的地，请检查道路是否畅通");
}

// By a gate or the world map, whichever resident comes first; without either, by way of the hub.
bool MainGameScene::leaveMapFor(const Errand& errand) {
    auto showsNpc = [&](const XString& path) {
        return std::ranges::count(errand.npc.places, mapNameOf(path), &PopulaceNavigate::scene) > 0;
    };
    for (const auto& [id, npc] : mapScene->get_Populaces()) {
        if (const auto* gate = findGate(*npc, showsNpc)) {
            return approachGate(npc, errand.talkCommand()) ||
                   refuseWith(translateFormat("无法寻路至去往[%s]的传送门，请检查道路是否畅通",
                                              mapNameOf(gate->scene).c_str()));
        }
        if (isPortal(*npc)) {
            ExecuteCommand(errand.worldCommand());
            return true;
        }
    }

    const XString hub = gameApp().configDoc.FindAttribValueEx("WorldScene/path");
    auto isHub = [&](const XString& path) { return path == hub; };
    const Npc gate = firstResident(*mapScene, [&](const auto& npc) { return findGate(npc, isHub); });
    if (!gate) return refuse("未找到传送至指定场景的临近传送门以及光阴之城传送门");
    return approachGate(gate, errand.worldCommand()) ||
           refuse("无法寻路至去往光阴之城的传送门，请检查道路是否畅通");
}

bool MainGameScene::approachGate(const Npc& gate, const XString& command) {
    m_strPendingCommand = command;
    return approach(*gate, placeOf(*gate), talkWith(gate));
}

// The place is that of the resident, but he may have moved.
bool MainGameScene::approach(const QXPopulaceUnit& npc, Point place, engine::Action* talk) {
    const auto hero = leadUnit();
    engine::Node* figure = npc.GetActionShape() ? npc.GetActionShape()->get_Sprite() : nullptr;
    if (!hero || !figure) return false;
    if ((placeOf(*hero) - placeOf(npc)).length() <= QXPopulaceUnit::kTalkingRange) {
        figure->runAction(talk);
        return true;
    }
    prepareTalkWith(&npc);
    return walkTo(place, talk);
}

bool MainGameScene::walkTo(Point point, engine::Action* then) {
    return gameApp().NavigateTo(getMapName(), int(point.x), int(point.y), then);
}

}  // namespace Tarnhold
