// Which missions a resident offers, and how the hero takes them and hands them in.
#include "Classes/UI/Dialog/town/mission_functions.h"

#include <algorithm>

#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/missions.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/rules/populace_functions.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/hero_parts.h"
#include "Classes/unit/qx_populace_unit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

using Effector = PopulaceFunctionEffector;
using MissionFunction = PopulaceFunction_Mission_Effector;

// Null also for one who has logged in again, as he may during a story.
QXMissionSubject* logOf(const Effector::Hero& hero) {
    return hero ? hero->missionSubject : nullptr;
}

// Null without a story, and when it cannot be played: the mission must not wait for an end that never comes.
MissionAnimateLayer* playerFor(const _GUID& story) {
    return story ? getDialog<MissionAnimateLayer>() : nullptr;
}

// ---- The hero's answers. His log changes at once; the server takes back what it does not allow.

struct InteractAcceptTaskFunctionEffector
    : PopulaceFunction<InteractAcceptTaskFunctionEffector, Effector::AcceptMission> {
    explicit InteractAcceptTaskFunctionEffector(const MissionAttribute& mission) : mission(mission) {}

    int CheckInteraction(const Hero& hero) const override {
        const QXMissionSubject* log = logOf(hero);
        if (!log) return kNotUsable;
        if (log->get_ActiveMissions().size() < QXMissionSubject::kMaxActive) return kUsable;
        toast("不能再接取更多任务了");
        return kNotUsable;
    }

    int OnInteraction(const Hero& hero, const Npc& npc) const override {
        if (!npc) return 0;
        if (CheckInteraction(hero) == kUsable) {
            auto accept = [hero, unit = int32_t(npc->unitId), id = mission.ID] {
                QXMissionSubject* log = logOf(hero);
                if (log && sendRequest(kAcceptMission(unit, int32_t(id)))) log->AcceptMission(id);
            };
            if (MissionAnimateLayer* player = playerFor(mission.acceptStory)) {
                player->onFinished = accept;
                gameApp().showNpcInteraction(nullptr, false, false);
                PlayMissionAnimate(mission.acceptStory);
                return 1;
            }
            accept();
        }
        gameApp().showNpcInteraction(npc, true, false);
        return 1;
    }

    const MissionAttribute& mission;
};

struct InteractAcceptedTaskFunctionEffector
    : PopulaceFunction<InteractAcceptedTaskFunctionEffector, Effector::MissionUnderway> {
    void act(const QXPopulaceUnit&) const override {}
};

struct InteractCompleteTaskFunctionEffector
    : PopulaceFunction<InteractCompleteTaskFunctionEffector, Effector::HandInMission> {
    explicit InteractCompleteTaskFunctionEffector(const MissionAttribute& mission) : mission(mission) {}

    int OnInteraction(const Hero& hero, const Npc& npc) const override {
        if (!npc) return 0;
        if (CheckInteraction(hero) != kUsable) {
            gameApp().showNpcInteraction(npc, true, false);
            return 1;
        }
        const QXMissionSubject* log = logOf(hero);
        const auto held = log ? log->LookforMission(mission.ID) : nullptr;
        if (!held || !log->IsPayable(held.get())) return 0;
        if (!log->_CheckAdward(held.get())) return 1;

        // A story hides the talk, which must be closed all the same when nothing is left to say.
        MissionAnimateLayer* player = playerFor(mission.completeStory);
        auto handIn = [hero, npc, id = mission.ID, afterStory = player != nullptr] {
            QXMissionSubject* log = logOf(hero);
            if (log && sendRequest(kHandInMission(int32_t(npc->unitId), int32_t(id))))
                log->CompleteMission(id);
            gameApp().showNpcInteraction(npc, true, afterStory);
        };
        if (player) {
            player->onFinished = handIn;
            PlayMissionAnimate(mission.completeStory);
        } else {
            handIn();
        }
        return 1;
    }

    const MissionAttribute& mission;
};

// ---- A mission in each of its three states

