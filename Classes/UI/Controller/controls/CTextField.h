// The input box of dialogs: a tap opens the keyboard, a tap elsewhere or the back key closes it.
#pragma once

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "engine/scene.h"
#include "engine/text_field.h"

namespace Tarnhold {

class CTextFieldDelegate {
public:
    virtual ~CTextFieldDelegate() = default;
    virtual void onTextTooLong() {}      // only as much as fits was taken
    virtual void onTextInput() {}        // the keyboard has closed
    virtual void onInsertCharacter() {}  // all that was typed was taken
};

// The text inside the box, which takes the touches for it.
class CTTFTextField : public Tagged<engine::TextField> {
public:
    CTTFTextField() { setTouchFlags(0); }
};

class CTextField : public engine::Layer, public Tagged<engine::TextFieldDelegate> {
public:
    CTextField();
    bool initWithTextFieldData(const XString& placeholder, const engine::TextStyle& style);

    // An empty box that is not being edited holds its placeholder as its text.
    const XString& getString() const { return field_->getString(); }
    void setString(const XString& text) { field_->setString(text); }  // of any length
    const XString& getPlaceholder() const { return field_->getPlaceholder(); }
    bool hasContentExceptHold() const;
    CTTFTextField* getInnerField() const { return field_; }

    // In characters; it limits what is typed.
    unsigned getMaxLength() const { return maxLength_; }
    void setMaxLength(unsigned characters) { maxLength_ = characters; }
    // Not held: it is the dialog that the box lies in.
    CTextFieldDelegate* getDelegate() const { return delegate_; }
    void setDelegate(CTextFieldDelegate* delegate) { delegate_ = delegate; }

    engine::Rgb getColor() const override { return field_->getColor(); }
    void setColor(engine::Rgb colour) override { field_->setColor(colour); }
    void setContentSize(engine::Size size) override;
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

private:
    bool onTextFieldAttach(engine::TextField*) override;
    bool onTextFieldDetach(engine::TextField*) override;
    bool onTextFieldInsertText(engine::TextField*, const XString& text) override;
    void afterTextFieldInsertText(engine::TextField*) override;

    engine::Held<CTTFTextField> field_;
    CTextFieldDelegate* delegate_ = nullptr;
    int64_t openedAt_ = 0;  // by a click
    unsigned maxLength_ = std::numeric_limits<unsigned>::max();
    engine::Rgb savedPlaceholderColour_;
};

}  // namespace Tarnhold
