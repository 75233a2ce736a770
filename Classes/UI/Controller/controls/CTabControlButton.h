// A bar of tabs, of which one is chosen.
#pragma once

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "foundation/xstring.h"

namespace Tarnhold {

// One tab: its child 1 shows while it is chosen, its child 2 otherwise.
class CTabBtnUnit : public Tagged<engine::Node> {
public:
    void onAfterChildPrepared();

    void On(bool fire);  // `fire` calls the target, with this tab
    void Off();
    void show(bool chosen);  // without a click
    void setTarget(const engine::Callback<engine::Object*>& target) { target_ = target; }
    void setClickSound(const XString& path) { clickSound_ = path; }
    void setString(const XString& text);  // of the looks that are labels

private:
    engine::Held<engine::Node> on_, off_;
    engine::Callback<engine::Object*> target_;
    XString clickSound_;
};

// The dialog that owns the bar, and so outlives it.
class CTabControlButtonDelegate {
public:
    virtual ~CTabControlButtonDelegate() = default;
    virtual bool BeforeUnitBtnActive(unsigned index) = 0;  // false: the present tab stays
};

class CTabControlButton : public CommonGrid {
public:
    CTabControlButton();

    // False when there is no such tab or the delegate refuses it.
    bool activateBtn(int index, bool fire);
    bool activateBtnByTag(int tag, bool fire);
    int getChoosedIndex() const { return chosen_; }
    void setChoosedIndex(int index);  // without calling the tab's target
    int getBtnTagByIndex(int index) const;
    int getIndexAt(engine::Point point) const;  // -1 beside the tabs
    void setDelegate(CTabControlButtonDelegate* delegate);

    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

private:
    void turnPage();  // of the dialog that it lies in

    int chosen_ = 0;
    CTabControlButtonDelegate* delegate_ = nullptr;
};

}  // namespace Tarnhold
