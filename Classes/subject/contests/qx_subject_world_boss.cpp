// The world boss's state and ranking, put together from the server's many small messages.
#include "Classes/subject/contests/qx_subject_world_boss.h"

#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/hero_parts.h"

namespace Tarnhold {

namespace {

constexpr unsigned kTopPlaces = 8;

bool isUnderWay(int status) {
    using Boss = QXGlobalBossSubject;
    return status == Boss::Preparing || status == Boss::Fighting || status == Boss::StillFighting;
}

}  // namespace

int QXGlobalBossSubject::SerializeXml(XmlNode& node, int load, int) {
    XmlFields(node, load)("Shell", shells_);
    return 1;
}

bool QXGlobalBossSubject::EnterScene() {
    return sendRequest(kEnterBossFight());
}

void QXGlobalBossSubject::QueryInfo() {
    sendUntilAnswered(kAskForBossInfo());
}

void QXGlobalBossSubject::SetStatus(int newStatus) {
    if (newStatus > LastStatus) return;
    if (isUnderWay(newStatus) && !isUnderWay(status)) {  // the last boss's wounds count no more
        ranking.clear();
        myRank = 0;
    }
    status = newStatus;
    event(this, WorldBossEvent::Status, status);
}

void QXGlobalBossSubject::FlushInfo(const NetPacket_GlobalBoss_Info& message) {
    circle = message.circle;
    infoValue = message.infoValue;
    bossMaxLife = message.maxLife;
    event(this, WorldBossEvent::Info, int(infoValue));
}

void QXGlobalBossSubject::FlushCircle(const NetPacket_IntInt& message) {
    circle = message.value2;
}

bool QXGlobalBossSubject::DecShellCount() {
    if (shells_ == 0) return false;
    --shells_;
    return true;
}

// ---- The ranking. A line without a name is the hero's.

XString QXGlobalBossSubject::heroName() const {
    return owner_ ? owner_->get_ShowName() : XString();
}

DefineGlobeBossRank& QXGlobalBossSubject::lineAt(unsigned place) {
    return ranking.try_emplace(place, DefineGlobeBossRank{place, 0, {}}).first->second;
}

// He has one place only: the line of a former one would go on being taken for his.
void QXGlobalBossSubject::placeHero(unsigned place) {
    myRank = int(place);
    std::erase_if(ranking, [place, hero = heroName()](const auto& entry) {
        return entry.first != place && entry.second.name == hero;
    });
}

void QXGlobalBossSubject::OnRankDamageChanged(unsigned place, uint64_t damage, const XString& name) {
    DefineGlobeBossRank& line = lineAt(place);
    if (damage != 0) line.damage = damage;
    if (!name.IsEmpty()) line.name = name;
    event(this, WorldBossEvent::RankEntry, int(place));
}

void QXGlobalBossSubject::SetUnitRank(const NetPacket_GlobalBoss_RankUnit& message) {
    DefineGlobeBossRank& line = ranking[message.rank] = message;
    if (line.name.IsEmpty()) line.name = heroName();
    if (line.name == heroName()) placeHero(message.rank);
    event(this, WorldBossEvent::RankEntry, int(message.rank));
}

// Only the places that are known are walked: the numbers are the server's, and may be anything.
void QXGlobalBossSubject::SetTop10Up(unsigned place, unsigned places) {
    if (places > place) return;
    const unsigned goal = place - places;
    const DefineGlobeBossRank climber = ranking.contains(place) ? ranking[place] : DefineGlobeBossRank();
    auto line = std::make_reverse_iterator(ranking.upper_bound(place));
    for (; line != ranking.rend() && line->first > goal; ++line) {
        if (auto above = ranking.find(line->first - 1); above != ranking.end()) line->second = above->second;
    }
    if (auto reached = ranking.find(goal); reached != ranking.end()) {
        reached->second.damage = climber.damage;
        reached->second.name = climber.name;
    }
    event(this, WorldBossEvent::TopList, int(place));
}

void QXGlobalBossSubject::SetTopList(const NetPacket_GlobalBoss_TopList& message) {
    for (const DefineGlobeBossRank& sent : message.ranks) {
        const bool isNew = !ranking.contains(sent.rank);
        DefineGlobeBossRank& line = lineAt(sent.rank);
        line.damage = sent.damage;
        line.name = isNew && sent.name.IsEmpty() ? heroName() : sent.name;
        if (sent.name == heroName()) placeHero(sent.rank);
    }
    event(this, WorldBossEvent::TopList, myRank);
    if (unsigned(myRank) <= kTopPlaces) event(this, WorldBossEvent::MyRank, myRank);
}

void QXGlobalBossSubject::SetMyRankList(const NetPacket_GlobalBoss_MyRankList& message) {
    for (const DefineGlobeBossRank& sent : message.ranks) {
        DefineGlobeBossRank& line = lineAt(sent.rank);
        line.damage = sent.damage;
        line.name = sent.name.IsEmpty() ? heroName() : sent.name;
        if (line.name == heroName()) placeHero(sent.rank);
    }
    event(this, WorldBossEvent::MyRank, myRank);
}

int QXGlobalBossSubject::GetMyRank() const {
    const XString hero = heroName();
    for (const auto& [place, line] : ranking) {
        if (line.name.IsEmpty() || line.name == hero) return int(place);
    }
    return -1;
}

}  // namespace Tarnhold
