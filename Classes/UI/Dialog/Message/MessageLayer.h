// The message box: a text and up to two buttons over the running scene. It reports one answer and is gone.
#pragma once

#include "Classes/UI/Controller/CommonLayer.h"
#include "Classes/UI/Dialog/UIDefine.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class MessageLayer : public CommonLayer {
public:
    // Which buttons a box has, and the bits of its answer. kDontAskAgain comes only when the player has
    // switched to "don't ask again" himself: callers spend his gold unasked from then on.
    enum : unsigned { kButton1 = 1, kButton2 = 2, kBothButtons = 3, kDontAskAgain = 0x40, kTimedOut = 0x80 };
    enum Tag {
        kTextTag = 9002,
        kButton1Tag,
        kButton2Tag,
        kCaptionTag,
        kValueTag,
        kTickBoxTag,
        kCountdownTag
    };
    using Answer = Tovic::Delegate<void(unsigned answer)>;

    // In the frame of a scene switch it goes onto the scene that comes. Null when it cannot be shown.
    static MessageLayer* create(const char* text, unsigned buttons = kButton1, const char* caption = nullptr);

    // With seconds above 0 the button presses itself after that time; the word says what will happen then.
    MessageLayer* setBtnText(unsigned button, const char* text, float seconds = -1,
                             const char* countdownWord = nullptr);
    MessageLayer* setMessageCallback(const Answer& answer);
    template <class T, class C>
    MessageLayer* setMessageCallback(T* target, void (C::*method)(unsigned)) {
        if constexpr (std::derived_from<T, engine::Object>) {
            return setMessageCallback(engine::Callback<unsigned>(target, method));
        } else {
            return setMessageCallback(Answer(target, method));
        }
    }

    void onCloseMessageBox(unsigned answer);
    void backKeyPressed() override { onCloseMessageBox(defaultAnswer_); }
    void update(float dt) override;

protected:
    bool build(const char* text, unsigned buttons, const char* caption, float extraHeight);
    void defaultCallback(engine::Object* button);

    unsigned ticked_ = 0;  // or kDontAskAgain

private:
    Answer answer_;
    unsigned defaultAnswer_ = kButton2, countdownButton_ = kButton1;
    float secondsLeft_ = -1;
    XString countdownWord_;
};

// A box that names a price and offers not to ask again.
class MessageWithValueLayer : public MessageLayer {
public:
    static MessageWithValueLayer* create(const XString& text, ValueIconShow icon, unsigned value,
                                         const char* caption, bool okOnly);
};

}  // namespace Tarnhold
