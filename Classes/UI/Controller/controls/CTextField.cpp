// Opens and closes the keyboard for a text box, and keeps what is typed within its length.
#include "Classes/UI/Controller/controls/CTextField.h"

#include "Classes/common/toast.h"
#include "engine/actions.h"
#include "engine/composites.h"
#include "foundation/translate.h"

namespace Tarnhold {

using namespace engine::touch;

namespace {

constexpr int kBlinkTag = 5;
constexpr int64_t kDoubleClickMilliseconds = 400;  // from release to release
constexpr engine::Rgb kPlaceholderWhileEditing{200, 200, 200};

}  // namespace

CTextField::CTextField() : field_(engine::make<CTTFTextField>()) {
    setTouchFlags(kItemWord);
}

bool CTextField::initWithTextFieldData(const XString& placeholder, const engine::TextStyle& style) {
    if (!field_->init(placeholder, style)) return false;
    field_->setAnchorPoint({});
    field_->setString(placeholder);
    field_->setDelegate(this);
    addChild(field_);
    Layer::setContentSize(field_->getContentSize());
    return true;
}

bool CTextField::hasContentExceptHold() const {
    return !getString().IsEmpty() && getString() != getPlaceholder();
}

void CTextField::setContentSize(engine::Size size) {
    Layer::setContentSize(size);
    engine::TextStyle style = field_->getStyle();
    style.box = size;
    field_->setStyle(style);
}

// ---- the keyboard

uint32_t CTextField::qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch*) {
    uint32_t answer = event & getTouchFlags();
    bool inside = isVisible() && engine::Rect({}, getContentSize()).contains(point);
    if (((event & kPress) && !inside) || (event & kBackKey)) {
        field_->detach();
        return 0;
    }
    if (event & kClick) {
        // The second half of a double click doesn't close what the first one has opened.
        const int64_t time = engine::input().getEventTime();
        const bool closes = field_->isAttached() && std::abs(time - openedAt_) > kDoubleClickMilliseconds;
        if (!closes) openedAt_ = time;
        closes ? field_->detach() : field_->attach();
    }
    return answer;
}

// While the keyboard is open the box also hears of presses elsewhere.
bool CTextField::onTextFieldAttach(engine::TextField*) {
    if (auto dispatcher = engine::input().getDispatcher()) dispatcher->hookEvents(this, kPress | kBackKey);
    savedPlaceholderColour_ = field_->getPlaceholderColour();
    field_->setPlaceholderColour(kPlaceholderWhileEditing);
    if (!hasContentExceptHold()) setString("");
    engine::Action* blink = engine::RepeatForever::create(engine::Blink::create(2, 5));
    blink->setTag(kBlinkTag);
    field_->runAction(blink);
    return false;
}

bool CTextField::onTextFieldDetach(engine::TextField*) {
    if (auto dispatcher = engine::input().getDispatcher()) dispatcher->unhookEvents(this);
    field_->setPlaceholderColour(savedPlaceholderColour_);
    if (getString().IsEmpty()) setString(getPlaceholder());
    field_->stopActionByTag(kBlinkTag);
    if (delegate_) delegate_->onTextInput();
    return false;
}

// ---- typing

bool CTextField::onTextFieldInsertText(engine::TextField*, const XString& text) {
    const char *begin = text, *end = begin + text.GetLength(), *fitting = begin;
    for (auto count = unsigned(field_->countCharacters()); fitting != end && count < maxLength_; ++count) {
        engine::readLetter(fitting, end);
    }
    if (fitting == end) return false;
    setString(getString() + text.Left(int(fitting - begin)));
    if (delegate_) {
        delegate_->onTextTooLong();
    } else {
        toastWith(translateFormat("可输入最多%u个字符", maxLength_));
    }
    return true;
}

void CTextField::afterTextFieldInsertText(engine::TextField*) {
    if (delegate_) delegate_->onInsertCharacter();
}

}  // namespace Tarnhold
