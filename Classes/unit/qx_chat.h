// Chat.
#pragma once

namespace Tarnhold {

// The voice messages that have been fetched.
class QXVoiceChatCache {};

}  // namespace Tarnhold
