// The window, its OpenGL context, and what its events mean to the game.
#include "engine/window.h"

#include <SDL.h>

#include <cstdlib>
#include <utility>

#include "engine/application.h"
#include "engine/director.h"
#include "engine/view.h"
#include "foundation/log.h"

namespace engine {

namespace {

constexpr int kLeastWidth = 320, kLeastHeight = 180;
constexpr int64_t kMouse = -1;  // as a finger; those of touch screens count from 0

struct PadKey {
    int key;
    int code;
};
constexpr PadKey kPadKeys[] = {
    {SDLK_UP, 19}, {SDLK_DOWN, 20}, {SDLK_LEFT, 21}, {SDLK_RIGHT, 22},   {SDLK_a, 96},
    {SDLK_b, 97},  {SDLK_x, 99},    {SDLK_y, 100},   {SDLK_RETURN, 108}, {SDLK_KP_ENTER, 108},
};
constexpr PadKey kPadButtons[] = {
    {SDL_CONTROLLER_BUTTON_DPAD_UP, 19},   {SDL_CONTROLLER_BUTTON_DPAD_DOWN, 20},
    {SDL_CONTROLLER_BUTTON_DPAD_LEFT, 21}, {SDL_CONTROLLER_BUTTON_DPAD_RIGHT, 22},
    {SDL_CONTROLLER_BUTTON_A, 96},         {SDL_CONTROLLER_BUTTON_B, 97},
    {SDL_CONTROLLER_BUTTON_X, 99},         {SDL_CONTROLLER_BUTTON_Y, 100},
    {SDL_CONTROLLER_BUTTON_START, 108},
};

// 0 when it means nothing to the game.
template <size_t n>
int padCode(const PadKey (&table)[n], int key) {
    for (const PadKey& entry : table) {
        if (entry.key == key) return entry.code;
    }
    return 0;
}

// On a keyboard without Latin letters the place of the key tells.
int letterOf(const SDL_Keysym& key) {
    constexpr int kLastLatin = 0x24F;
    const bool isLetter = key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z;
    const bool isForeign = key.sym > kLastLatin && key.sym < SDLK_SCANCODE_MASK;  // and no arrow put there
    return isLetter && isForeign ? 'a' + (key.scancode - SDL_SCANCODE_A) : key.sym;
}

void padKey(int code, bool down) {
    if (code != 0) input().pad(down, code);
}

// Display and driver stay to the end of the process: an unloaded driver leaves memory behind.
bool openDisplay(bool inMemory) {
    if (SDL_WasInit(SDL_INIT_VIDEO)) return true;
    SDL_SetHint(SDL_HINT_VIDEODRIVER, inMemory ? "offscreen" : "x11,wayland");
    if (inMemory) setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);  // the same pictures on every machine
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");          // a finger is no second mouse
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");  // shows itself what is not yet composed to the end
    uint32_t systems = inMemory ? SDL_INIT_VIDEO : SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER;
    if (SDL_InitSubSystem(systems) != 0) return false;
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    return SDL_GL_LoadLibrary(nullptr) == 0;
}

// Its picture is centred: with a title bar above, it needs as much below.
bool hasRoomFor(int width, int height) {
    constexpr int kTitleBar = 40;
    SDL_Rect room;
    return SDL_GetDisplayUsableBounds(0, &room) != 0 || (room.w >= width && room.h >= height + 2 * kTitleBar);
}

}  // namespace

std::unique_ptr<Window> Window::open(int width, int height, const char* title, bool inMemory) {
    if (!openDisplay(inMemory)) {
        logLine("no display: %s", SDL_GetError());
        return nullptr;
    }
    SDL_Window* window =
        SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                         SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    void* context = window ? SDL_GL_CreateContext(window) : nullptr;
    std::unique_ptr<Window> result(new Window(window, context));
    if (!context) {
        logLine("no window with OpenGL ES 2.0: %s", SDL_GetError());
        return nullptr;
    }
    SDL_SetWindowMinimumSize(window, kLeastWidth, kLeastHeight);
    if (!inMemory && !hasRoomFor(width, height)) SDL_MaximizeWindow(window);
    SDL_GL_SetSwapInterval(0);  // the loop keeps the time, also while the window is covered
    return result;
}

Window::~Window() {
    if (context_) SDL_GL_DeleteContext(context_);
    if (window_) SDL_DestroyWindow(window_);
}

void Window::present() {
    SDL_GL_SwapWindow(window_);
}

Size Window::getPixels() const {
    int width, height;
    SDL_GL_GetDrawableSize(window_, &width, &height);
    return {float(width), float(height)};
}

