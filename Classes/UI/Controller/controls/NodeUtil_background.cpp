// The backgrounds of nodes: stretched pictures and nine-patches, at once or when they have loaded.
#include <map>
#include <optional>

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "engine/nine_patch.h"
#include "engine/scroll_view.h"
#include "engine/texture_cache.h"
#include "foundation/log.h"

namespace Tarnhold::NodeUtil {
namespace {

using engine::Node, engine::Rect, engine::Size;

constexpr engine::Rgb kGrey{120, 120, 120};

struct Place {
    Rect insets;
    int z = 0, tag = 0;

    Size sizeOn(const Node& node) const {
        const auto* view = dynamic_cast<const engine::ScrollView*>(&node);
        const Size box = view ? view->getViewSize() : node.getContentSize();
        return {box.width + insets.x + insets.width, box.height + insets.y + insets.height};
    }

    void add(Node& node, Node& background) const {
        background.setAnchorPoint({});
        background.setPosition({-insets.x, -insets.y});
        node.addChild(&background, z, tag);
    }

    void stretch(Node& node, engine::Sprite& picture, bool grey) const {
        const Size size = sizeOn(node);
        setScaleWithRefNode(&picture, &node, 1, size.width, size.height, 0, 0);
        if (grey) picture.setColor(kGrey);
        add(node, picture);
    }
};

// A background that waits for its texture. Only the last one asked for in a place counts.
class LateBackground : public engine::Object {
public:
    struct Patch {
        Rect part, centre;
    };

    static void order(Node& node, const XString& path, const Place& place, bool grey,
                      std::optional<Patch> patch = {}) {
        auto* late = new LateBackground(node, path, place, grey, patch);
        engine::textures().loadLater(path, nullptr, {late, &LateBackground::arrive});
        late->release();
    }
    static void cancel(const Node* node, int tag) { wanted().erase({node, tag}); }

private:
    using Key = std::pair<const Node*, int>;

    LateBackground(Node& node, const XString& path, const Place& place, bool grey, std::optional<Patch> patch)
        : node_(&node), key_(&node, place.tag), path_(path), place_(place), grey_(grey), patch_(patch) {
        wanted()[key_] = this;
        if (auto* tinted = dynamic_cast<engine::Tintable*>(&node))
            tintBefore_ = {tinted->getColor(), tinted->getOpacity()};
    }
    ~LateBackground() override {
        if (isWanted()) wanted().erase(key_);
    }

    // Never destroyed: the texture cache may drop its waiting loads last of all.
    static std::map<Key, const LateBackground*>& wanted() {
        static auto& all = *new std::map<Key, const LateBackground*>;
        return all;
    }
    bool isWanted() const {
        const auto entry = wanted().find(key_);
        return entry != wanted().end() && entry->second == this;
    }

    void arrive(engine::Texture* texture) {
        Node* node = node_.get();
        if (!node || !isWanted()) return;
        node->removeChildByTag(place_.tag);
        if (!texture) return;  // blank is better than the picture of the thing before
        if (!patch_) {
            auto* picture = engine::Sprite::create(texture);
            place_.stretch(*node, *picture, grey_);
            catchUp(*picture);
        } else if (auto* frame = engine::NinePatch::create(path_, patch_->part, patch_->centre)) {
            frame->setContentSize(place_.sizeOn(*node));
            place_.add(*node, *frame);
            catchUp(*frame);
        }
    }

    // It looks the same as one that was there at once, when its node has tinted its children meanwhile. A
    // label hands on no colour.
    void catchUp(engine::Tintable& background) const {
        Node* node = node_.get();
        const bool isLabel = dynamic_cast<CTTFLabel*>(node);
        if (!isLabel && !dynamic_cast<CommonNode*>(node) && !dynamic_cast<CommonSprite*>(node)) return;
        const auto& tint = dynamic_cast<engine::Tintable&>(*node);
        if (!isLabel && tint.getColor() != tintBefore_.rgb()) background.setColor(tint.getColor());
        if (tint.getOpacity() != tintBefore_.a) background.setOpacity(tint.getOpacity());
    }

    engine::Weak<Node> node_;
    Key key_;
    XString path_;
    Place place_;
    bool grey_;
    std::optional<Patch> patch_;
    engine::Rgba tintBefore_;
};

void removeBackground(Node& node, int tag) {
    LateBackground::cancel(&node, tag);
    node.removeChildByTag(tag);
}

}  // namespace

bool createBgImageNoDelay(Node* node, const XString& path, const Rect& insets, int z, int tag, bool grey) {
    if (!node) return false;
    removeBackground(*node, tag);
    auto* picture = engine::Sprite::create(path);
    if (!picture) {
        logLine("NodeUtil::createBgImageNoDelay faild：cannot find image by path[%s]", path.c_str());
        return false;
    }
    Place{insets, z, tag}.stretch(*node, *picture, grey);
    return true;
}

bool createBgImage(Node* node, const XString& path, const Rect& insets, int z, int tag, bool grey, bool now) {
    if (!node) return false;
    if (path.IsEmpty()) {
        removeBackground(*node, tag);
        return false;
    }
    if (now) engine::textures().load(path);  // what is cached arrives inside the call
    LateBackground::order(*node, path, {insets, z, tag}, grey);
    return true;
}

bool createBgImage(Node* node, const XString& path, const Rect& textureRect, const Rect& capInsets,
                   const Rect& insets, int z, int tag) {
    if (!node) return false;
    if (path.IsEmpty()) {
        removeBackground(*node, tag);
        return false;
    }
    LateBackground::order(*node, path, {insets, z, tag}, false,
                          LateBackground::Patch{textureRect, capInsets});
    return true;
}

bool createBgImage(Node* node, const XString& path, const Rect& textureRect, const Rect& insets, int z,
                   int tag) {
    auto* picture = node ? engine::Sprite::create(path, textureRect) : nullptr;
    if (picture) Place{insets, z, tag}.stretch(*node, *picture, false);
    return picture != nullptr;
}

bool updateBgImageSize(Node* node, Size oldSize, int tag) {
    if (Node* background = getBgImg(node, tag)) {
        const Size size = background->getContentSize(), grown = node->getContentSize();
        background->setContentSize(
            {size.width + grown.width - oldSize.width, size.height + grown.height - oldSize.height});
    }
    return node != nullptr;
}

void resizeWithBackground(Node* node, Size size) {
    const Size before = node->getContentSize();
    node->setContentSize(size);
    updateBgImageSize(node, before);
}

Node* getBgImg(const Node* node, int tag) {
    return node ? node->getChildByTag(tag) : nullptr;
}

}  // namespace Tarnhold::NodeUtil
