// A hero in the town, with his HUD and the reading of a control's parts.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "engine/label.h"
#include "tests/game/lead_hero_test.h"
#include "tests/game/play.h"

class TownScreenTest : public LeadHeroTest {
protected:
    using Tags = std::vector<int>;

    static Tarnhold::CMainGameLayer& hud() { return *app().mainLayer.get(); }
    // Without the dialogs and toasts that greet him.
    void logInUndisturbed(int level) {
        logInUndisturbed([=](ServerHero& hero) { hero.level = level; });
    }
    void logInUndisturbed(const Change& prepare) {
        logIn(prepare);
        ASSERT_TRUE(playUntil([] { return !find<Tarnhold::LoadingLayer>(); }));
        hud().closeAllUI();
        takeToast();
    }

    // Empty while the part is hidden.
    static std::string text(const engine::Node* control, int tag) {
        return shows(control, tag) ? Tarnhold::findControl<engine::Texted>(control, tag)->getString().c_str()
                                   : "";
    }
    static bool shows(const engine::Node* control, int tag) {
        const engine::Node* part = Tarnhold::findControl(control, tag);
        return part && part->isVisible();
    }
    static Tags shownOf(const engine::Node* control, Tags tags) {
        std::erase_if(tags, [&](int tag) { return !shows(control, tag); });
        return tags;
    }
    static engine::Rgb colourOf(const engine::Node* control, int tag) {
        return Tarnhold::findControl<engine::Tintable>(control, tag)->getColor();
    }
};
