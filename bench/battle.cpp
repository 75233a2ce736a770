// A battlefield on which everybody strikes at everybody: what a frame costs the game, with the AI, skills,
// projectiles, numbers and sparks; and the slowest frame while a wave arrives.
#include <random>

#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/rule_families.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/map/action_shape.h"
#include "Classes/unit/qx_battlenpc.h"
#include "bench/measure.h"
#include "bench/stage.h"
#include "engine/files.h"
#include "engine/texture_cache.h"

using namespace Tarnhold;

namespace {

// Lends numbers and sparks to the fight, as a HUD does.
struct Lender : CBattleScene {
    struct Hud : CBattleMainLayer {
        bool init() override { return true; }
    };
    bool init() override {
        hud = engine::make<Hud>();
        addChild(hud);
        return true;
    }
};

class Battlefield {
public:
    explicit Battlefield(engine::Node* host) {
        host->addChild(engine::make<Lender>());
        field_->AttachScene(host);
        if (!field_->LoadScene("scene/field.xml")) abort();
        battle_->InitBattle(field_.get(), nullptr, nullptr, 1);
    }
    ~Battlefield() { battle_->Destory(); }

    void growTo(unsigned count) {
        while (unitCount() < count) {
            for (int side : {BattleUnitsManager::kMonsters, BattleUnitsManager::kPlayers})
                add(side);
        }
    }
    // As the game does while it shows its loading page.
    void loadFiles() {
        battle_->PreloadAllUnitSource();
        do {
            Stage::frame();
        } while (engine::textures().getProgress().pending > 0);
    }

    // Nobody dies of a blow alone, and nobody waits for his skills to cool down.
    void frame() {
        constexpr float kSeconds = 1 / 60.0f;
        for (int side : {BattleUnitsManager::kMonsters, BattleUnitsManager::kPlayers}) {
            for (const auto& unit : battle_->getBattleRoleMap(side))
                strikeIfPossible(*unit);
        }
        battle_->update(kSeconds);
        field_->update(kSeconds);
        Stage::frame();
    }

private:
    static void strikeIfPossible(QXBattleUnit& unit) {
        const auto skill = unit.GetConfigSkill(0);
        if (!skill || !unit.battleManager->IsCanAction()) return;
        skill->Reset(true);
        unit.battleManager->CastSkill(skill);
    }
    size_t unitCount() const {
        return battle_->getBattleRoleMap(0).size() + battle_->getBattleRoleMap(1).size();
    }
    void add(int side) {
        constexpr unsigned kKinds = 5;  // the plain ones
        const auto* record = theAtt.table<BattleNpcAttribute>().find(unsigned(random_() % kKinds + 1));
        const auto unit = QXBattleNpc::make();
        if (!unit->Initialize(record)) abort();
        const engine::Point place{float(40 + random_() % 1200), float(40 + random_() % 200)};
        field_->PlaceUnit(unit, record->action, place);
        unit->set_BattleID(unsigned(battle_->getNewBattleId(side)));
        battle_->AddBattleRole(unit, side);
        unit->resetAtt();
        unit->set_Location(place, true, false);
        unit->battleManager->Initialize(unit.get(), battle_, field_->get_Layer(Layer_Plants), false);
        unit->ShowBlood();
    }

    REF<SceneWithBattle> field_{new SceneWithBattle};
    stl::shared_ptr<BattleUnitsManager> battle_ = BattleUnitsManager::make();
    std::mt19937 random_;
};

}  // namespace

void measureBattle() {
    engine::files().setAssetsFolder(BUILD_FOLDER "/content");
    engine::files().setWritableFolder(BUILD_FOLDER "/home/bench");
    registerRuleFamilies();
    GameApp app;
    Stage stage;
    if (!app.initializeConfig()) abort();
    AttributeLoadThreadMain();
    Battlefield field(stage.scene);
    double slowest = 0;
    const auto frameOf = [&](unsigned count) {
        constexpr int kFrames = 1200;
        field.growTo(count);
        field.loadFiles();
        double all = 0;
        for (int i = 0; i < kFrames; ++i) {
            const double time = timeOf([&] { field.frame(); });
            all += time;
            slowest = std::max(slowest, time);
        }
        return all / kFrames;
    };
    const double thirty = frameOf(30);
    const double slowestOfThirty = std::exchange(slowest, 0);
    report("a battle of 30 who fight: a frame", thirty, "with 60", frameOf(60));
    report("its slowest frame", slowestOfThirty, "with 60", slowest);
}
