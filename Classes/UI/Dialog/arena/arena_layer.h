// The arena: the hero's place, what it earns, and the rivals whom he may challenge for theirs.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Dialog/contests/stand_figure.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class AthleticsUnit;
class CommonGrid;
class QXAthleticsSubject;

class AthleticsLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(AthleticsLayer, CommonFullScreenFuncLayer);

    // ---- What it shows: arena_layer.cpp

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;
    void askAgain() override;
    void callbackVisibleTrue() override;

    void Refresh(QXAthleticsSubject* arena, int event);
    void SetSelect(engine::Node* card);  // the same one again lets go of it
    void SetRewardNotifyVisible();

    // ---- What its buttons do: arena_layer_buttons.cpp

    void btnChallenge(engine::Object* sender);

private:
    AthleticsUnit* cardAt(int index) const;
    void awaitRivals();
    void showRecord(const QXAthleticsSubject& arena);
    void showTimes(const QXAthleticsSubject& arena);
    void showRivals(const QXAthleticsSubject& arena);
    void showHero();
    void showStrength();
    void showAwardBadge();
    void guide();
    void OnNewDay();
    void OnCDTimerOut();

    void btnCooldown(engine::Object* sender);
    void btnBuyChallengeNum(engine::Object* sender);
    void btnTopList(engine::Object* sender);
    void btnHistory(engine::Object* sender);
    void btnInfo(engine::Object* sender);
    void btnChat(engine::Object* sender);
    void btnAddFriend(engine::Object* sender);
    void letGo() { SetSelect(chosen_); }

    CommonGrid* rivals_ = nullptr;
    engine::Node* actions_ = nullptr;      // what can be done with the chosen rival, on his card
    engine::Node* chosen_ = nullptr;       // an AthleticsUnit
    bool waits_ = false, stands_ = false;  // for the rivals; still, after it has opened
    StandFigure hero_;
    Tovic::Subscriptions changes_;
    Tovic::Subscriptions news_;
};

}  // namespace Tarnhold
