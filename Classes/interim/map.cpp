// A map is drawn from the pictures that its file names: the first stays put, the others repeat along the
// street.
#include "Classes/GameApp.h"
#include "Classes/interim/figure.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/qx_cache_file_utils.h"
#include "Classes/unit/qx_unit.h"
#include "engine/texture_cache.h"
#include "foundation/content.h"
#include "foundation/log.h"
#include "foundation/path.h"
#include "foundation/text.h"

using namespace engine;

namespace Tarnhold {

namespace {

// Loads a scene from its xml and keeps its units. PrepareLoadScene queues the files named under
// Refs ahead of time, and LoadScene reads the same list again to lay out the pictures. AttachScene
// has to come before LoadScene, because the strips are hung into root_ and roles_. UpdateCamera
// then moves roles_ alone, so what hangs directly in root_ stays still. Units are kept by their id
// in units_, and a figure goes when its unit is deleted or replaced.
std::vector<XString> namedFiles(const XmlNode* refs) {
    std::vector<XString> files;
    if (refs) _tovicSplitStringA(refs->text, "\r\n\t", files, 1);
    return files;
}

bool isPicture(const XString& file) {
    const XString kind = _tovicFileGetExtA(file);
    return kind == "png" || kind == "jpg" || kind == "jpeg" || kind == "tga" || kind == "wdp";
}

// The street of these pictures lies so much lower than the places that the tables give to people.
constexpr float kStreetDrop = 80;

// Lays copies side by side until the width is covered, and the last may stick out: a picture 400
// wide over a width of 1000 goes to 0, 400 and 800 and ends at 1200. A missing picture ends the
// strip.
void addStrip(Node* parent, const XString& file, float bottom, float width) {
    for (float x = 0; x < width;) {
        Sprite* picture = interim::addPicture(parent, file, {x, bottom});
        if (!picture) return;
        // With its anchor in the corner, the picture's position is its bottom left, so the first
        // copy starts exactly at x = 0.
        picture->setAnchorPoint({});
        x += picture->getContentSize().width;
    }
}

}  // namespace

bool Scene::PrepareLoadScene(const XString& path) {
    XmlParse document;
    const XmlNode* refs =
        LoadXmlFromFile(document, path, false, true) ? document.FindFirstNode("Refs") : nullptr;
    return refs && PrepareLoadSceneFromXml(*refs);
}

bool Scene::PrepareLoadSceneFromXml(const XmlNode& refs) {
    for (const XString& file : namedFiles(&refs)) {
        if (isPicture(file)) {
            textures().loadLater(file);
        } else if (gameApp().cacheFileUtils) {
            gameApp().cacheFileUtils->cacheFile(file);
        }
    }
    return true;
}

void Scene::AttachScene(Node* host) {
    root_ = Node::create();
    roles_ = Node::create();
    // The drop is undone for the strips, which LoadScene puts at kStreetDrop: -80 + 80 = 0.
    // Anything else at y = 200 in this node shows at 120.
    roles_->setPosition({0, -kStreetDrop});
    root_->addChild(roles_, 1);
    host->addChild(root_, -1);
}

void Scene::DetachScene() {
    if (root_) root_->removeFromParent();
}

bool Scene::LoadScene(const XString& path) {
    XmlParse document;
    if (!LoadXmlFromFile(document, path, true, true)) {
        logLine("Scene::LoadScene(%s) failed to serialize xml file", path.c_str());
        DetachScene();
        return false;
    }
    // Accepts a run of commas, semicolons, blanks or tabs between the numbers: "3000, 720" gives
    // 3000 and 720.
    sscanf(document.FindAttribValue("Size"), "%f%*[,; \t]%f", &SceneSize.width, &SceneSize.height);
    SceneName = document.FindAttribValue("SceneName");
    Music = document.FindAttribValue("Music");
    std::vector<XString> pictures = namedFiles(document.FindFirstNode("Refs"));
    // Filtered before the loop, so that index 0 is the first picture even when another kind of
    // file is named before it.
    std::erase_if(pictures, std::not_fn(isPicture));
    for (size_t i = 0; i < pictures.size(); ++i) {
        i == 0 ? addStrip(root_, pictures[i], 0, kDesignSize.width)
               : addStrip(roles_, pictures[i], kStreetDrop, SceneSize.width);
    }
    return true;
}

Camera::Camera(Scene* scene) {
    const Node* host = scene ? scene->get_Host() : nullptr;
    if (host) point = {host->getContentSize().width / 2, host->getContentSize().height / 2};
}

void Scene::set_Camera(Camera* camera) {
    camera_ = REF<Camera>::share(camera);
    UpdateCamera();
}

void Scene::UpdateCamera() {
    if (!camera_ || !get_Host()) return;
    // Keeps the view inside the map. With a view of 1280 and a map of 3000, a point at 1500 gives
    // 860, one at 300 gives 0 and one at 2900 gives 1720. A map smaller than the view gives 0,
    // because the lower bound is applied last.
    auto offset = [](float point, float view, float map) {
        return std::max(0.0f, std::min(point - view / 2, map - view));
    };
    const Size view = get_Host()->getContentSize();
    roles_->setPosition({-offset(camera_->point.x, view.width, SceneSize.width),
                         -kStreetDrop - offset(camera_->point.y, view.height, SceneSize.height)});
}

void SceneWithRole::AddUnit(const stl::shared_ptr<QXUnit>& unit, Node* figure) {
    // A unit that comes again under the same id replaces the former one, whose figure has to be
    // cleared before the entry is overwritten.
    DeleteUnit(unit->unitId);
    get_RoleNode()->addChild(figure);
    unit->SetActionShape(REF(new ActionShape(figure)).get());
    units_[unit->unitId] = unit;
}

void SceneWithRole::DeleteUnit(unsigned unitId) {
    // The unit leaves the map before its figure is cleared; an unknown id does nothing.
    if (auto found = units_.extract(unitId)) found.mapped()->ClearShow();
}

stl::shared_ptr<QXUnit> SceneWithRole::FindUnit(unsigned unitId) const {
    auto found = units_.find(unitId);
    return found == units_.end() ? nullptr : found->second;
}

float ActionShape::GetHitY() const {
    return interim::Figure::kBody.height / 2;
}

}  // namespace Tarnhold
