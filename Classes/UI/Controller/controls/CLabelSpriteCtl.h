// A picture with a caption, which reports a click.
#pragma once

#include "Classes/UI/Controller/controls/AsyncPicture.h"
#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/CommonNode.h"

namespace Tarnhold {

// "lb_sprite".
class CLabelSpriteCtl : public Clickable<CommonNode> {
public:
    enum Tag { kLabelTag = 1, kPictureTag = 2 };

    void setString(const XString& text);
    void setImg(const XString& path);  // in the background
    void setTexture(engine::Texture* texture);
    void setEnable(bool enabled) override;

private:
    void showTexture(engine::Texture* texture);

    AsyncPicture picture_;
};

}  // namespace Tarnhold
