// The attributes of town NPCs.
#include "Classes/att/populace_attribute.h"

namespace Tarnhold {

// Ties an NPC's settings to their names in the XML, inherited ones first, and builds its functions
// as rules whose class each element's ID chooses.
void PopulaceAttribute::fields(XmlFields& x) {
    RoleAttribute::fields(x);
    x("ActName", actName)("Talk", talk)("Flags", flags).decimal("Classify", classify);
    x("AcceptMission", missionsGiven)("CompleteMission", missionsTakenBack);
    x.readEach("Effector", [&](XmlFields& element) {
        if (auto function = PopulaceFunctionEffector::read(element.node)) {
            // Taken before the push, so the first function gets 0.
            function->index = int32_t(functions.size());
            functions.push_back(std::move(function));
        }
    });
    x.children("Navigate", places);
}

bool PopulaceShowHideRule::IsValid() const {
    switch (when) {
        case When::Always:
            return true;
        case When::MissionTaken:
        case When::MissionReady:
        case When::MissionCompleted:
            return mission != 0;
        case When::BattleFought:
            return battle != 0;
    }
    // Reached only when the value is none of the enumerators above.
    return false;
}

}  // namespace Tarnhold
