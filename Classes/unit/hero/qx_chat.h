// The hero's four chat channels, and the voice clips that have been fetched.
#pragma once

#include <deque>
#include <map>

#include "Classes/common/screen_events.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class QXHeroUnit;

enum ChatType : int { Chat_World = 0, Chat_Private = 1, Chat_Guild = 2, Chat_System = 3 };

enum class ChatEvent : int {
    LineAdded = 0,
    OldestDropped = 1,
    Broadcast = 2,  // these two come with the bare text, on the system channel only
    ModuleNotice = 3,
};

class QXBaseChat {
public:
    struct PrivateMsgUnit {
        bool isSelf = false;
        XString name;  // the sender; in the private channel, the partner
        XString text;  // as it is shown
        uint32_t clipId = 0;
        bool isVoice = false;
        uint32_t recordTime = 0;
        uint8_t vipLevel = 0;
    };

    static constexpr size_t kMostLines = 30;

    virtual ~QXBaseChat() = default;

    bool Initialize(const stl::shared_ptr<QXHeroUnit>& hero);

    // `extra` is the receiver of a private line.
    virtual void say(const XString& text, const XString& extra);
    virtual void receivedMsg(const XString& msg, const XString& sender, const XString& extra, bool voice,
                             unsigned clipId, unsigned recordTime, unsigned char vipLevel);
    virtual void OnReciveSystemBroadcast(const XString& /*msg*/) {}
    virtual void OnReciveSystemModuleMsg(const XString& /*msg*/) {}
    // The line with the channel's label before it.
    virtual XString getOriginalMsg(const XString& from, const XString& to, const XString& msg) const;

    static const char* labelOf(ChatType type);  // translated

    // Forbidden words, also with spaces strewn in: qx_chat_keywords.cpp. Each word is masked once.
    static void replaceKeywords(XString& text);
    static bool findKeywords(const XString& text);

    const ChatType type;
    std::deque<PrivateMsgUnit> lines;  // the oldest first
    Tovic::MultDelegate<void(ChatEvent, ChatType, int /*always 0*/, const XString& line,
                             const XString& sender, const XString& extra, bool voice, unsigned clipId,
                             unsigned recordTime, unsigned char vipLevel)>
        event;

protected:
    explicit QXBaseChat(ChatType type) : type(type) {}

    // Sends what the hero says. True when the server won't send it back, so that it has to be shown at once.
    virtual bool deliver(QXHeroUnit& hero, const XString& text, const XString& extra);
    void remember(const PrivateMsgUnit& line, const XString& sender, const XString& extra,
                  size_t mostLines = kMostLines);

    stl::weak_ptr<QXHeroUnit> owner_;
};

class QXWorldChat : public QXBaseChat {
public:
    QXWorldChat() : QXBaseChat(Chat_World) {}
};

// It also keeps the last lines with each partner in the profile.
class QXPrivateChat : public QXBaseChat {
public:
    static constexpr size_t kMostLines = 10, kMostInHistory = 8;

    QXPrivateChat() : QXBaseChat(Chat_Private) {}

    void receivedMsg(const XString& msg, const XString& sender, const XString& extra, bool voice,
                     unsigned clipId, unsigned recordTime, unsigned char vipLevel) override;
    XString getOriginalMsg(const XString& from, const XString& to, const XString& msg) const override;

    // Of an element with a child "d" for each line: "m" is its text, "s" is "i" for the hero's, else "he".
    static XString historyPath(const QXHeroUnit& hero, const XString& partner);
    static std::vector<PrivateMsgUnit> history(const QXHeroUnit& hero,
                                               const XString& partner);  // the oldest first

private:
    bool deliver(QXHeroUnit& hero, const XString& text, const XString& target) override;
    static XString wording(bool isSelf, const XString& partner, const XString& msg);
};

class QXGuildChat : public QXBaseChat {
public:
    QXGuildChat() : QXBaseChat(Chat_Guild) {}

private:
    bool deliver(QXHeroUnit& hero, const XString& text, const XString&) override;
};

class QXSystemChat : public QXBaseChat {
public:
    QXSystemChat() : QXBaseChat(Chat_System) {}

    void say(const XString&, const XString&) override {}
    using QXBaseChat::receivedMsg;
    void receivedMsg(const XString& msg, const XString& sender, const XString& extra);
    void OnReciveSystemBroadcast(const XString& msg) override;
    void OnReciveSystemModuleMsg(const XString& msg) override;
};

// A clip is fetched from the server once, and can be replayed from here.
class QXVoiceChatCache {
public:
    using Clip = std::vector<uint8_t>;

    bool IsHasChatData(unsigned clipId) const { return clips_.contains(clipId); }
    Clip GetChatData(unsigned clipId) const;   // empty for an unknown clip
    int GetRecordTime(unsigned clipId) const;  // -1 for an unknown clip
    void AddNewCacheData(unsigned clipId, const Clip& data, unsigned recordTime);  // the first data stay

private:
    struct QXVoiceChatData {
        Clip bytes;
        int recordTime = 0;
    };

    std::map<unsigned, QXVoiceChatData> clips_;
};

struct ChatScreens {
    ScreenEvent<bool& /*allowed*/> mayPlayVoice;  // ChatLayer::PlayVoiceEnable; without an answer: no
    ScreenEvent<unsigned /*clipId*/, float /*seconds*/> voiceStarts;  // ChatLayer::StartPlayVoice
};

}  // namespace Tarnhold
