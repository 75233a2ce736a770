// Messages that a server may send, and that have no effect on this client.
#include "Classes/handlers/handlers.h"

namespace Tarnhold {

// The outcome of these steps comes as message 9.
void ProcessPacket_QuickLoginServer(TcpClient*, NetPacket_IntStringString&) {}
void ProcessPacket_BindUserPassword(TcpClient*, NetPacket_StringString&) {}
void ProcessPacket_CreateNewAccount(TcpClient*, NetPacket_IntStringString&) {}

// A subject stays with its hero, and nothing in the town shows buddies or changes of equipment.
void ProcessPacket_DeleteSubject(TcpClient*, NetPacket_DeleteSubject&) {}
void ProcessPacket_LoadBuddy(TcpClient*, NetPacket_LoadBuddy&) {}
void ProcessPacket_SynchEquipExterior(TcpClient*, NetPacket_SynchEquipExterior&) {}

// The guild ceremony has no screen.
void ProcessPacket_GuildCeremonyJoin(TcpClient*, NetPacket_String&) {}
void ProcessPacket_GuildCeremonyCallMonster(TcpClient*, NetPacket_String&) {}
void ProcessPacket_GuildCeremonyEnd(TcpClient*, NetPacket_Null&) {}

}  // namespace Tarnhold
