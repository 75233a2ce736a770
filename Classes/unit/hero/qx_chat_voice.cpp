// The voice clips that have been fetched.
#include "Classes/unit/hero/qx_chat.h"

namespace Tarnhold {

namespace {

constexpr unsigned kClipsKept = 500, kMostClips = 1000;

}  // namespace

QXVoiceChatCache::Clip QXVoiceChatCache::GetChatData(unsigned clipId) const {
    return IsHasChatData(clipId) ? clips_.at(clipId).bytes : Clip();
}

int QXVoiceChatCache::GetRecordTime(unsigned clipId) const {
    return IsHasChatData(clipId) ? clips_.at(clipId).recordTime : -1;
}

// The server counts the ids up. But a player fetches only some clips, and the gaps would let the cache grow.
void QXVoiceChatCache::AddNewCacheData(unsigned clipId, const Clip& data, unsigned recordTime) {
    if (IsHasChatData(clipId)) return;
    if (clips_.size() >= kClipsKept) clips_.erase(clipId - kClipsKept);
    if (clips_.size() >= kMostClips) clips_.erase(clips_.begin());
    clips_[clipId] = {data, int(recordTime)};
}

}  // namespace Tarnhold
