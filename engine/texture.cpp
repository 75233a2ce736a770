// Textures: made from pictures, and made again after the graphics context was lost.
#include "engine/texture.h"

#include <unordered_set>

#include "engine/renderer.h"
#include "foundation/log.h"

namespace engine {

namespace {

std::unordered_set<Texture*>& living() {
    static auto& all = *new std::unordered_set<Texture*>;
    return all;
}

uint32_t upload(const Image& image) {
    RenderBackend* backend = renderer().getBackend();
    return backend ? backend->createTexture(image) : 0;
}

}  // namespace

Texture::Texture(const Image& image, PixelMask solid)
    : width_(image.getWidth()), height_(image.getHeight()), solid_(std::move(solid)), name_(upload(image)) {
    living().insert(this);
}

Texture::~Texture() {
    living().erase(this);
    renderer().finishWith(this);
    if (RenderBackend* backend = renderer().getBackend()) backend->deleteTexture(name_);
}

Texture* Texture::create(const Image& image, std::function<void()> redraw) {
    auto* texture = new Texture(image, PixelMask(image));
    texture->redraw_ = std::move(redraw);
    texture->autorelease();
    return texture;
}

void Texture::write(int x, int y, const Image& part) {
    if (x < 0 || y < 0 || x + part.getWidth() > width_ || y + part.getHeight() > height_) {
        return logLine("a part doesn't fit into its texture");
    }
    solid_.write(x, y, part);
    renderer().finishWith(this);
    if (RenderBackend* backend = renderer().getBackend()) backend->updateTexture(name_, x, y, part);
}

// The size stays, whatever the file holds now: nodes notice nothing.
void Texture::reload() {
    auto image = file_.IsEmpty() ? nullptr : Image::read(file_, treatment_);
    if (!image) image = std::make_unique<Image>(width_, height_);
    name_ = upload(*image);
    if (redraw_) redraw_();
}

void Texture::reloadAll() {
    std::vector<Held<Texture>> all(living().begin(), living().end());
    for (const Held<Texture>& texture : all) {
        texture->name_ = 0;  // the old names may be given to others now
    }
    for (const Held<Texture>& texture : all) {
        texture->reload();
    }
}

}  // namespace engine
