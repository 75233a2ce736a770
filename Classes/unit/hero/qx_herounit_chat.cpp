// The hero's ways into his chat channels and his mail, and his request for a new name.
#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/qx_chat.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/hero/qx_tipinfo.h"
#include "Classes/world/game.h"
#include "engine/audio.h"

namespace Tarnhold {

namespace {

constexpr int kBroadcastChannel = 4;

}  // namespace

void QXHeroUnit::makeChatsAndMail() {
    chats_ = {stl::shared_ptr<QXWorldChat>::make(), stl::shared_ptr<QXPrivateChat>::make(),
              stl::shared_ptr<QXGuildChat>::make(), stl::shared_ptr<QXSystemChat>::make()};
    tipinfo = stl::shared_ptr<QXTipinfo>::make();
}

stl::shared_ptr<QXBaseChat> QXHeroUnit::get_Chat(int channel) const {
    return size_t(channel) < chats_.size() ? chats_[size_t(channel)] : nullptr;
}

void QXHeroUnit::Chat_sayMsg(int channel, const XString& text, const XString& extra) {
    if (auto chat = get_Chat(channel)) chat->say(text, extra);
}

void QXHeroUnit::Chat_receivedNewMsg(int channel, const XString& msg, const XString& sender,
                                     const XString& extra, unsigned char vipLevel) {
    if (auto chat = get_Chat(channel)) return chat->receivedMsg(msg, sender, extra, false, 0, 0, vipLevel);
    if (channel == kBroadcastChannel) Chat_receivedBroadcast(msg);
}

void QXHeroUnit::Chat_receivedBroadcast(const XString& msg) {
    if (auto chat = get_Chat(Chat_System)) chat->OnReciveSystemBroadcast(msg);
}

void QXHeroUnit::Chat_receivedMoudleNewMsg(int, const XString& msg, const XString&, const XString&,
                                           unsigned char) {
    if (auto chat = get_Chat(Chat_System)) chat->OnReciveSystemModuleMsg(msg);
}

void QXHeroUnit::Chat_receiveVoiceChatMsg(int channel, const XString& sender, unsigned clipId,
                                          unsigned recordTime) {
    if (auto chat = get_Chat(channel)) chat->receivedMsg({}, sender, {}, true, clipId, recordTime, 0);
}

void QXHeroUnit::Chat_receiveRequestVoiceChatDataMsg(int, unsigned clipId, const std::vector<uint8_t>& data,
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

bool QXHeroUnit::ChangeName(unsigned slot, const XString& name) {
    const auto request = kChangeName(int32_t(slot), name);
    // A pasted name may be too long for any message.
    return !name.IsEmpty() && request.frame().size() <= UINT16_MAX && sendRequest(request);
}

// ---- Mail and notices

void QXHeroUnit::AddTipinfo(const TipinfoPtr& entry, bool) {
    if (entry && tipinfo) tipinfo->AddTipinfo(entry);
}

void QXHeroUnit::UpdateTipinfo(const TipinfoPtr& entry) {
    if (entry && tipinfo && !tipinfo->ChangeTipinfoData(entry)) AddTipinfo(entry, true);
}

bool QXHeroUnit::ExecuteTipinfo(long long id) {
    if (!tipinfo || !tipinfo->FindTipinfo(id)) return false;
    ReadMail(id);
    return true;
}

void QXHeroUnit::ReadMail(long long id) {
    sendRequest(kAcceptNotice(id));
}

}  // namespace Tarnhold
