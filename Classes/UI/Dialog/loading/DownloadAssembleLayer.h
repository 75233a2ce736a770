// Shows how far the download of a resource pack has come, and lets the player cancel it.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Dialog/loading/progress_gauge.h"
#include "foundation/delegate.h"

namespace engine {
class Texted;
}

namespace Tarnhold {

class CTTFLabel;

class DownloadAssembleLayer : public CommonLayer {
public:
    LAYOUT_CALLBACKS(DownloadAssembleLayer, CommonLayer);
    enum Tag { kBarTag = 101, kMarkerTag, kTextTag, kTipTag = 105 };

    // As a child of the parent; null when it cannot be shown.
    static DownloadAssembleLayer* create(engine::Node* parent);
    bool initAfterCreate() override;

    // Closes when done reaches the total, or after telling of a failure (total -1001).
    void onDownloadAssembleProgress(int done, int total, const XString& text);
    void backKeyPressed() override { askToCancel(nullptr); }

    Tovic::Delegate<void(const XString& text, bool ok)> done;  // once, when the dialog has closed

private:
    void showTips(float dt);
    void askToCancel(engine::Object* sender);
    void tellFailure(const XString& text);
    void close(const XString& text, bool ok);

    ProgressGauge gauge_;
    CTTFLabel* text_ = nullptr;
    engine::Texted* tip_ = nullptr;
    std::vector<XString> tips_;
    engine::Weak<engine::Node> cancelQuestion_;
    bool failed_ = false;
};

}  // namespace Tarnhold
