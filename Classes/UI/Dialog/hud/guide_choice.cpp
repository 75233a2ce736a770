#include "Classes/UI/Dialog/hud/guide_choice.h"

#include <string>

#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/screen_tables.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

std::vector<int> dueGuideRows(int ownerTag) {
    constexpr int kNeverByItself = 9999;
    const auto hero = leadHero();
    if (!hero) return {};
    const XmlNode* shown =
        gameApp().profileDoc.FindFirstNodeEx(XString("CLeadInfoLayer/") + hero->ProfileStep());
    auto wasShown = [&](int step) { return shown && shown->FindAttrib(std::to_string(step).c_str()); };

    std::vector<int> due;
    const auto& steps = screenTables().guideSteps;
    for (size_t index = 0; index < steps.size(); ++index) {
        const LeadInfoAttribute& row = steps[index];
        if (row.previousStep == kNeverByItself || (row.ownerTag != 0 && row.ownerTag != ownerTag)) continue;
        if (wasShown(row.step) || (row.previousStep != 0 && !wasShown(row.previousStep))) continue;
        if (row.mission == 0 ||
            CLeadInfoLayer::CheckMissionState(unsigned(row.mission), unsigned(row.missionState)))
            due.push_back(int(index));
    }
    return due;
}

bool isBeginner() {
    constexpr int kLastLevel = 9;
    const auto hero = leadHero();
    return hero && int(hero->get_Level()) <= kLastLevel;
}

}  // namespace Tarnhold
