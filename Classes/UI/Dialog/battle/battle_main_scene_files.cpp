// What a battle needs is read before it begins.
#include "Classes/UI/Dialog/battle/battle_main_scene.h"

#include <set>

#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/preload.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/stock_effects.h"

namespace Tarnhold {

namespace {

// The configuration names an effect's animation, and with "_i" its picture.
void preloadEffect(const char* name) {
    for (const char* part : {"_i", ""}) {
        const XString file = gameApp().configDoc.FindAttribValueEx(XString("BattleEffect/") + name + part);
        if (!file.IsEmpty()) preloadFile(file);
    }
}

// False when he fights without any.
bool preloadFamousPersons(const QXSkillSubject& skills) {
    bool any = false;
    for (const auto& slot : skills.famousSkills) {
        const auto skill = slot.lock();
        const auto* person = skill && skill->skill
                                 ? theAtt.table<FamousAttribute>().find(skill->skill->famousPerson)
                                 : nullptr;
        if (!person || person->icon.IsEmpty()) continue;
        preloadFile(person->icon);
        any = true;
    }
    return any;
}

// Players of any profession may join in, and strike at once.
void preloadPlayers() {
    const auto& skills = theAtt.table<SkillAttribute>();
    for (const HeroAttribute& profession : theAtt.table<HeroAttribute>()) {
        const REF<ActionShape> figure(new ActionShape);
        figure->set_SpriteFile(profession.action, true);
        figure->PrepareFile(ActionShape::kPrepareBattle);
        std::set<const SkillAttribute*> blows;
        for (const auto* blow = skills.find(profession.skill); blow && blows.insert(blow).second;
             blow = skills.find(blow->triggerSkill)) {
            for (const XString& file : blow->refs)
                preloadFile(file);
            for (const XString& act : blow->acts)
                figure->PrepareFileByActName(act);
        }
    }
}

}  // namespace

XString CBattleScene::GetSceneFileName() const {
    return map && sceneRecord_ ? sceneRecord_->map : XString();
}

XString CBattleScene::GetSceneXml() const {
    return sceneRecord_ ? sceneRecord_->references : XString();
}

void CBattleScene::PreloadSources() {
    // Leaving the town must not throw away what has just been loaded.
    if (gameApp().mainScene) gameApp().mainScene->keepTextures = true;
    PrepareLoadEffect();
    SceneWithBattle::PrepareLoadScene("scene/" + GetSceneFileName());
    if (XmlParse files; files.Parse(GetSceneXml())) SceneWithBattle::PrepareLoadSceneFromXml(files);
}

void CBattleScene::PreloadBattleSource() {
    PrepareLoadEffect();
    for (const StockEffect& effect : kStockEffects)
        preloadFile(effect.file);
    if (unitsManager) unitsManager->PreloadAllUnitSource();
    if (isAgainstWorldBoss()) preloadPlayers();
    if (unitsManager && unitsManager->kind == BattleKind::newbie) preloadFile("fx/ui/move_here.tpxml");
}

void CBattleScene::PrepareLoadEffect() {
    for (const char* name : {"Hit0", "Hit1", "Hit2", "Hit3", "Dead", "BossDead", "Revive", "BT", "BT02"})
        preloadEffect(name);
    const auto skills = leadSubject<QXSkillSubject>();
    if (!skills || !preloadFamousPersons(*skills)) return;
    preloadEffect("FamousBg0");
    preloadEffect("FamousBg1");
}

}  // namespace Tarnhold
