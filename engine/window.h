// The window on the desktop, or the same in memory where there is no display: a place for OpenGL to draw in,
// and the events of mouse, fingers, keys and game pads.
#pragma once

#include <memory>
#include <string>

#include "engine/values.h"

struct SDL_Window;
struct SDL_KeyboardEvent;
union SDL_Event;

namespace engine {

class Window {
public:
    // Null and one log line where there is no display or no OpenGL ES 2.0. Its context is the present one.
    static std::unique_ptr<Window> open(int width, int height, const char* title, bool inMemory);
    ~Window();

    // Events wait in input() for the frame; closing asks the director for the end.
    void pollEvents();
    // Shows what was drawn.
    void present();
    // The window itself is measured in units of the desktop, and each may be several pixels.
    Size getPixels() const;
    void composeBeside(const Rect& pixels);

private:
    Window(SDL_Window* window, void* context) : window_(window), context_(context) {}

    void followTextReceiver();
    Size getPixelsOfUnit() const;
    void handle(const SDL_Event& event);
    void handleMouse(const SDL_Event& event);
    void handleFinger(const SDL_Event& event);
    void handleKey(const SDL_KeyboardEvent& key);
    void switchFullScreen();
    void minimise(bool on);
    void handOnTypedText();

    SDL_Window* window_;
    void* context_;
    bool minimised_ = false;
    std::string typed_;  // long texts come in pieces
};

}  // namespace engine
