// The chat dialog: the lines of one channel, typing and speaking. It lives as long as the HUD, and decides
// for the whole game when a voice clip may play. Each section has a source file.
#pragma once

#include <optional>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/unit/hero/qx_chat.h"

namespace Tarnhold {

class ChatBtnsLayer;
class CommonPageScroll;
class CTabControlButton;
class CTextField;
class MsgUnitCtl;
class RecordButton;

class ChatLayer : public CommonLayer {
    // ---- channels and typing: ChatLayer.cpp
public:
    LAYOUT_CALLBACKS(ChatLayer, CommonLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void backKeyPressed() override;

    ChatType getChannel() const { return channel_; }
    void setChannel(ChatType channel);  // as its tab does

private:
    template <ChatType channel>
    void tabCallback(engine::Object* sender);
    void changeChannel(ChatType channel);
    void showChannelControls();
    void btnCallback(engine::Object* sender);
    void sendTypedLine();

    ChatType channel_ = Chat_World;
    CTabControlButton* tabs_ = nullptr;
    CTextField* field_ = nullptr;
    engine::Node *sendButton_ = nullptr, *privatePanel_ = nullptr;
    Tovic::Subscriptions subscriptions_;

    // ---- the list, and the buttons on a name: ChatLayer_lines.cpp
    using Line = QXBaseChat::PrivateMsgUnit;

    void onChatChanged(ChatEvent event, const QXBaseChat& chat);
    void updateContentShow();
    void showNewLine(const Line& line);
    int addMsg(const Line& line);  // both: how many rows it has taken
    int addVoiceChatMsg(const Line& line);
    void addRow(MsgUnitCtl& row, const Line& line);
    void removeOldestLine();
    MsgUnitCtl* rowAt(int index) const;  // or null

    void onMsgUnitClicked(engine::Node* row);
    void placeNameButtons();
    void closeNameButtons();

    CommonPageScroll* list_ = nullptr;
    bool listIsStale_ = true;  // a hidden dialog makes no rows
    ChatBtnsLayer* nameButtons_ = nullptr;
    engine::Weak<engine::Node> tappedRow_;

    // ---- recording and playing: ChatLayer_voice.cpp
public:
    bool PlayVoiceEnable() const { return !playing_; }
    void StartPlayVoice(unsigned clipId, float seconds);

private:
    struct Playback {
        unsigned clipId = 0;
        float secondsLeft = 0;
    };

    void initVoice();
    void UpdatePerSecond(float dt);
    void btnEventRecordCallBack_TouchStart();
    void countRecordTime(float dt);
    void btnEventRecordCallBack_TouchLeave();
    void StopRecord(bool sends);
    void showMicrophone(bool shown);
    void addVoiceWidget(MsgUnitCtl& row, const Line& line);
    void OnVoiceChatCtrlClicked(unsigned clipId);
    void showPlayState(const MsgUnitCtl& row) const;
    void setPlaying(std::optional<Playback> playback);

    RecordButton* recordButton_ = nullptr;
    std::optional<float> recordTime_;  // while recording
    std::optional<Playback> playing_;
};

}  // namespace Tarnhold
