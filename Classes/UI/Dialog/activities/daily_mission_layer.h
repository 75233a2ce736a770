// The daily missions: on the left each with how far it is done, on the right the chosen one's goals and
// award.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonPageScroll;
class MissionDailyAttribute;
class QXMissionDailySubject;
struct MissionDaily_SingleAttribute;

class DailyMissionLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(DailyMissionLayer, CommonFullScreenFuncLayer);
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;
    void askAgain() override;

private:
    void UpdataTypeLable(const QXMissionDailySubject& today);
    void UpdataGotoLable(const QXMissionDailySubject& today);
    void showAward(const QXMissionDailySubject& today, const MissionDailyAttribute& mission);
    void rewardCallback(engine::Object* button);

    CommonPageScroll *missions_ = nullptr, *goals_ = nullptr;
    uint32_t chosenId_ = 0;
    Tovic::Subscription changed_;
};

// "common_label_mission": a mission in the list.
class DailyMissionTypeLable : public CommonNode, public CallbackNodeProtocol {
public:
    LAYOUT_CALLBACKS(DailyMissionTypeLable, CallbackNodeProtocol);

    void setLableData(const XString& text, bool chosen);

    Tovic::MultDelegate<void()> clickEvent;

private:
    void TypeCallback(engine::Object*) { clickEvent(); }
};

// "common_label_missiontype": a goal of the chosen mission, and the way to where the hero can reach it.
class DailyMissionGotoLable : public CommonNode, public CallbackNodeProtocol {
public:
    LAYOUT_CALLBACKS(DailyMissionGotoLable, CallbackNodeProtocol);

    void setLableData(const MissionDaily_SingleAttribute& goal, int count);

private:
    void GotoCallback(engine::Object* button);

    int counter_ = 0;
};

}  // namespace Tarnhold
