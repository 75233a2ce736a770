// Music, sound effects, and the switches of the settings dialog.
#include <cstdlib>

#include "Classes/app/GameApp.h"
#include "engine/audio.h"
#include "engine/files.h"
#include "engine/scheduler.h"

namespace Tarnhold {

namespace {

// Ten hits in one frame would else be one very loud hit.
constexpr int64_t kMillisecondsBetweenEqualEffects = 100;

}  // namespace

XString GameApp::GetAudioRealPath(const XString& file) {
    return engine::files().findSound(file);
}

void GameApp::PlayMusic(const XString& file, bool remember) {
    XString path = GetAudioRealPath(file);
    if (path.IsEmpty()) return;
    if (remember) currentMusic = path;
    if (canPlayMusic) engine::audio().playMusic(path, true);
}

void GameApp::StopPlayMusic() {
    if (canPlayMusic) engine::audio().stopMusic();
}

int GameApp::PlaySound(const XString& file, bool loop) {
    if (!canPlaySound) return 0;
    XString path = GetAudioRealPath(file);
    if (path.IsEmpty()) return 0;
    int64_t now = engine::clockMilliseconds();
    int64_t& lastStart = effectHistory[path];
    if (std::abs(now - lastStart) < kMillisecondsBetweenEqualEffects) return 0;
    lastStart = now;
    return engine::audio().playEffect(path, loop);
}

void GameApp::StopSound(int id) {
    engine::audio().stopEffect(id);
}

void GameApp::StopAllSounds() {
    engine::audio().stopAllEffects();
}

void GameApp::set_CanPlaySound(bool on) {
    canPlaySound = on;
}

// The player has one switch for both.
void GameApp::set_CanPlayMusic(bool on) {
    canPlaySound = on;
    if (on == canPlayMusic) return;
    canPlayMusic = on;
    if (on) {
        PlayMusic(currentMusic, true);
    } else {
        engine::audio().stopMusic();
    }
    profileDoc.AddAttribEx("set_up/music") = on ? "1" : "0";
}

// The frame interval follows at its next check.
void GameApp::set_LowEnergyModel(bool on) {
    lowEnergyMode = on;
    profileDoc.AddAttribEx("set_up/low_energy") = on ? "1" : "0";
}

}  // namespace Tarnhold
