// The whole game without a screen: in a home of its own, with the sample content, the local server and a Java
// side that only listens. A test drives the frames. No engine object may be left afterwards.
#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <functional>
#include <map>

#include "Classes/app/GameApp.h"
#include "engine/director.h"
#include "localserver/local_server.h"

// The time of the game and its server goes with the frames: what lasts some seconds doesn't end because the
// machine is slow.
struct FrameClock {
    FrameClock();
    ~FrameClock();
    static void pass(double seconds);
};

// Before the launch: for tests that bring files of their own, or launch more than once.
class GameStartTest : public testing::Test {
public:
    // Returns when the server has read all that was sent and the game has handled its answers to that.
    [[nodiscard]] static bool settle();

protected:
    GameStartTest();
    ~GameStartTest() override;
    // The members of a test's fixture still live while the game is taken down.
    void TearDown() override { quit(); }

    // False when the game refuses to start. No frame has run yet.
    bool launch(int width = 1280, int height = 720);
    void quit();
    static Tarnhold::GameApp& app() { return Tarnhold::gameApp(); }

    // ---- Files

    // As if an update had brought it: it hides the sample file of that name.
    void writeContent(const std::string& name, const std::string& bytes) const;
    void writeHome(const std::string& name, const std::string& bytes) const;
    std::string readHome(const std::string& name) const;  // empty when it is missing

    // ---- Time

    // Whole frames of `dt` seconds each, without waiting.
    static void frame(float dt = 1 / 30.0f, int count = 1);
    // Frames until other threads have brought it about; false after a minute of real time. Next to no time
    // passes in the game, so that no timeout strikes on a slow machine.
    [[nodiscard]] static bool runUntil(const std::function<bool()>& condition, float dt = 1e-6f);
    // The same with frames of the usual length, for what takes the game's own time.
    [[nodiscard]] static bool playUntil(const std::function<bool()>& condition) {
        return runUntil(condition, 1 / 30.0f);
    }
    static int picturesPending();
    static void loadPictures();  // next to no time passes

    // ---- The screen

    template <class T>
    static T* running() {
        return dynamic_cast<T*>(engine::director().getRunningScene());
    }
    // The first node of that class in the running scene, or null.
    template <class T>
    static T* find(engine::Node* node = engine::director().getRunningScene()) {
        if (!node) return nullptr;
        if (auto* found = dynamic_cast<T*>(node)) return found;
        for (engine::Node* child : *node->getChildren()) {
            if (T* found = find<T>(child)) return found;
        }
        return nullptr;
    }
    // The visible texts in it, one a line.
    static std::string textsIn(engine::Node* node = engine::director().getRunningScene());

    // ---- The server

    // Makes the local server the remembered one, without connecting.
    void rememberServer();
    // Returns when the server has answered the version check.
    [[nodiscard]] bool connect();

    // ---- Java

    // The calls since the last time, one a line: "ShowLoginDialog(0, 0, 2)". Java's own calls are made with
    // engine::answerGame().
    std::string takeJavaCalls() { return std::exchange(javaCalls_, {}); }
    std::map<std::string, int> javaResults;  // by method; 0 for all others

    const std::filesystem::path home;
    std::filesystem::path contentFolder = std::filesystem::absolute(SAMPLE_CONTENT);
    FrameClock clock;
    localserver::LocalServer server;

private:
    class JavaWitness;

    int objectsBefore_ = engine::Object::countLiving();
    std::string javaCalls_;
    std::unique_ptr<Tarnhold::GameApp> app_;
};

// The game is running, its texts and tables are loaded, and it shows an empty scene that does nothing by
// itself.
class GameTest : public GameStartTest {
protected:
    void SetUp() override { startOn(1280, 720); }
    void startOn(int width, int height, const char* language = nullptr);
};
