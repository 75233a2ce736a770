// The overlay that covers a scene while the next one's files load. There is at most one.
#pragma once

#include "Classes/UI/Controller/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class LoadingLayer : public CommonLayer {
public:
    // Over the scene, or the running one. It takes the place of the last, whose finish event never fires.
    // Null when it cannot be shown.
    static LoadingLayer* create(const char* text = nullptr, float seconds = 0, engine::Node* scene = nullptr);
    static LoadingLayer* createAlways(const char* text, float seconds);  // stays until s_SetLoading(nullptr)
    static void s_SetLoading(LoadingLayer* layer);

    bool init() override;
    void update(float dt) override;
    void onEnter() override;
    void onExit() override;

    Tovic::Delegate<bool(int& done, int& total)> m_progressPoll;     // asked every frame; true ends the wait
    Tovic::MultDelegate<bool(int& done, int& total)> m_finishEvent;  // once, after the overlay has gone
    static inline bool m_bFirst = false;  // the first text has been shown since the login
};

}  // namespace Tarnhold
