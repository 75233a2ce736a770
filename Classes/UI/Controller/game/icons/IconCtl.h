// What the icons of items, pets, buddies and skills share: a picture inside a margin, labels, and marks that
// are built when they are first needed.
#pragma once

#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_tag_protocol.h"

namespace engine {
class Texture;
}

namespace Tarnhold {

class IconCtl : public Tagged<engine::Node> {
public:
    // A disabled icon lets every touch through.
    void setEnable(bool enabled) { enabled_ = enabled; }

    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

protected:
    // The skill icon numbers its parts in a way of its own.
    static constexpr int kPictureTag = 3, kLockTag = 4, kChooseTag = 5;
    static constexpr int kPictureZ = 2, kLockZ = 10, kChooseZ = 100;

    explicit IconCtl(uint32_t touchFlags) { setTouchFlags(touchFlags); }

    virtual void onTouch(uint32_t event) = 0;  // only while enabled

    // ---- Parts. A layout may leave out any of them.

    void showText(int tag, const XString& text);        // an empty one hides the label
    void showBackground(int tag, const XString& path);  // an empty one hides the part

    void showPicture(engine::Texture& texture);
    bool showPictureNow(const XString& path);  // false, and none is left, when it can't be loaded
    void removePicture();

    // ---- Marks, which are common controls

    void showChooseFrame(bool chosen, const char* name, int tag = kChooseTag, engine::Point origin = {},
                         float extraSize = 0);
    // False when it should show and can't be built.
    bool showLock(bool locked, const XString& name = "icon_locked", int tag = kLockTag);
    // The mark, centred when it is new; null when it isn't there.
    engine::Node* showMark(bool shown, const XString& name, int z, int tag);

private:
    void fitInside(engine::Node& node) const;

    bool enabled_ = true;
};

}  // namespace Tarnhold
