// Opens the window, the sound and the folders, and lets an application run in them.
#include "host/desktop.h"

#include <SDL.h>
#include <fcntl.h>
#include <malloc.h>
#include <signal.h>
#include <sys/resource.h>
#include <unistd.h>

#include <cstdio>
#include <thread>

#include "engine/audio.h"
#include "engine/director.h"
#include "engine/files.h"
#include "engine/gl_backend.h"
#include "engine/image.h"
#include "engine/slow_frames.h"
#include "engine/view.h"
#include "foundation/chance.h"
#include "foundation/log.h"
#include "host/crash_trace.h"
#include "host/java_stand_in.h"
#include "host/options.h"
#include "host/player.h"
#include "host/shared_clock.h"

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

// Large pieces of new memory take long on some machines, and the first screens would stop for them. Textures
// take the room that this leaves, and later that of decoded pictures.
void fetchMemoryAhead() {
    mallopt(M_ARENA_MAX, 1);
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 128 << 20);
    std::thread([] {
        constexpr int kWidth = 2048, kHeight = 3072;  // 24 MB
        const Image pieces[] = {{kWidth, kHeight}, {kWidth, kHeight}, {kWidth, kHeight}, {kWidth, kHeight}};
    }).detach();
}

// With it goes what the graphics driver and a crash have to say.
void sendLogTo(const std::string& path) {
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_APPEND, 0600);
    if (file < 0) return logLine("can't write %s", path.c_str());
    dup2(file, STDERR_FILENO);
    close(file);
}

// Like being told to end, which saves everything; but nohup's game goes on.
void endWithTerminal() {
    if (signal(SIGHUP, [](int) { raise(SIGTERM); }) == SIG_IGN) signal(SIGHUP, SIG_IGN);
}

void tellCosts(const Player& player) {
    const FrameCosts& costs = director().getCosts();
    rusage use{};
    getrusage(RUSAGE_SELF, &use);
    printf("frames      %d\n", costs.getFrames());
    printf("mean        %.2f ms\n", costs.getMean());
    printf("99 %%        %.2f ms\n", costs.getPercentile(0.99));
    printf("draw calls  %.1f a frame\n", costs.getDrawCalls());
    if (const auto* screen = dynamic_cast<GlBackend*>(renderer().getBackend()))
        printf("textures    %.0f MB at most\n", double(screen->getMostTextureBytes()) / (1 << 20));
    printf("memory      %.0f MB at most\n", double(use.ru_maxrss) / 1024);
    fputs(player.getWaits().c_str(), stdout);
}

}  // namespace

int runOnDesktop(int count, char** words, ApplicationMaker makeApplication) {
    traceCrashes();
    Options options;
    if (!readOptions(count, words, options)) return 2;
    Player player;
    if (!options.script.empty() && !player.open(options.script)) return 2;

    if (options.script.empty()) beginChanceAnew();
    fetchMemoryAhead();
    if (options.stats) slowFrames().watch();
    SharedClock::join();
    openFolders(options);
    View::Mode mode = options.headless ? View::Mode::memory : View::Mode::window;
    if (!view().open(options.width, options.height, mode, "Quarrymoor")) return 1;
    endWithTerminal();
    audio().open(!options.headless);
    setJavaSide(std::make_unique<JavaStandIn>());
    if (!options.log.empty()) sendLogTo(options.log);

    std::unique_ptr<Application> application = makeApplication();
    bool held = true;
    std::function<void()> play;
    if (!options.script.empty()) {
        play = [&] {
            auto nextFrame = [&] { options.headless ? player.passUnwatchedFrame() : director().runFrame(); };
            held = player.play(nextFrame, files().getWritableFolder().c_str());
        };
    }
    int result = application->run(play);
    if (options.stats) tellCosts(player);
    application = nullptr;
    view().close();
    return held ? result : 1;
}
