// Whose names are seen where many stand close together.
#include "Classes/UI/Dialog/town/covered_names.h"

#include <algorithm>
#include <vector>

#include "Classes/app/GameApp.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_unit.h"
#include "engine/actions.h"
#include "engine/label.h"

namespace Tarnhold {

namespace {

constexpr float kFadeSeconds = 0.3f;

struct Name {
    bool mayFade;
    float distance;  // to the hero
    engine::TextLabel* label;
};

engine::TextLabel* nameOf(const QXUnit& unit) {
    const engine::Node* root = unit.get_NameRoot();
    if (!root || !root->isVisible()) return nullptr;
    for (const auto children = root->getChildren(); engine::Node * child : *children) {
        if (auto* label = dynamic_cast<engine::TextLabel*>(child)) return label;
    }
    return nullptr;
}

// In the world, where no figure turns its name about.
engine::Rect boxOf(const engine::TextLabel& label) {
    const engine::Size size = label.getContentSize();
    const engine::Point corner = label.toWorld({0, 0}), opposite = label.toWorld({size.width, size.height});
    return engine::boundsOf(corner, opposite, corner, opposite);
}

}  // namespace

void fadeCoveredNames(const SceneWithRole& map) {
    const auto& hero = gameApp().leadHero;
    if (!hero || !hero->get_NameRoot()) return;
    std::vector<Name> names;
    const float heroX = hero->get_NameRoot()->toWorld({0, 0}).x;
    for (const auto& [id, unit] : map.get_Units()) {
        if (engine::TextLabel* label = nameOf(*unit))
            names.push_back(
                {unit->unitType == UnitType::Player, std::abs(label->toWorld({0, 0}).x - heroX), label});
    }
    std::ranges::sort(names, {}, [](const Name& name) { return std::pair(name.mayFade, name.distance); });

    std::vector<engine::Rect> taken;
    for (const auto& [mayFade, distance, label] : names) {
        const engine::Rect box = boxOf(*label);
        const auto covers = [&](const engine::Rect& other) { return !other.intersection(box).isEmpty(); };
        const bool fades = mayFade && std::ranges::any_of(taken, covers);
        if (!fades) taken.push_back(box);
        if (const uint8_t from = fades ? 255 : 0; label->getOpacity() == from)
            label->runAction(engine::FadeTo::create(kFadeSeconds, uint8_t(255 - from)));
    }
}

}  // namespace Tarnhold
