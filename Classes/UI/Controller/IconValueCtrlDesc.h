// The pop-up that explains a kind of value.
#pragma once

#include "Classes/UI/Controller/AnchoredPopup.h"
#include "Classes/UI/Dialog/UIDefine.h"

namespace Tarnhold {

class CTTFLabel;

class IconValueCtrlDesc : public AnchoredPopup {
public:
    static constexpr int kTag = 9260;

    // The one that all value icons share, built at the first call. Null without a parent or a layout.
    static IconValueCtrlDesc* below(engine::Node* parent);

    bool initAfterCreate() override;
    void SetStr(ValueIconShow kind, const engine::Node* anchor);  // opens it beside the anchor

private:
    void updateContent(const XString& text);

    CTTFLabel* label_ = nullptr;
};

}  // namespace Tarnhold
