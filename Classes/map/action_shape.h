// The animated figure of a hero, pet, resident or monster: named acts, each a frame animation, and a shadow.
#pragma once

#include <map>

#include "Classes/map/shape.h"
#include "engine/sprite.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class ActionShapeAnimate;
class QXUnit;
class RoleAttribute;
class Scene;
class XmlFields;

// The acts that the game itself asks for. They are keys into files and are never translated.
namespace Act {
constexpr char Idle[] = "待机", Run[] = "跑", Hit[] = "挨打", Float[] = "浮空", Die[] = "死亡",
               BattleIdle[] = "战斗待机";
}

// A change to the colours of a figure's pictures, as records give it.
struct ColourShift {
    static ColourShift of(const RoleAttribute& record);
    engine::Pretreatment* treatment() const;  // autoreleased; null when it changes nothing

    float hue = 0;                        // degrees
    float saturation = 0, lightness = 0;  // percent
};

class ActionShape : public Shape {
public:
    enum Prepare : int { kPrepareTown = 0, kPrepareBattle = 1, kPrepareAll = 2 };

    ActionShape();
    ActionShape(const ActionShape& other);  // looks the same, but is nobody's figure and has no shadow
    ~ActionShape() override;

    uint64_t get_ClassID() const override { return ShapeClassID::Action; }
    void set_Visible(int visible) override;
    // The offset leads from the figure to its shadow, which stays on the ground while the figure flies.
    void set_Location(engine::Point point, int heightOffset = 0) override;
    void set_ZBias(int bias) override;
    engine::Rect get_BoundBox() const override;
    int HitTest(engine::Point point) override;
    REF<Shape> Clone() const override;
    void Detach() override;
    void UpdateScale(float layerScale) override;
    int SerializeXml(XmlNode& node, int read) override;
    void onEnter() override;
    void onExit() override;
    void SetOwner(Layer* layer) override;

    // Reads a set of acts and builds a new sprite for it. The same file again does nothing.
    void set_SpriteFile(const XString& file, bool async);
    const XString& get_SpriteFile() const { return m_strFile; }
    engine::Sprite* get_Sprite() const { return sprite_; }  // null without acts, and after onExit
    Layer* GetOwnerLayer() const { return owner; }

    // ---- Acts: action_shape_acts.cpp

    // 0 when refused. The former act is shown until the picture is there. An act that doesn't loop ends in
    // the idle one, and is left out when its picture takes longer than `ms` (0: the act's own length).
    int set_ActName(const XString& name, bool loop, bool async, int ms);
    // `repeat` passes or, with 0, for `ms`; then the idle act. Loads at once; null when that fails.
    ActionShapeAnimate* set_ActName(const XString& name, int ms, int repeat);
    const XString& get_ActName() const { return actName_; }  // the one last asked for
    bool IsLooping() const { return loops_; }

    // Have the pictures of acts loaded in the background.
    void PrepareFile(int kind);
    void PrepareFileByActName(const XString& name);
    void PrepareFileByPath(const XString& path);
    void PreloadAllAction() { PrepareFile(kPrepareAll); }

    void OnAsynchLoadFinished_ActionShape(engine::Texture* texture, const XString& path, int64_t startMs,
                                          const XString& name, int ms);
    // For its animation, with each frame: points in the space of the sprite.
    void FollowFrame(engine::Point hit, engine::Point head);

    engine::Point get_HitPoint() const { return hitPoint_; }  // in the space of the sprite
    float GetHitY() const;                                    // above the feet, in the layer's space
    engine::Size get_IdleSize() const { return idleSize_; }   // of the first frame, unscaled
    float get_FootHeight() const { return footHeight_; }      // above the bottom of the act's first frame

    // ---- Looks: action_shape_looks.cpp

    float get_Scale() const { return scale_; }
    void set_Scale(float scale);
    void SetAnchor(float x, float y);

    bool IsFlipped() const { return flipped_; }
    bool IsFaceLeft() const { return faceLeft_; }
    void SetFlip(bool flipped);                        // mirrors the picture only
    void SetFaceLeft(bool left) { faceLeft_ = left; }  // says which way the picture looks as it is now
    void SetFaceLeftOrRight(bool left);                // turns round if need be

    void SetShadow(int z);         // beside its sprite
    void SetShadow(Scene* scene);  // on the ground layer
    engine::Sprite* get_Shadow() const { return shadow_; }
    void SetHalo(const char* file);  // lies on the shadow

    bool IsGray() const { return gray_; }
    bool IsHighlighted() const { return highlighted_; }
    void SetGray(bool gray);
    void Flush(float delay);  // red for a moment, unless it is grey by then
    void SetBlendLighten();
    void SetBlendDefault();
    void FadeOut();
    void RunShapeAction(engine::Action* action);  // on the sprite, and a copy on the shadow

    stl::weak_ptr<QXUnit> unit;      // whose figure it is
    stl::weak_ptr<QXUnit> petOwner;  // whom it follows, if it is a pet
    ColourShift colourShift;         // for the pictures that are loaded from now on
    engine::Rgb colour;              // when it is neither grey nor highlighted

protected:
    void showRole(const RoleAttribute& record, const XString& act);
    // What the elements of residents and monsters begin with; false when the figure is left out of the map.
    bool placementFields(XmlFields& x);
    void afterReading();

    bool flipped_ = false, faceLeft_ = false;

private:
    // An act's file is read when it is first needed, and kept: figures start and stop walking all the time.
    struct ActFile {
        bool read();  // false when it can't be

        XString path;
        REF<XmlNode> document;
        XString texture;
    };

    void reload();
    void buildSprite(bool async);
    void dropSprite();

    void prepare(ActFile& act);
    const ActFile* findAct(const XString& name);
    bool showsAlready(const XString& name) const;
    void choose(const XString& name, const ActFile& act);
    void AsynchLoadTexture_ActionShape(const XString& path, int64_t startMs, const XString& name, int ms,
                                       engine::Pretreatment* treatment);
    ActionShapeAnimate* makeAnimation(engine::Texture* texture);
    void play(ActionShapeAnimate& animation, engine::Action* whole);

    void showFlip();
    void keepNameUpright();
    void addShadow(engine::Node* parent, int z);
    void dropShadow();
    int shadowDepth() const;

    XString m_strFile;
    std::map<XString, ActFile> acts_;
    engine::Held<engine::Sprite> sprite_, shadow_;

    // What was asked for last; the sprite follows when the texture is there.
    XString actName_, texturePath_;
    REF<XmlNode> document_;
    bool loops_ = true;
    bool endsInIdle_ = false;  // also an act that is timed or counted, which leaves `loops_` alone
    engine::Held<engine::Action> action_;

    float scale_ = 1;
    float bodyWidth_ = -1;  // the shadow's factor; negative until the first act is shown
    engine::Point hitPoint_;
    engine::Size idleSize_;
    float footHeight_ = 0;
    bool highlighted_ = false, gray_ = false;
};

}  // namespace Tarnhold
