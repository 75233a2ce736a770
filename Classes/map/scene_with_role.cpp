// Units come onto a map, are found, selected and hidden, and leave it.
#include "Classes/map/scene_with_role.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/map/populace_shape.h"
#include "Classes/netpkt/packets_world.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_playerunit.h"
#include "Classes/unit/qx_populace_unit.h"

using engine::Point;

namespace Tarnhold {

namespace {

// Keeps the ids of a map's own residents apart from the server's.
constexpr unsigned kPlacedByMap = 0x80000000;
constexpr unsigned kResidentNameColour = 0xFFFFFDCA;
constexpr float kTalkingRange = 128;
constexpr float kLeastScale = 0.1f, kGreatestScale = 4;

}  // namespace

SceneWithRole::SceneWithRole(bool buildUnits) : buildUnits_(buildUnits) {}

// The hero outlives his maps.
SceneWithRole::~SceneWithRole() {
    for (auto& [id, unit] : units_) {
        if (unit->scene == this) unit->scene = nullptr;
    }
}

void SceneWithRole::update(float dt) {
    Scene::update(dt);
    for (auto& [id, unit] : units_) {
        if (updatesUnit(*unit)) updating_.push_back(unit);
    }
    for (auto& unit : updating_)
        unit->update(dt);
    updating_.clear();
}

// ---- coming and going

void SceneWithRole::AddUnit(const stl::shared_ptr<QXUnit>& unit) {
    missing_.erase(unit->unitId);
    if (FindUnit(unit->unitId) != unit) DeleteUnit(unit->unitId);
    units_[unit->unitId] = unit;
    unit->scene = this;
}

void SceneWithRole::bindFigure(const stl::shared_ptr<QXUnit>& unit, ActionShape& figure) {
    AddUnit(unit);
    unit->SetActionShape(&figure);
    figure.SetShadow(this);
    figure.set_Location(figure.get_Location());
}

ActionShape* SceneWithRole::PlaceUnit(const stl::shared_ptr<QXUnit>& unit, const XString& actionFile,
                                      Point location, LayerClassify layer) {
    unit->unitMove.Stop();
    unit->ClearShow();
    const REF<ActionShape> figure(new ActionShape);
    get_Layer(layer)->AddShape(figure.get());
    figure->Location = location;
    figure->set_SpriteFile(actionFile, true);
    bindFigure(unit, *figure);
    figure->set_ActName(Act::Idle, true, true, 0);
    return figure.get();
}

stl::shared_ptr<QXPopulaceUnit> SceneWithRole::addPopulace(unsigned unitId, const PopulaceAttribute& record,
                                                           PopulaceShape& figure) {
    auto npc = QXPopulaceUnit::make();
    npc->Initialize(unitId, &record, &figure);
    bindFigure(npc, figure);
    populaces_[unitId] = npc;
    npc->SetNameColor(kResidentNameColour);
    npc->ShowNameLabel();
    if (!figure.set_ActName(record.actName, true, true, 0)) figure.set_ActName(Act::Idle, true, true, 0);
    return npc;
}

int SceneWithRole::AfterSerializeXml() {
    if (!buildUnits_) return 1;
    DeleteAllUnit();
    for (auto& [figure, record, function] : std::exchange(get_Layer(Layer_Roles)->npcs, {})) {
        unsigned id = figure->BID | kPlacedByMap;
        for (unsigned spare = ~unsigned(units_.size()); units_.contains(id); --spare)
            figure->BID = id = spare;
        addPopulace(id, *record, *figure)->shapeFunction = function;
    }
    return 1;
}

stl::shared_ptr<QXPopulaceUnit> SceneWithRole::CreatePopulace(const NetPacket_LoadPopulace& message) {
    const PopulaceAttribute* record = theAtt.table<PopulaceAttribute>().find(message.populaceId);
    if (!record) return nullptr;
    const REF<PopulaceShape> figure(new PopulaceShape);
    get_Layer(Layer_Roles)->AddShape(figure.get());
    figure->Location = {float(message.x), float(message.y)};
    figure->set_idPopulace(record->Guid);
    // A giant's shadow would darken the town, and what is no number passes neither test.
    const bool plausible = message.scale >= kLeastScale && message.scale <= kGreatestScale;
    figure->set_Scale(plausible ? message.scale : 1);
    auto npc = addPopulace(message.unit, *record, *figure);
    npc->flags = message.flags;
    return npc;
}

stl::shared_ptr<QXPlayerUnit> SceneWithRole::CreateHero(const QXHeroUnit& hero) {
    auto likeness = QXPlayerUnit::make();
    if (!hero.role || !likeness->Initialize(0, HeroParts::FindProfession(hero.role->profession)))
        return nullptr;
    likeness->set_Name(hero.role->Name);
    likeness->set_ShowName(hero.role->showName);
    PlaceUnit(likeness, hero.role->action, {200, 200}, Layer_Plants);
    return likeness;
}

bool SceneWithRole::DeleteUnit(unsigned unitId) {
    const auto entry = units_.extract(unitId);
    if (!entry) return false;
    const auto& unit = entry.mapped();
    if (selected_.lock() == unit) set_SelectedUnit(nullptr);
    populaces_.erase(unitId);
    unit->ClearShow();
    if (unit->scene == this) unit->scene = nullptr;
    return true;
}

void SceneWithRole::DeleteAllUnit() {
    while (!units_.empty())
        DeleteUnit(units_.begin()->first);
}

void SceneWithRole::BeginRollCall() {
    missing_.clear();
    for (auto& [id, unit] : units_) {
        if (unit->unitType != UnitType::Hero && !(id & kPlacedByMap)) missing_.insert(id);
    }
}

void SceneWithRole::EndRollCall() {
    for (unsigned id : std::exchange(missing_, {}))
        DeleteUnit(id);
}

// ---- finding them

stl::shared_ptr<QXUnit> SceneWithRole::FindUnit(unsigned unitId) const {
    const auto found = units_.find(unitId);
    return found == units_.end() ? nullptr : found->second;
}

stl::shared_ptr<QXPopulaceUnit> SceneWithRole::FindNearbyPopulaceUnit(Point point) const {
    for (auto& [id, npc] : populaces_) {
        const ActionShape* figure = npc->GetActionShape();
        if (!figure || !figure->get_Visible()) continue;
        const Point way = figure->get_Location() - point;
        if (std::abs(way.x) <= kTalkingRange && std::abs(way.y) <= kTalkingRange) return npc;
    }
    return nullptr;
}

stl::shared_ptr<QXPopulaceUnit> SceneWithRole::FindPopulaceUnit(const _GUID& guid, float x, float y) const {
    stl::shared_ptr<QXPopulaceUnit> nearest;
    float least = 0;
    for (auto& [id, npc] : populaces_) {
        if (!npc->GetActionShape() || npc->role->Guid != guid) continue;
        const float distance = (npc->GetActionShape()->get_Location() - Point{x, y}).length();
        if (nearest && distance >= least) continue;
        nearest = npc;
        least = distance;
    }
    return nearest;
}

int SceneWithRole::GetPlayerNum() const {
    return int(std::ranges::count_if(units_, [](auto& entry) {
        return entry.second->unitType == UnitType::Player && dynamic_cast<QXPlayerUnit*>(entry.second.get());
    }));
}

// ---- how they look

bool SceneWithRole::set_SelectedUnit(Shape* shape) {
    if (auto old = selected_.lock(); old && old->GetActionShape()) old->GetActionShape()->SetBlendDefault();
    const auto figure = REF<ActionShape>::share(dynamic_cast<ActionShape*>(shape));
    const stl::shared_ptr<QXUnit> unit = figure ? figure->unit.lock() : nullptr;
    if (!unit) selected_.reset();
    selectionEvent(unit);
    if (!unit) return false;
    selected_ = unit;
    figure->SetBlendLighten();
    unit->OnSelect(unit);
    return true;
}

void SceneWithRole::set_HideOrShowOtherPlayers(int shownAtMost) {
    std::vector<ActionShape*> players;
    for (auto& [id, unit] : units_) {
        if (unit->unitType == UnitType::Player && id != 0 && unit->GetActionShape())
            players.push_back(unit->GetActionShape());
    }
    std::ranges::stable_partition(players, [](auto* figure) { return figure->get_Visible() != 0; });
    shownPlayers_ = 0;
    for (ActionShape* figure : players) {
        const bool shown = shownAtMost == -1 || shownPlayers_ < shownAtMost;
        shownPlayers_ += shown;
        figure->set_Visible(shown);  // and with it his pet
    }
}

void SceneWithRole::HideAllPopulace() {
    for (auto& [id, npc] : populaces_) {
        if (ActionShape* figure = npc->GetActionShape()) figure->set_Visible(false);
    }
}

void SceneWithRole::SetActionShapeUnavailable(ActionShape* figure) {
    if (!figure) return;
    const bool lies = figure->set_ActName(Act::Die, true, true, 0);
    figure->set_Visible(lies);
    figure->SetGray(!lies);
}

}  // namespace Tarnhold
