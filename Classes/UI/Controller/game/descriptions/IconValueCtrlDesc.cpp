#include "Classes/UI/Controller/game/descriptions/IconValueCtrlDesc.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr int kTextTag = 0;
constexpr float kMargin = 15;

}  // namespace

bool IconValueCtrlDesc::initAfterCreate() {
    if (!need(label_, kTextTag)) return false;
    label_->setAutoHeight(true);
    return true;
}

void IconValueCtrlDesc::SetStr(ValueIconShow kind, const engine::Node* anchor) {
    updateContent(uiXml().IconStr[kind]);
    openBeside(anchor);
}

void IconValueCtrlDesc::updateContent(const XString& text) {
    label_->setVisible(!text.IsEmpty());
    if (text.IsEmpty()) return;
    label_->setString(translate(text));
    NodeUtil::resizeWithBackground(this,
                                   {getContentSize().width, label_->getContentSize().height + 2 * kMargin});
    label_->setPosition({label_->getPosition().x, kMargin + label_->getAnchorInPoints().y});
}

}  // namespace Tarnhold
