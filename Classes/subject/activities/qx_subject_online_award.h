// A chain of awards, each for a further stretch of time in the game.
#pragma once

#include "Classes/subject/qx_subject.h"
#include "foundation/delegate.h"

namespace Tarnhold {

struct OnlineAwardAttribute;

class QXOnlineAwardSubject : public NamedSubject<QXOnlineAwardSubject> {
public:
    static constexpr char kName[] = "OnlineAward";

    int SerializeXml(XmlNode& node, int load, int flags) override;

    const OnlineAwardAttribute* get_NextAward() const;  // null after the last
    int get_NextAwardCountdown() const;                 // by the device's clock; INT_MAX after the last
    bool NextOnlineAward();                             // claims it
    void SynchInfo();

    int64_t onlineMark = 0;  // his total time in the game when this wait began
    uint32_t nextAward = 0;
    int32_t countdown = 0;  // as the server last said; below 1 the award can be claimed
    Tovic::MultDelegate<void(QXOnlineAwardSubject*)> event;
};

}  // namespace Tarnhold
