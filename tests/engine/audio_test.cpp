// Music, effects and voice clips, played into a file that the tests listen to.
#include "engine/audio.h"

#include <SDL.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <set>
#include <thread>

#include "engine/files.h"
#include "engine/platform.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {

constexpr SDL_AudioDeviceID kSpeaker = 2;  // of the first device that is opened

std::string fromHex(std::string_view hex) {
    std::string bytes;
    for (size_t i = 0; i < hex.size(); i += 2) {
        bytes += char(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
    }
    return bytes;
}

// Some hundredths of a second of silence each, put together by hand.
const std::string oggFile = fromHex(
    "4f67675300020000000000000000010000000000000059e7ff90011e01766f726269730000000001401f0000000000000000"
    "00000000000066014f676753000000000000000000000100000001000000f26ed21002103403766f72626973000000000000"
    "00000105766f7262697300424356010002000000000000001000002800000000000000000000000000000000000000000000"
    "00000000014f6767530004200100000000000001000000020000000a9999e70a010101010101010101010000000000000000"
    "0000");

std::string mp3File() {
    std::string frame = fromHex("fffb50c0") + std::string(204, '\0'), file;
    for (int i = 0; i < 10; ++i)
        file += frame;
    return file;
}

std::string little(int value, int bytes) {
    std::string text;
    for (; bytes > 0; --bytes, value >>= 8)
        text += char(value);
    return text;
}

// All samples are alike, so that sounds played together add up: 16 bits, one channel, 44100 a second.
std::string wavFile(int loudness, float seconds) {
    std::string samples;
    for (int i = 0; i < int(seconds * 44100); ++i) {
        samples += little(loudness, 2);
    }
    return "RIFF" + little(int(samples.size()) + 36, 4) + "WAVEfmt " + little(16, 4) + little(1, 2) +
           little(1, 2) + little(44100, 4) + little(88200, 4) + little(2, 2) + little(16, 2) + "data" +
           little(int(samples.size()), 4) + samples;
}

// Some twenty times faster than real time.
struct AudioTest : testing::Test {
    AudioTest() {
        char name[] = "/tmp/audio_test.XXXXXX";
        root = mkdtemp(name);
        acceptPostedCalls(true);
        setenv("SDL_AUDIODRIVER", "disk", 1);
        setenv("SDL_DISKAUDIODELAY", "1", 1);
        setenv("SDL_DISKAUDIOFILE", (root / "heard").c_str(), 1);
        setenv("SDL_DISKAUDIOFILEIN", (root / "spoken").c_str(), 1);
    }
    ~AudioTest() override {
        audio().close();
        files().end();
        acceptPostedCalls(false);
        for (const char* name :
             {"SDL_AUDIODRIVER", "SDL_DISKAUDIODELAY", "SDL_DISKAUDIOFILE", "SDL_DISKAUDIOFILEIN"}) {
            unsetenv(name);
        }
        fs::remove_all(root);
    }

    XString file(const char* name, const std::string& bytes) {
        std::ofstream(root / name, std::ios::binary) << bytes;
        return (root / name).c_str();
    }
    // What was played up to now, in samples of both channels.
    size_t played() const { return fs::file_size(root / "heard") / 2; }
    std::vector<int16_t> heard(size_t from, size_t to) const {
        std::vector<int16_t> samples(to - from);
        std::ifstream file(root / "heard", std::ios::binary);
        file.seekg(std::streamoff(from * 2))
            .read(reinterpret_cast<char*>(samples.data()), std::streamoff(samples.size() * 2));
        return samples;
    }
    int loudest(size_t from, size_t to) const {
        std::vector<int16_t> samples = heard(from, to);
        return *std::max_element(samples.begin(), samples.end());
    }
    // The loudest sample of the next tenth of a second, without what is on its way already.
    int listen() const {
        size_t from = played() + 8000, to = from + 8000;
        while (played() < to)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return loudest(from, to);
    }
    double secondsHeard(size_t from) const {
        std::vector<int16_t> samples = heard(from, played());
        auto isSound = [](int16_t sample) { return sample != 0; };
        auto first = std::find_if(samples.begin(), samples.end(), isSound);
        auto last = std::find_if(samples.rbegin(), samples.rend(), isSound);
        return double(last.base() - first) / (2 * 44100);
    }
    void waitForSilence() const {
        while (listen() > 0) {
        }
    }

    fs::path root;
};

TEST_F(AudioTest, WhatAFileIsIsToldByItsContent) {
    audio().open(true);
    for (XString path : {file("a.og_", oggFile), file("b.mp_", mp3File()), file("c.wa_", wavFile(9000, 0.1f)),
                         file("d.mp3", wavFile(9000, 0.1f))}) {
        EXPECT_NE(audio().playEffect(path, false), 0) << path;
        testing::internal::CaptureStderr();
        audio().playMusic(path, false);
        EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
    }
    std::string noChannels = wavFile(9000, 1).replace(22, 2, 2, '\0');
    for (XString path : {file("e.ogg", "no sound at all"), file("f.wav", ""), file("g.wav", noChannels),
                         file("h.wav", noChannels.substr(0, 30)), XString("/none.ogg"), XString()}) {
        EXPECT_EQ(audio().playEffect(path, true), 0) << path;
        audio().playMusic(path, true);
    }
    waitForSilence();
}

TEST_F(AudioTest, EffectsAreStoppedByTheirOwnIdOnly) {
    audio().open(true);
    XString brief = file("brief.wav", wavFile(9000, 0.2f)), tone = file("tone.wav", wavFile(1000, 1));
    size_t start = played();
    int ended = audio().playEffect(brief, false);
    waitForSilence();
    EXPECT_EQ(loudest(start, played()), 9000);
    int looping = audio().playEffect(tone, true);
    for (int id : {ended, 0, 12345}) {
        audio().stopEffect(id);
        EXPECT_EQ(listen(), 1000) << id;
    }
    audio().stopEffect(looping);
    EXPECT_EQ(listen(), 0);

    std::set<int> ids{0};
    for (int i = 1; i <= 20; ++i) {
        EXPECT_TRUE(ids.insert(audio().playEffect(tone, true)).second);
    }
    const int crowd = listen();
    EXPECT_TRUE(crowd > 5000 && crowd < 10000) << crowd << ", all at once, but each of them softer";
    audio().stopAllEffects();
    EXPECT_EQ(listen(), 0);
}

TEST_F(AudioTest, OneMusicAtATime) {
    audio().open(true);
    std::string loudStart = wavFile(9000, 0.1f) + wavFile(1000, 60).substr(44);
    loudStart.replace(40, 4, little(int(loudStart.size()) - 44, 4));
    XString town = file("town.og_", wavFile(4000, 1)), fight = file("fight.og_", loudStart);
    for (int round = 0; round < 2; ++round) {
        audio().playMusic(town, true);
        EXPECT_EQ(listen(), 4000);
        size_t start = played();
        audio().playMusic(fight, true);
        while (listen() != 1000) {
        }
        EXPECT_EQ(loudest(start, played()), 9000) << "from its beginning, in place of the other";
        audio().playMusic(fight, true);
        EXPECT_EQ(listen(), 1000) << "it goes on";
    }
    audio().pauseMusic();
    EXPECT_EQ(listen(), 0);
    audio().resumeMusic();
    EXPECT_EQ(listen(), 1000);
    audio().stopMusic();
    EXPECT_EQ(listen(), 0);
    fs::remove(fight.c_str());
    audio().playMusic(fight, true);
    EXPECT_GE(listen(), 1000) << "what was decoded is kept";
    audio().playMusic(town, false);
    waitForSilence();
}

TEST_F(AudioTest, ARecordingEndsBySevenSecondsAndIsHeardAgain) {
    audio().open(true);
    std::string spoken;
    for (int i = 0; i < 100000; ++i)
        spoken += char(uint8_t(128 + 100 * std::sin(i * 0.3)));
    file("spoken", spoken);
    EXPECT_EQ(audio().getRecordData(), "");
    audio().startRecord();
    std::string clip;
    while (clip.size() < 7 * 8000) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        clip = audio().getRecordData();
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    runPostedCalls();
    EXPECT_EQ(audio().getRecordData(), clip);
    ASSERT_LT(clip.size(), 7 * 8000 + 100);
    EXPECT_EQ(clip.substr(clip.size() - 7 * 8000), spoken.substr(0, 7 * 8000));

    size_t start = played();
    audio().playRecord(clip.data(), clip.size());
    waitForSilence();
    EXPECT_GE(loudest(start, played()), 20000);
    EXPECT_NEAR(secondsHeard(start), 7, 0.1);

    start = played();
    SDL_LockAudioDevice(kSpeaker);  // nothing is heard in between, however long that takes
    audio().playRecord(clip.data(), clip.size());
    audio().playRecord(clip.data(), 800);
    SDL_UnlockAudioDevice(kSpeaker);
    waitForSilence();
    EXPECT_LT(secondsHeard(start), 6) << "the second clip took the place of the first";

    audio().open(false);
    audio().startRecord();
    audio().stopRecord();
    EXPECT_EQ(audio().getRecordData(), "") << "without a microphone there is no last recording";
}

TEST_F(AudioTest, ClipsOfOtherPlayersMayBeAnything) {
    audio().open(true);
    file("spoken", std::string(3000, 'x'));
    audio().startRecord();
    while (audio().getRecordData().size() < 1000)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    audio().stopRecord();
    std::string good = audio().getRecordData(), mark = good.substr(0, good.find('x'));

    std::string noise(1000, '\0');
    for (char& c : noise)
        c = char(rand());
    std::string huge = mark;
    for (int i = 0; i < 30000; ++i)
        huge += noise;
    for (const std::string& clip : {std::string(), noise, mark, mark.substr(1), mark + 'x', mark + noise}) {
        audio().playRecord(clip.data(), clip.size());
        listen();
    }
    audio().playRecord(nullptr, 0);
    waitForSilence();

    size_t start = played();
    audio().playRecord(huge.data(), huge.size());
    waitForSilence();
    EXPECT_NEAR(secondsHeard(start), 10, 0.1);
}

TEST_F(AudioTest, WithoutADeviceAllStaysSilent) {
    setenv("SDL_AUDIODRIVER", "none such", 1);
    XString tone = file("tone.wav", wavFile(1000, 0.1f));
    for (bool withDevice : {false, true}) {
        audio().open(withDevice);
        EXPECT_EQ(audio().playEffect(tone, true), 0);
        audio().stopEffect(1);
        audio().stopAllEffects();
        audio().playMusic(tone, true);
        audio().pauseMusic();
        audio().resumeMusic();
        audio().stopMusic();
        audio().startRecord();
        audio().stopRecord();
        EXPECT_EQ(audio().getRecordData(), "");
        audio().playRecord("QMV1abc", 7);
    }
}

}  // namespace
