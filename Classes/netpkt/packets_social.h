// The messages of chat, mail, friends and their farms.
#pragma once

#include "Classes/netpkt/packet.h"
#include "Classes/netpkt/request.h"

namespace Tarnhold {

// A line of chat.
struct NetPacket_Msg : Packet<NetPacket_Msg, 57> {
    int32_t channel = 0;  // 0 world, 1 private, 2 guild, 3 system, 4 a broadcast
    XString text, sender;
    XString receiver;  // of a private line
    uint8_t vipLevel = 0;

    static NetPacket_Msg said(int32_t channel, const XString& text, const XString& sender,
                              const XString& receiver = {}) {
        NetPacket_Msg line;
        line.channel = channel;
        line.text = text;
        line.sender = sender;
        line.receiver = receiver;
        return line;
    }

    void fields(auto& w) { w.u32(channel).text(text).text(sender).text(receiver).u8(vipLevel); }
};
inline constexpr Request<NetPacket_Msg> kSay;

// A voice clip's length travels twice. The first only tells whether there is a clip.
void wireClip(auto& w, Bytes& clip) {
    uint32_t length = uint32_t(clip.size());
    w.u32(length);
    if (length) w.binary(clip);
}

// A spoken line. The others hear of it and fetch the clip when they want to listen.
struct NetPacket_VoiceChat : Packet<NetPacket_VoiceChat, 374> {
    int32_t channel = 0;
    XString sender;
    uint32_t clipSize = 0;
    uint32_t clipId = 0;  // given by the server
    uint32_t seconds = 0;
    Bytes clip;

    void fields(auto& w) {
        w.u32(channel).text(sender).u32(clipSize).u32(clipId).u32(seconds);
        wireClip(w, clip);
    }
};
inline constexpr Request<NetPacket_VoiceChat> kSendVoice;

// Asks for a voice clip; the answer carries it.
struct NetPacket_VoiceChat_RequestData : Packet<NetPacket_VoiceChat_RequestData, 375> {
    uint32_t clipId = 0;
    int32_t channel = 0;
    Bytes clip;
    uint32_t seconds = 0;

    void fields(auto& w) {
        w.u32(clipId).u32(channel);
        wireClip(w, clip);
        w.u32(seconds);
    }
};
inline constexpr Request<NetPacket_VoiceChat_RequestData> kAskForVoice;

// A mail or a notice.
struct NetPacket_Tipinfo : Packet<NetPacket_Tipinfo, 135> {
    int64_t tipId = 0;
    uint8_t announce = 0;
    XString type;   // such as "LossItem"
    XString title;  // for a lost item: the number of the occasion
    XString text;
    XString parameters;  // "key=value;key=value"

    void fields(auto& w) { w.u64(tipId).u8(announce).text(type).text(title).text(text).text(parameters); }
};

struct MailListUnit {
    int64_t tipId = 0;
    XString title, type;

    void fields(auto& w) { w.svar(tipId).text(title).text(type); }
};

// A page of the mailbox's listing.
struct NetPacket_MailList : Packet<NetPacket_MailList, 137> {
    std::vector<MailListUnit> mails;
    uint8_t lastPage = 0;

    void fields(auto& w) { w.list(Count::uvar, mails).u8(lastPage); }
};

// A friend, or a player on the blacklist.
struct SocietyNetDefine {
    XString name;
    uint16_t level = 0;
    uint8_t profession = 0;
    uint8_t flags = 0;  // bit 0: a friend, else blacklisted, bit 1: online, bit 3: his throne is free
    uint8_t keptByte = 0;
    uint8_t shownNumber = 0;
    uint8_t stealableFields = 0;  // a bit each
    uint32_t keptValue = 0;

    void fields(auto& w) {
        w.text(name).u16(level).u8(profession).u8(flags).u8(keptByte).u8(shownNumber).u8(stealableFields);
        w.uvar(keptValue);
    }
};

// The friend list gains an entry.
struct NetPacket_UpdateSociety : Packet<NetPacket_UpdateSociety, 125>, SocietyNetDefine {};

// An entry of the friend list has changed.
struct NetPacket_FlashSociety : Packet<NetPacket_FlashSociety, 126>, SocietyNetDefine {};

// The home of a friend whom the player visits.
struct NetPacket_FriendFarmData : Packet<NetPacket_FriendFarmData, 98> {
    static constexpr size_t kMostFields = 6;

    struct Field {
        uint32_t unused = 0;
        int32_t plant = 0;    // a FarmPlantClassify
        int32_t quality = 0;  // an ItemQualityClassify
        uint32_t secondsToRipe = 0;
        int32_t state = 0;  // 0 not cultivated, 1 empty, 2 growing, 3 ripe

        void fields(auto& w) { w.uvar(unused).svar(plant).svar(quality).uvar(secondsToRipe).svar(state); }
    };

    int32_t petHouse = 0;     // cleanings today; -1: not open, 3: the gift is ready
    int32_t throneLevel = 0;  // 0: not open
    int32_t gatheringSeconds = 0;
    XString owner;
    XString gatherer;  // whose goddess sits on the throne, or empty
    std::vector<Field> farmFields;

    void fields(auto& w) {
        w.uvar(petHouse).svar(throneLevel).svar(gatheringSeconds).text(owner).text(gatherer);
        w.boundedList(Count::svar, kMostFields, farmFields);
    }
};

// Plants a field; the server confirms with the same message.
struct NetPacket_Plant : Packet<NetPacket_Plant, 91> {
    uint32_t field = 0;
    int32_t plant = 0;    // a FarmPlantClassify
    int32_t quality = 0;  // an ItemQualityClassify

    void fields(auto& w) { w.uvar(field).svar(plant).svar(quality); }
};
inline constexpr Request<NetPacket_Plant> kPlant;

// The friends who are offered for a friend battle.
struct NetPacket_FriendBattle_FlushFriends : Packet<NetPacket_FriendBattle_FlushFriends, 130> {
    struct Friend {
        XString name;
        uint8_t profession = 0, level = 0;

        void fields(auto& w) { w.text(name).u8(profession).u8(level); }
    };

    std::array<Friend, 3> friends;

    void fields(auto& w) { w.array(friends); }
};

// Into a dungeon with a friend.
struct NetPacket_FriendBattle_StartBattle : Packet<NetPacket_FriendBattle_StartBattle, 131, kStartsFight> {
    XString scene;  // below scene/
    uint32_t sceneId = 0;
    uint32_t companion = 0;  // of the three who were offered
    uint32_t unused = 0;     // four numbers of a byte

    void fields(auto& w) { w.text(scene).uvar(sceneId).uvar(companion).u32(unused); }
};
inline constexpr Request<NetPacket_FriendBattle_StartBattle> kStartFriendBattle;

// The friend battles that are done.
struct NetPacket_FriendBattle_SynchPassed : Packet<NetPacket_FriendBattle_SynchPassed, 132> {
    std::vector<XString> passed;  // "unit@scene"

    void fields(auto& w) { w.list(Count::uvar, passed); }
};

}  // namespace Tarnhold
