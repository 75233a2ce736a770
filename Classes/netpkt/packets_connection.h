// The messages that keep a connection alive and bring the player into the world.
#pragma once

#include <set>

#include "Classes/netpkt/packet.h"
#include "Classes/netpkt/request.h"

namespace Tarnhold {

// Asks whether the server is still there; it answers with the same message.
struct NetPacket_Ping : Packet<NetPacket_Ping, 10> {
    uint64_t value = 0;

    void fields(auto& w) { w.u64(value); }
};
inline constexpr Request<NetPacket_Ping> kPing;

// The server has opened an order, which the platform is to collect.
struct NetPacket_PaymentOrderId : Packet<NetPacket_PaymentOrderId, 13> {
    int32_t amount = 0;            // in hundredths; 0 or less: there is no order
    std::array<XString, 3> order;  // for the platform, as they are

    void fields(auto& w) {
        w.svar(amount);
        if (amount > 0) w.array(order);
    }
};

// The server-list server names the game servers.
struct NetPacket_ListGameServer : Packet<NetPacket_ListGameServer, 8> {
    struct ServerInfo {
        static constexpr size_t kMostChannels = 500;  // more are written as none

        XString name, host;
        uint32_t port = 0;
        uint8_t state = 0;           // low four bits: the picture of its state, high four: a special mark
        std::set<XString> channels;  // the platform words that it is offered to, or "all"

        void fields(auto& w) {
            std::set<XString> none;
            w.text(name).text(host).u32(port).u8(state);
            w.list(Count::u32, w.reads || channels.size() <= kMostChannels ? channels : none);
        }
    };

    uint16_t defaultIndex = 0;  // for a player who has never chosen
    std::vector<ServerInfo> servers;

    void fields(auto& w) { w.u16(defaultIndex).list(Count::u32, servers); }
};

// A piece of a file that the client has asked for.
struct NetPacket_DownloadFile : Packet<NetPacket_DownloadFile, 2> {
    static constexpr int32_t kNoSuchFile = -1, kCopyIsCurrent = -2;

    int32_t size = 0;  // of the whole file; below 0: the status with which the request ends
    uint32_t offset = 0;
    uint32_t request = 0;  // the number that the client gave it
    Bytes chunk;

    void fields(auto& w) { w.svar(size).uvar(offset).uvar(request).binary(chunk); }
};

// The client asks for a new hero. The server's message 39, which tells it to, has no body.
struct NetPacket_NewHero : Packet<NetPacket_NewHero, 39> {
    XString name;
    uint8_t profession = 0;

    void fields(auto& w) { w.text(name).u8(profession); }
};
inline constexpr Request<NetPacket_NewHero> kCreateHero;

// The player's hero, before wallets and subjects follow.
struct NetPacket_LoadHero : Packet<NetPacket_LoadHero, 40> {
    static constexpr uint8_t kWalletsSynched = 0x80;

    XString name;
    XString showName;   // shown in place of the name unless empty
    uint8_t flags = 0;  // the profession, and kWalletsSynched when the client need not ask for them
    int32_t copper = 0, gold = 0;
    int32_t level = 0;
    XString xml;
    int32_t keptValue = 0;  // goes to the platform in role reports
    _GUID guid;
    XString keptText;  // goes to the platform in role reports and payments
    XString unusedText;

    uint8_t profession() const { return flags & ~kWalletsSynched; }

    void fields(auto& w) {
        w.text(name).text(showName).u8(flags).u32(copper).u32(gold).u32(level).text(xml);
        w.u32(keptValue).guid(guid).text(keptText).text(unusedText);
    }
};

// One subject of the stream that follows the hero. Two negative indexes end the stream.
struct NetPacket_SynchSubject : Packet<NetPacket_SynchSubject, 41> {
    int16_t majorIndex = 0, minorIndex = 0;
    XString name, xml;

    void fields(auto& w) { w.u16(majorIndex).u16(minorIndex).text(name).text(xml); }
};

// A subject that has become available, or one of the player who is being looked at.
struct NetPacket_EnableSubject : Packet<NetPacket_EnableSubject, 42> {
    uint32_t owner = 0;      // 0: the lead hero, else the viewed player
    int16_t minorIndex = 0;  // 0: the major subject itself
    XString name, xml;

    void fields(auto& w) { w.uvar(owner).u16(minorIndex).text(name).text(xml); }
};

// The server has taken a subject away.
struct NetPacket_DeleteSubject : Packet<NetPacket_DeleteSubject, 43> {
    XString name;

    void fields(auto& w) { w.text(name); }
};

// The server moves the player into a town scene.
struct NetPacket_EnterScene : Packet<NetPacket_EnterScene, 44> {
    XString scene;    // file below scene/
    XString pack;     // resource pack that the scene needs, or empty
    XString command;  // run once the scene is entered
    int32_t x = 0, y = 0;
    uint32_t heroUnit = 0;

    void fields(auto& w) { w.text(scene).text(pack).text(command).i32(x).i32(y).u32(heroUnit); }
};

// The hero comes into a state, such as a bonus that lasts an hour.
struct NetPacket_AddHeroState : Packet<NetPacket_AddHeroState, 153> {
    uint32_t stateId = 0;
    int32_t kind = 0;  // a PassiveSkillState
    uint32_t count = 0;
    int32_t seconds = 0;  // 0: without an end
    int32_t extra = 0;
    int32_t value = 0, perMille = 0;  // added to the stat that the kind names

    void fields(auto& w) {
        w.uvar(stateId).svar(kind).uvar(count).svar(seconds).svar(extra).u32(value).u32(perMille);
    }
};

}  // namespace Tarnhold
