// A map, and the camera that looks at it. A map is no engine node: it puts its nodes under one that a screen
// gives it.
#pragma once

#include "engine/node.h"
#include "foundation/xml.h"

namespace Tarnhold {

class Scene;

class Camera : public AuxIUnknown<Camera> {
public:
    explicit Camera(Scene* scene);  // looks at the middle of the scene's host

    engine::Point point;  // of the map, to be in the middle of the view
};

class Scene : public AuxIUnknown<Scene> {
public:
    // Start to load the files that a map names, in the background. False when it names none.
    static bool PrepareLoadScene(const XString& path);
    static bool PrepareLoadSceneFromXml(const XmlNode& refs);

    void AttachScene(engine::Node* host);
    void DetachScene();
    bool LoadScene(const XString& path);  // once, while attached; a failure detaches
    void set_Camera(Camera* camera);      // takes a reference of its own
    Camera* get_Camera() const { return camera_.get(); }
    void UpdateCamera();

    engine::Node* get_Host() const { return root_ ? root_->getParent() : nullptr; }
    engine::Node* get_RoleNode() const { return roles_; }  // the figures' parent; its space is the map's

    engine::Size SceneSize;
    XString SceneName, Music;

private:
    engine::Held<engine::Node> root_, roles_;
    REF<Camera> camera_;
};

}  // namespace Tarnhold
