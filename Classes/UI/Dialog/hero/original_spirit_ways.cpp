// The ways to potential and pills; the layout is ui_config_getoriginalsprit.xml.
#include "Classes/UI/Dialog/hero/original_spirit_ways.h"

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/mission_purpose.h"
#include "Classes/att/world_attribute.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/subject/stages/qx_subject_battle_schedule.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/content.h"

namespace Tarnhold {

namespace {

enum Tag { kPotentialTextTag = 1010, kPotentialButtonTag, kPillsButtonTag, kPillsTextTag };

bool isReached(const GlobalMapAttribute& map, const HeroParts& hero) {
    if (int(map.minLevel) > int(hero.get_Level())) return false;
    return !map.mission || (hero.missionSubject && hero.missionSubject->IsCompleted(map.mission));
}

// Its first level, unless he has won that.
const BattleStageDLevelAttribute* openLevelOf(uint32_t stageId, const HeroParts& hero) {
    const auto* stage = theAtt.table<BattleStageAttribute>().find(stageId);
    if (!stage || stage->levels.empty() || !hero.battleSchedule) return nullptr;
    const unsigned first = stage->levels.front();
    return hero.battleSchedule->IsBattleCompleted(first)
               ? nullptr
               : theAtt.table<BattleStageDLevelAttribute>().find(first);
}

}  // namespace

const CallbackTable<COriginalspiritGetResourceLayer> COriginalspiritGetResourceLayer::callbacks = {
    {"btnGo", &COriginalspiritGetResourceLayer::btnGo},
    {"btnGopenyuandan", &COriginalspiritGetResourceLayer::btnGopenyuandan},
};

void COriginalspiritGetResourceLayer::setVisibleLayer(unsigned page) {
    if (page > 1) return;
    for (const int tag : {kPotentialTextTag, kPotentialButtonTag})
        showPart(this, tag, page == 0);
    for (const int tag : {kPillsTextTag, kPillsButtonTag})
        showPart(this, tag, page == 1);
}

// To the first stage that he hasn't won yet.
void COriginalspiritGetResourceLayer::btnGo(engine::Object*) {
    const auto hero = leadHero();
    if (!hero) return;
    constexpr unsigned kLastMap = 7;
    for (unsigned id = 1; id <= kLastMap; ++id) {
        const auto* map = theAtt.table<GlobalMapAttribute>().find(id);
        if (!map || !isReached(*map, *hero)) continue;
        XmlParse scene;
        if (!LoadXmlFromFile(scene, map->scene, true, true)) return;
        std::vector<uint32_t> stages;
        XmlFields(scene, true)("BattleStages", stages);
        for (const uint32_t stage : stages) {
            const auto* level = openLevelOf(stage, *hero);
            if (!level) continue;
            NavigateRefPopulace way{.target = level->npc,
                                    .kind = NavigateRefPopulace::Kind::PotentialStage,
                                    .value = int32_t(level->ID)};
            gameApp().NavigateToNpc(way);
            return closeAllUI();
        }
    }
    btnCloseCallback(nullptr);
}

void COriginalspiritGetResourceLayer::btnGopenyuandan(engine::Object*) {
    btnCloseCallback(nullptr);
    openAthleticsDialog();
}

}  // namespace Tarnhold
