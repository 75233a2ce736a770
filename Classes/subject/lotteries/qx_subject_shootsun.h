// The luxury lottery: its shots bring prizes and points, and the points bring gifts and buy items.
#pragma once

#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

struct NetPacket_ShootSunInfo;

class QXShootSunSubject : public NamedSubject<QXShootSunSubject> {
public:
    static constexpr char kName[] = "ShootSun";
    static constexpr unsigned kFreeEachDay = 5;

    int SerializeXml(XmlNode& node, int load, int flags) override;
    void OnNextDayUpdateSubject() override { freeShots = kFreeEachDay; }

    // Kind 0 is one shot, 1 is ten.
    bool TestShoot(unsigned kind, bool checkGold) const;
    bool Shoot(unsigned kind);
    bool AwardGift(unsigned gift);
    bool TestRedeemItem(unsigned id) const;
    bool RedeemItem(unsigned id);

    void SynchInfo();
    void OnSynchInfo(const NetPacket_ShootSunInfo& info);
    void SynchTop3List();

    uint32_t freeShots = kFreeEachDay, points = 0;
    int32_t giftsTaken = 0, itemsRedeemed = 0;  // a bit each
    uint32_t firstDrawLottery = 0;
    uint32_t secondsLeft = 0;  // 0 while it doesn't run
    int32_t secondsToNextStart = 0;
};

}  // namespace Tarnhold
