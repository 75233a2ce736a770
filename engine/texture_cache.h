// Keeps textures under their names and loads them, now or on a loader thread.
#pragma once

#include <deque>
#include <functional>
#include <unordered_map>

#include "engine/texture.h"
#include "foundation/worker.h"

namespace engine {

class TextureCache {
public:
    // Cached, or read and decoded now; null and one log line when that fails. Valid to the end of the frame,
    // whatever is purged meanwhile.
    Texture* load(const XString& name, Pretreatment* treatment = nullptr);
    // Already cached: `done` runs inside the call. Else it runs in a later frame, with null when loading
    // failed.
    void loadLater(const XString& name, Pretreatment* treatment = nullptr, Callback<Texture*> done = {});

    struct Progress {
        int loaded = 0, pending = 0, total = 0;  // since the batch began; failed loads count as loaded
    };
    Progress getProgress() const { return {loaded_, total_ - loaded_, total_}; }

    void remove(const XString& name, Pretreatment* treatment = nullptr);
    void removeAll(const std::function<bool(const XString& name)>& isOutdated);
    // Drops all textures that only the cache holds, but for the reserve.
    void purge();
    // The reserve is what is loaded without a callback from now on. It takes the place of a former one.
    void openReserve() { resetReserve(true); }
    void closeReserve() { resetReserve(false); }

    // The director's: delivers what the loader thread has finished, for about this long. One comes in any
    // case.
    void finishLoads(double milliseconds = 4);
    void end();

private:
    // One decoding, whoever waits for it.
    struct Load {
        XString key, name;
        Held<Pretreatment> treatment;
        std::vector<Callback<Texture*>> waiting;  // the main thread's
        bool counted = false;                     // as loaded
        bool reserved = false;
        std::unique_ptr<Image> image;  // the loader's until it is finished, like the next
        std::unique_ptr<PixelMask> solid;
    };
    using Loader = Worker<std::unique_ptr<Load>>;
    struct Entry {
        Held<Texture> texture;
        bool reserved = false;
    };
    template <class T>
    using ByKey = std::unordered_map<XString, T, Tovic::hash_string, Tovic::equal_string>;

    Texture* keep(const XString& key, const XString& name, Pretreatment* treatment, const Image& image,
                  PixelMask solid);
    void resetReserve(bool open);
    void count(Load& load);
    void finish(Load& load);
    void read(std::unique_ptr<Load> load, Loader::Lock& lock);  // the loader's

    ByKey<Entry> textures_;
    bool reserving_ = false;
    ByKey<Load*> loads_;  // asked for and not yet delivered
    int loaded_ = 0, total_ = 0;

    std::deque<std::unique_ptr<Load>> finished_;  // guarded by the loader's mutex
    Loader loader_{[this](auto load, auto& lock) { read(std::move(load), lock); }};
};

TextureCache& textures();

}  // namespace engine
