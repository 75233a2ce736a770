// The glow of the HUD's activity buttons.
#include "Classes/subject/activities/activity_glow.h"

#include "Classes/common/screen_events.h"
#include "Classes/subject/activities/qx_subject_fixtimeactivity.h"
#include "Classes/subject/activities/qx_subject_thief_hunt.h"
#include "Classes/unit/hero/hero_gifts.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"

namespace Tarnhold {

bool thiefHuntRests() {
    const auto hunt = leadSubject<QXRandSceneNpcActivitySubject>();
    return hunt && !isRunningState(hunt->state);
}

bool staminaHandoutRests() {
    const auto handout = leadSubject<QXFixTimeActivitySubject>();
    return handout && !handout->isHandingOut();
}

void lightActivityButtons(bool on) {
    screens<MainButtonScreens>().glow(OpenMainBtn_Activity, on);
    screens<MainButtonScreens>().glow(OpenMainBtn_Events, on);
}

void dimActivityButtonsUnlessGiftWaits() {
    const auto hero = leadHero();
    if (hero && !hero->gifts->TestGetAwardGoods()) lightActivityButtons(false);
}

void dimActivityButtonsIfIdle() {
    if (thiefHuntRests() && staminaHandoutRests()) dimActivityButtonsUnlessGiftWaits();
}

}  // namespace Tarnhold
