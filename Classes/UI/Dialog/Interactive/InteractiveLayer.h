// The talk with a resident: what he says, and a button for each thing that he offers.
#pragma once

#include <vector>

#include "Classes/UI/Controller/CommonLayer.h"
#include "Classes/att/populace_function.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class PopulaceFunction_Mission_Effector;
class QXPopulaceUnit;

class InteractiveLayer : public CommonLayer {
public:
    using Npc = stl::shared_ptr<QXPopulaceUnit>;
    using Functions = std::vector<REF<PopulaceFunctionEffector>>;

    // Appends the missions that he gives, takes back or waits for; returns the list's size.
    virtual size_t getMissionEffector(const Npc& npc, Functions& list) = 0;
    virtual void setNpcUnit(const Npc& npc) = 0;
    virtual void setNpcMission(const Npc& npc, const PopulaceFunction_Mission_Effector* mission) = 0;
};

}  // namespace Tarnhold
