// The arena: the hero's rank, today's challenges, the rivals ahead of him and the awards for his best rank.
#pragma once

#include "Classes/common/screen_events.h"
#include "Classes/netpkt/packets_arena.h"
#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

class QXAthleticsSubject : public NamedSubject<QXAthleticsSubject> {
public:
    static constexpr char kName[] = "Athletics";
    static constexpr unsigned kDailyChallenges = 5;
    enum Event { RankChanged, RecordChanged, RivalsChanged, HistoryChanged };

    void PrepareSerializeXml(int load, int flags) override;
    int SerializeXml(XmlNode& node, int load, int flags) override;
    void FinishSerializeXml(int load, int flags) override;

    bool TestChallengesLeft() const;       // today; says so when not
    bool Challenge(int rival);             // from 1
    int64_t priceOfNextChallenge() const;  // in gold; 0 when he can't buy one more today
    bool AddChallengeCount();              // true, too, when the player is asked first
    static void SendAddChallengeCount();
    bool ResetCoolDown();
    bool ReceiveAward(unsigned row);
    bool HasReached(int64_t place) const { return bestRank != 0 && int64_t(bestRank) <= place; }
    bool IsHaveAwardNotGet() const;

    void QueryForward();
    void QueryHistory();
    void QueryTopList();
    void QueryTopThreeList() {}  // the town asks for them

    void FlushRecord(const NetPacket_AthleticsRecord& message);
    void FlushForward(const NetPacket_AthleticsForward& message);
    void FlushHistory(const NetPacket_AthleticsHistory& message);

    uint32_t rank = 0;
    uint32_t bestRank = 0;                              // 0: none yet
    uint32_t challengesUsed = 0, challengesBought = 0;  // today
    int64_t cooldownEnd = 0, countdownEnd = 0;          // by the device's clock
    int32_t awardsTaken = 0;                            // a bit for each row of the table
    // An empty place has the rank 0.
    std::array<NetPacket_AthleticsForward::AthleticsUnit, NetPacket_AthleticsForward::kMostRivals> rivals;
    std::vector<XString> history;
    Tovic::MultDelegate<void(QXAthleticsSubject*, int event)> event;

private:
    bool isAwardTaken(size_t row) const;

    uint32_t lr_ = 0, cw_ = 0;  // the server's; only carried along
};

struct ArenaScreens {
    ScreenEvent<const NetPacket_AthleticsTopList&> topList;  // TopListLayer::SetTopList
    // TopListLayer::renew, then AthleticsLayer::SetRewardNotifyVisible
    ScreenEvent<int /*row*/> awardReceived;
};

}  // namespace Tarnhold
