// Voice clips: spoken into the microphone, sent to other players, and heard there. A clip is the mark "QMV1"
// and then its samples: 8000 a second, one channel, one byte each.
#include <SDL_mixer.h>

#include <algorithm>
#include <cstring>
#include <string_view>

#include "engine/audio.h"
#include "engine/platform.h"
#include "foundation/log.h"

namespace engine {

namespace {

constexpr std::string_view kMark = "QMV1";
constexpr int kSamplesASecond = 8000;
constexpr size_t kLongestRecording = 7 * kSamplesASecond;
constexpr size_t kLongestClip = 10 * kSamplesASecond;

// In the format of the sound device, which the mixer frees with the sound.
Mix_Chunk* makeSound(std::string_view samples) {
    int rate = 0, channels = 0;
    Uint16 format = 0;
    Mix_QuerySpec(&rate, &format, &channels);
    std::unique_ptr<SDL_AudioStream, decltype(&SDL_FreeAudioStream)> stream(
        SDL_NewAudioStream(AUDIO_U8, 1, kSamplesASecond, format, Uint8(channels), rate), SDL_FreeAudioStream);
    if (!stream || SDL_AudioStreamPut(stream.get(), samples.data(), int(samples.size())) != 0) return nullptr;
    SDL_AudioStreamFlush(stream.get());
    int length = SDL_AudioStreamAvailable(stream.get());
    auto* bytes = static_cast<Uint8*>(SDL_malloc(size_t(length)));
    SDL_AudioStreamGet(stream.get(), bytes, length);
    Mix_Chunk* sound = Mix_QuickLoad_RAW(bytes, Uint32(length));
    sound->allocated = 1;
    return sound;
}

}  // namespace

void Audio::startRecord() {
    stopRecord();
    recording_.clear();
    ++recordings_;
    if (!hasDevice_) return;
    SDL_AudioSpec wanted{};
    wanted.freq = kSamplesASecond;
    wanted.format = AUDIO_U8;
    wanted.channels = 1;
    wanted.samples = 256;
    wanted.userdata = this;
    wanted.callback = [](void* audio, Uint8* samples, int count) {
        static_cast<Audio*>(audio)->hearMicrophone(reinterpret_cast<char*>(samples), size_t(count));
    };
    microphone_ = SDL_OpenAudioDevice(nullptr, 1, &wanted, nullptr, 0);
    if (microphone_) {
        SDL_PauseAudioDevice(microphone_, 0);
    } else {
        logLine("no microphone: %s", SDL_GetError());
    }
}

// On the microphone's thread, which can't close it.
void Audio::hearMicrophone(const char* samples, size_t count) {
    if (recording_.empty()) recording_ = kMark;
    size_t room = kMark.size() + kLongestRecording - recording_.size();
    if (room == 0) return;
    recording_.append(samples, std::min(count, room));
    if (count < room) return;
    postToMainThread([this, ended = recordings_] {
        if (ended == recordings_) stopRecord();
    });
}

void Audio::stopRecord() {
    if (microphone_) SDL_CloseAudioDevice(microphone_);
    microphone_ = 0;
}

std::string Audio::getRecordData() const {
    if (microphone_) SDL_LockAudioDevice(microphone_);
    std::string data = recording_;
    if (microphone_) SDL_UnlockAudioDevice(microphone_);
    return data;
}

void Audio::playRecord(const void* data, size_t length) {
    if (!hasDevice_) return;
    voice_ = nullptr;
    std::string_view clip(static_cast<const char*>(data), length);
    if (clip.size() <= kMark.size() || !clip.starts_with(kMark)) return;
    voice_.reset(makeSound(clip.substr(kMark.size(), kLongestClip)));
    if (voice_) Mix_PlayChannel(kVoiceChannel, voice_.get(), 0);
}

}  // namespace engine
