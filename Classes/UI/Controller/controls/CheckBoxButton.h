// Buttons that are on or off: the switch with a sliding knob, and the radio button.
#pragma once

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "engine/menu.h"

namespace Tarnhold {

class CheckedButton : public Tagged<engine::MenuItem> {
public:
    bool getChecked() const { return checked_; }
    virtual void setChecked(bool checked) = 0;  // without firing
    // Heard when the player works the button, even a disabled one.
    void setOwnClickSound(const XString& path) { ownClickSound_ = path; }

protected:
    void playOwnClickSound() const;

    bool checked_ = false;

private:
    XString ownClickSound_;
};

// A click flips it; a slide to the right switches it on, one to the left off.
class CheckBoxButton : public CheckedButton {
public:
    // The knob lies at the position of one of the two places; the mark, if any, points down while it is off.
    enum Tag { kOnPlaceTag = 10, kOffPlaceTag = 11, kKnobTag = 12, kMarkTag = 13 };

    CheckBoxButton();
    void onAfterChildPrepared() { setChecked(false); }

    void setChecked(bool checked) override { activateBtn(checked, false, false); }
    bool activateBtn(bool checked, bool fire, bool animate);

    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

private:
    void moveKnob(bool animate);

    float slide_ = 0;  // the finger's last step sideways
};

// A click only switches it on: its owner switches the others off.
class CRadioBtn : public CheckedButton {
public:
    enum Tag { kMarkTag = 99 };

    void setChecked(bool checked) override;
    bool activateBtn(bool checked, bool fire);

    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;
};

}  // namespace Tarnhold
