// Missions as functions of a resident. No table names these classes: the talk makes them from his record and
// the hero's log.
#pragma once

#include <vector>

#include "Classes/att/populace_function.h"

namespace Tarnhold {

class MissionAttribute;
class PopulaceAttribute;
class QXMissionSubject;

// A mission's button among all that a resident offers. It opens the page on which he speaks of that mission.
class PopulaceFunction_Mission_Effector : public PopulaceFunctionEffector {
public:
    const XString& getTalkContent() const { return words_; }
    int GetEffectorClassify() const override { return companion->GetEffectorClassify(); }
    int CheckInteraction(const Hero& hero) const override;
    int OnInteraction(const Hero& hero, const Npc& npc) const override;

    const MissionAttribute* record = nullptr;
    REF<PopulaceFunctionEffector> companion;  // the hero's answer: the only button of that page

protected:
    virtual bool isInState(const QXMissionSubject& log) const = 0;

    XString words_;
};

// Appends what the hero can hand in to this resident, what he can take from him, and what he is still to
// bring him; in each group the main line first, then by level.
void appendMissionFunctions(const PopulaceFunctionEffector::Hero& hero, const PopulaceAttribute& resident,
                            std::vector<REF<PopulaceFunctionEffector>>& list);

}  // namespace Tarnhold
