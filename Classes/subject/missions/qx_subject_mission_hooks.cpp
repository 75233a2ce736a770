// Passes what happens in the game on to the goals of the missions that the hero holds.
#include <functional>

#include "Classes/att/mission_attribute.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/unit/hero/hero_parts.h"
#include "Classes/unit/qx_buddyunit.h"

namespace Tarnhold {

using Goal = MissionPurpose;

// A goal that records progress reorders the log, so a copy is walked.
template <class Hook, class... Arguments>
void QXMissionSubject::tellGoals(Hook hook, Arguments&&... arguments) {
    for (const Mission& mission : std::vector(activeMissions_))
        std::invoke(hook, *mission->attribute->purpose, mission.get(), this, arguments...);
}

void QXMissionSubject::FinishSerializeXml(int load, int) {
    if (!load || !owner_) return;
    subscriptions_.clear();
    const auto follow = [this](auto& event, auto hook) {
        subscriptions_.push_back(event.subscribe(std::bind_front(hook, this)));
    };
    for (const auto kind : {WalletClassify::Backpack, WalletClassify::Gems, WalletClassify::MagicEquipment}) {
        if (QXWallet* bag = owner_->get_Wallet(kind)) follow(bag->event, &QXMissionSubject::OnGoodsChanged);
    }
    follow(owner_->buddies->buddyEvent, &QXMissionSubject::OnBuddyChanged);
    if (const auto home = owner_->QuerySubject<QXHomeSubject>())
        follow(home->homeEvent, &QXMissionSubject::OnBuildingChanged);
    OnBuddyChanged({}, BuddyEvent::Hired, 0);
}

void QXMissionSubject::OnGoodsChanged(QXWallet*, WalletEvent change, int) {
    if (change == WalletEvent::Slot) tellGoals(&Goal::OnGoodsChanged);
}

void QXMissionSubject::OnBuddyChanged(const stl::shared_ptr<QXBuddyUnit>&, BuddyEvent change, int) {
    if (change == BuddyEvent::Hired || change == BuddyEvent::Fired) tellGoals(&Goal::OnBuddyChanged);
}

void QXMissionSubject::OnBuildingChanged(HomeFuncEvent change, int building, int, const XString&) {
    if (change == HomeFunc_Building) tellGoals(&Goal::OnBuildingChanged, building);
}

void QXMissionSubject::OnBattleComplete(BattleEvaluation grade, const Battle& battle, Goal::Loot& loot) {
    tellGoals([&](Goal& goal, auto... whose) { goal.OnBattleComplete(whose..., grade, battle, loot); });
}

void QXMissionSubject::OnBattleComplete(BattleEvaluation grade, unsigned level, Goal::Loot& loot) {
    tellGoals([&](Goal& goal, auto... whose) { goal.OnBattleComplete(whose..., grade, level, loot); });
}

void QXMissionSubject::OnKillUnit(const stl::shared_ptr<QXBattleUnit>& unit, const Battle& battle) {
    tellGoals(&Goal::OnKillUnit, unit, battle);
}
void QXMissionSubject::OnTalkWithNpc(const stl::shared_ptr<QXUnit>& npc, const XString& tag) {
    tellGoals(&Goal::OnTalkWithNpc, npc, tag);
}
void QXMissionSubject::OnEquipmentForged(EquipSlotClassify slot, unsigned level) {
    tellGoals(&Goal::OnEquipmentForged, slot, level);
}
void QXMissionSubject::OnEquipmentAdvanced(EquipSlotClassify slot, unsigned level) {
    tellGoals(&Goal::OnEquipmentAdvanced, slot, level);
}
void QXMissionSubject::OnEquipmentMakeHole(EquipSlotClassify slot, unsigned holes) {
    tellGoals(&Goal::OnEquipmentMakeHole, slot, holes);
}
void QXMissionSubject::OnAthleticsChanged(int first, int second) {
    tellGoals(&Goal::OnAthleticsChanged, first, second);
}
void QXMissionSubject::OnHellRoadChanged() {
    tellGoals(&Goal::OnHellRoadChanged);
}
void QXMissionSubject::OnPetHatched(const Pet& pet) {
    tellGoals(&Goal::OnPetHatched, pet);
}
void QXMissionSubject::OnPetLevelUp(const Pet& pet) {
    tellGoals(&Goal::OnPetLevelUp, pet);
}
void QXMissionSubject::OnPetOpenAcupoint(const Pet& pet) {
    tellGoals(&Goal::OnPetOpenAcupoint, pet);
}
void QXMissionSubject::OnPetGatherDan(const Pet& pet) {
    tellGoals(&Goal::OnPetGatherDan, pet);
}
void QXMissionSubject::OnFamourChanged(const QXFamousUnit* famous) {
    tellGoals(&Goal::OnFamourChanged, famous);
}
void QXMissionSubject::OnSkillChanged(const stl::shared_ptr<QXSkillUnit>& skill) {
    tellGoals(&Goal::OnSkillChanged, skill);
}

}  // namespace Tarnhold
