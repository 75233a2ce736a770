// What happens when the player taps a resident.
#include "Classes/unit/qx_populace_unit.h"

#include <cstdlib>

#include "Classes/att/populace_attribute.h"
#include "Classes/map/figure_actions.h"
#include "Classes/map/populace_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/requests/town.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

QXPopulaceUnit::QXPopulaceUnit() {
    unitType = UnitType::Populace;
}

QXPopulaceUnit::~QXPopulaceUnit() = default;

bool QXPopulaceUnit::Initialize(unsigned id, const PopulaceAttribute* record, PopulaceShape* shape) {
    if (!record) return false;
    unitId = id;
    shapeBid = shape ? shape->BID : 0;
    flags |= uint32_t(record->flags);
    for (const auto& function : record->functions) {
        if (function) ownFunctions_.push_back(function->Clone());
    }
    role = REF(new PopulaceAttribute(*record));
    SetActionShape(shape);
    return true;
}

const PopulaceAttribute* QXPopulaceUnit::get_Attribute() const {
    return static_cast<const PopulaceAttribute*>(role.get());
}

PopulaceFunctionEffector* QXPopulaceUnit::LookupFirstEffector(const std::type_info& type) const {
    unsigned cursor = 0;
    return LookupNextEffector(cursor, type);
}

// Place 0 is the map's function, and the record's follow.
PopulaceFunctionEffector* QXPopulaceUnit::LookupNextEffector(unsigned& cursor,
                                                             const std::type_info& type) const {
    const size_t count = role ? get_Attribute()->functions.size() : 0;
    while (cursor <= count) {
        auto* function = (cursor == 0 ? shapeFunction : get_Attribute()->functions[cursor - 1]).get();
        ++cursor;
        if (function && typeid(*function) == type) return function;
    }
    return nullptr;
}

void QXPopulaceUnit::OnSelect(const stl::shared_ptr<QXUnit>&) {
    const auto hero = game().leadHero;
    if (!hero || (GetActionShape() && GetActionShape()->get_ActName() == Act::Die)) return;
    const auto npc = self<QXPopulaceUnit>();
    if (!scene) return OnInteraction(npc);

    // On some maps only a likeness of the hero stands, under id 0.
    const bool inPerson = scene->FindUnit(hero->unitId) == hero;
    const auto walker = scene->FindUnit(inPerson ? hero->unitId : 0);
    if (!walker || walker->get_Name() != hero->get_Name()) return OnInteraction(npc);
    if (!figureNode() || !walker->GetActionShape()) return;

    const engine::Point place = GetActionShape()->get_Location();
    if (!inPerson) {
        walker->unitMove.Init(place, PopulaceInteractionAction::create(npc), walker.get(), true);
    } else if ((walker->GetActionShape()->get_Location() - place).length() < kTalkingRange) {
        OnInteraction(npc);
    } else {
        walkUpTo(*hero, place, PopulaceInteractionAction::create(npc));
    }
}

void QXPopulaceUnit::OnInteraction(stl::shared_ptr<QXPopulaceUnit> self) {
    const auto hero = game().leadHero;
    if (!hero) return;
    if (ActionShape* figure = hero->GetActionShape(); figure && GetActionShape())
        figure->SetFlip(GetActionShape()->get_Location().x < figure->get_Location().x);  // he looks at him
    if (flags & kAsksServer) {
        game().netSend(kTalkTo(int(unitId), -1));
    } else if (shapeFunction) {
        shapeFunction->OnInteraction(hero, self);
    } else if (flags & kRunsFunctions) {
        for (const auto& function : ownFunctions_) {
            function->OnInteraction(hero, self);
        }
    } else {
        game().showNpcInteraction(self, false, false);
    }
}

void walkUpTo(QXHeroUnit& hero, engine::Point point, engine::Action* then) {
    hero.MoveAndSend(point + engine::Point{float(lrand48() % 100 - 50), -50}, then);
}

}  // namespace Tarnhold
