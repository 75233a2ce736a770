// What happens when the player taps a resident.
#include "Classes/unit/qx_populace_unit.h"

#include <cstdlib>

#include "Classes/att/populace_attribute.h"
#include "Classes/map/figure_actions.h"
#include "Classes/map/populace_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/requests.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

namespace {

constexpr float kTalkingRange = 60;
constexpr engine::Point kToVisitor{112, -10};  // from a resident who looks to the right
constexpr int kElbowRoom = 14;                 // so far aside at most: not all visitors stand on one spot

}  // namespace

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

engine::Point QXPopulaceUnit::visitorPlace() const {
    const float ahead = GetActionShape()->IsFlipped() ? -kToVisitor.x : kToVisitor.x;
    return GetActionShape()->get_Location() + engine::Point{ahead, kToVisitor.y};
}

engine::Point QXPopulaceUnit::ChooseVisitorPlace() const {
    const auto aside = [] { return float(lrand48() % (2 * kElbowRoom) - kElbowRoom); };
    return visitorPlace() + engine::Point{aside(), aside()};
}

bool QXPopulaceUnit::IsVisitedFrom(engine::Point place) const {
    return (place - GetActionShape()->get_Location()).length() <= kTalkingRange ||
           (place - visitorPlace()).length() <= 2 * kElbowRoom;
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

    if (!inPerson) {
        walker->unitMove.Init(ChooseVisitorPlace(), PopulaceInteractionAction::create(npc), walker.get(),
                              true);
    } else if (IsVisitedFrom(walker->GetActionShape()->get_Location())) {
        OnInteraction(npc);
    } else {
        hero->MoveAndSend(ChooseVisitorPlace(), PopulaceInteractionAction::create(npc));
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

}  // namespace Tarnhold
