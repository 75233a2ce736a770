// Music, effects and voice clips. Without a sound device everything stays silent and nothing fails. Main
// thread only.
#pragma once

#include <array>
#include <memory>
#include <string>
#include <unordered_map>

#include "foundation/content.h"
#include "foundation/xstring.h"

struct Mix_Chunk;

namespace engine {

class Audio {
public:
    // Without a device: nothing is heard, all else works.
    void open(bool withDevice);
    void close();

    // Plain absolute files; what they are (ogg, mp3, wav, and s3m for music) is told by their content.
    // In place of what plays now, from its beginning. The same piece just goes on, or stays paused.
    void playMusic(const XString& path, bool loop);
    void stopMusic();  // what was decoded is kept for the next start
    void pauseMusic();
    void resumeMusic();
    int playEffect(const XString& path, bool loop);  // 0 when it can't be played
    void stopEffect(int id);                         // ids are not used again
    void stopAllEffects();
    // While nobody sees the game, nothing sounds or records. Only music goes on afterwards.
    void setResting(bool resting);

    // A clip lasts 7 s at most, else it would not fit into a message; voice.cpp tells its format.
    void startRecord();
    void stopRecord();
    std::string getRecordData() const;  // of the last recording; empty without a microphone
    // Any bytes, since they come from other players. A new clip replaces the old.
    void playRecord(const void* data, size_t length);

private:
    struct Free {
        void operator()(Mix_Chunk* sound) const;
        void operator()(void* music) const;
    };
    using Sound = std::unique_ptr<Mix_Chunk, Free>;

    Mix_Chunk* loadEffect(const XString& path);
    void dropSilentEffects();
    void hearMicrophone(const char* samples, size_t count);

    static constexpr int kVoiceChannel = 0;
    static constexpr int kFirstEffectChannel = 1;
    static constexpr int kChannels = 33;

    bool hasDevice_ = false, resting_ = false;

    XString musicPath_;
    REF<ByteArray> musicFile_;  // decoded while it plays
    std::unique_ptr<void, Free> music_;  // the mixer's; its type is named differently in each version

    std::unordered_map<XString, Sound> effects_;
    size_t effectBytes_ = 0;
    std::array<int, kChannels> effectIds_{};  // the last one that each channel played
    int lastEffectId_ = 0;

    Sound voice_;
    std::string recording_;  // the microphone's own thread writes it while that is open
    unsigned microphone_ = 0;
    int recordings_ = 0;
};

Audio& audio();

}  // namespace engine
