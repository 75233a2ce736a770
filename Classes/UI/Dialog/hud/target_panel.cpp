#include "Classes/UI/Dialog/hud/target_panel.h"

#include "Classes/UI/Controller/game/MainFuncBtn.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/hud/main_buttons.h"
#include "Classes/UI/Dialog/hud/replace_action.h"
#include "Classes/att/role_attribute.h"
#include "Classes/common/UIDefine.h"
#include "Classes/unit/qx_playerunit.h"
#include "engine/actions.h"

using namespace engine;

namespace Tarnhold {

namespace {

enum Tag { kPanel = 4350, kName, kProfession, kLevel };
constexpr float kSlideSeconds = 0.2f;

}  // namespace

int TargetPanel::findPanel(const CommonLayer& hud, const Neighbours& neighbours) {
    neighbours_ = neighbours;
    panel = hud.getChildByTag(kPanel);
    if (!panel) return kPanel;
    away_ = panel->getPosition() - Point{panel->getContentSize().width, 0};
    panel->setPosition(away_);
    panel->setVisible(false);
    return 0;
}

void TargetPanel::setTargetRoleDataShowOrHide(bool shown) {
    if (panel) shown ? show() : hide();
}

void TargetPanel::show() {
    const Point width{panel->getContentSize().width, 0};
    panel->setPosition(away_);
    panel->setVisible(true);
    slide(*panel, Ease::backOut(MoveTo::create(kSlideSeconds, away_ + width)));

    const auto target = unit.lock();
    if (!target || !target->role) return;
    setPartText(panel, kName, target->get_ShowName());
    setPartText(panel, kProfession, professionName(target->role->profession));
    setPartText(panel, kLevel, "Lv" + numberText(target->role->level));
    for (const EdgeButton* neighbour : neighbours_)
        slide(*neighbour->button, Ease::backIn(MoveTo::create(kSlideSeconds, neighbour->home - width)));
}

// A hidden button comes home too, or it would be missing when it has something to say.
void TargetPanel::hide() {
    slide(*panel, Sequence::create(Ease::backIn(MoveTo::create(kSlideSeconds, away_)), Hide::create()));
    for (const EdgeButton* neighbour : neighbours_)
        slide(*neighbour->button, Ease::backOut(MoveTo::create(kSlideSeconds, neighbour->home)));
}

}  // namespace Tarnhold
