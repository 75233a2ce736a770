// What acting on a mail or a notice does, by its type.
#include "Classes/common/hud_screens.h"
#include "Classes/common/question.h"
#include "Classes/unit/hero/hero_mail.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_tipinfo.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

std::map<XString, TipExecutor>& executors() {
    static std::map<XString, TipExecutor> byType;
    return byType;
}

void consume(const QXTipinfoEntry& entry) {
    if (auto hero = leadHero()) hero->mail->ExecuteTipinfo(entry.id);
}

bool consumeAndShow(const QXTipinfoEntry& entry, const char* title) {
    consume(entry);
    tellWith(entry.content, title);
    return true;
}

bool TipExecutor_ShowForgeEquipment(QXHeroUnit*, QXTipinfoEntry* entry, const XString&) {
    consume(*entry);
    screens<HudScreens>().openEquipForgeDialg(0);
    return true;
}

bool TipExecutor_ShowGemEquipment(QXHeroUnit*, QXTipinfoEntry* entry, const XString&) {
    consume(*entry);
    screens<HudScreens>().openEquipGemDialg(0);
    return true;
}

// This notice stays.
bool TipExecutor_GoldEgg(QXHeroUnit*, QXTipinfoEntry*, const XString&) {
    screens<HudScreens>().openHomeDialog();
    return true;
}

bool TipExecutor_PlantRipe(QXHeroUnit* hero, QXTipinfoEntry* entry, const XString& params) {
    consume(*entry);
    return TipExecutor_GoldEgg(hero, entry, params);
}

bool TipExecutor_SystemAward(QXHeroUnit*, QXTipinfoEntry* entry, const XString&) {
    return consumeAndShow(*entry, entry->title);
}

bool TipExecutor_ShootSunTopAward(QXHeroUnit*, QXTipinfoEntry* entry, const XString&) {
    return consumeAndShow(*entry, translate("大转盘排行榜奖励"));
}

constexpr auto TipExecutor_GhostFireEnd = TipExecutor_PlantRipe;
constexpr auto TipExecutor_RedeemCode = TipExecutor_SystemAward;

}  // namespace

bool TipExecutor_GlobalBossAward(QXHeroUnit*, QXTipinfoEntry* entry, const XString&) {
    return consumeAndShow(*entry, translate("百鬼夜行"));
}

bool TipExecutor_AthleticsAward(QXHeroUnit*, QXTipinfoEntry* entry, const XString&) {
    return consumeAndShow(*entry, translate("竞技场"));
}

bool QXTipinfo::_RegisterAllExecutor() {
    _RegisterExecutor("_ForgeEquip", TipExecutor_ShowForgeEquipment);
    _RegisterExecutor("_EquipGem", TipExecutor_ShowGemEquipment);
    _RegisterExecutor("_GhostFireEnd", TipExecutor_GhostFireEnd);
    _RegisterExecutor("_PlantRipe", TipExecutor_PlantRipe);
    _RegisterExecutor("_CleanPet", TipExecutor_GoldEgg);
    _RegisterExecutor("RedeemCode", TipExecutor_RedeemCode);
    _RegisterExecutor("ShootSunAward", TipExecutor_ShootSunTopAward);
    for (const char* type : {"SystemAward", "AthleticsAward", "SystemGift", "LossItem", "GlobalBossAward",
                             "KillBoss", "TimePrisionAward", "DynastyJoinAward", "DynastySortAward"}) {
        _RegisterExecutor(type, TipExecutor_SystemAward);
    }
    return true;
}

bool QXTipinfo::_RegisterExecutor(const XString& type, const TipExecutor& executor) {
    executors()[type] = executor;
    return true;
}

TipExecutor QXTipinfo::_FindExecutor(const XString& type) {
    auto found = executors().find(type);
    return found == executors().end() ? TipExecutor() : found->second;
}

}  // namespace Tarnhold
