// The hero's timed states. They run on while he is away.
#pragma once

#include <vector>

#include "Classes/att/text_forms.h"

namespace Tarnhold {
class Item_AddState_Effector;
class XmlFields;
}  // namespace Tarnhold

namespace localserver {

struct Session;

struct State {
    uint32_t id = 0, count = 0;
    int32_t kind = 0;
    int64_t end = 0;  // 0: none
    TPoint<int32_t> amount;
    int32_t length = 0;  // in seconds; 0 in older files

    bool isOver() const;
    void fields(Tarnhold::XmlFields& x);
};

bool grantState(Session& session, const Tarnhold::Item_AddState_Effector& effect, int times);
void endStates(Session& session);                  // whose time is over
int secondsToNextEnd(std::vector<State>& states);  // 0 when none will end

}  // namespace localserver
