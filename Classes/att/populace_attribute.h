// A town NPC: what he says and offers, where he stands and when he is seen.
#pragma once

#include "Classes/att/populace_function.h"
#include "Classes/att/role_attribute.h"

namespace Tarnhold {

struct PopulaceNavigate {
    XString scene;
    TPoint<int32_t> location;

    void fields(XmlFields& x) { x("Scene", scene)("Location", location); }
};

class PopulaceAttribute : public RoleAttribute {
public:
    static constexpr TableFile Table = {"db/PopulaceAttribute.xml", 0x6B085DA050DBC319};

    XString actName;
    XString talk;
    int32_t flags = 0;
    int32_t classify = 0;
    std::vector<uint32_t> missionsGiven, missionsTakenBack;
    std::vector<REF<PopulaceFunctionEffector>> functions;  // copies of the record share them
    std::vector<PopulaceNavigate> places;

    void fields(XmlFields& x) override;
};

// Shows or hides an NPC's figure in a scene. Of a figure's rules the last one that applies decides.
struct PopulaceShowHideRule {
    enum class When { Always, MissionTaken, MissionReady, MissionCompleted, BattleFought };

    When when = When::Always;
    uint32_t mission = 0, battle = 0;
    int32_t show = 0;

    bool IsValid() const;
    void fields(XmlFields& x) { x("Classify", when)("Mission", mission)("Battle", battle)("Show", show); }
};

}  // namespace Tarnhold
