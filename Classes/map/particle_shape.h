// Particles on a map: fire, smoke, petals.
#pragma once

#include "Classes/map/shape.h"
#include "engine/particle_system.h"

namespace Tarnhold {

class ParticleShape : public Shape {
public:
    // The picture that a .prt file names; empty when there is none.
    static XString ParseParticleTextureFile(const XString& file);

    ParticleShape() = default;
    ParticleShape(const ParticleShape& other);

    uint64_t get_ClassID() const override { return ShapeClassID::Particle; }
    void set_Visible(int visible) override;
    void set_Location(engine::Point point, int heightOffset = 0) override;
    void set_ZBias(int bias) override;
    int HitTest(engine::Point point) override;
    REF<Shape> Clone() const override;
    void Detach() override;
    void UpdateScale(float layerScale) override;
    int SerializeXml(XmlNode& node, int read) override;
    void onEnter() override;
    void onExit() override;
    void OnAsynchLoadFinished(engine::Texture*, const XString& path, int, XmlNode*) override;

    // With `async` the system is built when its picture has arrived. Without an owner the caller gives it a
    // parent.
    const XString& set_ParticleSysFile(const XString& file, bool async);
    engine::ParticleSystem* get_ParticleSystem() const { return system_; }

    float get_Scale() const { return scale_; }
    void set_Scale(float scale);
    float get_Duration() const;  // seconds; -1 when it is endless or has no system
    void set_AnchorPoint(engine::Point fraction);

private:
    void reload();
    void dropSystem();
    void updateBoundBox(float scale);

    XString m_strFile;
    engine::Point anchor_{0.5f, 0.5f};
    float scale_ = 1;
    engine::Held<engine::ParticleSystem> system_;
};

// For debugging: outlines the bound box of a shape, which must outlive it.
class ParticleBox : public engine::Sprite {
public:
    static ParticleBox* create(ParticleShape* shape);
    void draw() override;

private:
    ParticleShape* shape_ = nullptr;
};

}  // namespace Tarnhold
