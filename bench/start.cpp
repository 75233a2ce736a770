// From the start of the program to its first frame, and the memory that it has used by then.
#include <GLES2/gl2.h>
#include <SDL.h>
#include <fcntl.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <string>

#include "bench/measure.h"

namespace {

// Times whole programs from outside. runProgram() starts a child and waits for its end, and
// measureStart() uses it for the showcase with a script of one line and for this very program with
// the word "window". openEmptyWindow() does the least that a program with an OpenGL window has to
// do: open it, clear it once and wait for the result.
struct Run {
    double milliseconds = 0, megabytes = 0;
};

// The time includes the child's exit. A failed fork or wait and any status but 0 give an empty
// Run, whose 0 milliseconds mean failure to the caller. The words go to execl() as they are, so
// they must be C strings.
template <class... Words>
Run runProgram(const std::string& program, const Words&... words) {
    auto start = std::chrono::steady_clock::now();
    const pid_t child = fork();
    if (child == 0) {
        const int nowhere = open("/dev/null", O_WRONLY);
        dup2(nowhere, STDOUT_FILENO);
        dup2(nowhere, STDERR_FILENO);
        execl(program.c_str(), program.c_str(), words..., nullptr);
        // Reached only if execl() failed. Unlike exit(), it doesn't write out the buffers that the
        // child inherited from its parent.
        _exit(127);
    }
    int status = 0;
    rusage use{};
    if (child < 0 || wait4(child, &status, 0, &use) < 0 || status != 0) return {};
    std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
    // Linux counts ru_maxrss in kilobytes: 51200 gives 50.
    return {time.count(), double(use.ru_maxrss) / 1024};
}

}  // namespace

bool openEmptyWindow() {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_Init(SDL_INIT_VIDEO) != 0) return false;
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_Window* window = SDL_CreateWindow("", 0, 0, 1280, 720, SDL_WINDOW_OPENGL);
    if (!SDL_GL_CreateContext(window)) return false;
    glClear(GL_COLOR_BUFFER_BIT);
    glFinish();
    return true;
}

void measureStart() {
    const std::string home = BUILD_FOLDER "/bench/home", script = BUILD_FOLDER "/bench/one-frame.txt";
    if (FILE* file = fopen(script.c_str(), "w")) {
        fputs("wait 0\n", file);
        fclose(file);
    }
    // compare() gets only the times, so the memory is kept here, from the latest run of each.
    Run game, window;
    auto startGame = [&] {
        game = runProgram(BUILD_FOLDER "/showcase", "--headless", "--home", home.c_str(), "--script",
                          script.c_str());
        return game.milliseconds;
    };
    auto startWindow = [&] {
        window = runProgram("/proc/self/exe", "window");
        return window.milliseconds;
    };
    auto [ours, theirs] = compare(1, startGame, startWindow);
    if (game.milliseconds == 0) return void(puts("start: the showcase did not run"));
    report("The showcase from its start to its first frame", ours, "an empty OpenGL window", theirs);
    report("Its memory after the first frame", game.megabytes, "an empty OpenGL window", window.megabytes,
           "MB");
}
