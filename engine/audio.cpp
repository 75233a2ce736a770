// Music and effects.
#include "engine/audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <climits>
#include <cmath>

#include "engine/files.h"
#include "foundation/log.h"

namespace engine {

namespace {

// Decoded effects are kept up to here: some three minutes of sound.
constexpr size_t kEffectMemory = 32 << 20;

SDL_RWops* stream(const ByteArray& file) {
    return SDL_RWFromConstMem(file.data(), int(file.length()));
}

// The mixer crashes when a wave file says that it has no channels; SDL's own reader checks what it is told.
bool isDamagedWave(const ByteArray& file) {
    if (!std::string_view(file.data(), file.length()).starts_with("RIFF")) return false;
    SDL_AudioSpec format;
    Uint8* samples = nullptr;
    Uint32 length = 0;
    bool isWhole = SDL_LoadWAV_RW(stream(file), 1, &format, &samples, &length);
    SDL_FreeWAV(samples);
    return !isWhole;
}

}  // namespace

void Audio::Free::operator()(Mix_Chunk* sound) const {
    Mix_FreeChunk(sound);
}

void Audio::Free::operator()(void* music) const {
    Mix_FreeMusic(static_cast<Mix_Music*>(music));
}

Audio& audio() {
    static Audio& instance = *new Audio;
    return instance;
}

void Audio::open(bool withDevice) {
    close();
    if (!withDevice) return;
    hasDevice_ = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    if (hasDevice_ && Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) != 0) {
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        hasDevice_ = false;
    }
    if (!hasDevice_) {
        logLine("no sound: %s", SDL_GetError());
        return;
    }
    Mix_AllocateChannels(kChannels);
    Mix_ReserveChannels(kFirstEffectChannel);
}

void Audio::close() {
    stopRecord();
    resting_ = false;
    if (!hasDevice_) return;
    music_ = nullptr;
    musicFile_ = nullptr;
    musicPath_.Empty();
    effects_.clear();
    effectBytes_ = 0;
    voice_ = nullptr;
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    hasDevice_ = false;
}

// ---- music

void Audio::playMusic(const XString& path, bool loop) {
    if (!hasDevice_ || (path == musicPath_ && Mix_PlayingMusic())) return;
    Mix_HaltMusic();
    if (path != musicPath_) {
        music_ = nullptr;
        musicPath_ = path;
        musicFile_ = files().getFileData(path);
        if (musicFile_ && !isDamagedWave(*musicFile_)) {
            music_.reset(Mix_LoadMUSType_RW(stream(*musicFile_), MUS_NONE, 1));
        }
    }
    if (music_ && Mix_PlayMusic(static_cast<Mix_Music*>(music_.get()), loop ? -1 : 0) == 0) {
        if (resting_) Mix_PauseMusic();
        return;
    }
    music_ = nullptr;
    musicPath_.Empty();
    if (!path.IsEmpty()) logLine("can't play %s", path.c_str());
}

void Audio::stopMusic() {
    if (hasDevice_) Mix_HaltMusic();
}

void Audio::pauseMusic() {
    if (hasDevice_) Mix_PauseMusic();
}

void Audio::resumeMusic() {
    if (hasDevice_) Mix_ResumeMusic();
}

// A phone asks for no frames then, so nobody could end an effect that is repeated.
void Audio::setResting(bool resting) {
    resting_ = resting;
    if (!resting) return resumeMusic();
    pauseMusic();
    stopRecord();
    if (hasDevice_) Mix_HaltChannel(-1);
}

// ---- effects

int Audio::playEffect(const XString& path, bool loop) {
    if (!hasDevice_ || resting_ || path.IsEmpty()) return 0;
    Mix_Chunk* sound = loadEffect(path);
    int channel = sound ? Mix_PlayChannel(-1, sound, loop ? -1 : 0) : -1;
    if (channel < 0) {
        logLine("can't play %s", path.c_str());
        return 0;
    }
    // In a crowd each of them is softer, or together they would drown the music and clip.
    const int sounds = Mix_Playing(-1) + Mix_PlayingMusic();
    Mix_Volume(channel, int(MIX_MAX_VOLUME / std::sqrt(std::max(sounds, 1))));
    lastEffectId_ = lastEffectId_ % INT_MAX + 1;
    return effectIds_[size_t(channel)] = lastEffectId_;
}

Mix_Chunk* Audio::loadEffect(const XString& path) {
    if (auto known = effects_.find(path); known != effects_.end()) return known->second.get();
    REF<ByteArray> file = files().getFileData(path);
    if (!file) return nullptr;
    Sound sound(Mix_LoadWAV_RW(stream(*file), 1));
    if (!sound) return nullptr;
    if (effectBytes_ > kEffectMemory) dropSilentEffects();
    effectBytes_ += sound->alen;
    return (effects_[path] = std::move(sound)).get();
}

void Audio::dropSilentEffects() {
    std::erase_if(effects_, [this](const auto& effect) {
        const Mix_Chunk* sound = effect.second.get();
        for (int channel = kFirstEffectChannel; channel < kChannels; ++channel) {
            if (Mix_Playing(channel) && Mix_GetChunk(channel) == sound) return false;
        }
        effectBytes_ -= sound->alen;
        return true;
    });
}

// A channel remembers the effect that has ended on it; halting it then changes nothing.
void Audio::stopEffect(int id) {
    if (!hasDevice_) return;
    for (int channel = kFirstEffectChannel; channel < kChannels; ++channel) {
        if (effectIds_[size_t(channel)] == id) Mix_HaltChannel(channel);
    }
}

void Audio::stopAllEffects() {
    if (!hasDevice_) return;
    for (int channel = kFirstEffectChannel; channel < kChannels; ++channel) {
        Mix_HaltChannel(channel);
    }
}

}  // namespace engine
