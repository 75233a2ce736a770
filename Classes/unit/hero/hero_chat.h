// The hero's ways into his chat channels.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "foundation/shared_ptr.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class QXBaseChat;
class QXHeroUnit;

// A channel is a ChatType; a line that comes for channel 4 is a broadcast. `extra` is a private line's
// receiver.
class HeroChat {
public:
    HeroChat();
    ~HeroChat();

    void Initialize(const stl::shared_ptr<QXHeroUnit>& hero);

    stl::shared_ptr<QXBaseChat> get_Chat(int channel) const;  // empty for any other number
    void Chat_sayMsg(int channel, const XString& text, const XString& extra);
    void Chat_receivedNewMsg(int channel, const XString& msg, const XString& sender, const XString& extra,
                             unsigned char vipLevel);
    void Chat_receivedBroadcast(const XString& msg);
    void Chat_receivedMoudleNewMsg(int, const XString& msg, const XString&, const XString&, unsigned char);
    void Chat_receiveVoiceChatMsg(int channel, const XString& sender, unsigned clipId, unsigned recordTime);
    void Chat_receiveRequestVoiceChatDataMsg(int, unsigned clipId, const std::vector<uint8_t>& data,
                                             unsigned recordTime);

private:
    const std::array<stl::shared_ptr<QXBaseChat>, 4> chats_;
};

}  // namespace Tarnhold