Size Window::getPixelsOfUnit() const {
    int width, height;
    SDL_GetWindowSize(window_, &width, &height);
    Size pixels = getPixels();
    return {pixels.width / float(width), pixels.height / float(height)};
}

void Window::composeBeside(const Rect& pixels) {
    const Size unit = getPixelsOfUnit();
    SDL_Rect place{int(pixels.x / unit.width), int(pixels.y / unit.height), int(pixels.width / unit.width),
                   int(pixels.height / unit.height)};
    SDL_SetTextInputRect(&place);
}

void Window::pollEvents() {
    followTextReceiver();
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        handle(event);
    }
    handOnTypedText();
}

void Window::followTextReceiver() {
    bool typing = input().getTextReceiver() != nullptr;
    if (typing == bool(SDL_IsTextInputActive())) return;
    typing ? SDL_StartTextInput() : SDL_StopTextInput();
}

void Window::handle(const SDL_Event& event) {
    if (event.type == SDL_TEXTINPUT) {
        typed_ += event.text.text;
        return;
    }
    handOnTypedText();
    switch (event.type) {
        case SDL_QUIT:
            return director().requestEnd();
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) view().resize(getPixels());
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) minimise(true);
            if (event.window.event == SDL_WINDOWEVENT_RESTORED) minimise(false);
            return;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
        case SDL_MOUSEMOTION:
            return handleMouse(event);
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            return handleFinger(event);
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            return handleKey(event.key);
        case SDL_CONTROLLERDEVICEADDED:
            SDL_GameControllerOpen(event.cdevice.which);
            return;
        case SDL_CONTROLLERDEVICEREMOVED:
            return SDL_GameControllerClose(SDL_GameControllerFromInstanceID(event.cdevice.which));
        case SDL_CONTROLLERBUTTONDOWN:
        case SDL_CONTROLLERBUTTONUP:
            return padKey(padCode(kPadButtons, event.cbutton.button), event.type == SDL_CONTROLLERBUTTONDOWN);
    }
}

void Window::handOnTypedText() {
    if (typed_.empty()) return;
    input().text(typed_.c_str());
    typed_.clear();
}

// The connection to the server lives on while nothing is drawn.
void Window::minimise(bool on) {
    if (std::exchange(minimised_, on) == on) return;
    director().setDrawing(!on);
    if (on) input().fingersLost();
    Application* application = Application::get();
    if (!application) return;
    on ? application->onEnterBackground() : application->onEnterForeground();
}

void Window::handleMouse(const SDL_Event& event) {
    const Size unit = getPixelsOfUnit();
    if (event.type == SDL_MOUSEMOTION) {
        if (event.motion.state & SDL_BUTTON_LMASK) {
            input().fingerMove(kMouse, float(event.motion.x) * unit.width,
                               float(event.motion.y) * unit.height);
        }
        return;
    }
    if (event.button.button != SDL_BUTTON_LEFT) return;
    float x = float(event.button.x) * unit.width, y = float(event.button.y) * unit.height;
    event.type == SDL_MOUSEBUTTONDOWN ? input().fingerDown(kMouse, x, y) : input().fingerUp(kMouse, x, y);
}

void Window::handleFinger(const SDL_Event& event) {
    const Size frame = getPixels();
    const SDL_TouchFingerEvent& finger = event.tfinger;
    float x = finger.x * frame.width, y = finger.y * frame.height;
    if (event.type == SDL_FINGERDOWN) input().fingerDown(finger.fingerId, x, y);
    if (event.type == SDL_FINGERMOTION) input().fingerMove(finger.fingerId, x, y);
    if (event.type == SDL_FINGERUP) input().fingerUp(finger.fingerId, x, y);
}

void Window::handleKey(const SDL_KeyboardEvent& key) {
    bool down = key.type == SDL_KEYDOWN, typing = input().getTextReceiver() != nullptr;
    int code = padCode(kPadKeys, letterOf(key.keysym));
    if (!down) return padKey(code, false);
    if (typing && key.keysym.sym == SDLK_BACKSPACE) return input().backspace();
    if (key.repeat) return;
    if (key.keysym.sym == SDLK_ESCAPE) return input().key(kKeypadBack);
    if (key.keysym.sym == SDLK_F11) return switchFullScreen();
    if (key.keysym.sym == SDLK_F1) return input().key(kKeypadMenu);
    if (!typing) return padKey(code, true);
    if (code == padCode(kPadKeys, SDLK_RETURN)) input().enter();
}

void Window::switchFullScreen() {
    const bool isFull = SDL_GetWindowFlags(window_) & SDL_WINDOW_FULLSCREEN_DESKTOP;
    SDL_SetWindowFullscreen(window_, isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

}  // namespace engine
