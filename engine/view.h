// The window or the memory that is drawn into, and how the design space of 1280 x 720 points lies in it.
#pragma once

#include <memory>

#include "engine/image.h"
#include "engine/values.h"

namespace engine {

constexpr Size kDesignSize{1280, 720};

class GlBackend;
class Window;

enum class ResolutionPolicy { fill = 1, showAll = 2 };

class View {
public:
    enum class Mode {
        window,
        memory,   // drawn by the real renderer, without display
        given,    // into the present OpenGL context, which somebody else has made and shows
        nothing,  // for tests: no graphics at all, drawing is recorded
    };
    // False and one log line where that can't be. Afterwards the renderer draws there; for `nothing`
    // it is left as it is.
    bool open(int width, int height, Mode mode, const char* title = "");
    void close();
    // The window has another size now. What was to be seen before lies in its middle, as large as fits.
    void resize(Size pixels);
    // Window events go to input(), the application and the director.
    void pollEvents();
    // Shows what was drawn.
    void present();
    // The running scene as it is now. In memory nothing else is ever drawn to the end: that would cost far
    // more than all the rest of a frame.
    std::unique_ptr<Image> takePicture();

    void setDesign(Size size, ResolutionPolicy policy);
    Size getDesignSize() const { return designSize_; }
    Size getFrameSize() const { return frameSize_; }  // pixels
    // Where the design space lies: pixels, origin bottom left. Reaches beyond the frame when it fills it.
    Rect getViewport() const { return viewport_; }
    Point getVisibleOrigin() const { return visible_.origin(); }  // points
    Size getVisibleSize() const { return visible_.size(); }
    // Frame pixels, origin top left, to design points and back.
    Point toDesign(Point framePixel) const;
    Point toFrame(Point design) const;
    // Design points to frame pixels, origin bottom left.
    Transform getDesignTransform() const;
    // Pixels a point, for letters to be sharp. While the window is being resized they only stretch: to draw
    // all of them anew takes a few frames.
    float getLetterScale() const { return letterScale_; }
    // Where characters are composed, the list of choices opens beside this place, in design points.
    void composeBeside(const Rect& field);

private:
    View();
    ~View();
    friend View& view();
    void layOut();
    void centre(double scale);

    std::unique_ptr<Window> window_;
    GlBackend* gl_ = nullptr;  // the renderer's

    Size frameSize_ = kDesignSize, designSize_ = kDesignSize;
    ResolutionPolicy policy_ = ResolutionPolicy::showAll;
    float scale_ = 1;  // pixels a point
    float letterScale_ = 1;
    int framesToRest_ = 0;  // until the window counts as resized
    Rect viewport_{{}, kDesignSize}, visible_{{}, kDesignSize};
};

View& view();

}  // namespace engine
