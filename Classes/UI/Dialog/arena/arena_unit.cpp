#include "Classes/UI/Dialog/arena/arena_unit.h"

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/contest_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/unit/hero/hero_parts.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

// Two professions have portraits for players with a VIP's looks.
XString headOf(const NetPacket_AthleticsForward::AthleticsUnit& rival) {
    const char* family = rival.profession == 2 ? "wuhun" : rival.profession == 3 ? "mingyan" : nullptr;
    if (family && rival.vipLevel >= 1 && rival.vipLevel <= 3)
        return XString("icon/head/") + family + numberText(rival.vipLevel) + ".png";
    const HeroAttribute* hero = HeroParts::FindProfession(rival.profession);
    return hero ? hero->headIcon2 : XString();
}

}  // namespace

void arenaAwardOf(unsigned rank, int& money, int& prestige) {
    const auto* award = AthleticsAwardAttribute::ofRank(rank);
    if (!award) return;
    money = award->moneyOf(rank);
    prestige = award->prestige;
}

void AthleticsUnit::show(const Rival& rival) {
    rival_ = rival;
    const auto* npc = isNpc() ? theAtt.table<BattleNpcAttribute>().find(rival.levelOrNpc) : nullptr;
    const XString head = !isNpc() ? headOf(rival) : npc ? npc->headIcon2 : XString();

    setPartText(this, kRankTag, translateFormat("第%u名", unsigned(rival.rank)));
    if (engine::Node* holder = find(kHeadTag))
        NodeUtil::createBgImage(holder, pathOrDefault(head, DefaultPicture::Head));
    setPartText(this, kNameTag, npc ? npc->Name : rival.name);
    setPartText(this, kLevelTag,
                translateFormat("%u级", !isNpc() ? rival.levelOrNpc
                                        : npc    ? unsigned(npc->level)
                                                 : 1u));

    int money = 1, prestige = 1;
    arenaAwardOf(rival.rank, money, prestige);
    auto* award = find<IconValueCtl>(kCombatOrMoneyTag);
    if (award) award->setString(MoneyConvert(money));
    setPartText(this, award ? kCombatTag : kCombatOrMoneyTag, translateFormat("战力：%u", rival.combat));
    if (auto* points = find<IconValueCtl>(kPrestigeTag)) points->setValue(prestige);
    setVisible(true);
}

}  // namespace Tarnhold
