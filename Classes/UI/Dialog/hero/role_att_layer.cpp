// Somebody's figures; the layout is ui_config_role_att.xml.
#include "Classes/UI/Dialog/hero/role_att_layer.h"

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/role_attribute.h"
#include "Classes/common/inventory_screen.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

namespace {

using enum BattleDataExClassify;

enum Tag { kInfoTag = 11201, kLevelTag = 11202, kTotalTag = 11213 };

constexpr std::pair<int, BattleDataExClassify> kStats[] = {
    {11203, Intelligence}, {11204, PhysicDamage}, {11205, PhysicDefence}, {11206, MaxLife},
    {11207, Critical},     {11208, Strenth},      {11209, Dexterity},     {11210, MagicDamage},
    {11211, MagicDefence}, {11212, MaxMana},
};
// Of the values, in their order. The guild's skills are left out, in the total as well.
constexpr int kValueTags[] = {11214, 11215, 11217, 11216, 11218, 11219};

}  // namespace

const CallbackTable<RoleAttLayer> RoleAttLayer::callbacks = {
    {"btnClose", &RoleAttLayer::btnCloseCallback},
};

void RoleAttLayer::renew() {
    const auto hero = leadHero();
    if (hero && gameApp().inventoryScreenMode == InventoryScreenMode::EquipmentAndAttributes)
        refresh(hero->unit().role.get(), hero->figures->get_CombatValues());
}

void RoleAttLayer::refresh(const RoleAttribute* record, const std::array<uint32_t, 7>& values) {
    const auto* fighter = dynamic_cast<const BattleAttribute*>(record);
    if (!fighter) return;
    auto show = [this](int tag, int64_t number) { setPartText(this, tag, " " + numberText(number)); };
    setPartText(this, kInfoTag, fighter->info);
    show(kLevelTag, fighter->level);
    for (const auto& [tag, stat] : kStats)
        show(tag, fighter->stats[stat].x);

    int64_t total = 0;
    for (size_t i = 0; i < std::size(kValueTags); ++i) {
        show(kValueTags[i], values[i]);
        total += values[i];
    }
    show(kTotalTag, total);
}

// The dialog beside it takes the panel along.
void RoleAttLayer::btnCloseCallback(engine::Object*) {
    const InventoryScreenMode pair = gameApp().inventoryScreenMode;
    if (pair == InventoryScreenMode::EquipmentAndAttributes)
        gameApp().popTopmostUI(findDialog("CEquipLayer"));
    if (pair == InventoryScreenMode::OtherPlayer) gameApp().popTopmostUI(findDialog("CTargetEquipLayer"));
}

}  // namespace Tarnhold
