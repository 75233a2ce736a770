// A town in which everybody walks: what a frame costs the game, with figures, shadows, names and path
// searches.
#include <random>

#include "Classes/app/GameApp.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/unit/hero/hero_parts.h"
#include "Classes/unit/qx_playerunit.h"
#include "bench/measure.h"
#include "bench/stage.h"
#include "engine/files.h"
#include "engine/texture_cache.h"

using namespace Tarnhold;

namespace {

// All of them stay in view.
class Crowd {
public:
    explicit Crowd(engine::Node* host) {
        town_->AttachScene(host);
        if (!town_->LoadScene("scene/qingshi.xml")) abort();
    }

    // Only ever adds: a count below the present one brings nobody new. It returns when the
    // pictures are loaded and each figure has proved to be drawn, so none of that falls into the
    // measured time.
    void growTo(unsigned count) {
        // Goes on from the units that are there: from 100 to 400 it adds the ids 101 to 400, with
        // the professions 1 to 3 in turn.
        for (auto id = unsigned(town_->get_Units().size()); id < count; ++id) {
            auto player = QXPlayerUnit::make();
            if (!player->Initialize(id + 1, HeroParts::FindProfession(int(id % 3 + 1)))) abort();
            player->set_ShowName(("侠客" + std::to_string(id)).c_str());
            town_->PlaceUnit(player, player->role->action, somewhere());
            player->ShowNameLabel();
        }
        // Runs at least one frame before it asks whether pictures are pending.
        do {
            frame();
        } while (engine::textures().getProgress().pending > 0);
        for (auto& [id, unit] : town_->get_Units()) {
            const engine::Sprite* body = unit->GetActionShape()->get_Sprite();
            // A figure without picture or name would make the frame look cheaper than it is.
            if (!body || !body->getTexture() || !body->isOnStage() || !unit->get_NameRoot()) abort();
        }
    }

    void frame() {
        for (auto& [id, unit] : town_->get_Units()) {
            // Whoever has arrived gets a new goal in the same frame, so the crowd doesn't come to
            // rest.
            if (!unit->unitMove.IsMoving()) unit->unitMove.Init(somewhere(), nullptr, unit.get(), false);
        }
        town_->update(1 / 60.0f);
        Stage::frame();
    }

private:
    // x is 40 to 1239 and y 170 to 279. The generator has its default seed, so each run draws the
    // same places.
    engine::Point somewhere() { return {float(40 + random_() % 1200), float(170 + random_() % 110)}; }

    REF<SceneWithRole> town_{new SceneWithRole};
    std::mt19937 random_;
};

}  // namespace

void measureTown() {
    engine::files().setAssetsFolder(BUILD_FOLDER "/content");
    engine::files().setWritableFolder(BUILD_FOLDER "/home/bench");
    GameApp app;
    Stage stage;
    Crowd crowd(stage.scene);
    auto frameOf = [&](unsigned count) {
        constexpr int kFrames = 600;
        crowd.growTo(count);
        return timeOf([&] {
                   for (int i = 0; i < kFrames; ++i)
                       crowd.frame();
               }) /
               kFrames;
    };
    // Measured before the call below, since the crowd can't shrink and the order in which
    // arguments are evaluated is open.
    const double hundred = frameOf(100);
    report("a town with 100 walking figures: a frame", hundred, "with 400", frameOf(400));
}
