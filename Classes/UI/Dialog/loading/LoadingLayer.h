// The overlay that covers a scene while the next one's files load. There is at most one.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Dialog/loading/progress_gauge.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class LoadingLayer : public CommonLayer {
public:
    static constexpr char kLayout[] = "ui/config/ui_config_loading.xml";

    enum Tag {
        kTextTag = 100,
        kBarTag = 199,
        kMarkerTag = 201,
        kSecondBackgroundTag = 202,
        kFirstBackgroundTag = 203,
        kSpinnerTag = 90010,
    };

    // Over the scene, or the running one. It takes the place of the last, whose finish event never fires.
    // Null when it cannot be shown.
    static LoadingLayer* create(const char* text = nullptr, float seconds = 0, engine::Node* scene = nullptr);
    static LoadingLayer* createAlways(const char* text, float seconds);  // stays until endAlways()
    static void endAlways();  // leaves one that waits for a town or battle
    static void s_SetLoading(LoadingLayer* layer);
    static bool isShown() { return s_pLoading && s_pLoading->isVisible(); }
    static void Clean_s_LoadingLayer() { s_SetLoading(nullptr); }
    static void chooseNextBackground();  // and have it read before it is needed

    bool initAfterCreate() override;
    void update(float dt) override;
    void onEnter() override;
    void onExit() override;

    Tovic::Delegate<bool(int& done, int& total)> m_progressPoll;     // asked every frame; true ends the wait
    Tovic::MultDelegate<bool(int& done, int& total)> m_finishEvent;  // once, after the overlay has gone
    bool m_bFades = false;                                           // what it covers is to appear softly

    static inline bool m_bFirst = false;  // the first text has been shown since the login
    // Cleared, it makes the next overlay look like the last, with a full bar: two waits then seem one.
    static inline bool m_bRand = true;

private:
    void showBackground();
    void showText();
    void leaveVeil();

    static inline int m_nRand = 0, m_nbgRand = 0;  // the text and the background last drawn
    static inline int nextBackground_ = 0;
    static inline engine::Weak<LoadingLayer> s_pLoading;

    ProgressGauge gauge_;
    const bool repeats_ = !m_bRand;
    bool staysAlways_ = false;
};

}  // namespace Tarnhold
