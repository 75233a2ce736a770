// A picture in the tree.
#pragma once

#include "engine/node.h"
#include "engine/renderer.h"
#include "engine/texture.h"

namespace engine {

// A texture and a rectangle of it, in pixels from the top left.
class SpriteFrame : public Object {
public:
    static SpriteFrame* create(Texture* texture, const Rect& area);

    Texture* getTexture() const { return texture_; }
    const Rect& getArea() const { return area_; }

private:
    Held<Texture> texture_;
    Rect area_;
};

class Sprite : public Node, public Tintable {
public:
    // A missing file gives null.
    static Sprite* create();
    static Sprite* create(const XString& file);
    static Sprite* create(const XString& file, const Rect& area);
    static Sprite* create(Texture* texture);
    static Sprite* create(Texture* texture, const Rect& area);
    Sprite();
    // Again and again, also on a sprite in the tree: only the picture and the content size change.
    bool init() override;
    bool init(const XString& file);
    bool init(const XString& file, const Rect& area);
    bool init(Texture* texture);
    bool init(Texture* texture, const Rect& area);

    Texture* getTexture() const { return texture_; }
    void setTexture(Texture* texture);  // the whole picture; none draws nothing and keeps the size
    const Rect& getTextureRect() const { return area_; }
    void setTextureRect(const Rect& area);
    void setFrame(SpriteFrame* frame);
    // 0..1, of the rectangle's top left corner.
    Point getTextureCoordinate() const;

    Blend getBlend() const { return blend_; }
    void setBlend(Blend blend) { blend_ = blend; }
    Shader getShader() const { return shader_; }
    void setShader(const XString& key) { shader_ = shaderByKey(key); }
    void SetUseShader(bool chosen) { usesShader_ = chosen; }
    Shader getUsedShader() const { return usesShader_ ? shader_ : Shader::colour; }

    void draw() override;

private:
    Held<Texture> texture_;
    Rect area_;
    Rect box_, part_;  // what is drawn: in this node's space, and as 0..1 of the texture
    Blend blend_ = Blend::normal;
    Shader shader_ = Shader::colour;
    bool usesShader_ = true;
};

}  // namespace engine
