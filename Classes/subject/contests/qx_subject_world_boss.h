// The world boss, whom all players fight together: how the activity stands, and who has hurt him most.
#pragma once

#include <map>

#include "Classes/common/screen_events.h"
#include "Classes/netpkt/packets_boss.h"
#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

struct NetPacket_IntInt;

// With the number that comes with each.
enum class WorldBossEvent : int {
    RankEntry,  // its place
    MyRank,     // the hero's place
    TopList,    // the hero's place, or the one from which somebody has climbed
    Status,     // the new one
    Info,       // the info value
};

class QXGlobalBossSubject : public NamedSubject<QXGlobalBossSubject> {
public:
    static constexpr char kName[] = "GlobalBoss";
    // 5 and 6 are kept too, but mean nothing to the client.
    enum Status : int { Preparing, Fighting, Survived, Beaten, StillFighting, LastStatus = 6 };

    int SerializeXml(XmlNode& node, int load, int flags) override;

    bool EnterScene();
    bool LeaveScene() { return false; }  // the battle has its own way out
    void QueryInfo();

    bool isInField() const { return status == Fighting || status == StillFighting; }
    void SetStatus(int newStatus);
    void FlushInfo(const NetPacket_GlobalBoss_Info& message);
    void FlushCircle(const NetPacket_IntInt& message);

    // A damage of 0 or an empty name leaves the known one.
    void OnRankDamageChanged(unsigned place, uint64_t damage, const XString& name);
    void SetUnitRank(const NetPacket_GlobalBoss_RankUnit& message);
    void SetTop10Up(unsigned place, unsigned places);  // its holder climbs so many
    void SetTopList(const NetPacket_GlobalBoss_TopList& message);
    void SetMyRankList(const NetPacket_GlobalBoss_MyRankList& message);
    int GetMyRank() const;  // as the ranking has it now; -1: he isn't in it

    void SetShellCount(unsigned count) { shells_ = count; }
    unsigned GetShellCount() const { return shells_; }
    bool DecShellCount();

    int status = Survived;
    int circle = 0;
    uint32_t infoValue = 0, bossMaxLife = 0;
    bool reviveReady = false;
    std::map<uint32_t, DefineGlobeBossRank> ranking;  // by place
    int myRank = 0;                                   // as he was last told
    Tovic::MultDelegate<void(QXGlobalBossSubject*, WorldBossEvent, int)> event;

private:
    XString heroName() const;
    DefineGlobeBossRank& lineAt(unsigned place);  // a new one where there is none
    void placeHero(unsigned place);

    uint32_t shells_ = 0;
};

struct WorldBossScreens {
    ScreenEvent<int /*milliseconds until he leaves*/> ended;  // GlobalBossLayer::OnBossEnd
    ScreenEvent<> reviveReady;                                // GlobalBossLayer::OnTimerOut
    ScreenEvent<int /*milliseconds as a ghost*/> heroDied;    // GlobalBossLayer::OnHeroDead
    ScreenEvent<> heroRevived;                                // GlobalBossLayer::OnRevie
};

}  // namespace Tarnhold
