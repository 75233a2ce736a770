// The ground of a map, for those who walk on it.
#pragma once

#include "Classes/map/navigate_meth.h"
#include "Classes/map/scene.h"

namespace Tarnhold {

struct Ground {
    explicit Ground(const Scene* scene)
        : layer(scene ? scene->get_Layer(Layer_Ground) : nullptr),
          graph(layer ? layer->get_Navigate() : nullptr) {}
    explicit operator bool() const { return graph; }  // else nobody can walk there

    NavigateMeth::Location locate(engine::Point point) const {
        NavigateMeth::Location location;
        layer->LayerToTile(point, point.x, point.y);
        graph->Pick(point, location);
        return location;
    }
    engine::Point pointOf(const Quadrilateral::Node& step) const {
        return step.point * (layer->get_Scale() * Layer::kTileSize);
    }

    const Layer* layer;
    NavigateMeth* graph;
};

}  // namespace Tarnhold
