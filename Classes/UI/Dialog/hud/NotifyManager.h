// The red dots on the HUD's function buttons, and the one on the toggle that tells of them all.
#pragma once

#include <map>
#include <vector>

#include "engine/node.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class MainFuncBtn;
class NotifyRedPoint;

// A dot's id is the function of its button.
class NotifyManager : public engine::Node {
public:
    using Node::init;
    // The buttons stay the HUD's, which outlives this child of its own. `totalDot` may be null.
    bool init(const std::vector<MainFuncBtn*>* buttons, engine::Node* totalDot);

    void AutoAddAllMainBtnNotify();  // the dots that are missing on the buttons of open functions
    void AddNotifyPoint(unsigned id, NotifyRedPoint* dot);  // the first one for an id stays
    void SetNotifyVisible(unsigned id, bool visible);
    void RefreshAllVisible();  // asks the models

    void AddSchedule(int seconds);  // the guild's dot lights up when the worship is due

private:
    void awaitNextWorship();
    void ScheduleShowGuiBaiNotifyOrFalse(float);
    void showGuildDot();
    void showDot(unsigned id, bool visible);
    void showTotalDot();

    const std::vector<MainFuncBtn*>* buttons_ = nullptr;
    engine::Node* totalDot_ = nullptr;
    std::map<unsigned, engine::Weak<NotifyRedPoint>> m_mapNotifyPoints;
    int64_t m_nGuiBaiTime = 0;  // by the device's clock
    std::vector<Tovic::Subscription> subscriptions_;
};

}  // namespace Tarnhold
