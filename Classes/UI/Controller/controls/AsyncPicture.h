// A picture that is loaded in the background for a control which may show something else by the time it
// comes.
#pragma once

#include <functional>

#include "engine/object.h"
#include "foundation/xstring.h"

namespace engine {
class Sprite;
class Texture;
}  // namespace engine

namespace Tarnhold {

// A member of the control, one for each place that shows a picture. Only the last wish counts: the answers to
// earlier ones are dropped, as is one that comes after `cancel` or after the control's end.
class AsyncPicture {
public:
    using Arrival = std::function<void(engine::Texture*)>;

    AsyncPicture();
    ~AsyncPicture();
    AsyncPicture(const AsyncPicture&) = delete;
    AsyncPicture& operator=(const AsyncPicture&) = delete;

    // `arrival` gets null when the picture can't be loaded. For a cached one it runs inside the call.
    void load(const XString& path, Arrival arrival);
    // The sprite, which may be null, takes the picture and its size.
    void showOn(engine::Sprite* sprite, const XString& path);
    void cancel();

private:
    struct Wish;
    engine::Held<Wish> wish_;
};

}  // namespace Tarnhold
