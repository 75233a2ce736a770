// The game's test fixture.
#include "tests/game/game_test.h"

#include <atomic>
#include <fstream>
#include <sstream>

#include "Classes/UI/Controller/controls/CommonScene.h"
#include "Classes/att/attribute_content.h"
#include "Classes/common/device_clock.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/unanswered.h"
#include "engine/files.h"
#include "engine/java.h"
#include "engine/label.h"
#include "engine/renderer.h"
#include "engine/texture_cache.h"
#include "foundation/translate.h"
#include "tests/engine/disk_files.h"
#include "tests/eventually.h"
#include "tests/game/play.h"

using namespace Tarnhold;

namespace {

// Each test begins at noon, so that no midnight comes in the middle of it.
time_t noon;
std::atomic<double> secondsSince;

time_t gameTime(time_t*) {
    return noon + time_t(secondsSince);
}

fs::path makeHome() {
    std::string name = fs::temp_directory_path() / "quarrymoor.XXXXXX";
    return mkdtemp(name.data());
}

}  // namespace

class GameStartTest::JavaWitness : public engine::JavaSide {
public:
    explicit JavaWitness(GameStartTest& test) : test_(test) {}

    int call(const char* method, char, std::span<const engine::JavaValue> arguments) override {
        std::string values;
        for (const engine::JavaValue& value : arguments) {
            if (&value != arguments.data()) values += ", ";
            values += value.text() ? value.text()->c_str() : std::to_string(*value.number());
        }
        test_.javaCalls_ += method + ("(" + values + ")\n");
        return test_.javaResults[method];
    }

private:
    GameStartTest& test_;
};

FrameClock::FrameClock() {
    constexpr int kNoonInChina = 4 * 3600;
    noon = serverDay(time(nullptr)) * kSecondsEachDay + kNoonInChina;
    secondsSince = 0;
    readClock = gameTime;
}

FrameClock::~FrameClock() {
    readClock = std::time;
}

void FrameClock::pass(double seconds) {
    secondsSince = secondsSince + seconds;
}

GameStartTest::GameStartTest() : home(makeHome()), server({.filesFolder = (home / "server").c_str()}) {
    EXPECT_TRUE(server.announce(home.c_str()));
    engine::setJavaSide(std::make_unique<JavaWitness>(*this));
}

GameStartTest::~GameStartTest() {
    engine::setJavaSide(nullptr);
    fs::remove_all(home);
    EXPECT_EQ(engine::Object::countLiving(), objectsBefore_)
        << "something is still held after the game's end";
}

bool GameStartTest::launch(int width, int height) {
    server.change([&](localserver::World&) {
        engine::files().setAssetsFolder(contentFolder.c_str());
        engine::files().setWritableFolder(home.c_str());
        theAtt.unload();  // what the server has looked for meanwhile
    });
    if (picturesFolder()) {
        engine::view().open(width, height, engine::View::Mode::memory);
    } else {
        engine::view().open(width, height, engine::View::Mode::nothing);
        engine::renderer().setBackend(std::make_unique<engine::RecordingBackend>());
    }
    app_ = std::make_unique<GameApp>();
    return app_->launch();
}

void GameStartTest::quit() {
    if (!app_) return;
    engine::director().end();
    app_ = nullptr;
    engine::emptyAutoreleasePool();
    engine::view().close();
    // The server may still be reading the last requests, and for that the tables.
    server.change([](localserver::World&) {
        engine::files().end();
        theAtt.unload();
    });
}

void GameStartTest::writeContent(const std::string& name, const std::string& bytes) const {
    write(home / "download" / name, bytes);
}

void GameStartTest::writeHome(const std::string& name, const std::string& bytes) const {
    write(home / name, bytes);
}

std::string GameStartTest::readHome(const std::string& name) const {
    std::ostringstream bytes;
    bytes << std::ifstream(home / name, std::ios::binary).rdbuf();
    return bytes.str();
}

void GameStartTest::frame(float dt, int count) {
    for (int i = 0; i < count; ++i) {
        FrameClock::pass(double(dt));
        engine::director().frame(dt);
    }
}

bool GameStartTest::runUntil(const std::function<bool()>& condition, float dt) {
    const auto meanwhile = [&] {
        if (condition()) return true;
        frame(dt);
        return false;
    };
    // Where the game's own time passes, it is the frames that bring it about.
    return dt < 1e-3f ? eventually(meanwhile) : eventually(meanwhile, std::chrono::microseconds(100));
}

int GameStartTest::picturesPending() {
    return engine::textures().getProgress().pending;
}

void GameStartTest::loadPictures() {
    ASSERT_TRUE(runUntil([] { return picturesPending() == 0; }));
}

std::string GameStartTest::textsIn(engine::Node* node) {
    if (!node || !node->isVisible()) return {};
    auto* label = dynamic_cast<engine::Texted*>(node);
    std::string texts = label && !label->getString().IsEmpty() ? (label->getString() + '\n').c_str() : "";
    for (engine::Node* child : *node->getChildren()) {
        texts += textsIn(child);
    }
    return texts;
}

void GameStartTest::rememberServer() {
    app().lastServer = {"local", "127.0.0.1", server.gamePort(), true};
}

bool GameStartTest::connect() {
    rememberServer();
    return app().connectToServer(nullptr) && runUntil([] { return app().gameClient.isConnected(); }) &&
           settle();
}

// The server answers in order, so a ping comes back behind everything else. That of a request may follow it.
bool GameStartTest::settle() {
    NetPacket_Ping ping;
    ping.value = app().lastPingReply + 1;
    app().netSend(ping);
    return app().gameClient.isConnected() &&
           runUntil([&] { return app().lastPingReply == ping.value || !unansweredRequests().awaitsPing(); });
}

void GameTest::startOn(int width, int height, const char* language) {
    ASSERT_TRUE(launch(width, height));
    engine::director().runScene(engine::make<CommonScene>());
    frame();
    app().languageThread.Join();
    if (language) ASSERT_TRUE(__language_initialize(language));
    theAtt.initGlobalDatabase();
    takeJavaCalls();
}
