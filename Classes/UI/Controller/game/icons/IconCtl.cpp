// What all icons share.
#include "Classes/UI/Controller/game/icons/IconCtl.h"

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "engine/sprite.h"
#include "engine/texture_cache.h"

namespace Tarnhold {
namespace {

constexpr float kMargin = 5;

void centre(engine::Node& node, engine::Size box) {
    node.setAnchorPoint({0.5f, 0.5f});
    node.setPosition({box.width / 2, box.height / 2});
}

}  // namespace

uint32_t IconCtl::qmOnNativeTouchEvent(engine::Point, uint32_t event, engine::Touch*) {
    if (!enabled_) return 0;
    onTouch(event);
    return event & getTouchFlags();
}

void IconCtl::showText(int tag, const XString& text) {
    if (text.IsEmpty()) return showPart(this, tag, false);
    showPartText(this, tag, text);
}

void IconCtl::showBackground(int tag, const XString& path) {
    engine::Node* part = find(tag);
    if (!part) return;
    NodeUtil::createBgImage(part, path);
    part->setVisible(!path.IsEmpty());
}

void IconCtl::showPicture(engine::Texture& texture) {
    auto* picture = find<engine::Sprite>(kPictureTag);
    if (!picture) addChild(picture = engine::Sprite::create(), kPictureZ, kPictureTag);
    picture->setTexture(&texture);
    fitInside(*picture);
}

bool IconCtl::showPictureNow(const XString& path) {
    engine::Texture* texture = engine::textures().load(path);
    texture ? showPicture(*texture) : removePicture();
    return texture != nullptr;
}

void IconCtl::removePicture() {
    if (engine::Node* picture = find(kPictureTag)) picture->removeFromParent();
}

void IconCtl::showChooseFrame(bool chosen, const char* name, int tag, engine::Point origin, float extraSize) {
    engine::Node* frame = showMark(chosen, name, kChooseZ, tag);
    if (!frame) return;
    frame->setContentSize({getContentSize().width + extraSize, getContentSize().height + extraSize});
    frame->setAnchorPoint({});
    frame->setPosition(origin);
}

bool IconCtl::showLock(bool locked, const XString& name, int tag) {
    engine::Node* lock = showMark(locked, name, kLockZ, tag);
    if (lock) fitInside(*lock);
    return lock || !locked;
}

engine::Node* IconCtl::showMark(bool shown, const XString& name, int z, int tag) {
    engine::Node* mark = getChildByTag(tag);
    if (!mark && shown && (mark = UIXMLMgr::createCommonCtrlByName(name))) {
        addChild(mark, z, tag);
        centre(*mark, getContentSize());
    }
    if (mark) mark->setVisible(shown);
    return mark;
}

void IconCtl::fitInside(engine::Node& node) const {
    NodeUtil::setScaleWithRefNode(&node, this, NodeUtil::kBothSides, -2 * kMargin, -2 * kMargin, 1, 1);
    centre(node, getContentSize());
}

}  // namespace Tarnhold
