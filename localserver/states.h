// The hero's timed states. One that has ended is left out at his next login.
#pragma once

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

    void fields(Tarnhold::XmlFields& x);
};

bool grantState(Session& session, const Tarnhold::Item_AddState_Effector& effect, int times);

}  // namespace localserver
