// The talk with a resident: what he says, and a button for each thing that he offers.
#pragma once

#include <vector>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/att/populace_function.h"
#include "foundation/delegate.h"
#include "foundation/shared_ptr.h"

namespace engine {
class MenuItem;
}

namespace Tarnhold {

class CommonSprite;
class CTTFLabel;
class PopulaceFunction_Mission_Effector;
class QXPopulaceUnit;

// GameApp::showNpcInteraction and showMissionInteraction open, refill and close it.
class InteractiveLayer : public CommonLayer {
public:
    using Npc = stl::shared_ptr<QXPopulaceUnit>;
    using Function = REF<PopulaceFunctionEffector>;
    using Functions = std::vector<Function>;

    static InteractiveLayer* create(engine::Node* parent);  // null without its layout or its icons
    LAYOUT_CALLBACKS(InteractiveLayer, CommonLayer);
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void callbackVisibleFalse() override;
    void backKeyPressed() override;

    // Both append, and return the list's size: the missions that he takes back, gives or waits for, and those
    // with his own functions behind them.
    size_t getMissionEffector(const Npc& npc, Functions& list);
    size_t getEffector(const Npc& npc, Functions& list);

    // The two pages: all that he offers, and his words about one mission with the hero's answer.
    void setNpcUnit(const Npc& npc);
    void setNpcMission(const Npc& npc, const PopulaceFunction_Mission_Effector* mission);

private:
    struct Slot {
        engine::MenuItem* button = nullptr;
        CommonSprite* icon = nullptr;  // a layout may leave out this one and the labels
        CTTFLabel *kind = nullptr, *title = nullptr;
        engine::Point home;
        Function function;  // null while the button is hidden
    };

    void refreshNpcUnit();
    void showPage(const XString& words, const Functions& functions);
    void setCommandCondition(Slot& slot, const Function& function) const;
    XString getIcon(const XString& name) const;
    void subscribe();
    void playAction();
    void callbackAnimeEnd();
    int buttonOfMission(unsigned id) const;  // its tag, or -1
    void btnCallback(engine::Object* sender);
    void btnCloseCallback(engine::Object*) { backKeyPressed(); }

    Npc npc_;
    std::vector<Slot> slots_;
    engine::Node *panel_ = nullptr, *cover_ = nullptr;
    XmlParse icons_;
    Tovic::Subscription levelChanged_, missionChanged_;
};

}  // namespace Tarnhold
