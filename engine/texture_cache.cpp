// The texture cache and its loader thread: files are read, decoded and treated there, textures are made and
// callbacks called on the main thread.
#include "engine/texture_cache.h"

#include "engine/files.h"
#include "engine/slow_frames.h"

namespace engine {

namespace {

// Differently treated pictures are separate entries.
XString keyOf(const XString& name, const Pretreatment* treatment) {
    XString key = cleanName(name);
    if (!treatment) return key;
    XString hash;
    treatment->GetHashString(hash);
    return key + '\n' + hash;
}

// Whoever has just been given the texture may go on using it to the end of the frame.
void drop(Texture* texture) {
    texture->retain();
    texture->autorelease();
}

}  // namespace

TextureCache& textures() {
    static TextureCache& instance = *new TextureCache;
    return instance;
}

// ---- now

Texture* TextureCache::load(const XString& name, Pretreatment* treatment) {
    XString key = keyOf(name, treatment);
    if (auto cached = textures_.find(key); cached != textures_.end()) return cached->second.texture;
    const double began = processorTime();
    auto image = Image::read(name, treatment);
    slowFrames().tell(name, processorTime() - began);
    if (!image) return nullptr;
    if (auto load = loads_.find(key); load != loads_.end()) count(*load->second);
    return keep(key, name, treatment, *image, PixelMask(*image));
}

Texture* TextureCache::keep(const XString& key, const XString& name, Pretreatment* treatment,
                            const Image& image, PixelMask solid) {
    auto* texture = new Texture(image, std::move(solid));
    texture->file_ = name;
    texture->treatment_ = treatment;
    textures_[key].texture = texture;
    texture->release();
    return texture;
}

void TextureCache::remove(const XString& name, Pretreatment* treatment) {
    auto cached = textures_.find(keyOf(name, treatment));
    if (cached == textures_.end()) return;
    drop(cached->second.texture);
    textures_.erase(cached);
}

void TextureCache::removeAll(const std::function<bool(const XString& name)>& isOutdated) {
    std::erase_if(textures_, [&](const auto& entry) {
        const bool outdated = isOutdated(entry.second.texture->getFile());
        if (outdated) drop(entry.second.texture);
        return outdated;
    });
}

void TextureCache::purge() {
    std::erase_if(textures_, [](const auto& entry) {
        const auto& [texture, reserved] = entry.second;
        bool unused = !reserved && texture->getReferenceCount() == 1;
        if (unused) drop(texture);
        return unused;
    });
}

void TextureCache::resetReserve(bool open) {
    reserving_ = open;
    for (auto& [key, entry] : textures_)
        entry.reserved = false;
    for (auto& [key, load] : loads_)
        load->reserved = false;
}

// ---- later

void TextureCache::loadLater(const XString& name, Pretreatment* treatment, Callback<Texture*> done) {
    XString key = keyOf(name, treatment);
    const bool reserved = reserving_ && !done;
    if (auto cached = textures_.find(key); cached != textures_.end()) {
        cached->second.reserved |= reserved;
        Held<Texture> texture = cached->second.texture;
        return done(texture);
    }
    Load*& waiting = loads_[key];
    if (waiting) {
        waiting->reserved |= reserved;
        return waiting->waiting.push_back(std::move(done));
    }

    if (loaded_ == total_) loaded_ = total_ = 0;
    ++total_;
    auto load = std::make_unique<Load>();
    load->key = key;
    load->name = name;
    load->treatment = treatment;
    load->reserved = reserved;
    load->waiting.push_back(std::move(done));
    waiting = load.get();
    std::lock_guard lock(loader_.mutex);
    loader_.add(std::move(load));
}

void TextureCache::read(std::unique_ptr<Load> load, Loader::Lock& lock) {
    lock.unlock();
    load->image = Image::read(load->name, load->treatment);
    if (load->image) load->solid = std::make_unique<PixelMask>(*load->image);
    lock.lock();
    finished_.push_back(std::move(load));
}

void TextureCache::finishLoads(double milliseconds) {
    if (loads_.empty()) return;
    const double end = processorTime() + milliseconds;
    do {
        std::unique_lock lock(loader_.mutex);
        if (finished_.empty()) return;
        const std::unique_ptr<Load> load = std::move(finished_.front());
        finished_.pop_front();
        lock.unlock();
        finish(*load);
    } while (processorTime() < end);
}

void TextureCache::finish(Load& load) {
    auto cached = textures_.find(load.key);  // it may have been loaded at once meanwhile
    Held<Texture> texture = cached != textures_.end() ? cached->second.texture : nullptr;
    if (!texture && load.image) {
        texture = keep(load.key, load.name, load.treatment, *load.image, std::move(*load.solid));
    }
    if (texture) textures_[load.key].reserved |= load.reserved;
    load.image = nullptr;
    count(load);
    loads_.erase(load.key);
    for (const Callback<Texture*>& done : load.waiting) {
        done(texture);
    }
}

void TextureCache::count(Load& load) {
    if (!std::exchange(load.counted, true)) ++loaded_;
}

void TextureCache::end() {
    loader_.end();
    loads_.clear();
    finished_.clear();
    textures_.clear();
    loaded_ = total_ = 0;
}

}  // namespace engine