template <class Self>
struct MissionInState : Cloneable<Self, MissionFunction> {
    MissionInState(const MissionAttribute& mission, const char* icon, const XString& words, Effector* answer,
                   const XString& answerTitle, const char* plainAnswer) {
        this->record = &mission;
        this->title = mission.Name;
        this->icon = icon;
        this->words_ = words;
        this->companion = REF<Effector>(answer);
        answer->title = answerTitle.IsEmpty() ? XString(plainAnswer) : answerTitle;
    }
};

struct AcceptTaskFunctionEffector : MissionInState<AcceptTaskFunctionEffector> {
    explicit AcceptTaskFunctionEffector(const MissionAttribute& mission)
        : MissionInState(mission, "MissionAcceptable", mission.acceptTalk,
                         new InteractAcceptTaskFunctionEffector(mission), mission.acceptAnswer,
                         translate("接受任务")) {}

    bool isInState(const QXMissionSubject& log) const override { return log._CheckAcceptMission(record, 0); }
};

struct AcceptedTaskFunctionEffector : MissionInState<AcceptedTaskFunctionEffector> {
    explicit AcceptedTaskFunctionEffector(const MissionAttribute& mission)
        : MissionInState(mission, "MissionAccepted", mission.underwayTalk,
                         new InteractAcceptedTaskFunctionEffector, mission.underwayAnswer,
                         translate("任务未完成")) {}

    bool isInState(const QXMissionSubject& log) const override {
        const auto held = log.LookforMission(record->ID);
        return held && !log.IsPayable(held.get());
    }
};

struct CompleteTaskFunctionEffector : MissionInState<CompleteTaskFunctionEffector> {
    explicit CompleteTaskFunctionEffector(const MissionAttribute& mission)
        : MissionInState(mission, "MissionAccomplished", mission.completeTalk,
                         new InteractCompleteTaskFunctionEffector(mission), mission.completeAnswer,
                         translate("完成任务")) {}

    bool isInState(const QXMissionSubject& log) const override {
        return log.IsPayable(log.LookforMission(record->ID).get());
    }
};

bool sortMission(const MissionAttribute* a, const MissionAttribute* b) {
    return std::tie(a->classify, a->minLevel, a->ID) < std::tie(b->classify, b->minLevel, b->ID);
}

template <class Function>
void appendGroup(const Effector::Hero& hero, const std::vector<uint32_t>& ids,
                 std::vector<REF<Effector>>& list) {
    QXMissionSubject::Records records;
    for (uint32_t id : ids) {
        if (const auto* record = theAtt.table<MissionAttribute>().find(id)) records.push_back(record);
    }
    std::ranges::sort(records, sortMission);
    for (const MissionAttribute* record : records) {
        const REF<Effector> function(new Function(*record));
        if (function->CheckInteraction(hero) == Effector::kUsable) list.push_back(function);
    }
}

}  // namespace

int PopulaceFunction_Mission_Effector::CheckInteraction(const Hero& hero) const {
    const QXMissionSubject* log = logOf(hero);
    return log && isInState(*log) ? kUsable : kNotUsable;
}

// When the mission has moved on since its button was made, the talk is rebuilt, or ends.
int PopulaceFunction_Mission_Effector::OnInteraction(const Hero& hero, const Npc& npc) const {
    if (!npc) return 0;
    if (CheckInteraction(hero) == kUsable) {
        gameApp().showMissionInteraction(npc, this);
    } else {
        gameApp().showNpcInteraction(GetEffectorClassify() == MissionUnderway ? nullptr : npc, true, false);
    }
    return 1;
}

void appendMissionFunctions(const Effector::Hero& hero, const PopulaceAttribute& resident,
                            std::vector<REF<Effector>>& list) {
    appendGroup<CompleteTaskFunctionEffector>(hero, resident.missionsTakenBack, list);
    appendGroup<AcceptTaskFunctionEffector>(hero, resident.missionsGiven, list);
    appendGroup<AcceptedTaskFunctionEffector>(hero, resident.missionsTakenBack, list);
}

}  // namespace Tarnhold
