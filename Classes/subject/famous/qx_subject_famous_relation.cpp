// Presents for famous persons, and what a closer relation brings.
#include "Classes/att/attribute_content.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/row_lookup.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/famous/qx_subject_famous.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_parts.h"

namespace Tarnhold {

namespace {

constexpr unsigned kLogPresent = 0;
constexpr size_t kRewardsShown = 4;

// The highest level is as long as the one before it.
unsigned pointsOfLevel(const FamousAttribute* record, unsigned level) {
    if (!record || level > CFamousPersonSubject::kHighestRelationLevel) return 0;
    return record->relationOfState[std::min<size_t>(level, record->relationOfState.size() - 1)];
}

const ItemCountGuid* presentOf(const FamousAttribute* record, unsigned slot) {
    return record ? rowOrNothing(record->presents, slot) : nullptr;
}

const QXWallet* bagOf(const HeroParts* hero) {
    return hero ? hero->get_Wallet(WalletClassify::Backpack) : nullptr;
}

// 0 for a reward that he doesn't have.
uint32_t bitOfReward(const QXFamousUnit& person, unsigned reward) {
    return reward < person.record->rewards.size() && reward < 32 ? 1u << reward : 0;
}

}  // namespace

unsigned CFamousPersonSubject::GetRelationValue(unsigned id, unsigned level) {
    return pointsOfLevel(theAtt.table<FamousAttribute>().find(id), level);
}

unsigned CFamousPersonSubject::GetRelationValue(const _GUID& guid, unsigned level) {
    return pointsOfLevel(getAttriFamous(guid), level);
}

_GUID CFamousPersonSubject::GetAnimateGuidForState(unsigned id, unsigned level) {
    const auto* record = theAtt.table<FamousAttribute>().find(id);
    return record && level <= record->stories.size() ? record->stories[std::max(level, 1u) - 1] : _GUID();
}

std::vector<FamousSkillAndGoods> CFamousPersonSubject::getSkillForGuid(const _GUID& guid) {
    const FamousAttribute* record = getAttriFamous(guid);
    if (!record) return {};
    std::vector<FamousSkillAndGoods> rewards = record->rewards;
    for (FamousSkillAndGoods& reward : rewards) {
        reward.count = 0;
    }
    return rewards;
}

bool CFamousPersonSubject::IsGold(const _GUID& guid, unsigned slot) const {
    const ItemCountGuid* present = presentOf(getAttriFamous(guid), slot);
    const QXWallet* bag = bagOf(owner_);
    if (!present || !bag) return false;
    return !present->item || (bag->NumOfItem(present->item) == 0 && present->gold != 0);
}

bool CFamousPersonSubject::Give(const _GUID& guid, unsigned slot) {
    if (!presentOf(getAttriFamous(guid), slot)) return false;
    GiveGoods(guid, slot);
    return true;
}

bool CFamousPersonSubject::GiveGoods(const _GUID& guid, unsigned slot) {
    const ItemCountGuid* present = presentOf(getAttriFamous(guid), slot);
    const QXWallet* bag = bagOf(owner_);
    if (!present || !bag) return false;
    const Person person = findMet(guid);
    if (!person) return false;
    if (person->relationLevel >= kHighestRelationLevel &&
        person->relation >= pointsOfLevel(person->record, person->relationLevel)) {
        return refuse("你已经拥有最大关系值");  // before he recharges for it
    }
    if (IsGold(guid, slot)) {
        if (!owner_->testPay(Money_Gold, present->gold)) return false;
    } else if (bag->NumOfItem(present->item) == 0) {
        return refuse("你背包的物品不足");
    }

    NetPacket_FamousConnect request;
    request.famousId = person->record->ID;
    request.slot = slot;
    request.gold = present->gold;
    return sendAndLog(request, Log_Famous, kLogPresent);
}

void CFamousPersonSubject::SynFamousRelation(unsigned id, unsigned relation, unsigned level,
                                             unsigned giftBits) {
    Person person = getUnitByID(id);
    if (!person) person = GetNotFamousUnit(id);
    if (!person) return;
    unlocked_.clear();
    for (unsigned n = 0; n < kRewardsShown; ++n) {
        if (!((person->giftBits ^ giftBits) & bitOfReward(*person, n))) continue;
        const FamousSkillAndGoods& reward = person->record->rewards[n];
        if (const _GUID& gained = reward.goods ? reward.goods : reward.skill) unlocked_.push_back(gained);
    }
    person->relation = relation;
    person->relationLevel = level;
    person->giftBits = giftBits;
}

void CFamousPersonSubject::SynFamousGoods(const _GUID& guid, unsigned reward) {
    if (const Person person = findMet(guid)) person->giftBits |= bitOfReward(*person, reward);
}

bool CFamousPersonSubject::IsGetGoods(const _GUID& guid, unsigned reward) const {
    const Person person = findMet(guid);
    return person && (person->giftBits & bitOfReward(*person, reward));
}

}  // namespace Tarnhold
