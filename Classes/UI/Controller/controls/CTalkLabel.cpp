// Types a text out.
#include "Classes/UI/Controller/controls/CTalkLabel.h"

#include <cstring>

#include "foundation/translate.h"

namespace Tarnhold {

namespace {

bool IsCommas(char32_t letter) {
    const char* at = translate("，。？！…");
    for (const char* end = at + std::strlen(at); at != end;) {
        if (engine::readLetter(at, end) == letter) return true;
    }
    return false;
}

}  // namespace

CTalkLabel* CTalkLabel::create(const XString& text, const engine::TextStyle& style) {
    return engine::make<CTalkLabel>(text, style);
}

CTalkLabel* CTalkLabel::create(const CTTFLabel* source) {
    CTalkLabel* label = create(source->getString(), source->getStyle());
    if (label) label->setColor(source->getColor());
    return label;
}

void CTalkLabel::setString(const XString& text) {
    if (!talkMode_) return TextLabel::setString(text);
    talkMode_ = finished_ = false;
    whole_ = text;
    shownNext_ = pauseCount_ = 0;
    fitHeightTo(whole_, 0);
    TextLabel::setString("");
    if (!whole_.IsEmpty()) advance();
    schedule(&CTalkLabel::updateWords, stepTime_);
}

// Gives the character that joins the part to be shown.
char32_t CTalkLabel::advance() {
    const char *begin = whole_, *at = begin + shownNext_;
    char32_t letter = engine::readLetter(at, begin + whole_.GetLength());
    shownNext_ = int(at - begin);
    return letter;
}

void CTalkLabel::updateWords(float) {
    if (shownNext_ == whole_.GetLength()) return stopTalk();
    TextLabel::setString(whole_.Left(shownNext_));
    if (pauseCount_ > 0) {
        --pauseCount_;
    } else if (IsCommas(advance())) {
        pauseCount_ = int(pauseTime_ / stepTime_);
    }
}

void CTalkLabel::stopTalk() {
    if (std::exchange(finished_, true)) return;
    unschedule(&CTalkLabel::updateWords);
    if (!whole_.IsEmpty()) TextLabel::setString(whole_);
    listener_(this);
}

}  // namespace Tarnhold
