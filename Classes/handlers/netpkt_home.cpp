// News of the hero's home, and of the home of a friend whom he visits.
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

namespace {

// Also while he is loading: crops ripen then, too.
stl::shared_ptr<QXHomeSubject> leadHome() {
    return leadSubject<QXHomeSubject>();
}

void tellHome(HomeFuncEvent code, unsigned a, unsigned b = 0) {
    if (auto home = leadHome()) home->OnSynchClientData(code, a, b);
}

}  // namespace

void ProcessPacket_HomeFuncEvent(TcpClient*, NetPacket_IntInt& packet) {
    tellHome(HomeFuncEvent(packet.value), packet.value2);
}

void ProcessPacket_FeedChicken(TcpClient*, NetPacket_IntString& packet) {
    if (auto home = leadHome()) home->AddFeedName(packet.text, packet.value);
}

void ProcessPacket_FarmfieldPlant(TcpClient*, NetPacket_Plant& packet) {
    tellHome(HomeFunc_Plant, packet.field, unsigned(packet.plant) * 16 % 256 + unsigned(packet.quality));
}

void ProcessPacket_FarmfieldRiped(TcpClient*, NetPacket_Int& packet) {
    tellHome(HomeFunc_PlantRipe, packet.value);
}

void ProcessPacket_FarmfieldHarvest(TcpClient*, NetPacket_Int& packet) {
    tellHome(HomeFunc_Harvest, packet.value);
}

void ProcessPacket_FarmfieldExpand(TcpClient*, NetPacket_Int& packet) {
    tellHome(HomeFunc_ExpandField, packet.value);
}

void ProcessPacket_FarmfieldUpLevel(TcpClient*, NetPacket_IntInt& packet) {
    tellHome(HomeFunc_FieldLevel, packet.value, packet.value2);
}

void ProcessPacket_StealPlant(TcpClient*, NetPacket_IntIntString& packet) {
    if (auto home = leadHome()) home->OnStealFriendPlant(packet.text, packet.value2, packet.value);
}

void ProcessPacket_HomeCemeteryStr(TcpClient*, NetPacket_IntString& packet) {
    if (auto home = leadHome()) home->OnCemeterySynchClientData(HomeFuncEvent(packet.value), 0, packet.text);
}

void ProcessPacket_HomeCemeteryInt(TcpClient*, NetPacket_IntInt& packet) {
    if (auto home = leadHome())
        home->OnCemeterySynchClientData(HomeFuncEvent(packet.value), packet.value2, {});
}

void ProcessPacket_FriendFarmData(TcpClient*, NetPacket_FriendFarmData& packet) {
    screens<HomeScreens>().friendHomeArrived(packet);
}

void ProcessPacket_FriendChickenState(TcpClient*, NetPacket_IntString& packet) {
    screens<HomeScreens>().friendPetHouseChanged(packet.value);
}

}  // namespace Tarnhold
