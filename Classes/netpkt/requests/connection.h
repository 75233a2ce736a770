// The requests of the connection and the account.
#pragma once

#include "Classes/netpkt/request.h"

namespace Tarnhold {

// ---- Connection

inline constexpr Request<NetPacket_IntIntString> kVerifyVersion{6};
inline constexpr Request<NetPacket_StringString> kResumeSession{156};  // after a lost line
inline constexpr Request<NetPacket_IntIntString> kDownloadFile{2};
inline constexpr Request<NetPacket_IntIntInt> kLogAction{240};        // for the server's log
inline constexpr Request<NetPacket_IntIntString> kAskForServers{17};  // the server that lists the others
inline constexpr Request<NetPacket_StringString> kAskForAwards{18};   // the award server

// ---- Account

inline constexpr Request<NetPacket_5String> kLogIn{34};
inline constexpr Request<NetPacket_5String> kCreateAccount{37};
inline constexpr Request<NetPacket_5String> kBindAccount{35};
inline constexpr Request<NetPacket_4String> kChangePassword{36};
inline constexpr Request<NetPacket_5String> kChangePasswordOutGame{kChangePassword.id};
inline constexpr Request<NetPacket_StringString> kQueryAuth{5};

}  // namespace Tarnhold
