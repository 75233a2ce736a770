// Typed text: what the delegate may refuse, and the numbers by which others find a field.
#include "engine/text_field.h"

#include <unordered_map>

#include "engine/view.h"

namespace engine {

namespace {

std::unordered_map<int, TextField*>& living() {
    static auto& fields = *new std::unordered_map<int, TextField*>;
    return fields;
}

int lastHandle = 0;

}  // namespace

TextField* TextField::create(const XString& placeholder, const TextStyle& style) {
    return make<TextField>(placeholder, style);
}

TextField::TextField() : handle_(++lastHandle) {
    living()[handle_] = this;
}

TextField* TextField::find(int handle) {
    auto found = living().find(handle);
    return found == living().end() ? nullptr : found->second;
}

bool TextField::init(const XString& placeholder, const TextStyle& style) {
    placeholder_ = placeholder;
    return TextLabel::init("", style);
}

void TextField::beforeDestruction() {
    living().erase(handle_);
    keyboardClosed();
    TextLabel::beforeDestruction();
}

void TextField::onExit() {
    TextLabel::onExit();
    keyboardClosed();
}

// ---- the look

const XString& TextField::getShownText() const {
    return getString().IsEmpty() ? placeholder_ : getString();
}

Rgb TextField::getShownColour() const {
    return getShownText() == placeholder_ ? placeholderColour_ : getColor();
}

// ---- typing

template <class Question>
bool TextField::isRefused(Question question) {
    Held<TextField> self = this;
    Held<Object> held = delegateObject_.get();
    return held && question(delegate_);
}

bool TextField::mayAttach() {
    if (isRefused([&](auto delegate) { return delegate->onTextFieldAttach(this); })) return false;
    view().composeBeside(getWorldTransform()(Rect({}, getContentSize())));
    return true;
}

bool TextField::mayDetach() {
    return !isRefused([&](auto delegate) { return delegate->onTextFieldDetach(this); });
}

void TextField::insertText(const XString& text) {
    Held<TextField> self = this;
    if (isRefused([&](auto delegate) { return delegate->onTextFieldInsertText(this, text); })) return;
    setString(getString() + text);
    if (Held<Object> held = delegateObject_.get()) delegate_->afterTextFieldInsertText(this);
}

void TextField::deleteBackward() {
    Held<TextField> self = this;
    XString text = getString();
    const char *at = text, *end = at + text.GetLength(), *last = at;
    while (at != end) {
        last = at;
        readLetter(at, end);
    }
    if (last == end) return;
    int bytes = int(end - last);
    if (isRefused([&](auto delegate) { return delegate->onTextFieldDeleteBackward(this, bytes); })) return;
    setString(text.Left(text.GetLength() - bytes));
}

}  // namespace engine
