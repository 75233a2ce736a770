// A picture on a map or on a figure: an image, a part of one (.pic) or a looping animation (.tpxml).
#pragma once

#include "Classes/map/shape.h"
#include "engine/sprite.h"

namespace Tarnhold {

// Its sprite stays where it is when the shape dies: Detach takes it away.
class ImageShape : public Shape {
public:
    ImageShape();
    ImageShape(const ImageShape& other);
    ~ImageShape() override;

    uint64_t get_ClassID() const override { return ShapeClassID::Image; }
    void set_Visible(int visible) override;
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
    void OnAsynchLoadFinished(engine::Texture* texture, const XString& path, int value,
                              XmlNode* node) override;
    void SetOwner(Layer* layer) override;

    // Another file gets a new sprite, which is empty until its picture has arrived. Without an owner the
    // caller gives the sprite a parent.
    const XString& set_SpriteFile(const XString& file);
    void Reload();
    engine::Sprite* get_Sprite() const { return sprite_; }
    int get_Duration() const { return duration_; }  // of an animation's pass, in milliseconds

    void set_AnchorPoint(engine::Point fraction);  // an animation has its own
    void set_ShowSize(engine::Size size) { resize(look_.showSize, size); }
    float get_Scale() const;  // the show size as a factor
    void set_Scale(float scale);
    float get_ConstantScale() const { return look_.constantScale; }
    void set_ConstantScale(float scale) { resize(look_.constantScale, scale); }
    void set_MirrorX(bool mirrored) { resize(look_.mirrorX, mirrored); }
    void set_MirrorY(bool mirrored) { resize(look_.mirrorY, mirrored); }
    void set_IgnoreShow(bool ignored) { resize(look_.ignoreShow, ignored); }

private:
    struct Look {
        engine::Point anchor{0.5f, 0.5f};
        engine::Size showSize;  // none: that of the picture
        float constantScale = 1;
        bool mirrorX = false, mirrorY = false, ignoreShow = false;
    };

    template <class T>
    void resize(T& setting, T value) {
        setting = value;
        UpdateScale(get_LayerScale());
    }
    void load();
    void loadPart();
    void loadAnimation();
    void loadTexture(const XString& path, int kind, XmlNode* animation);
    void play(XmlNode& description, engine::Texture* texture);
    void dropSprite();

    XString m_strFile, texturePath_;
    Look look_;
    int duration_ = 0;
    engine::Rect part_;         // of a .pic file, as fractions of the texture
    engine::Size pictureSize_;  // of an animation, its first frame's
    engine::Held<engine::Sprite> sprite_;
    engine::Held<engine::Action> animation_;
};

}  // namespace Tarnhold
