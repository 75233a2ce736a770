// The pools of numbers, and the sparks by their kind.
#include "Classes/UI/Dialog/battle/hit_display.h"

#include "Classes/app/GameApp.h"
#include "engine/actions.h"

using engine::Node;

namespace Tarnhold {

namespace {

// Dense fights show many at once.
constexpr struct {
    const char* font;
    size_t count;
} kNumbers[] = {
    {"BattleEffect/DamageHeal", 1},
    {"BattleEffect/DamageEnemy", 30},
    {"BattleEffect/DamageHero", 3},
    {"BattleEffect/DamageCritialEnemy", 30},
};

constexpr const char* kSparks[] = {"BattleEffect/Hit0", "BattleEffect/Hit1", "BattleEffect/Hit2",
                                   "BattleEffect/Hit3"};

bool isKind(int kind, const auto& kinds) {
    return kind >= 0 && size_t(kind) < kinds.size();
}

}  // namespace

void HitDisplay::load() {
    const auto& configuration = gameApp().configDoc;
    for (size_t kind = 0; kind < numbers_.size(); ++kind) {
        Pool& pool = numbers_[kind];
        pool.font = configuration.FindAttribValueEx(kNumbers[kind].font);
        while (pool.labels.size() < kNumbers[kind].count && pool.grow()) {
        }
    }
    for (size_t kind = 0; kind < sparks_.size(); ++kind)
        sparks_[kind] = TpxmlAnimate::CreateWithFile(configuration.FindAttribValueEx(kSparks[kind]));
}

engine::GlyphLabel* HitDisplay::Pool::grow() {
    auto* label = font.IsEmpty() ? nullptr : engine::GlyphLabel::create("0", font);
    if (!label) return nullptr;
    label->setAnchorPoint({0.5f, 0});
    labels.emplace_back(label);
    return label;
}

Node* HitDisplay::takeLabel(int kind) {
    if (!isKind(kind, numbers_)) return nullptr;
    Pool& pool = numbers_[size_t(kind)];
    const auto free =
        std::ranges::find_if_not(pool.labels, [](const auto& label) { return label->getParent(); });
    return free != pool.labels.end() ? free->get() : pool.grow();
}

Node* HitDisplay::makeSpark(int kind) const {
    if (!isKind(kind, sparks_) || !sparks_[size_t(kind)]) return nullptr;
    auto* sprite = engine::Sprite::create();
    auto* film = static_cast<TpxmlAnimate*>(sparks_[size_t(kind)]->copy());
    film->playOn(*sprite, engine::Sequence::create(film, engine::Remove::create()));
    sprite->setScale(film->get_Scale());
    return sprite;
}

}  // namespace Tarnhold
