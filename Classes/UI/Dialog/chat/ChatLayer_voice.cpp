// Voice clips in the chat dialog: recording and sending one, and playing one at a time.
#include <algorithm>

#include "Classes/UI/Controller/controls/AlphaAction.h"
#include "Classes/UI/Controller/game/RecordButton.h"
#include "Classes/UI/Controller/game/rows/MsgUnitCtl.h"
#include "Classes/UI/Controller/game/rows/info_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/chat/ChatLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "engine/audio.h"
#include "foundation/log.h"

namespace Tarnhold {

using namespace engine;

namespace {

constexpr int kRecordPictureTag = 13709, kMicrophoneTag = 13808;
constexpr float kShortestClip = 0.999f, kLongestClip = 4.999f;  // one tick and five, also exact ones
constexpr float kLongestPlayback = 10;  // a clip's length is its sender's word, and no other plays meanwhile
constexpr float kPressedScale = 1.3f;

// The waves beside the microphone: the outer ones light up after the inner ones, and all fade together.
struct Wave {
    int tag;
    float delay;
};
constexpr Wave kWaves[] = {{13804, 0}, {13806, 0}, {13805, 0.3f}, {13807, 0.3f}};

Action* glimmer(float delay) {
    return RepeatForever::create(Sequence::create(Delay::create(delay), AlphaAction::create(0.3f, 0, 200),
                                                  Delay::create(0.6f - delay),
                                                  AlphaAction::create(0.3f, 200, 0)));
}

}  // namespace

void ChatLayer::initVoice() {
    if (Node* picture = find(kRecordPictureTag)) {
        recordButton_ = RecordButton::createAround(*picture);
        recordButton_->onPress = {this, &ChatLayer::btnEventRecordCallBack_TouchStart};
        recordButton_->onRelease = {this, &ChatLayer::btnEventRecordCallBack_TouchLeave};
    }
    showMicrophone(false);
    subscriptions_.listen(screens<ChatScreens>().mayPlayVoice,
                          [this](bool& allowed) { allowed = PlayVoiceEnable(); });
    subscriptions_.listen(screens<ChatScreens>().voiceStarts,
                          [this](auto... clip) { StartPlayVoice(clip...); });
    schedule(&ChatLayer::UpdatePerSecond, 1);
}

void ChatLayer::UpdatePerSecond(float dt) {
    if (playing_ && (playing_->secondsLeft -= dt) < -0.0001f) setPlaying({});
}

// ---- Recording

void ChatLayer::btnEventRecordCallBack_TouchStart() {
    recordButton_->setScale(kPressedScale);
    audio().startRecord();
    recordTime_ = 0;
    unschedule(&ChatLayer::countRecordTime);  // its seconds begin with the press
    schedule(&ChatLayer::countRecordTime, 1);
    showMicrophone(true);
}

void ChatLayer::countRecordTime(float dt) {
    if (!recordTime_) return;
    *recordTime_ += dt;
    logLine("RecordTime: %f", *recordTime_);
    if (*recordTime_ > kLongestClip) btnEventRecordCallBack_TouchLeave();
}

void ChatLayer::btnEventRecordCallBack_TouchLeave() {
    StopRecord(true);
}

void ChatLayer::StopRecord(bool sends) {
    if (recordButton_) recordButton_->setScale(1);
    if (!recordTime_) return;
    const float seconds = *std::exchange(recordTime_, {});
    showMicrophone(false);
    audio().stopRecord();
    const auto hero = leadHero();
    const std::string bytes = audio().getRecordData();
    if (!sends || seconds < kShortestClip || !hero) return;
    if (bytes.empty()) return toast("没有可用的麦克风");

    NetPacket_VoiceChat message;
    message.channel = channel_;
    message.sender = hero->get_ShowName();
    message.clipSize = uint32_t(bytes.size());
    message.seconds = uint32_t(seconds + 0.001f);
    message.clip.assign(bytes.begin(), bytes.end());
    sendUntilAnswered(message);
}

void ChatLayer::showMicrophone(bool shown) {
    showPart(this, kMicrophoneTag, shown);
    for (const auto [tag, delay] : kWaves) {
        Node* wave = find(tag);
        if (!wave) continue;
        wave->setVisible(shown);
        wave->stopAllActions();
        if (auto* tinted = dynamic_cast<Tintable*>(wave)) tinted->setOpacity(0);
        if (shown) wave->runAction(glimmer(delay));
    }
}

// ---- Playing

void ChatLayer::addVoiceWidget(MsgUnitCtl& row, const Line& line) {
    row.voice = UIXMLMgr::createNodeFromCommonCtlName<VoiceChatInfoCtl>("VoiceChatCtrl", &row);
    if (!row.voice) return;
    row.voice->setAnchorPoint({0, 0.5f});
    row.voice->setPosition({row.textEnd, row.getContentSize().height / 2});
    row.voice->clipId = line.clipId;
    row.voice->setVoiceChatTime(line.recordTime);
    row.voiceClicks =
        row.voice->clickEvent.subscribe([this](unsigned id, unsigned) { OnVoiceChatCtrlClicked(id); });
    showPlayState(row);
}

void ChatLayer::OnVoiceChatCtrlClicked(unsigned clipId) {
    if (!PlayVoiceEnable()) return;
    const QXVoiceChatCache& cache = *gameApp().voiceChatCache;
    if (!cache.IsHasChatData(clipId)) {  // the hero plays it when it comes
        NetPacket_VoiceChat_RequestData request;
        request.clipId = clipId;
        request.channel = channel_;
        sendUntilAnswered(request);
        return;
    }
    if (const int seconds = cache.GetRecordTime(clipId); seconds > 0) StartPlayVoice(clipId, float(seconds));
    const QXVoiceChatCache::Clip clip = cache.GetChatData(clipId);
    audio().playRecord(clip.data(), clip.size());
}

void ChatLayer::StartPlayVoice(unsigned clipId, float seconds) {
    setPlaying(Playback{clipId, std::min(seconds, kLongestPlayback)});
}

void ChatLayer::setPlaying(std::optional<Playback> playback) {
    playing_ = playback;
    for (int index = 0; const MsgUnitCtl* row = rowAt(index); ++index)
        showPlayState(*row);
}

void ChatLayer::showPlayState(const MsgUnitCtl& row) const {
    if (!row.voice) return;
    const bool plays = playing_ && playing_->clipId == row.voice->clipId;
    row.voice->updateState(plays ? VoiceChatInfoCtl::kPlaying : VoiceChatInfoCtl::kIdle);
}

}  // namespace Tarnhold
