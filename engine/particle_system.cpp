// Effects from particle files.
#include "engine/particle_system.h"

#include <cstdlib>
#include <numbers>

#include "foundation/content.h"
#include "foundation/log.h"
#include "foundation/xml.h"

namespace engine {

namespace {

// A file that asks for more gets this many at once; the picture is full long before.
constexpr size_t kMostParticles = 2000;

// Whatever a damaged file says, the numbers stay usable.
float numberOf(const char* text) {
    float number = std::strtof(text, nullptr);
    return std::isfinite(number) ? std::clamp(number, -1e6f, 1e6f) : 0;
}

void readColour(const char* text, float (&colour)[4]) {
    for (float& channel : colour) {
        channel = std::clamp(numberOf(text), 0.0f, 255.0f);
        const char* comma = std::strchr(text, ',');
        if (!comma) return;
        text = comma + 1;
    }
}

}  // namespace

bool ParticleSystem::init(const XString& file) {
    if (!read(file)) {
        logLine("particle file %s can't be read", file.c_str());
        return false;
    }
    random_.seed(std::random_device()());
    return true;
}

// A cleanup has switched the updates off, and a dialog may come back with its effects.
void ParticleSystem::onEnter() {
    Node::onEnter();
    scheduleUpdate();
}

// A list of keys, each followed by its value element.
bool ParticleSystem::read(const XString& file) {
    XmlParse document;
    if (!LoadXmlFromFile(document, file, false, true)) return false;
    const XmlNode* list = document.FindFirstNode("dict");
    if (!list) return false;
    const XString* key = nullptr;
    for (const REF<XmlNode>& entry : list->children()) {
        if (entry->name == "key") {
            key = &entry->text;
        } else if (key) {
            set(*key, entry->text, file);
            key = nullptr;
        }
    }
    return true;
}

void ParticleSystem::set(const XString& key, const XString& value, const XString& file) {
    const std::pair<const char*, float*> numbers[] = {
        {"seconds", &look_.seconds}, {"births", &look_.births},
        {"life", &look_.life},       {"lifeSpread", &look_.lifeSpread},
        {"size", &look_.size},       {"sizeEnd", &look_.sizeEnd},
        {"heading", &look_.heading}, {"headingSpread", &look_.headingSpread},
        {"speed", &look_.speed},     {"speedSpread", &look_.speedSpread},
        {"pullX", &look_.pullX},     {"pullY", &look_.pullY},
    };
    for (auto [name, number] : numbers) {
        if (key == name) *number = numberOf(value);
    }
    if (key == "colour") readColour(value, look_.colour);
    if (key == "colourEnd") readColour(value, look_.colourEnd);
    if (key == "additive") look_.additive = numberOf(value) != 0;
    if (key == "textureFileName") {
        texture_ = textures().load(file.Left(file.ReverseFind('/') + 1) + value);
        if (texture_) setContentSize({float(texture_->getWidth()), float(texture_->getHeight())});
    }
}

float ParticleSystem::spread(float middle, float range) {
    return middle + range * std::uniform_real_distribution<float>(-1, 1)(random_);
}

// At the node's position, whatever its anchor and size.
void ParticleSystem::bear() {
    float life = spread(look_.life, look_.lifeSpread);
    float heading = spread(look_.heading, look_.headingSpread) * std::numbers::pi_v<float> / 180;
    float speed = spread(look_.speed, look_.speedSpread);
    if (life <= 0) return;
    Point origin = isAnchorIgnored() ? Point() : getAnchorInPoints();
    particles_.push_back({origin, {std::cos(heading) * speed, std::sin(heading) * speed}, 0, life});
}

void ParticleSystem::update(float dt) {
    for (Particle& particle : particles_) {
        particle.age += dt;
        particle.speed = particle.speed + Point{look_.pullX, look_.pullY} * dt;
        particle.position = particle.position + particle.speed * dt;
    }
    std::erase_if(particles_, [](const Particle& particle) { return particle.age >= particle.life; });

    float emitting = look_.seconds < 0 ? dt : std::clamp(look_.seconds - age_, 0.0f, dt);
    age_ += dt;
    births_ = std::min(births_ + std::max(0.0f, look_.births) * emitting, float(kMostParticles));
    for (; births_ >= 1; --births_) {
        if (particles_.size() < kMostParticles) bear();
    }
}

void ParticleSystem::draw() {
    if (!texture_) return;
    for (const Particle& particle : particles_) {
        float t = particle.age / particle.life;
        auto mix = [t](float first, float last) { return first + (last - first) * t; };
        uint8_t channels[4];
        for (int i = 0; i < 4; ++i) {
            channels[i] = uint8_t(mix(look_.colour[i], look_.colourEnd[i]));
        }
        Rgba colour(channels[0], channels[1], channels[2], channels[3]);
        float side = mix(look_.size, look_.sizeEnd);
        Point corner = particle.position - Point{side / 2, side / 2};
        renderer().quad(texture_, {corner, {side, side}}, {0, 0, 1, 1}, colour,
                        look_.additive ? Blend::additive : Blend::normal);
    }
}

}  // namespace engine
