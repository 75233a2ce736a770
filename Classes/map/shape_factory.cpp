// Makes shapes from class ids, files and records.
#include "Classes/map/image_shape.h"
#include "Classes/map/layer.h"
#include "Classes/map/monster_shape.h"
#include "Classes/map/particle_shape.h"
#include "Classes/map/populace_shape.h"
#include "Classes/map/shape_function.h"

namespace Tarnhold {

namespace {

template <class T>
REF<T> ownedBy(Layer* layer) {
    REF<T> shape(new T);
    shape->owner = layer;
    return shape;
}

// `fill` says whether the shape has something to show.
template <class T>
REF<Shape> addIfShown(Layer* layer, auto fill) {
    if (!layer) return nullptr;
    REF<T> shape = ownedBy<T>(layer);
    if (fill(*shape)) {
        layer->AddShape(shape.get());
        return shape;
    }
    shape->Detach();
    return nullptr;
}

bool standIdle(ActionShape& figure) {
    if (!figure.get_Sprite()) return false;
    figure.set_ActName(Act::Idle, true, true, 0);
    return true;
}

}  // namespace

REF<Shape> Shape::makeShapeFromClassID(Layer* layer, uint64_t classId) {
    if (!layer || !layer->get_Node()) return nullptr;
    switch (classId) {
        case ShapeClassID::Image:
            return ownedBy<ImageShape>(layer);
        case ShapeClassID::Action:
            return ownedBy<ActionShape>(layer);
        case ShapeClassID::Particle:
            return ownedBy<ParticleShape>(layer);
        case ShapeClassID::Populace:
            return ownedBy<PopulaceShape>(layer);
        case ShapeClassID::Monster:
            return ownedBy<MonsterShape>(layer);
        default:
            return nullptr;
    }
}

REF<Shape> Shape::makeShapeFromFile(Layer* layer, const char* path) {
    if (!layer || !layer->get_Node()) return nullptr;
    auto is = [path](auto... kinds) { return (ShapeFunction::hasExtension(path, kinds) || ...); };
    if (is("act")) {
        return addIfShown<ActionShape>(layer, [path](ActionShape& figure) {
            figure.set_SpriteFile(path, true);
            return standIdle(figure);
        });
    }
    if (is("tga", "png", "jpg", "jpeg", "wdp", "pic", "tpxml")) {
        return addIfShown<ImageShape>(layer, [path](ImageShape& picture) {
            picture.set_SpriteFile(path);
            return picture.get_Sprite() != nullptr;
        });
    }
    if (!is("prt")) return nullptr;
    return addIfShown<ParticleShape>(layer, [path](ParticleShape& particles) {
        particles.set_ParticleSysFile(path, true);
        return particles.get_ParticleSystem() != nullptr;
    });
}

REF<Shape> Shape::makeShapeFromPopulace(Layer* layer, const _GUID& guid) {
    return addIfShown<PopulaceShape>(layer, [&](PopulaceShape& figure) {
        figure.set_idPopulace(guid);
        return standIdle(figure);
    });
}

REF<Shape> Shape::makeShapeFromMonster(Layer* layer, const _GUID& guid) {
    return addIfShown<MonsterShape>(layer, [&](MonsterShape& figure) {
        figure.set_idMonster(guid);
        return standIdle(figure);
    });
}

}  // namespace Tarnhold
