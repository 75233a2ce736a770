// The message box: a text and up to two buttons over the running scene. It reports one answer and is gone.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/common/UIDefine.h"
#include "engine/input.h"
#include "foundation/delegate.h"

namespace engine {
class Menu;
}

namespace Tarnhold {

class CheckBoxButton;
class CTTFLabel;

class MessageLayer : public CommonLayer, public engine::TouchDelegate {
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
        kCountdownTag,
        kMenuTag = 9010
    };
    using Answer = Tovic::Delegate<void(unsigned answer)>;

    // In the frame of a scene switch it goes onto the scene that comes. Null when it cannot be shown.
    static MessageLayer* create(const char* text, unsigned buttons = kButton1, const char* caption = nullptr);

    MessageLayer* setMessageCallback(const Answer& answer);
    // An engine object is kept alive until the box has closed; any other target must outlive it.
    template <class T, class C>
    MessageLayer* setMessageCallback(T* target, void (C::*method)(unsigned)) {
        if constexpr (std::derived_from<T, engine::Object>) {
            return setMessageCallback(
                [held = engine::Held<T>(target), method](unsigned answer) { (held.get()->*method)(answer); });
        } else {
            return setMessageCallback(Answer(target, method));
        }
    }

    // With seconds above 0 the button presses itself after that time; the word says what will happen then.
    MessageLayer* setBtnText(unsigned button, const char* text, float seconds = -1,
                             const char* countdownWord = nullptr);
    // The same for the second button, whose text stays.
    MessageLayer* setDelay(float seconds, const char* word);
    // Called when the scene goes, with the box on it, before the player has answered.
    MessageLayer* setMissedCallback(const Tovic::Delegate<void()>& missed);
    // Whoever asks says which answer is the main one; else it is the first. With 0 none is: what quits or
    // discards never looks like the way to go.
    MessageLayer* setMainButton(unsigned button);
    // A label that is too low for its text grows, and the panel with it.
    void setLblText(int tag, const char* text);
    void setBtnVisible(int tag, bool visible);
    void removeBtn(int tag);
    // Lets that button close the box, and makes it the answer of the back key.
    void setDefaultCallback(unsigned button);

    void onCloseMessageBox(unsigned answer);
    void backKeyPressed() override { onCloseMessageBox(defaultAnswer_); }
    void callbackVisibleFalse() override { removeSoftly(); }
    void update(float dt) override;
    void cleanup() override;

    // While there is no touch dispatcher, as in a fight, the box takes every finger for itself.
    bool began(engine::Touch* touch) override;
    void moved(engine::Touch* touch) override;
    void ended(engine::Touch* touch) override;
    void cancelled(engine::Touch* touch) override;

protected:
    using CommonLayer::init;
    void init(const char* text, unsigned buttons, const char* caption);

    CheckBoxButton* tickBox_ = nullptr;  // ticked means "go on asking"

private:
    void arrangeButtons(unsigned buttons);
    void defaultCallback(engine::Object* button);
    void startCountdown(unsigned button, float seconds, const char* word);
    bool isOnTickBox(const engine::Touch* touch) const;

    Answer answer_;
    Tovic::Delegate<void()> missed_;
    unsigned defaultAnswer_ = kButton2;
    engine::Menu* menu_ = nullptr;
    enum class Grip { nothing, menu, tickBox } grips_[2] = {};  // by finger

    CTTFLabel* countdownLabel_ = nullptr;
    XString countdownWord_;
    unsigned countdownButton_ = kButton1;
    float secondsLeft_ = -1;
    int secondsShown_ = -1;
};

// A box that names a price and offers not to ask again.
class MessageWithValueLayer : public MessageLayer {
public:
    LAYOUT_CALLBACKS(MessageWithValueLayer, MessageLayer);

    static MessageWithValueLayer* create(const XString& text, ValueIconShow icon, unsigned value,
                                         const char* caption, bool okOnly);

    void setValueCtlData(ValueIconShow icon, unsigned value);
    void setSwitchCheckState(bool goOnAsking);

private:
    void checkboxCallback(engine::Object*);
};

}  // namespace Tarnhold
