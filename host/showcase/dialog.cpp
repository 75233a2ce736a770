// The frame that all dialogs share.
#include "host/showcase/dialog.h"

#include "engine/actions.h"

namespace showcase {

namespace {

constexpr float kPopTime = 0.2f;
constexpr int kCrossTag = 1;
constexpr float kDimmed = 110;  // opacity of the mask

}  // namespace

bool Dialog::init(const XString& title, Size size) {
    // What is below gets no clicks and no back key.
    setTouchFlags(touch::kItemWord | touch::kBackKey);
    mask_ = Layer::create();
    mask_->setColor({13, 10, 18});
    mask_->setOpacity(0);
    mask_->runAction(FadeTo::create(kPopTime, kDimmed));
    addChild(mask_);

    panel_ = Layer::create();
    panel_->setContentSize(size);
    panel_->setPosition({(kDesignSize.width - size.width) / 2, (kDesignSize.height - size.height) / 2});
    addPart(panel_, "panel", {{}, size});
    addPicture(panel_, "ui/parts/ribbon.png", {size.width / 2, size.height - 24});
    addText(panel_, title, {size.width / 2, size.height - 22}, Horizontal::centre,
            {26, {255, 240, 207}, true});
    auto cross = ImageItem::create("ui/parts/close.png", "ui/parts/close_pressed.png", "",
                                   {this, &Dialog::closeClicked});
    cross->setPosition({size.width - 36, size.height - 36});
    cross->setClickSound("sound/click.wav");
    panel_->addChild(cross, 0, kCrossTag);
    addChild(panel_);

    panel_->setScale(0.7f);
    panel_->runAction(Ease::backOut(ScaleTo::create(kPopTime, 1)));
    panel_->runAction(FadeIn::create(kPopTime / 2));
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
