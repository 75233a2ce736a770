// A picture and a name in a place that stays in view while it is empty.
#pragma once

#include "Classes/UI/Controller/controls/AsyncPicture.h"
#include "Classes/UI/Controller/controls/CommonNode.h"

namespace Tarnhold {

// "ceremony_icon_unit"; ready-made as the common control "common_ceremony_icon". It begins empty.
class CeremonyIconCtl : public CommonNode {
public:
    enum Tag { kIconTag = 1, kNameTag = 2 };

    void setIcon(const XString& path);
    void setName(const XString& text);
    void setVisible(bool visible) override;  // of the picture and the name only

private:
    AsyncPicture picture_;
};

}  // namespace Tarnhold
