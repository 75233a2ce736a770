// A text that the player types.
#pragma once

#include "engine/input.h"
#include "engine/label.h"

namespace engine {

class TextField;

// Is asked before anything changes; true refuses.
class TextFieldDelegate {
public:
    virtual ~TextFieldDelegate() = default;
    virtual bool onTextFieldAttach(TextField*) { return false; }
    // A refusal may have set a shortened text itself.
    virtual bool onTextFieldInsertText(TextField*, const XString& /*text*/) { return false; }
    virtual bool onTextFieldDeleteBackward(TextField*, int /*bytes*/) { return false; }
    virtual bool onTextFieldDetach(TextField*) { return false; }
    virtual void afterTextFieldInsertText(TextField*) {}
};

// While the text is empty or equals the placeholder, the placeholder is drawn, in its own colour.
class TextField : public TextLabel, public TextInputDelegate {
public:
    static TextField* create(const XString& placeholder, const TextStyle& style = {});
    TextField();
    using TextLabel::init;
    // The text is empty at first.
    bool init(const XString& placeholder, const TextStyle& style);

    int countCharacters() const { return countLetters(getString().view()); }
    const XString& getPlaceholder() const { return placeholder_; }
    Rgb getPlaceholderColour() const { return placeholderColour_; }
    void setPlaceholderColour(Rgb colour) { placeholderColour_ = colour; }

    // Only watched: a delegate that is gone is no longer asked.
    template <class T>
    requires std::derived_from<T, Object> && std::derived_from<T, TextFieldDelegate>
    void setDelegate(T* delegate) {
        delegate_ = delegate;
        delegateObject_ = delegate;
    }

    // A number for those who can't hold a pointer, above 0 and never given twice. Null when the field is
    // gone.
    int getHandle() const { return handle_; }
    static TextField* find(int handle);

    const XString& getShownText() const override;
    void insertText(const XString& text) override;
    void deleteBackward() override;
    void onExit() override;

protected:
    void beforeDestruction() override;
    Rgb getShownColour() const override;
    bool takesText() const override { return true; }
    bool mayAttach() override;
    bool mayDetach() override;

private:
    template <class Question>
    bool isRefused(Question question);

    XString placeholder_;
    Rgb placeholderColour_{127, 127, 127};
    TextFieldDelegate* delegate_ = nullptr;
    Weak<Object> delegateObject_;
    const int handle_;
};

}  // namespace engine
