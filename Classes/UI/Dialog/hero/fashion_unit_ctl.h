// An outfit that the hero can look at.
#pragma once

#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/CommonNode.h"

namespace Tarnhold {

class FashionAttribute;

// The common control "common_fashion_unit".
class FashionUnitCtl : public Clickable<CommonNode> {
public:
    enum Tag { kGroundTag = 1, kChosenTag = 2, kNameTag = 3, kVipTag = 4, kPictureTag = 5 };

    void SetUnit(const FashionAttribute* outfit);
    const FashionAttribute* getOutfit() const { return outfit_; }
    void setChoose(bool chosen);

private:
    const FashionAttribute* outfit_ = nullptr;
};

}  // namespace Tarnhold
