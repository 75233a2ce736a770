#include "Classes/UI/Dialog/contests/athletics_unit.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/contest_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/unit/qx_herounit.h"
#include "foundation/checked_format.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

// Beyond the fiftieth rank many share a row of the table, but each place earns a little less than the one
// before it.
int moneyBeyondTheFiftieth(unsigned rank) {
    struct Stretch {
        unsigned lastRank;
        float base, step;
    };
    static constexpr Stretch kStretches[] = {
        {100, 4750, 1}, {200, 4600, 0.4f}, {300, 4500, 0.2f}, {600, 4420, 0.1f}, {~0u, 4350, 0.02f}};
    const auto* stretch = kStretches;
    while (rank > stretch->lastRank)
        ++stretch;
    return int((stretch->base - stretch->step * float(rank - 50)) * 50);
}

// Two professions have portraits for players with a VIP's looks.
XString headOf(const NetPacket_AthleticsForward::AthleticsUnit& rival) {
    const char* family = rival.profession == 2 ? "wuhun" : rival.profession == 3 ? "mingyan" : nullptr;
    if (family && rival.vipLevel >= 1 && rival.vipLevel <= 3)
        return XString("icon/head/") + family + numberText(rival.vipLevel) + ".png";
    const HeroAttribute* hero = QXHeroUnit::FindProfession(rival.profession);
    return hero ? hero->headIcon2 : XString();
}

}  // namespace

void arenaAwardOf(unsigned rank, int& money, int& prestige) {
    const auto* award = AthleticsAwardAttribute::ofRank(rank);
    if (!award) return;
    money = rank > 50 ? moneyBeyondTheFiftieth(rank) : award->money;
    prestige = award->prestige;
}

void AthleticsUnit::show(const NetPacket_AthleticsForward::AthleticsUnit& rival) {
    isNpc_ = rival.profession == 0;
    const auto* npc = isNpc_ ? theAtt.table<BattleNpcAttribute>().find(rival.levelOrNpc) : nullptr;
    const XString head = !isNpc_ ? headOf(rival) : npc ? npc->headIcon2 : XString();
    name_ = npc ? npc->Name : rival.name;

    setPartText(this, kRankTag, translateFormat("第%u名", unsigned(rival.rank)));
    if (engine::Node* holder = find(kHeadTag))
        NodeUtil::createBgImage(holder, pathOrDefault(head, DefaultPicture::Head));
    setPartText(this, kNameTag, name_);
    setPartText(this, kLevelTag,
                translateFormat("%u级", !isNpc_ ? rival.levelOrNpc
                                        : npc   ? unsigned(npc->level)
                                                : 1u));

    int money = 1, prestige = 1;
    arenaAwardOf(rival.rank, money, prestige);
    if (auto* award = find<IconValueCtl>(kCombatOrMoneyTag)) {
        award->setString(MoneyConvert(money));
    } else {
        setPartText(this, kCombatOrMoneyTag, translateFormat("战力：%u", rival.combat));
    }
    if (auto* award = find<IconValueCtl>(kPrestigeTag)) award->setValue(prestige);
    setVisible(true);
}

}  // namespace Tarnhold
