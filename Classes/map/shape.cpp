// What all shapes share: their place in a layer, and pictures that arrive later.
#include "Classes/map/shape.h"

#include "Classes/map/layer.h"
#include "engine/texture_cache.h"
#include "foundation/xml.h"

namespace Tarnhold {

namespace {

class TextureLoad : public engine::Object {
public:
    bool init(Shape* shape, const XString& path, int value, XmlNode* node) {
        shape_ = REF<Shape>::share(shape);
        path_ = path;
        value_ = value;
        node_ = REF<XmlNode>::share(node);
        return true;
    }

    void OnLoadFinished(engine::Texture* texture) {
        const REF<Shape> shape = std::move(shape_);
        shape->OnAsynchLoadFinished(texture, path_, value_, node_.get());
    }

private:
    REF<Shape> shape_;
    XString path_;
    int value_ = 0;
    REF<XmlNode> node_;
};

}  // namespace

int Shape::HitTest(engine::Point point) {
    return get_BoundBox().contains(point - Location) ? kInBoundBox : kMiss;
}

float Shape::get_LayerScale() const {
    return owner ? owner->get_Scale() : 1;
}

XString Shape::get_OwnerName() const {
    return owner ? owner->Name : XString();
}

engine::Node* Shape::get_OwnerNode() const {
    return owner ? owner->get_Node() : nullptr;
}

int Shape::get_Depth() const {
    return int(ZBias + 0x100000LL - int64_t(Location.y));
}

void Shape::AsynchLoadTexture(const XString& path, int value, XmlNode* node) {
    auto* load = engine::make<TextureLoad>(this, path, value, node);
    engine::textures().loadLater(path, nullptr, {load, &TextureLoad::OnLoadFinished});
}

}  // namespace Tarnhold
