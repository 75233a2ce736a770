// Music and effects, on a sound device that plays into nothing.
#include <SDL_mixer.h>

#include <fstream>

#include "engine/audio.h"
#include "tests/engine/disk_files.h"
#include "tests/game/game_test.h"

namespace {

struct SoundTest : GameTest {
    void SetUp() override {
        GameTest::SetUp();
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        engine::audio().open(true);
    }
    ~SoundTest() override { unsetenv("SDL_AUDIODRIVER"); }
    XString shipped(const char* name) const { return (contentFolder / name).c_str(); }
    std::string bytesOf(const char* name) const {
        std::ifstream file(contentFolder / name, std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }
};

TEST_F(SoundTest, WhatPacksAndPatchesBringIsHeard) {
    const std::string sound = bytesOf("sound/click.wav");
    ASSERT_FALSE(sound.empty());
    writePack(home / "1.zip", {{"sound/packed.wav", sound}});
    engine::files().AddPak2_FileName_Zip(1, (home / "1.zip").c_str());
    engine::files()._InitPak2_FileSys();
    engine::files().addDownloadFolder((home / "download/assemble/north").c_str());
    writeContent("assemble/north/sound/north.wa_", sound);
    writeContent("sound/patched.wa_", sound);
    writeHome("fetched/sound/fetched.wav", sound);
    for (const char* name :
         {"Sound/Packed.wav", "sound/North.wav", "Sound/patched.wav", "sound/Fetched.wav"}) {
        EXPECT_NE(app().PlaySound(name, false), 0) << name;
        app().StopPlayMusic();
        app().PlayMusic(name, true);
        EXPECT_TRUE(Mix_PlayingMusic()) << name;
        app().set_CanPlayMusic(false);
        app().set_CanPlayMusic(true);
        EXPECT_TRUE(Mix_PlayingMusic()) << name << " comes back with the switch";
    }
}

TEST_F(SoundTest, EverySoundOfTheConfigurationCanBePlayed) {
    const XmlNode* sounds = app().configDoc.FindFirstNode("Sound");
    ASSERT_TRUE(sounds && sounds->attribCount() > 0);
    for (int i = 0; i < sounds->attribCount(); ++i) {
        EXPECT_NE(app().PlaySound(sounds->attribValue(i), false), 0) << sounds->attribName(i).c_str();
        frame(0.2f);
    }
    for (const char* key : {"LoginScene/Music", "CreateRoleScene/Music"}) {
        app().StopPlayMusic();
        app().PlayMusic(app().configDoc.FindAttribValueEx(key), false);
        EXPECT_TRUE(Mix_PlayingMusic()) << key;
    }
}

TEST_F(SoundTest, OneEffectDoesNotStartTwiceWithinATenthOfASecond) {
    int first = app().PlaySound("sound/click.wav", true);
    EXPECT_NE(first, 0);
    EXPECT_NE(app().PlaySound("sound/coins.wav", true), 0);
    frame(0.06f);
    EXPECT_EQ(app().PlaySound(shipped("sound/click.wav"), true), 0);
    frame(0.06f);
    EXPECT_NE(app().PlaySound("sound/click.wav", true), 0) << "the refused one does not count";
    EXPECT_EQ(app().PlaySound("sound/missing.wav", true), 0);

    EXPECT_EQ(Mix_Playing(-1), 3);
    app().StopSound(first);
    EXPECT_EQ(Mix_Playing(-1), 2);
    app().StopAllSounds();
    EXPECT_EQ(Mix_Playing(-1), 0);
}

TEST_F(SoundTest, TheMusicSwitchSilencesEverythingAndBringsTheLastMusicBack) {
    app().set_CanPlayMusic(true);
    EXPECT_FALSE(app().profileDoc.FindFirstNode("set_up")) << "it was on already";
    app().PlayMusic("sound/login.s3m", true);
    app().set_CanPlayMusic(false);
    app().PlayMusic("sound/qingshi.s3m", true);
    app().PlayMusic("sound/battle.wav", false);
    app().PlayMusic("sound/missing.wav", true);
    EXPECT_FALSE(Mix_PlayingMusic());
    EXPECT_EQ(app().PlaySound("sound/click.wav", false), 0);

    app().set_CanPlaySound(true);
    EXPECT_NE(app().PlaySound("sound/click.wav", false), 0);
    EXPECT_FALSE(Mix_PlayingMusic());

    app().set_CanPlayMusic(true);
    EXPECT_TRUE(Mix_PlayingMusic());
    EXPECT_EQ(app().currentMusic, shipped("sound/qingshi.s3m"));
    EXPECT_EQ(app().profileDoc.FindAttribValueEx("set_up/music"), "1");
}

TEST_F(SoundTest, NothingIsHeardFromTheBackground) {
    app().PlayMusic("sound/qingshi.s3m", true);
    app().PlaySound("sound/click.wav", true);
    app().onEnterBackground();
    EXPECT_EQ(takeJavaCalls(), "PauseGame()\n");
    app().PlayMusic("sound/battle.wav", true);
    EXPECT_TRUE(Mix_PausedMusic());
    EXPECT_EQ(app().PlaySound("sound/coins.wav", true), 0);
    EXPECT_EQ(Mix_Playing(-1), 0);
    app().onEnterForeground();
    EXPECT_FALSE(Mix_PausedMusic());
    EXPECT_TRUE(Mix_PlayingMusic());
}

}  // namespace
