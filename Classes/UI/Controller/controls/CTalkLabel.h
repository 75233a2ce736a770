// A typewriter: reveals a text character by character and draws breath after punctuation.
#pragma once

#include "Classes/UI/Controller/controls/CTTFLabel.h"

namespace Tarnhold {

class CTalkLabel : public CTTFLabel {
public:
    static constexpr float kDefaultStepTime = 0.1f, kDefaultPauseTime = 0.5f;

    static CTalkLabel* create(const XString& text, const engine::TextStyle& style = {});
    static CTalkLabel* create(const CTTFLabel* source);

    // In talk mode the next text, and only that one, is typed out; the label takes its height at once.
    void setTalkMode(bool on) { talkMode_ = on; }
    void setString(const XString& text) override;
    // Shows the whole text and tells the listener, once for each typed text.
    void stopTalk();
    bool isFinished() const { return finished_; }
    template <class T, class C>
    void setListener(T* target, void (C::*handler)(engine::Node*)) {
        listener_ = {target, handler};
    }

    // Seconds between characters, and more of them after punctuation. 0 means the default.
    void setStepTime(float seconds) { stepTime_ = seconds > 0 ? seconds : kDefaultStepTime; }
    void setPauseTime(float seconds) { pauseTime_ = seconds > 0 ? seconds : kDefaultPauseTime; }

private:
    void updateWords(float);
    char32_t advance();

    bool talkMode_ = false, finished_ = false;
    float stepTime_ = kDefaultStepTime, pauseTime_ = kDefaultPauseTime;
    XString whole_;
    int shownNext_ = 0;  // bytes of the whole text
    int pauseCount_ = 0;
    engine::Callback<engine::Node*> listener_;
};

}  // namespace Tarnhold
