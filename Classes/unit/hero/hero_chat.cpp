#include "Classes/unit/hero/hero_chat.h"

#include "Classes/unit/hero/qx_chat.h"
#include "Classes/world/game.h"
#include "engine/audio.h"

namespace Tarnhold {

namespace {

constexpr int kBroadcastChannel = 4;

}  // namespace

HeroChat::HeroChat()
    : chats_{stl::shared_ptr<QXWorldChat>::make(), stl::shared_ptr<QXPrivateChat>::make(),
             stl::shared_ptr<QXGuildChat>::make(), stl::shared_ptr<QXSystemChat>::make()} {}
HeroChat::~HeroChat() = default;

void HeroChat::Initialize(const stl::shared_ptr<QXHeroUnit>& hero) {
    for (const auto& chat : chats_) {
        chat->Initialize(hero);
    }
}

stl::shared_ptr<QXBaseChat> HeroChat::get_Chat(int channel) const {
    return size_t(channel) < chats_.size() ? chats_[size_t(channel)] : nullptr;
}

void HeroChat::Chat_sayMsg(int channel, const XString& text, const XString& extra) {
    if (auto chat = get_Chat(channel)) chat->say(text, extra);
}

void HeroChat::Chat_receivedNewMsg(int channel, const XString& msg, const XString& sender,
                                   const XString& extra, unsigned char vipLevel) {
    if (auto chat = get_Chat(channel)) return chat->receivedMsg(msg, sender, extra, false, 0, 0, vipLevel);
    if (channel == kBroadcastChannel) Chat_receivedBroadcast(msg);
}

void HeroChat::Chat_receivedBroadcast(const XString& msg) {
    if (auto chat = get_Chat(Chat_System)) chat->OnReciveSystemBroadcast(msg);
}

void HeroChat::Chat_receivedMoudleNewMsg(int, const XString& msg, const XString&, const XString&,
                                         unsigned char) {
    if (auto chat = get_Chat(Chat_System)) chat->OnReciveSystemModuleMsg(msg);
}

void HeroChat::Chat_receiveVoiceChatMsg(int channel, const XString& sender, unsigned clipId,
                                        unsigned recordTime) {
    if (auto chat = get_Chat(channel)) chat->receivedMsg({}, sender, {}, true, clipId, recordTime, 0);
}

void HeroChat::Chat_receiveRequestVoiceChatDataMsg(int, unsigned clipId, const std::vector<uint8_t>& data,
                                                   unsigned recordTime) {
    QXVoiceChatCache& cache = *game().voiceChatCache;
    cache.AddNewCacheData(clipId, data, recordTime);
    bool allowed = false;
    screens<ChatScreens>().mayPlayVoice(allowed);
    if (!allowed) return;
    if (const int seconds = cache.GetRecordTime(clipId); seconds > 0)
        screens<ChatScreens>().voiceStarts(clipId, float(seconds));
    engine::audio().playRecord(data.data(), data.size());
}

}  // namespace Tarnhold
