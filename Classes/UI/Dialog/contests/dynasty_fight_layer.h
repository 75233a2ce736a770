// The dynasty war: how the hero and the two sides stand, and what is going on. All of it comes from the
// server, which also opens and closes the dialog.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"
#include "foundation/xstring.h"

namespace engine {
class MenuItem;
}

namespace Tarnhold {

class CommonGrid;
class CommonPageScroll;
class CommonScrollLayer;
class TimeCountCtl;
struct NetPacket_Dynasty_RankList;
struct NetPacket_SelfInfo;

class DynastyFightLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(DynastyFightLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void askAgain() override;
    void btnCloseCallback(engine::Object* sender) override;  // the server closes it, once the player is sure

private:
    struct Board {
        CommonScrollLayer* scroll = nullptr;
        CommonGrid* rows = nullptr;
    };

    void subscribe();

    void RefreshTotalPoint(int side0, int side1);
    void RefreshSelFightInfo(const NetPacket_SelfInfo& own);
    void RefreshTop10Scroll(const NetPacket_Dynasty_RankList& best);
    void RefreshStrMessage(int kind, const XString& text);
    void LeaveSecne();
    void letJoin(bool may);
    void placeMarkers(int ownSide);
    void addRows(const Board& board, const char* control);

    void RefreshReadyTime(int seconds);
    void RefreshTotalReadyTime(int seconds);
    void RefreshEndTime(int seconds);
    void showEventTime(const char* caption, int seconds);
    void OnTimerOut();
    void OnReadyTimeSecond();

    void btnJoinFight(engine::Object* sender);
    void btnRule(engine::Object* sender);

    std::array<Board, 2> boards_;                // by side
    std::array<engine::Node*, 2> markers_{};     // the hero's own side and the other one
    std::array<engine::Point, 2> markerPlaces_;  // by side
    CommonPageScroll* reports_ = nullptr;
    engine::MenuItem* join_ = nullptr;
    TimeCountCtl *eventClock_ = nullptr, *readyTicker_ = nullptr;
    int readySeconds_ = 0;  // until the hero's next fight
    CRuleLayer* rules_ = nullptr;
    Tovic::Subscriptions news_;
};

}  // namespace Tarnhold
