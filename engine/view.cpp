// The window or the memory that is drawn into, and how the design space lies in it.
#include "engine/view.h"

#include <cmath>

#include "engine/director.h"
#include "engine/gl_backend.h"
#include "engine/renderer.h"
#include "engine/window.h"

namespace engine {

constexpr int kFramesToRest = 6;

View& view() {
    static View& instance = *new View;
    return instance;
}

View::View() = default;
View::~View() = default;

bool View::open(int width, int height, Mode mode, const char* title) {
    if (gl_) close();
    frameSize_ = {float(width), float(height)};
    setDesign(kDesignSize, ResolutionPolicy::showAll);
    if (mode == Mode::nothing) return true;

    if (mode != Mode::given) {
        window_ = Window::open(width, height, title, mode == Mode::memory);
        if (!window_) return false;
        frameSize_ = window_->getPixels();
        layOut();
    }
    auto backend = std::make_unique<GlBackend>();
    gl_ = backend.get();
    gl_->onlyCount(mode == Mode::memory);
    renderer().setBackend(std::move(backend));
    return true;
}

void View::close() {
    gl_ = nullptr;
    renderer().setBackend(nullptr);
    window_ = nullptr;
}

void View::pollEvents() {
    if (window_) window_->pollEvents();
    if (framesToRest_ > 0 && --framesToRest_ == 0) letterScale_ = scale_;
}

void View::present() {
    if (window_) window_->present();
}

std::unique_ptr<Image> View::takePicture() {
    if (!gl_) return nullptr;
    bool onlyCounts = gl_->onlyCount(false);
    director().draw();
    gl_->onlyCount(onlyCounts);
    return gl_->readPixels();
}

void View::setDesign(Size size, ResolutionPolicy policy) {
    designSize_ = size;
    policy_ = policy;
    layOut();
}

void View::resize(Size pixels) {
    frameSize_ = pixels;
    centre(std::min(double(pixels.width) / visible_.width, double(pixels.height) / visible_.height));
    framesToRest_ = kFramesToRest;
}

void View::layOut() {
    double x = double(frameSize_.width) / designSize_.width;
    double y = double(frameSize_.height) / designSize_.height;
    double scale = policy_ == ResolutionPolicy::fill ? std::max(x, y) : std::min(x, y);
    centre(scale);
    letterScale_ = scale_;
    Rect frame{float(-viewport_.x / scale), float(-viewport_.y / scale), float(frameSize_.width / scale),
               float(frameSize_.height / scale)};
    visible_ = Rect({}, designSize_).intersection(frame);
}

// The design space begins on a whole pixel, or a picture shown at its own size would blur.
void View::centre(double scale) {
    Size size{float(designSize_.width * scale), float(designSize_.height * scale)};
    Point origin{std::round((frameSize_.width - size.width) / 2),
                 std::round((frameSize_.height - size.height) / 2)};
    scale_ = float(scale);
    viewport_ = {origin.x, origin.y, std::round(size.width), std::round(size.height)};
}

Transform View::getDesignTransform() const {
    return {scale_, 0, 0, scale_, viewport_.x, viewport_.y};
}

void View::composeBeside(const Rect& field) {
    Point topLeft = toFrame({field.x, field.top()}), bottomRight = toFrame({field.right(), field.y});
    if (window_)
        window_->composeBeside({topLeft, Size{bottomRight.x - topLeft.x, bottomRight.y - topLeft.y}});
}

Point View::toDesign(Point framePixel) const {
    return {(framePixel.x - viewport_.x) / scale_, (frameSize_.height - framePixel.y - viewport_.y) / scale_};
}

Point View::toFrame(Point design) const {
    Point p = getDesignTransform()(design);
    return {p.x, frameSize_.height - p.y};
}

}  // namespace engine
