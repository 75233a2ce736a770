// Shows how far the download of a resource pack has come, and lets the player cancel it.
#pragma once

#include "Classes/UI/Controller/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class DownloadAssembleLayer : public CommonLayer {
public:
    // As a child of the parent; null when it cannot be shown.
    static DownloadAssembleLayer* create(engine::Node* parent);
    bool init() override;

    // Closes when done reaches the total, or after telling of a failure (total -1001).
    void onDownloadAssembleProgress(int done, int total, const XString& text);
    void backKeyPressed() override;

    Tovic::Delegate<void(const XString& text, bool ok)> done;  // once, when the dialog has closed

private:
    void close(const XString& text, bool ok);
};

}  // namespace Tarnhold
