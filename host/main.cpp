// The desktop program: opens the window, the sound and the folders, and lets the game run in them.
#include <SDL.h>
#include <sys/resource.h>

#include <cstdio>
#include <thread>

#include "engine/audio.h"
#include "engine/director.h"
#include "engine/files.h"
#include "engine/view.h"
#include "host/java_stand_in.h"
#include "host/options.h"
#include "host/player.h"
#include "host/showcase/showcase.h"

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

// In memory nobody watches, and the next frame follows at once. Loader threads and a server on the same
// machine still need a moment for their part.
void playFrame(bool inMemory) {
    if (!inMemory) return director().runFrame();
    director().runFrame(1 / 60.0);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

}  // namespace

int main(int count, char** words) {
    Options options;
    if (!readOptions(count, words, options)) return 2;
    Player player;
    if (!options.script.empty() && !player.open(options.script)) return 2;

    openFolders(options);
    View::Mode mode = options.headless ? View::Mode::memory : View::Mode::window;
    if (!view().open(options.width, options.height, mode, "Quarrymoor")) return 1;
    audio().open(!options.headless);
    setJavaSide(std::make_unique<JavaStandIn>());

    showcase::Showcase game;
    bool held = true;
    std::function<void()> play;
    if (!options.script.empty()) {
        play = [&] {
            held = player.play([&] { playFrame(options.headless); }, files().getWritableFolder().c_str());
        };
    }
    int result = game.run(play);
    if (options.stats) tellCosts();
    view().close();
    return held ? result : 1;
}
