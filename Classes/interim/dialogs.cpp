// Dialogs that the application opens or closes without the HUD.
#include "Classes/UI/Dialog/Function/ExchangeCoinLayer.h"
#include "Classes/UI/Dialog/Function/LeadLayer.h"
#include "Classes/interim/widgets.h"
#include "foundation/translate.h"

namespace Tarnhold {

using namespace interim;

bool ExchangeCoinLayer::init() {
    setTouchFlags(kModal);
    addMask(this);
    engine::Layer* panel =
        addPanel(this, translate("兑换铜币"), {560, 200}, onClick([this] { backKeyPressed(); }));
    addParagraph(panel, translate("兑换功能尚未完成，敬请期待。"), {280, 90}, 480);
    return true;
}

// Nothing shows the guide yet.
void CLeadInfoLayer::Close(engine::Node*) {}

}  // namespace Tarnhold
