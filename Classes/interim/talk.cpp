// A resident says one thing in a message box, and offers one: a mission, or else his first function.
#include "Classes/GameApp.h"
#include "Classes/UI/Dialog/Interactive/InteractiveLayer.h"
#include "Classes/UI/Dialog/Message/MessageLayer.h"
#include "Classes/UI/Dialog/SceneMainGame/MainGameLayer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/subject/qx_subject_mission.h"
#include "Classes/unit/qx_herounit.h"
#include "Classes/unit/qx_populace_unit.h"

namespace Tarnhold {

namespace {

// Turns a resident into one message box with at most one offer. setNpcUnit looks for a mission
// that can be handed in, then for one that can be accepted, then at the first function, and stops
// at the first that fits. The chosen action waits in the box's callback and runs when the first
// button is clicked.
constexpr int kTalkTag = 3;
constexpr uint16_t kAccept = 84, kHandIn = 86;

class Talk : public InteractiveLayer {
public:
    size_t getMissionEffector(const Npc&, Functions&) override { return 0; }
    void setNpcMission(const Npc&, const PopulaceFunction_Mission_Effector*) override {}

    void setNpcUnit(const Npc& npc) override {
        const auto missions = leadSubject(&QXHeroUnit::missionSubject);
        if (!missions) return;
        const PopulaceAttribute& record = *npc->get_Attribute();
        // Copies the unit's number, so the request can still be sent after the resident has gone.
        auto ask = [unit = int(npc->unitId)](uint16_t request, uint32_t id) {
            return [=] { gameApp().netSend(NetPacket_IntInt(request, unit, int(id))); };
        };
        // Handing in comes before accepting: a resident with a finished mission offers a new one
        // at a later talk.
        for (uint32_t id : record.missionsTakenBack) {
            if (const auto held = missions->LookforMission(id); held && missions->IsPayable(held.get()))
                return say(held->attribute->completeTalk, held->attribute->completeAnswer, ask(kHandIn, id));
        }
        for (uint32_t id : record.missionsGiven) {
            if (auto* open = theAtt.table<MissionAttribute>().find(id);
                missions->_CheckAcceptMission(open, 0))
                return say(open->acceptTalk, open->acceptAnswer, ask(kAccept, id));
        }
        const auto first = record.functions.empty() ? nullptr : record.functions.front();
        // Without a usable function the resident just talks; the empty action leaves the box with
        // a single button.
        if (!first || first->CheckInteraction(leadHero()) != first->kUsable) return say(record.talk, {}, {});
        say(record.talk, first->title, [=] { first->OnInteraction(leadHero(), npc); });
    }

private:
    void say(const XString& words, const XString& reply, const std::function<void()>& act) {
        MessageLayer* box =
            MessageLayer::create(words, act ? MessageLayer::kBothButtons : MessageLayer::kButton1);
        if (!box) return;
        if (act) box->setBtnText(MessageLayer::kButton1, reply);
        // The Held keeps this layer alive until the box is answered.
        box->setMessageCallback([act, self = engine::Held<Talk>(this)](unsigned answer) {
            // Popped before the action runs, so that the pop cannot hit a window that the action
            // opens.
            gameApp().popTopmostUI(self, false);
            if (act && answer == MessageLayer::kButton1) act();
        });
    }
};

}  // namespace

// Made at the first call and found by its tag afterwards. It stays hidden because the message box
// does the showing.
InteractiveLayer* CMainGameLayer::getInteractiveLayer() {
    if (!getChildByTag(kTalkTag)) {
        addChild(engine::make<Talk>(), 0, kTalkTag);
        getChildByTag(kTalkTag)->setVisible(false);
    }
    return static_cast<Talk*>(getChildByTag(kTalkTag));
}

}  // namespace Tarnhold
