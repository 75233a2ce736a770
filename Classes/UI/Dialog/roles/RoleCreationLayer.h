// The role creation: a carousel of the professions, a name, and the button that asks the server for that
// hero.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CTextField.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/game/rows/RoleCreationUnitCtl.h"
#include "Classes/map/action_shape.h"
#include "foundation/delegate.h"
#include "foundation/xml.h"

namespace engine {
class MenuItem;
}

namespace Tarnhold {

class CProgressTimer;
class CTTFLabel;
class ProfLayerUnit;

class RoleCreationLayer : public CommonLayer, public CTextFieldDelegate {
public:
    LAYOUT_CALLBACKS(RoleCreationLayer, CommonLayer);

    RoleCreationLayer();
    bool initialize();
    void backKeyPressed() override;
    void onTextTooLong() override;
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

    int getProfession() const { return profession_; }
    void OnCreateFailReturn();  // the server has refused

private:
    static constexpr int kProfessions = RoleCreationUnitCtl::kProfessions;

    // What stands for one profession. A layout may leave out the last two.
    struct Choice {
        ProfLayerUnit* unit = nullptr;
        RoleCreationUnitCtl* selector = nullptr;
        engine::Node* name = nullptr;
    };

    Tovic::Subscription refused_;

    void btnCallback(engine::Object* sender);
    void randNewName();
    XString getNewName() const;
    void createRole();

    // ---- The professions: RoleCreationLayer_carousel.cpp

    bool buildCarousel();
    bool addChoice(int profession);
    Choice& choiceOf(int profession) { return choices_[size_t(profession - 1)]; }
    static int stepsOn(int profession, int steps) { return (profession - 1 + steps) % kProfessions + 1; }

    void scrollLeftCallback(engine::Object* /*sender*/) { chgProfScroll(false); }
    void scrollRightCallback(engine::Object* /*sender*/) { chgProfScroll(true); }
    void onUnitCtrlClicked(engine::Node* selector);
    void chgProfScroll(bool towardsNext);  // nothing while it turns
    void callbackAnimationEnd();
    void callbackDescLabel(bool show);

    void setChoosedRole();
    void showProfName();
    void showProfEvaluate();
    void setProfAnimation(const XString& file, float fadeSeconds);

    int profession_ = 1;
    bool animating_ = false;
    bool swipeIsHorizontal_ = false, swipeTowardsNext_ = false;  // of the finger's last step

    std::array<Choice, kProfessions> choices_;
    std::array<CProgressTimer*, 3> ratings_{};
    CTTFLabel* m_pLabelProDesc = nullptr;
    engine::Node *carousel_ = nullptr, *marker_ = nullptr, *pedestal_ = nullptr;
    REF<ActionShape> figure_;

    XmlParse names_;
    CTextField* nameField_ = nullptr;
    engine::MenuItem* createButton_ = nullptr;
};

}  // namespace Tarnhold
