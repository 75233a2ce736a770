// The hero's subjects arrive one by one, each asked for by the answer to the one before. Later the server
// sets his timers and states.
#include "Classes/handlers/handlers.h"
#include "Classes/handlers/netpkt_viewed_player.h"
#include "Classes/handlers/save_data.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/hero/qx_subject_herostate.h"
#include "Classes/subject/home/qx_subject_timepool.h"
#include "Classes/subject/qx_subject_factory.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

namespace {

void load(const stl::shared_ptr<QXSubject>& subject, const XString& xml) {
    XmlParse document;
    if (subject && document.Parse(xml, xml.GetLength())) subject->read(document);
}

void load(HeroParts& hero, const NetPacket_EnableSubject& packet) {
    auto subject = hero.EnableSubject(packet.name, true);
    load(subject && packet.minorIndex > 0 ? subject->get_MinorSubject(packet.minorIndex) : subject,
         packet.xml);
}

void finishLoading(HeroParts& hero) {
    Game& app = game();
    hero.unit().FinishLoad();
    app.netSend(kAskForNotices());
    app.netSend(kAskForMailList(0));
    if (SaveData::isHeroNew()) {
        SaveData::s_nCreateRole = 0;
        app.SendRoleData(2);
    }
    app.SendRoleData(0);
}

// Some servers give a subject that is new to the hero himself the owner 1. A viewed player has only these.
bool isOfViewedPlayer(const NetPacket_EnableSubject& packet) {
    return packet.owner != 0 &&
           (packet.name == "Skill" || packet.name == "CultureGod" || packet.name == "Famous");
}

// After his subjects comes what he wears.
void askForWhatFollows(const XString& subject, const XString& player) {
    if (subject == "Famous") return askOnAboutPlayer(kViewEquipment(0, player));
    askOnAboutPlayer(kViewSubject(player, subject == "Skill" ? "CultureGod" : "Famous"));
}

}  // namespace

// A subject that the hero can't hold or read is acknowledged, too: the stream would stop otherwise.
void ProcessPacket_SynchSubject(TcpClient*, NetPacket_SynchSubject& packet) {
    auto hero = leadHero();
    if (!hero) return;
    if (packet.majorIndex < 0 && packet.minorIndex < 0) return finishLoading(*hero);
    load(hero->EnableSubject(packet.name, true), packet.xml);
    if (packet.majorIndex >= 0)
        game().netSend(kAskForSubject(packet.majorIndex << 16 | (packet.minorIndex + 1)));
}

void ProcessPacket_EnableSubject(TcpClient*, NetPacket_EnableSubject& packet) {
    auto hero = leadHero();
    const bool viewed = isOfViewedPlayer(packet);
    if (hero && viewed) hero = hero->viewedPlayer.hero;
    if (!hero) return;
    if (viewed) askForWhatFollows(packet.name, hero->get_Name());
    load(*hero, packet);
    // The copy of a viewed player never finishes loading.
    if (viewed) QXSubjectFactory::fillTypedSubjects(*hero, hero->get_Subjects());
}

void ProcessPacket_TimerSecsChg(TcpClient*, NetPacket_IntInt& packet) {
    if (auto timers = leadSubject<QXTimePoolSubject>())
        timers->OnServerSynch(TimePoolClassify(packet.value), packet.value2);
}

void ProcessPacket_SynchHeroStateAdd(TcpClient*, NetPacket_AddHeroState& packet) {
    if (auto states = leadSubject<QXHeroStateSubject>()) states->OnAddState(packet);
}

void ProcessPacket_SynchHeroStateChageCount(TcpClient*, NetPacket_IntInt& packet) {
    if (auto states = leadSubject<QXHeroStateSubject>())
        states->OnChangeStateCount(unsigned(packet.value), unsigned(packet.value2));
}

void ProcessPacket_SynchHeroStateTimeOver(TcpClient*, NetPacket_Int& packet) {
    if (auto states = leadSubject<QXHeroStateSubject>()) states->OnTimeOver(unsigned(packet.value));
}

}  // namespace Tarnhold
