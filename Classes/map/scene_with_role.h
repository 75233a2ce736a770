// A map with the units that stand on it.
#pragma once

#include <map>
#include <set>

#include "Classes/map/scene.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class ActionShape;
class QXBattleSchedule;
class QXHeroUnit;
class QXMissionSubject;
class QXPlayerUnit;
class QXPopulaceUnit;
class QXUnit;
struct NetPacket_LoadPopulace;

class SceneWithRole : public Scene {
public:
    template <class Unit>
    using ById = std::map<unsigned, stl::shared_ptr<Unit>>;

    // buildUnits: the residents that the map's file places become units.
    explicit SceneWithRole(bool buildUnits = true);
    ~SceneWithRole() override;

    void update(float dt) override;
    int AfterSerializeXml() override;
    void setTimeScale(float) {}

    // Holds and updates the unit under its id, in place of any other of that id, and becomes its scene.
    void AddUnit(const stl::shared_ptr<QXUnit>& unit);
    // The same, and gives it a figure from that action file, with a shadow, standing there.
    ActionShape* PlaceUnit(const stl::shared_ptr<QXUnit>& unit, const XString& actionFile,
                           engine::Point location, LayerClassify layer = Layer_Roles);
    stl::shared_ptr<QXPopulaceUnit> CreatePopulace(const NetPacket_LoadPopulace& message);
    stl::shared_ptr<QXPlayerUnit> CreateHero(const QXHeroUnit& hero);  // a likeness of him
    bool DeleteUnit(unsigned unitId);
    void DeleteAllUnit();
    // After a gap in the server's reports. Whom it has announced must come again until the end, or he is
    // deleted.
    void BeginRollCall();
    void EndRollCall();
    void DeleteAllOtherPlayers() {}

    const ById<QXUnit>& get_Units() const { return units_; }
    const ById<QXPopulaceUnit>& get_Populaces() const { return populaces_; }
    stl::shared_ptr<QXUnit> FindUnit(unsigned unitId) const;
    stl::shared_ptr<QXPopulaceUnit> FindNearbyPopulaceUnit(engine::Point point) const;  // in talking range
    // Of those with that record, the nearest.
    stl::shared_ptr<QXPopulaceUnit> FindPopulaceUnit(const _GUID& guid, float x, float y) const;
    int GetPlayerNum() const;
    bool HasRoomForPlayer() const { return GetPlayerNum() < kCrowd; }  // the eminent come in any case

    // Selects the unit of that figure; anything else clears the selection and gives false.
    bool set_SelectedUnit(Shape* shape);
    stl::weak_ptr<QXUnit> get_SelectedUnit() const { return selected_; }
    Tovic::MultDelegate<void(stl::shared_ptr<QXUnit>)> selectionEvent;

    // -1: all. Who is seen stays so, before others take the places that are left.
    void set_HideOrShowOtherPlayers(int shownAtMost);
    int get_ShownPlayers() const { return shownPlayers_; }  // by the last such call
    void HideAllPopulace();
    void SetActionShapeUnavailable(ActionShape* figure);
    // Which residents are seen, and the marks above their heads, follow from the hero's progress.
    void FlushBattleVisible(QXMissionSubject* missions, QXBattleSchedule* schedule);
    void AddIndicator(QXPopulaceUnit& npc, bool unused, QXMissionSubject* missions);

protected:
    virtual bool updatesUnit(const QXUnit&) const { return true; }

private:
    static constexpr int kCrowd = 50;

    stl::shared_ptr<QXPopulaceUnit> addPopulace(unsigned unitId, const PopulaceAttribute& record,
                                                PopulaceShape& figure);
    void bindFigure(const stl::shared_ptr<QXUnit>& unit, ActionShape& figure);

    ById<QXUnit> units_;
    ById<QXPopulaceUnit> populaces_;                 // they are in units_, too
    std::vector<stl::shared_ptr<QXUnit>> updating_;  // a unit's update may delete units
    std::set<unsigned> missing_;                     // in a roll call
    bool buildUnits_;
    int shownPlayers_ = 0;
    stl::weak_ptr<QXUnit> selected_;
};

}  // namespace Tarnhold
