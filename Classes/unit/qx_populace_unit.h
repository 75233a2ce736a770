// A resident of a town: the hero walks up to him, and he offers what he has.
#pragma once

#include <typeinfo>

#include "Classes/unit/qx_unit.h"

namespace Tarnhold {

class PopulaceAttribute;
class PopulaceFunctionEffector;
class PopulaceShape;
class QXHeroUnit;

class QXPopulaceUnit : public QXUnit {
public:
    // What talking to him does in place of opening his dialog.
    static constexpr uint32_t kRunsFunctions = 0x02, kAsksServer = 0x20;
    static constexpr float kTalkingRange = 60;  // closer there is no need to walk

    static stl::shared_ptr<QXPopulaceUnit> make() { return stl::shared_ptr<QXPopulaceUnit>::make(); }
    QXPopulaceUnit();
    ~QXPopulaceUnit() override;

    // False without a record.
    bool Initialize(unsigned id, const PopulaceAttribute* record, PopulaceShape* shape);
    const PopulaceAttribute* get_Attribute() const;  // his own copy

    const std::vector<REF<PopulaceFunctionEffector>>& get_Functions() const { return ownFunctions_; }
    // His functions of exactly that class. The cursor starts at 0; null ends the search.
    PopulaceFunctionEffector* LookupFirstEffector(const std::type_info& type) const;
    PopulaceFunctionEffector* LookupNextEffector(unsigned& cursor, const std::type_info& type) const;

    void OnSelect(const stl::shared_ptr<QXUnit>& self) override;
    void OnInteraction(stl::shared_ptr<QXPopulaceUnit> self);  // the hero is there

    uint32_t shapeBid = 0;
    REF<PopulaceFunctionEffector> shapeFunction;  // one that the map gives him; it goes before his record's

private:
    std::vector<REF<PopulaceFunctionEffector>> ownFunctions_;
};

// He stops a little in front of the point, and not where everybody else stops.
void walkUpTo(QXHeroUnit& hero, engine::Point point, engine::Action* then);

}  // namespace Tarnhold
