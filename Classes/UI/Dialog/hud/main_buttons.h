// The function buttons of the town's HUD: which the hero has earned, and which ask for attention.
#pragma once

#include <functional>

#include "Classes/UI/Dialog/hud/button_row.h"
#include "engine/node.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonLayer;
class FunctionRows;
class NotifyManager;
enum class MissionEvent;
enum class TipInfoEvent : int;

// One of the two at the screen's edge. They make room for the panel of a selected player.
struct EdgeButton {
    void show(bool shown);

    MainFuncBtn* button = nullptr;
    engine::Point home = {};
    bool hasRoom = true;
};

class MainButtons : public engine::Node {
public:
    using Node::init;
    bool init(FunctionRows* rows);
    int findButtons(const CommonLayer& hud);  // 0, or the tag of what its layout lacks
    void listenToHero();
    void showStartingState();
    void buildDots();

    // ---- who has earned them: main_buttons.cpp

    // True when this mission event or level has just opened the function's button.
    bool showMainBtn(OpenMainBtnClassify id, MissionEvent event, unsigned missionId, int level);
    bool isMainBtnValid(int tag) const;
    void showAreas(unsigned mask);
    void removeSevenDays();
    void swapFirstPayForRecharge();
    void showNewbieOffers();              // as long as the server gives them time
    void UpdataSortBtnShow();             // the way to the rankings, by the hero's level
    void showLevelGiftDot();              // while a gift for one of his levels waits
    void OnAchievementActive(bool show);  // the badge on the achievements' button

    // ---- their glow, which the hero's configuration remembers, and notices: main_buttons_glow.cpp

    void setMainBtnEffect(OpenMainBtnClassify id, bool on);
    void setTotalBtnEffect();
    void showNotices();

    ButtonRow giftRow;
    EdgeButton helper, reminder;
    NotifyManager* notifyManager = nullptr;
    std::function<void()> onSeen;  // the main row is unfolded

private:
    struct Occasion {
        MissionEvent event;
        unsigned missionId;
        int level;

        bool opens(const MainFuncBtn* button) const;
        MainFuncBtn* firstOpened(const FunctionButtons& buttons, OpenMainBtnClassify id) const;
    };

    void findLooseButtons(const CommonLayer& hud);
    void updateDailyGiftBtns();
    void removeGift(int tag);
    MainFuncBtn* findFuncButton(int tag) const;
    bool showExchangeBtn();
    bool showMainToolFunBtn(OpenMainBtnClassify id, const ButtonRow& row, const Occasion& occasion);
    bool showGiftFunBtn(OpenMainBtnClassify id, const Occasion& occasion);
    bool showNewbicFunBtn(MainFuncBtn* button, const Occasion& occasion);

    void updateMainEffect(OpenMainBtnClassify id);
    void initMainBtnEffect();
    void updateTipInfos(TipInfoEvent event, long long id, const XString& name);
    void showReminder(bool lit);
    void setMainBtnShowTip(const XString& name, bool on);

    FunctionRows* rows_ = nullptr;
    FunctionButtons all_;  // but those of the closed column
    MainFuncBtn *exchange_ = nullptr, *newbieShop_ = nullptr, *treasureBowl_ = nullptr;
    engine::Node *ranking_ = nullptr, *achievementBadge_ = nullptr, *levelGift_ = nullptr;
    Tovic::Subscriptions subscriptions_;
};

}  // namespace Tarnhold
