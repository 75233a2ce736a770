// Switches the tabs of a bar, by finger or by code.
#include "Classes/UI/Controller/controls/CTabControlButton.h"

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "engine/application.h"
#include "engine/label.h"

namespace Tarnhold {

using namespace engine;

// ---- one tab

void CTabBtnUnit::onAfterChildPrepared() {
    on_ = getChildByTag(1);
    off_ = getChildByTag(2);
}

void CTabBtnUnit::On(bool fire) {
    // What has opened a dialog clicked already, so the tab that it opens with is silent.
    const bool isHeard = NodeUtil::isShown(this) && !clickSound_.IsEmpty();
    show(true);
    if (fire) target_(this);
    if (Application* game = Application::get(); game && isHeard) game->PlaySound(clickSound_, false);
}

void CTabBtnUnit::Off() {
    show(false);
}

void CTabBtnUnit::show(bool chosen) {
    if (on_) on_->setVisible(chosen);
    if (off_) off_->setVisible(!chosen);
}

void CTabBtnUnit::setString(const XString& text) {
    for (Node* look : {on_.get(), off_.get()}) {
        if (auto* label = dynamic_cast<TextLabel*>(look)) label->setString(text);
    }
}

// ---- the bar

CTabControlButton::CTabControlButton() {
    setTouchFlags(kPickerWord);
}

bool CTabControlButton::activateBtn(int index, bool fire) {
    if (!getUnit(index)) return false;
    Held<Node> self = this;  // the target may close the dialog
    Held<CTabBtnUnit> wanted = dynamic_cast<CTabBtnUnit*>(getUnit(index));
    if (wanted && delegate_ && !delegate_->BeforeUnitBtnActive(index)) return false;

    // The others go off first, since the target may choose yet another tab.
    for (Node* unit : getUnits()) {
        if (auto* tab = dynamic_cast<CTabBtnUnit*>(unit); tab && tab != wanted) tab->Off();
    }
    if (wanted) {
        chosen_ = index;
        if (fire) turnPage();
        wanted->On(fire);
    }
    return true;
}

void CTabControlButton::turnPage() {
    for (Node* node = getParent(); node; node = node->getParent()) {
        if (auto* dialog = dynamic_cast<CommonLayer*>(node)) return dialog->turnPage(CommonLayer::kSeen);
    }
}

bool CTabControlButton::activateBtnByTag(int tag, bool fire) {
    return activateBtn(indexOfTag(getUnits(), tag), fire);
}

void CTabControlButton::setChoosedIndex(int index) {
    chosen_ = index;
    activateBtn(index, false);
}

int CTabControlButton::getBtnTagByIndex(int index) const {
    Node* tab = getUnit(index);
    return tab ? tab->getTag() : kNoTag;
}

void CTabControlButton::setDelegate(CTabControlButtonDelegate* delegate) {
    if (delegate) delegate_ = delegate;
}

int CTabControlButton::getIndexAt(Point point) const {
    auto isThere = [=](Node* unit) { return unit->getBoundingBox().contains(point); };
    const auto tab = std::ranges::find_if(getUnits(), isThere);
    return tab == getUnits().end() ? -1 : int(tab - getUnits().begin());
}

uint32_t CTabControlButton::qmOnNativeTouchEvent(Point point, uint32_t event, Touch*) {
    if (getUnits().empty()) return 0;
    uint32_t handled = event & getTouchFlags();
    if (event == touch::kClick || event == touch::kSlideEnd) activateBtn(getIndexAt(point), true);
    return handled;
}

}  // namespace Tarnhold
