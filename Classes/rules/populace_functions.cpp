// Who may use what an NPC offers, and what happens then.
#include "Classes/rules/populace_functions.h"

#include "Classes/att/activity_attribute.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/rule_families.h"
#include "Classes/common/bits.h"
#include "Classes/common/hud_screens.h"
#include "Classes/map/town_errand.h"
#include "Classes/netpkt/requests/town.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/hero_parts.h"
#include "Classes/unit/qx_populace_unit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

namespace {

// Decides whether a hero may use an NPC's offer and carries it out. OnInteraction asks
// CheckInteraction first and then calls act, which by default sends a talk request and in the
// overrides opens a dialog through hud() or asks to pass a gate. The offers that define open
// instead of act are run without that check. The town errand taken from game() is state shared by
// two offers: the gate sends and clears its pending command, and the tomb looks at its pending
// activity.
HudScreens& hud() {
    return screens<HudScreens>();
}

}  // namespace

void registerPopulaceFunctions() {
    auto& factory = PopulaceFunctionEffector::Factory::GetInstance();
    factory.Register<PopulaceFunction_Shop_Effector>(5332718961864806589u, "打开商店");
    factory.Register<PopulaceFunction_BattleActivityLayer_Effector>(2494269036972317563u, "打开战斗活动界面");
    factory.Register<PopulaceFunction_TreasureShop_Effector>(8447328858655396364u, "打开鬼市");
    factory.Register<PopulaceFunction_SwitchScene_Effector>(1950901419968198854u, "切换城镇");
    factory.Register<PopulaceFunction_BattleStage_Effector>(2539054129838577438u, "打开战斗选关界面");
    factory.Register<PopulaceFunction_GotoBattleScene_Effector>(17067600715948977127u, "进入战斗场景");
    factory.Register<PopulaceFunction_RedeemCode_Effector>(4480012596669401343u, "兑换码兑取");
    factory.Register<PopulaceFunction_GlobalMap_Effector>(15521123051554309948u, "打开世界地图");
    factory.Register<PopulaceFunction_BattleActivityFixTimeLayer_Effector>(4276618252212180451u,
                                                                           "打开抓贼界面");
    factory.Register<PopulaceFunction_OpenMoJin_Effector>(15247349440860595059u, "打开摸金界面");
    factory.Register<PopulaceFunction_OpenGuiBai_Effector>(17318210855120190943u, "打开跪拜界面");
}

// All conditions must hold, and a missing hero fails at once. The required level itself is enough:
// with 30 required, level 30 passes and 29 does not.
int PopulaceFunctionEffector::CheckInteraction(const Hero& hero) const {
    if (!hero || hero->get_Level() < requiredLevel) return kNotUsable;
    if (!hasBit(professions, hero->get_Profession())) return kNotUsable;
    // An offer without a mission is usable at this point, so a hero without a mission log can
    // still use it.
    if (!requiredMission) return kUsable;
    const auto& log = hero->missionSubject;
    // Either having finished the mission or still having it in the log is enough; without a log
    // the answer is no.
    const bool hasComeToIt =
        log && (log->IsCompleted(requiredMission) || log->LookforMission(requiredMission));
    return hasComeToIt ? kUsable : kNotUsable;
}

// Returns 1 once act has been called, even if act found nothing to open, and 0 if the hero fails
// the check or there is no NPC. The check is virtual, so an override's extra conditions count here
// too.
int PopulaceFunctionEffector::OnInteraction(const Hero& hero, const Npc& npc) const {
    if (CheckInteraction(hero) != kUsable || !npc) return 0;
    act(*npc);
    return 1;
}

void PopulaceFunctionEffector::act(const QXPopulaceUnit& npc) const {
    sendRequest(kTalkTo(int32_t(npc.unitId), index));
}

void PopulaceFunction_Shop_Effector::fields(XmlFields& x) {
    PopulaceFunction::fields(x);
    walletField(x, wallet);
    goods.fields(x);
}

// Passes the offer itself along with the NPC's id, because the goods and the wallet are fields of
// this object.
void PopulaceFunction_Shop_Effector::act(const QXPopulaceUnit& npc) const {
    hud().openShopKitbagDialog(this, npc.unitId);
}

void PopulaceFunction_TreasureShop_Effector::act(const QXPopulaceUnit& npc) const {
    hud().openTreasureShopKitbagDialog(npc.unitId);
}

// The server hands the command back with the next town, where the hero walks on.
void PopulaceFunction_SwitchScene_Effector::act(const QXPopulaceUnit& npc) const {
    TownErrand* errand = game().getErrand();
    // Without an errand the gate is still asked for, with an empty command.
    const XString command = errand ? errand->m_strPendingCommand : XString();
    // The command is cleared only after the request was sent, so a failed send keeps it for the
    // next try.
    if (sendRequest(kPassGate(int32_t(npc.unitId), command)) && errand) errand->m_strPendingCommand.Empty();
}

void PopulaceFunction_BattleActivityLayer_Effector::act(const QXPopulaceUnit&) const {
    // An activity that has no record opens nothing.
    const CounterpartData* record = theAtt.table<CounterpartData>().find(activity);
    if (record) hud().openBattleActivityDialog(record->battle, record->ID);
}

void PopulaceFunction_BattleActivityFixTimeLayer_Effector::act(const QXPopulaceUnit&) const {
    const CounterpartData* record = theAtt.table<CounterpartData>().find(activity);
    if (record) hud().openBattleActivityFixTimeDialogIfDue(record->ID);
}

int PopulaceFunction_OpenMoJin_Effector::CheckInteraction(const Hero& hero) const {
    const TownErrand* errand = game().getErrand();
    // The pending activity must be one of the MoJinAttribute records. This comes on top of the
    // usual level, profession and mission conditions.
    const bool sentHere = errand && theAtt.table<MoJinAttribute>().find(errand->m_nPendingActivityId);
    return sentHere ? PopulaceFunction::CheckInteraction(hero) : kNotUsable;
}

void PopulaceFunction_OpenMoJin_Effector::act(const QXPopulaceUnit&) const {
    // Must come before the dialog is opened: afterwards, the topmost UI could be the new dialog
    // itself.
    game().closeTopmostUI();
    hud().openMoJinAwardDialog();
}

void PopulaceFunction_OpenGuiBai_Effector::act(const QXPopulaceUnit&) const {
    hud().openGuiBaiDialog();
}

// Reached through UncheckedPopulaceFunction::OnInteraction, which passes on neither hero nor NPC.
void PopulaceFunction_BattleStage_Effector::open() const {
    hud().openBattleStageChooseDialog();
}

void PopulaceFunction_RedeemCode_Effector::open() const {
    hud().openRedeemCodeDialog();
}

void PopulaceFunction_GlobalMap_Effector::open() const {
    hud().openGolbalMapLayer();
}

void PopulaceFunction_EquipGem_Effector::open() const {
    hud().openEquipGemDialg(0);
}

int PopulaceFunction_BattleCopy_Effector::OnInteraction(const Hero&, const Npc&) const {
    return bool(game().getHudNode());
}

}  // namespace Tarnhold
