// The guide that points a new player to the next thing to tap. Its steps are the rows of leadinfo.csv; it
// never goes on by itself.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

enum OpenMainBtnClassify : int;
struct LeadInfoAttribute;

// An `owner` is the dialog that holds the step's target. A `parent` is the node whose guide is meant; null
// stands for the running scene.
class CLeadInfoLayer : public CommonFullScreenFuncLayer {
public:
    static CLeadInfoLayer* Ref(engine::Node* parent, bool create);

    // ---- Showing a step, if it is due

    static bool ShowLead(unsigned step, engine::Node* owner, engine::Node* parent);
    // With another target than the row's; a 0 keeps the row's value.
    static bool ShowLead(unsigned step, unsigned targetTag, unsigned containerKind, unsigned unitIndex,
                         engine::Node* owner, engine::Node* parent);
    // Without a shade, and with a banner that names the function unless that is 0.
    static bool ShowNewFuncLead(OpenMainBtnClassify function, unsigned step, engine::Node* owner,
                                engine::Node* parent);

    static void Close(engine::Node* parent);
    static void Hide(engine::Node* parent);  // for now
    // Likewise, if the step belongs to this dialog or a page of it. True when it has been seen until now.
    static bool HideStepOf(const engine::Node* dialog, engine::Node* parent = nullptr);
    static bool Show(engine::Node* parent);  // what Hide has hidden, unless its owner has gone meanwhile
    static void ShowStepOf(const engine::Node* dialog);

    // ---- Which steps are due: LeadLayer_steps.cpp

    enum MissionState : unsigned { kNotAccepted, kUnderway, kReadyToHandIn, kCompleted };
    static const LeadInfoAttribute* GetLeadInfoAtt(unsigned step);
    static int CheckShow(unsigned step, engine::Node* owner);  // its row when it is due, else -1
    static bool IsShowLeadInfo(unsigned missionId, unsigned kind);
    static bool CheckMissionState(unsigned missionId, unsigned kind);
    static void SaveLeadInfo(unsigned step);  // this hero is not shown it again
    static bool HasSaveLead(unsigned step);

    // ---- Showing a row, due or not. False when its target or its arrow is missing.

    bool OpenDialog(int row, engine::Node* owner, bool markShown);
    bool OpenDialog(int row, unsigned targetTag, unsigned containerKind, unsigned unitIndex,
                    engine::Node* owner, bool markShown);
    void CloseDialog(bool markShown);

    bool initAfterCreate() override;
    // Silent: the town's guide comes whenever a page closes, and would sound like one that opens.
    void setVisible(bool visible) override { CommonLayer::setVisible(visible); }
    void visit() override;
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

private:
    static void markAsShown(unsigned step);  // the profile is saved later
    bool belongsTo(const engine::Node* dialog) const;

    void VisibleAll();
    void pointAt(const engine::Node& target, engine::Point aside = {});  // by frame, arrow and shade
    void showTalk(const LeadInfoAttribute& step);
    void SetShadeNode(engine::Point world, engine::Size size);

    engine::Node *frame_ = nullptr, *talkPanel_ = nullptr;
    engine::Point talkBelow_, talkAbove_;  // where the panel comes to rest
    int step_ = 0;
    engine::Weak<engine::Node> owner_, target_, lit_;  // the last one is what a shade leaves clear
    engine::Rect targetBox_;                           // in the world, as it was pointed at
    engine::Point arrowTip_;                           // without its swing
    uint32_t shadeFlags_ = 0;  // its touch flags while a step has a shade; else no finger finds it
    bool announcesFunction_ = false, hiddenForNow_ = false;
};

}  // namespace Tarnhold
