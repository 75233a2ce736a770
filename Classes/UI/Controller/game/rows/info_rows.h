// Rows that a dialog fills with one piece of news: a visit, a place in the world boss's ranking, a voice
// clip.
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/layout/callback_protocols.h"
#include "foundation/delegate.h"

namespace Tarnhold {

// The common control "VisitFamousInfo". The visit dialog fills it.
class VistFamousInfoCtl : public CommonNode, public CallbackNodeProtocol {
public:
    enum Choice { kVisit, kHurry, kTimeIsUp };
    enum Tag { kNameTag = 1, kFindsTag, kVisitTag, kHurryTag, kCountdownTag, kPaperTag };
    LAYOUT_CALLBACKS(VistFamousInfoCtl, CallbackNodeProtocol);

    void setVisiting(bool visiting);
    void countDown(unsigned seconds);
    unsigned getSecondsLeft() const;

    unsigned personId = 0;
    Tovic::MultDelegate<void(int /*personId*/, int /*Choice*/)> clickEvent;

private:
    void btnVisitCallback(engine::Object*) { clickEvent(int(personId), kVisit); }
    void btnVisitAddSpeedCallback(engine::Object*) { clickEvent(int(personId), kHurry); }
    void onTimeIsUp() { clickEvent(int(personId), kTimeIsUp); }
};

// The common control "global_boss_label".
class GlobalBossInfoCtl : public CommonNode {
public:
    enum Tag { kPlaceTag = 100, kNameTag = 101, kDamageTag = 102, kShareTag = 103 };

    void setData(unsigned index, const XString& name, uint64_t damage, uint64_t total);
};

// A place and a name.
class globalBossChartLable : public CommonNode {
public:
    enum Tag { kChartTag = 1, kNameTag = 2 };

    void setChart(const XString& text);
    void setName(const XString& text);
};

// The common control "VoiceChatCtrl", behind the text of a chat line.
class VoiceChatInfoCtl : public CommonNode, public CallbackNodeProtocol {
public:
    enum State { kIdle, kPlaying };
    LAYOUT_CALLBACKS(VoiceChatInfoCtl, CallbackNodeProtocol);

    void setVoiceChatTime(unsigned seconds);
    void updateState(int state);  // once it has a time

    unsigned clipId = 0;
    Tovic::MultDelegate<void(unsigned /*clipId*/, unsigned)> clickEvent;

private:
    void voiceControlClicked(engine::Object*) { clickEvent(clipId, 0); }

    bool filled_ = false;
};

}  // namespace Tarnhold
