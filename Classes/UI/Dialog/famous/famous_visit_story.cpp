// A visit that leads to somebody: the place where it goes, and what is said there.
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/famous/famous_layer.h"
#include "Classes/UI/Dialog/famous/famous_story.h"
#include "Classes/UI/Dialog/famous/famous_visit_layer.h"
#include "Classes/UI/Dialog/famous/visit_scene_layer.h"
#include "Classes/UI/Dialog/famous/visit_texts.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/mission_animate_attribute.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

namespace {

// Keys of the configuration: the story, and what is said with the other's name in it.
struct Outcome {
    const char *story, *visitorSays, *heroSays;
    const char* heroThanks = nullptr;  // the visitor, by his name; then that one takes his leave
};
constexpr Outcome kFailure{"famous/FamousFailTalk/words1", "Visit/famousfail/talk/Words0",
                           "Visit/famousfail/talk1/Words1"};
constexpr Outcome kMeeting{"famous/FamousGet/words3", "Visit/famousget/talk/Words0",
                           "Visit/famousget/talk1/Words1"};
constexpr Outcome kFriendship{"famous/FamousTalk/words0", "Visit/famoussuccess/talk/Words0",
                              "Visit/famoussuccess/talk1/Words1", "Visit/famoussuccess/talk3/Words3"};

const Outcome& outcomeOf(unsigned result) {
    return result == VisitEventInfo::kBefriended ? kFriendship
           : result == VisitEventInfo::kMet      ? kMeeting
                                                 : kFailure;
}

void setWords(const Outcome& outcome, const FamousAttribute& visitor, const FamousAttribute& met,
              StorySteps& steps) {
    if (steps.size() < (outcome.heroThanks ? 5 : 4)) return;
    steps[0].words = visitText(outcome.visitorSays, met.Name.c_str());
    letSpeak(steps[0], visitor);
    steps[1].words = visitText(outcome.heroSays, met.Name.c_str());
    letSpeak(steps[2], met);
    for (int step : {1, 3})
        steps[size_t(step)].head = "hero";
    if (!outcome.heroThanks) return;
    steps[3].words = visitText(outcome.heroThanks, visitor.Name.c_str());
    letSpeak(steps[4], visitor);
}

// How much closer the visit has brought the two.
void showRelation(MissionAnimateLayer& story, const FamousAttribute& visitor, const FamousAttribute& met,
                  const QXFamousUnit* stranger) {
    const unsigned full = met.relationOfState[0];
    const unsigned now = stranger ? stranger->relation : full;
    const unsigned before = now > visitor.relation ? now - visitor.relation : 0;
    if (stranger && now < met.relation) return story.ShowFamousStep(met.Name, 0, 0, "");
    const FamousProgress progress = CFamousLayer::progressOf(now, full);
    story.ShowFamousStep(met.Name, CFamousLayer::progressOf(before, full).percent, progress.percent,
                         progress.text);
}

}  // namespace

void CFamousVisitLayer::showScene(const FamousAttribute& visitor) {
    constexpr float kSceneSeconds = 3;
    VisitSceneClose();  // another's may still run
    visitor_ = visitor.ID;
    if (!scene_) {
        scene_ = UIXMLMgr::createLayerWithXmlByPath<CVistSceneLayer>(CVistSceneLayer::kLayout, this);
        if (!scene_) return VisitSceneClose();
        scene_->SetParent(this);
    }
    scene_->stopAllActions();
    scene_->runAction(callAfter(kSceneSeconds, [this] { VisitSceneClose(); }));
    scene_->showVisitOf(visitor, VisitEventInfo::kMeeting);
}

// The time, a touch, or the scene as it hides: the first of them starts the story.
void CFamousVisitLayer::VisitSceneClose() {
    const unsigned visitor = std::exchange(visitor_, 0);
    if (visitor == 0) return;
    if (scene_ && scene_->isVisible()) scene_->setVisible(false);
    if (const auto famous = leadSubject<CFamousPersonSubject>()) SetId(famous->getUnitByID(visitor));
}

void CFamousVisitLayer::SetId(const Person& visitor) {
    const auto famous = leadSubject<CFamousPersonSubject>();
    const FamousAttribute* met =
        visitor ? CFamousPersonSubject::getAttriFamous(visitor->visitTarget) : nullptr;
    if (!met) return;
    const Outcome& outcome = outcomeOf(visitor->visitResult);
    MissionAnimateLayer* story = playStory(
        _String2Guid(gameApp().configDoc.FindAttribValueEx(outcome.story)),
        [&](StorySteps& steps) { setWords(outcome, *visitor->record, *met, steps); },
        [dialog = engine::Weak<CFamousLayer>(dialog_), met] {
            const auto friends = leadSubject<CFamousPersonSubject>();
            if (dialog && friends && friends->IsExchange(met->Guid)) dialog->SetSelfAnimateID(*met);
        });
    if (story && visitor->visitResult != VisitEventInfo::kFailed)
        showRelation(*story, *visitor->record, *met, famous->GetNotFamousUnit(met->ID).get());
}

}  // namespace Tarnhold
