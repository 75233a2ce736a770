// Effects from particle files: petals, sparks, smoke.
#pragma once

#include <random>
#include <vector>

#include "engine/sprite.h"
#include "engine/texture_cache.h"

namespace engine {

// Never removes itself.
class ParticleSystem : public Node {
public:
    static ParticleSystem* create(const XString& file) { return make<ParticleSystem>(file); }
    ParticleSystem() { setAnchorPoint({0.5f, 0.5f}); }
    using Node::init;
    bool init(const XString& file);

    float getStartSize() const { return look_.size; }
    float getDuration() const { return look_.seconds; }  // -1 endless
    Texture* getTexture() const { return texture_; }
    int getParticleCount() const { return int(particles_.size()); }

    void onEnter() override;
    void update(float dt) override;
    void draw() override;

private:
    struct Look {
        float seconds = -1, births = 20, life = 1, lifeSpread = 0;
        float size = 32, sizeEnd = 32;
        float heading = 90, headingSpread = 180, speed = 50, speedSpread = 0;
        float pullX = 0, pullY = 0;
        float colour[4] = {255, 255, 255, 255}, colourEnd[4] = {255, 255, 255, 0};
        bool additive = false;
    };
    struct Particle {
        Point position, speed;
        float age, life;
    };

    bool read(const XString& file);
    void set(const XString& key, const XString& value, const XString& file);
    void bear();
    float spread(float middle, float range);

    Look look_;
    Held<Texture> texture_;
    std::vector<Particle> particles_;
    std::minstd_rand random_;
    float age_ = 0, births_ = 0;
};

}  // namespace engine
