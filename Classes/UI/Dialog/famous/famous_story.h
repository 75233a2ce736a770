// Stories that a famous person tells, or that tell of a visit.
#pragma once

#include <functional>
#include <vector>

#include "foundation/delegate.h"

struct _GUID;

namespace Tarnhold {

class FamousAttribute;
class MissionAnimateLayer;
struct MissionAnimateAttribute_SingleTalk;

using StorySteps = std::vector<MissionAnimateAttribute_SingleTalk>;

// Plays it over all that is on the screen. `prepare` gives the steps their speakers and words. Null for an
// unknown story.
MissionAnimateLayer* playStory(const _GUID& story, const std::function<void(StorySteps&)>& prepare,
                               const Tovic::Delegate<void()>& finished);

// Whoever appears in the step beside the hero is that person, too.
void letSpeak(MissionAnimateAttribute_SingleTalk& step, const FamousAttribute& person);

}  // namespace Tarnhold
