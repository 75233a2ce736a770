// Textures and the cache that loads them, now or on a loader thread.
#pragma once

#include <functional>

#include "engine/image.h"

namespace engine {

class Texture : public Object {
public:
    // The picture is not kept. After the context was lost, a texture of the cache reloads its file by itself;
    // any other is made again empty, and `redraw` may fill it.
    static Texture* create(const Image& image, std::function<void()> redraw = {});
    // Replaces a part of the picture; x and y count from the top left.
    void write(int x, int y, const Image& part);

    int getWidth() const { return width_; }
    int getHeight() const { return height_; }
    bool hasAlpha() const { return hasAlpha_; }
    // From the top left. False outside, true where the picture has no alpha.
    bool isSolidAt(int x, int y) const;
    uint32_t getName() const { return name_; }  // the renderer's

private:
    int width_ = 0, height_ = 0;
    bool hasAlpha_ = false;
    uint32_t name_ = 0;
};

class TextureCache {
public:
    // Cached, or read and decoded now; null and one log line when that fails.
    Texture* load(const XString& name, Pretreatment* treatment = nullptr);
    // Already cached: `done` runs inside the call. Else it runs in a later frame, with null when loading
    // failed.
    void loadLater(const XString& name, Pretreatment* treatment = nullptr, Callback<Texture*> done = {});

    struct Progress {
        int loaded = 0, pending = 0, total = 0;  // since the batch began; failed loads count as loaded
    };
    Progress getProgress() const;

    void remove(const XString& name, Pretreatment* treatment = nullptr);
    // Drops all textures that only the cache holds.
    void purge();

    // The director's: delivers what the loader thread has finished.
    void finishLoads();
    // After the context was lost: every texture that exists is made again.
    void reloadAll();
    void end();
};

TextureCache& textures();

}  // namespace engine
