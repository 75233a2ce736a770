// What comes up unasked over the town, in turn: what the hero gains, whom he meets, his new level, the week's
// gift, the guide.
#pragma once

#include <deque>
#include <functional>

#include "engine/node.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CMainGameLayer;
enum SingleValueClassify : int;
enum class MissionEvent;

class TownNews : public engine::Node {
public:
    using Node::init;
    bool init(CMainGameLayer* hud);  // over which all of it opens
    void listenToHero();

    void tellAfterGains(const std::function<void()>& story);
    void tellInTurn();
    void offerGuideInTurn();
    void offerSevenLoginOnce();  // in a run of the game, when a gift waits
    void openLevelUpInfoDialog();
    bool awaitsStory() const { return !pendingStories_.empty(); }
    // Nothing covers what somebody says to him, nor is it told what a chest holds before that opens.
    bool holdsNews() const;
    bool isReading(int mode = 0) const;

    // Shows that step of the guide; with 0, whatever is due: the level-up dialog, a new function, or the next
    // step. Mode -2 is the level-up dialog's own call, as it closes.
    void openLeadLayerForMainMissionTrack(int step, int mode);
    void continueNewFunctionGuide();

private:
    void onMissionChanged(MissionEvent event, unsigned missionId);
    void OnSingleValueChanged(SingleValueClassify classify, int value, int unitId);
    void openFunctionOfMission(MissionEvent event, unsigned missionId);
    void announceNewFunction(unsigned function);
    void tellNext(float dt);
    bool isWeeksGiftDue() const;
    void openWeeksGift();
    bool isInStory() const;
    void showNewFunctionGuide();
    void showNextGuideStep();

    CMainGameLayer* hud_ = nullptr;
    int level_ = 0;  // that was told last: the server may tell it again
    bool levelUpPending_ = false, levelEffectPending_ = false;
    // A function whose guide is still to show, or 2000 + a step of the guide.
    unsigned pendingNewFunction_ = 0;
    bool isTelling_ = false, guideIsDue_ = false;
    std::deque<std::function<void()>> pendingStories_;
    Tovic::Subscriptions subscriptions_;
};

}  // namespace Tarnhold
