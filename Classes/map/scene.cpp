// A map's layers, their parallax, and the camera.
#include "Classes/map/scene.h"

#include <ranges>

#include "Classes/map/walktile.h"

using engine::Point;
using engine::Size;

namespace Tarnhold {

namespace {

constexpr float kScrollPlane = 100;  // a layer at this distance moves exactly with the offset

constexpr struct {
    const char* name;
    float distance;
} kLayers[Layer_Count] = {{"天空层", 10000}, {"远山", 800},     {"云雾", 400},     {"近山", 200},
                          {"主层地表", 100}, {"主层角色", 100}, {"主层植物", 100}, {"近景", 25}};

}  // namespace

Camera::Camera(Scene* scene) : scene_(scene) {
    ResetToCenter();
}

void Camera::ResetToCenter() {
    const engine::Node* host = scene_ ? scene_->get_Host() : nullptr;
    if (host) point = {host->getContentSize().width / 2, host->getContentSize().height / 2};
}

// ---- the layers

Scene::Scene() {
    for (auto& layer : layers_)
        layer = REF(new Layer);
    resetLayers();
}

Scene::~Scene() = default;

void Scene::resetLayers() {
    for (int index = 0; auto& layer : layers_) {
        layer->Name = kLayers[index].name;
        layer->set_Scale(1);
        layer->set_Visible(true);
        layer->set_Distance(kLayers[index].distance);
        layer->set_Background({});
        layer->zBase = index++ << 24;
    }
    layers_[Layer_Ground]->set_WalkTile(WalkTile::create());
}

void Scene::resetTiles(Layer& layer) const {
    const float width = SceneSize.width / Layer::kTileSize, height = SceneSize.height / Layer::kTileSize;
    auto sound = [](float tiles) { return tiles >= 0 && tiles <= WalkTile::kMostCells; };
    sound(width) && sound(height) ? layer.ResetTiles(unsigned(width), unsigned(height))
                                  : layer.ResetTiles(0, 0);
}

// With what holds where its element says nothing.
Layer& Scene::layerToRead(size_t index) {
    Layer& layer = *layers_[index];
    layer.set_Distance(kLayers[index].distance);
    resetTiles(layer);
    return layer;
}

void Scene::Reset() {
    offset_ = shake_ = {};
    MinLevel = MaxLevel = 0;
    resetLayers();
    resetTiles(*layers_[Layer_Ground]);
    host_ = nullptr;
}

void Scene::AttachScene(engine::Node* host) {
    for (auto& layer : layers_)
        layer->Attach(host);
    host_ = host;
}

void Scene::DetachScene() {
    for (auto& layer : layers_)
        layer->Detach();
    host_ = nullptr;
}

void Scene::update(float) {
    UpdateCamera();
}

void Scene::onEnter() {
    for (auto& layer : layers_)
        layer->onEnter();
}

void Scene::onExit() {
    for (auto& layer : layers_ | std::views::reverse)
        layer->onExit();
}

void Scene::set_AllLayerScale(float scale) {
    for (auto& layer : layers_)
        layer->set_Scale(scale);
}

void Scene::set_SceneSize(Size size) {
    SceneSize = size;
    for (auto& layer : layers_)
        resetTiles(*layer);
    UpdateCamera();
}

// ---- finding things

bool Scene::GetCellXY(int index, int& x, int& y) const {
    const WalkTile* tile = layers_[Layer_Ground]->get_WalkTile();
    const int width = tile ? int(tile->get_Width()) : 0;
    x = width ? index % width : 0;
    y = width ? index / width : 0;
    return width != 0;
}

Shape* Scene::FindShapeByName(int classify, const char* name) const {
    if (!name || classify < 0 || classify >= Layer_Count) return nullptr;
    for (const auto& shape : layers_[size_t(classify)]->get_Shapes()) {
        if (shape->Name.view() == name) return shape.get();
    }
    return nullptr;
}

ShapeHit Scene::HitTest(Point point) const {
    for (const auto& layer : layers_ | std::views::reverse) {
        if (!layer->get_Visible()) continue;
        int index = 0;
        if (ShapeHit hit = layer->HitTest(layer->WorldToLayer(point), index); hit.shape) return hit;
    }
    return {};
}

ShapeHit Scene::HitTestRoleLayer(Point point, int& index, Layer::TakesTap takesTap) const {
    const Layer& roles = *layers_[Layer_Roles];
    return roles.get_Visible() ? roles.HitTest(roles.WorldToLayer(point), index, takesTap) : ShapeHit();
}

// ---- the view

void Scene::set_Offset(Point offset) {
    offset_ = offset;
    const Point shift = (offset_ + shake_) * kScrollPlane;
    for (auto& layer : layers_) {
        const float distance = layer->get_Distance();
        if (auto* node = layer->get_Node()) node->setPosition({-shift.x / distance, -shift.y / distance});
    }
}

void Scene::set_Shake(Point shake) {
    shake_ = shake;
    set_Offset(offset_);
}

void Scene::SetOffsetNotCross(Point offset, float zoom) {
    if (!host_) return;
    auto inside = [zoom](float value, float view) {
        const float least = -((view * zoom - view) * 0.5f);
        return std::min(std::max(value, least), least + view * zoom - view);
    };
    const Size view = host_->getContentSize();
    set_Offset({inside(offset.x, view.width), inside(offset.y, view.height)});
}

// A map that is smaller than the view lies in its bottom left corner.
void Scene::GetCameraOffset(Point& point) const {
    if (!host_) return;
    auto offset = [](float centre, float view, float map) {
        return std::max(0.0f, std::min(centre - view * 0.5f, map - view));
    };
    const Size view = host_->getContentSize(), map = SceneSize * get_AllLayerScale();
    point = {offset(point.x, view.width, map.width), offset(point.y, view.height, map.height)};
}

void Scene::SetCameraOffset(Point point) {
    GetCameraOffset(point);
    if (point != offset_) set_Offset(point);
}

void Scene::SetCameraMiddle() {
    SetCameraOffset(Point{SceneSize.width, SceneSize.height} * (get_AllLayerScale() * 0.5f));
}

void Scene::set_Camera(Camera* camera) {
    if (camera_ == camera) return;
    camera_ = REF<Camera>::share(camera);
    UpdateCamera();
}

void Scene::UpdateCamera() {
    if (camera_) SetCameraOffset(camera_->point);
}

}  // namespace Tarnhold
