// A map of eight layers, and the camera that looks at it. A map is no engine node: it puts its layers' nodes
// under one that a screen gives it, its host.
#pragma once

#include <array>

#include "Classes/map/layer.h"

namespace Tarnhold {

class Scene;
class XmlFields;

enum LayerClassify : int {
    Layer_Sky,
    Layer_FarHills,
    Layer_Clouds,
    Layer_NearHills,
    Layer_Ground,  // holds the walk tile
    Layer_Roles,
    Layer_Plants,
    Layer_Foreground,
    Layer_Count,
};

class Camera : public AuxIUnknown<Camera> {
public:
    explicit Camera(Scene* scene);
    void ResetToCenter();  // of the scene's host

    engine::Point point;  // of the map, to be in the middle of the view

private:
    Scene* scene_;
};

class Scene : public AuxIUnknown<Scene> {
public:
    // Start to load the files that a map names, in the background. False when it names none.
    static bool PrepareLoadScene(const XString& path);
    static bool PrepareLoadSceneFromXml(const XmlNode& refs);

    Scene();
    Scene(const Scene&) = delete;
    ~Scene() override;

    void AttachScene(engine::Node* host);
    void DetachScene();
    engine::Node* get_Host() const { return host_.get(); }
    bool LoadScene(const XString& path);  // once, while attached; a failure detaches
    virtual int SerializeXml(XmlNode& node, int read);
    virtual int AfterSerializeXml() { return 1; }
    void Reset();

    // The host passes these on.
    virtual void update(float dt);
    virtual void onEnter();
    virtual void onExit();

    Layer* get_Layer(LayerClassify index) const { return layers_[index].get(); }
    float get_AllLayerScale() const { return layers_[Layer_Roles]->get_Scale(); }
    void set_AllLayerScale(float scale);
    void set_SceneSize(engine::Size size);
    bool GetCellXY(int index, int& x, int& y) const;
    Shape* FindShapeByName(int classify, const char* name) const;
    // Points are in the host's space.
    ShapeHit HitTest(engine::Point point) const;
    ShapeHit HitTestRoleLayer(engine::Point point, int& index, Layer::TakesTap takesTap = nullptr) const;

    // The offset is the point of the map that lies in the view's bottom left corner.
    engine::Point get_Offset() const { return offset_; }
    void set_Offset(engine::Point offset);
    engine::Point get_Shake() const { return shake_; }
    void set_Shake(engine::Point shake);
    void SetOffsetNotCross(engine::Point offset, float zoom);
    void GetCameraOffset(engine::Point& point) const;  // turns a camera point into an offset
    void SetCameraOffset(engine::Point point);
    void SetCameraMiddle();
    Camera* get_Camera() const { return camera_.get(); }
    void set_Camera(Camera* camera);  // takes a reference of its own
    void UpdateCamera();

    // What the file says, for the screens.
    XString fileName;
    engine::Size SceneSize{1280, 720};
    engine::Point BattleOrigin{640, 128}, BornLocation;
    int32_t Classify = 0, MinLevel = 0, MaxLevel = 0;
    XString SceneName, Music;
    std::vector<uint32_t> BattleStages;
    std::vector<std::pair<int, int>> ps, area;

private:
    void resetLayers();
    void resetTiles(Layer& layer) const;
    Layer& layerToRead(size_t index);
    void fields(XmlFields& x);

    std::array<REF<Layer>, Layer_Count> layers_;
    REF<Camera> camera_;
    engine::Point offset_, shake_;
    engine::Weak<engine::Node> host_;
};

}  // namespace Tarnhold
