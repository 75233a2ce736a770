// A picture that is loaded in the background.
#include "Classes/UI/Controller/controls/AsyncPicture.h"

#include "engine/sprite.h"
#include "engine/texture_cache.h"

namespace Tarnhold {

// The texture cache holds it until it has answered, so a wish is withdrawn by emptying it.
struct AsyncPicture::Wish : engine::Object {
    Arrival arrival;

    void fulfil(engine::Texture* texture) {
        if (Arrival call = std::exchange(arrival, nullptr)) call(texture);
    }
};

AsyncPicture::AsyncPicture() = default;

AsyncPicture::~AsyncPicture() {
    cancel();
}

void AsyncPicture::load(const XString& path, Arrival arrival) {
    cancel();
    wish_ = new Wish;
    wish_->release();
    wish_->arrival = std::move(arrival);
    engine::textures().loadLater(path, nullptr, {wish_.get(), &Wish::fulfil});
}

void AsyncPicture::showOn(engine::Sprite* sprite, const XString& path) {
    if (!sprite) return cancel();
    load(path, [shown = engine::Weak(sprite)](engine::Texture* texture) {
        if (shown && texture) shown->setTexture(texture);
    });
}

void AsyncPicture::cancel() {
    if (wish_) wish_->arrival = nullptr;
    wish_ = nullptr;
}

}  // namespace Tarnhold
