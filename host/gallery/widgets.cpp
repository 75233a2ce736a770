// The page of texts, buttons, text boxes, pictures and containers.
#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "foundation/translate.h"
#include "host/gallery/gallery.h"

using namespace Tarnhold;

namespace {

class WidgetsPage : public CRuleLayer {
    LAYOUT_CALLBACKS(WidgetsPage, CRuleLayer);

    bool initAfterCreate() override { return need(counter_, 2); }
    void note(Object*) { counter_->setString(translateFormat("点了 %d 次", ++clicks_)); }
    void disable(Object* button) { static_cast<CMenuTTFLabel*>(button)->setEnabled(false); }

    CTTFLabel* counter_ = nullptr;
    int clicks_ = 0;
};

const CallbackTable<WidgetsPage> WidgetsPage::callbacks = {
    {"note", &WidgetsPage::note},
    {"disable", &WidgetsPage::disable},
};

const gallery::Page<WidgetsPage> page("widgets");

}  // namespace
