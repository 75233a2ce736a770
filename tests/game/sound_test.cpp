// Music and effects, on a sound device that plays into nothing.
#include <SDL_mixer.h>

#include "engine/audio.h"
#include "tests/game/game_test.h"

namespace {

struct SoundTest : GameTest {
    void SetUp() override {
        GameTest::SetUp();
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        engine::audio().open(true);
        std::filesystem::copy(contentFolder / "sound", home / "download/sound");
    }
    ~SoundTest() override { unsetenv("SDL_AUDIODRIVER"); }
    XString downloaded(const char* name) const { return (home / "download" / name).c_str(); }
};

TEST_F(SoundTest, NamesLeadToPlainFilesInTheDownloadFolder) {
    writeContent("Hit.mp_", "x");
    writeContent("both.ogg", "x");
    writeContent("both.og_", "x");
    EXPECT_EQ(app().GetAudioRealPath("Hit.mp3"), downloaded("Hit.mp_"));
    EXPECT_EQ(app().GetAudioRealPath("both.ogg"), downloaded("both.ogg"));
    EXPECT_EQ(app().GetAudioRealPath(downloaded("Hit.mp3")), downloaded("Hit.mp_"));
    for (const char* name : {"", "missing.wav", "sound", "config/qm_client.xml"}) {
        EXPECT_EQ(app().GetAudioRealPath(name), "") << name;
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
    EXPECT_EQ(app().PlaySound(downloaded("sound/click.wav"), true), 0);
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
    app().PlayMusic("sound/login.wav", true);
    app().set_CanPlayMusic(false);
    app().PlayMusic("sound/town.wav", true);
    app().PlayMusic("sound/battle.wav", false);
    app().PlayMusic("sound/missing.wav", true);
    EXPECT_FALSE(Mix_PlayingMusic());
    EXPECT_EQ(app().PlaySound("sound/click.wav", false), 0);

    app().set_CanPlaySound(true);
    EXPECT_NE(app().PlaySound("sound/click.wav", false), 0);
    EXPECT_FALSE(Mix_PlayingMusic());

    app().set_CanPlayMusic(true);
    EXPECT_TRUE(Mix_PlayingMusic());
    EXPECT_EQ(app().currentMusic, downloaded("sound/town.wav"));
    EXPECT_EQ(app().profileDoc.FindAttribValueEx("set_up/music"), "1");
}

TEST_F(SoundTest, TheMusicRestsInTheBackground) {
    app().PlayMusic("sound/town.wav", true);
    app().onEnterBackground();
    EXPECT_TRUE(Mix_PausedMusic());
    EXPECT_EQ(takeJavaCalls(), "PauseGame()\n");
    app().onEnterForeground();
    EXPECT_FALSE(Mix_PausedMusic());
}

}  // namespace
