// Opens the window, the sound and the folders, and lets an application run in them.
#include "host/desktop.h"

#include <SDL.h>
#include <sys/resource.h>

#include <cstdio>
#include <filesystem>
#include <thread>

#include "engine/audio.h"
#include "engine/director.h"
#include "engine/files.h"
#include "engine/texture_cache.h"
#include "engine/view.h"
#include "foundation/log.h"
#include "host/java_stand_in.h"
#include "host/options.h"
#include "host/player.h"

using namespace engine;

namespace {

void openFolders(const Options& options) {
    std::string content = options.content;
    if (content.empty()) {
        char* beside = SDL_GetBasePath();
        content = std::string(beside ? beside : "") + "content";
        SDL_free(beside);
    }
    files().setAssetsFolder(content.c_str());
    files().setWritableFolder(options.home.c_str());
}

// Sounds are played from plain files in the download folder, where a device gets them with an update. Newer
// ones stay.
void provideSounds() {
    namespace fs = std::filesystem;
    std::error_code error;
    fs::copy((files().getAssetsFolder() + "sound").c_str(), (files().getDownloadPath() + "sound").c_str(),
             fs::copy_options::recursive | fs::copy_options::update_existing, error);
    if (error) logLine("no sounds: %s", error.message().c_str());
}

void tellCosts() {
    const FrameCosts& costs = director().getCosts();
    rusage use{};
    getrusage(RUSAGE_SELF, &use);
    printf("frames      %d\n", costs.getFrames());
    printf("mean        %.2f ms\n", costs.getMean());
    printf("99 %%        %.2f ms\n", costs.getPercentile(0.99));
    printf("draw calls  %.1f a frame\n", costs.getDrawCalls());
    printf("memory      %.0f MB at most\n", double(use.ru_maxrss) / 1024);
}

// Time that flies would outrun the loader thread: a short effect would be over before its picture came.
void awaitPictures() {
    for (textures().finishLoads(); textures().getProgress().pending > 0; textures().finishLoads())
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

// In memory nobody watches, and the next frame follows at once. But what the player waits for may come from a
// server or a loader thread, and those need real time: meanwhile the game is no faster than the clock, so
// that neither his patience nor that of the game's pings runs out early.
void playFrame(bool inMemory, const Player& player) {
    if (!inMemory) return director().runFrame();
    constexpr std::chrono::duration<double> kFrame(1 / 60.0);
    const auto end = std::chrono::steady_clock::now() + kFrame;
    director().runFrame(kFrame.count());
    player.isWaiting() ? std::this_thread::sleep_until(end) : awaitPictures();
}

}  // namespace

int runOnDesktop(int count, char** words, ApplicationMaker makeApplication) {
    Options options;
    if (!readOptions(count, words, options)) return 2;
    Player player;
    if (!options.script.empty() && !player.open(options.script)) return 2;

    openFolders(options);
    provideSounds();
    View::Mode mode = options.headless ? View::Mode::memory : View::Mode::window;
    if (!view().open(options.width, options.height, mode, "Quarrymoor")) return 1;
    audio().open(!options.headless);
    setJavaSide(std::make_unique<JavaStandIn>());

    std::unique_ptr<Application> application = makeApplication();
    bool held = true;
    std::function<void()> play;
    if (!options.script.empty()) {
        play = [&] {
            held = player.play([&] { playFrame(options.headless, player); },
                               files().getWritableFolder().c_str());
        };
    }
    int result = application->run(play);
    if (options.stats) tellCosts();
    application = nullptr;
    view().close();
    return held ? result : 1;
}
