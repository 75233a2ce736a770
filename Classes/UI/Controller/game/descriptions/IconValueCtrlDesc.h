// The pop-up that explains a kind of value.
#pragma once

#include "Classes/UI/Controller/controls/AnchoredPopup.h"
#include "Classes/common/UIDefine.h"

namespace Tarnhold {

class CTTFLabel;

class IconValueCtrlDesc : public AnchoredPopup {
public:
    bool initAfterCreate() override;
    void SetStr(ValueIconShow kind, const engine::Node* anchor);  // opens it beside the anchor

private:
    void updateContent(const XString& text);

    CTTFLabel* label_ = nullptr;
};

}  // namespace Tarnhold
