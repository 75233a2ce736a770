// The lucky wheel: a few free spins a day, and more for a price, while the server keeps it open.
#pragma once

#include <vector>

#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

class HeroParts;
struct NetPacket_LotteryDrawInfo;

class QXLotteryDrawSubject : public NamedSubject<QXLotteryDrawSubject> {
public:
    static constexpr char kName[] = "LotteryDraw";
    static constexpr unsigned kFreeEachDay = 5;

    int SerializeXml(XmlNode& node, int load, int flags) override;
    void OnNextDayUpdateSubject() override;

    // Kind 0 is one spin, 1 is ten.
    bool TestShoot(unsigned kind, bool checkGold) const;
    bool Shoot(unsigned kind);

    void SynchInfo();
    void OnSynchInfo(const NetPacket_LotteryDrawInfo& info);
    void SetActivityOpen(int open);

    uint32_t freeSpins = kFreeEachDay, spinsToday = 0;
    int64_t cooldown = 0;  // until the next free spin; see cooldown.h
    std::vector<XString> awardTexts;
    bool isOpen = false;  // the luxury lottery opens with it
};

// Both lotteries: above 0 a price is gold, else it is copper written negative. Offers him more when he is
// short.
bool testDrawPrice(const HeroParts& hero, int price, bool checkGold);

}  // namespace Tarnhold
