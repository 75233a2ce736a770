// Today's friendly duels, and the reward for enough of them.
#pragma once

#include "Classes/subject/qx_subject.h"
#include "foundation/delegate.h"

namespace Tarnhold {

struct NetPacket_IntInt;

class QXPKActivitySubject : public NamedSubject<QXPKActivitySubject> {
public:
    static constexpr char kName[] = "PKActivity";
    // What the hero calls out to the whole world to find an opponent.
    static constexpr char kOpenChallenge[] = "我向天下群雄发起切磋挑战，谁敢应战？";

    int SerializeXml(XmlNode& node, int load, int flags) override;

    void GetInfo();
    void GetReward();
    void FlushRecord(const NetPacket_IntInt& message);

    int32_t duelsToday = 0;
    int32_t rewardTaken = 0;
    Tovic::MultDelegate<void(QXPKActivitySubject*, int)> event;  // always with 0
};

}  // namespace Tarnhold
