// Music, effects and voice clips. Without a sound device everything stays silent and nothing fails.
#pragma once

#include <string>

#include "foundation/xstring.h"

namespace engine {

class Audio {
public:
    // Without a device: nothing is heard, all else works.
    void open(bool withDevice);
    void close();

    // Plain absolute files; what they are is told by their content.
    void playMusic(const XString& path, bool loop);
    void stopMusic();
    void pauseMusic();
    void resumeMusic();
    int playEffect(const XString& path, bool loop);  // 0 when it can't be played
    void stopEffect(int id);
    void stopAllEffects();

    void startRecord();
    void stopRecord();
    std::string getRecordData() const;
    void playRecord(const void* data, size_t length);
};

Audio& audio();

}  // namespace engine
