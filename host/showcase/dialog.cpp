// The frame that all dialogs share.
#include "host/showcase/dialog.h"

#include "engine/actions.h"

namespace showcase {

bool Dialog::init(const XString& title, Size size) {
    setTouchFlags(kModal);
    mask_ = addMask(this);
    panel_ = addPanel(this, title, size, {this, &Dialog::closeClicked});
    return Layer::init();
}

void Dialog::close() {
    setTouchFlags(0);  // one click is enough
    mask_->runAction(FadeTo::create(kPopTime, 0));
    panel_->runAction(ScaleTo::create(kPopTime, 0.85f));
    panel_->runAction(FadeOut::create(kPopTime));
    runAction(Sequence::create(Delay::create(kPopTime), Remove::create()));
}

}  // namespace showcase
