// Famous persons go on visits for the hero, so many a day.
#include "Classes/att/famous_attribute.h"
#include "Classes/att/hero_tables.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/netpkt/requests/famous.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/famous/qx_subject_famous.h"
#include "Classes/unit/hero/hero_parts.h"

namespace Tarnhold {

namespace {

using Visit = NetPacket_FamousVisit;

constexpr unsigned kLogStart = 1, kLogHurry = 3, kLogBuy = 4;
constexpr int kLevelForVisits = 5;
constexpr unsigned kVisitsAtOnePrice = 5;

const VipCapability* vipOf(const HeroParts* hero) {
    return hero ? rowOrNothing(vipTables().vipLevels, hero->get_VipLevel()) : nullptr;
}

Visit requestTo(Visit::Operation operation, unsigned famousId = 0) {
    Visit request;
    request.famousId = famousId;
    request.operation = operation;
    return request;
}

}  // namespace

unsigned CFamousPersonSubject::GetVisitNum() const {
    const VipCapability* vip = vipOf(owner_);
    return baseVisits + (vip ? vip->extraVisits : 0);
}

unsigned CFamousPersonSubject::GetVipNum() const {
    const VipCapability* vip = vipOf(owner_);
    return vip ? vip->visitPurchases : 0;
}

const ItemForgeMoneyAttribute* CFamousPersonSubject::getVisitPrice() const {
    return rowOrLast(heroTables().visitPrices, boughtVisits / kVisitsAtOnePrice);
}

bool CFamousPersonSubject::IsShowVisitNotify() const {
    return visitsToday < GetVisitNum() && std::ranges::none_of(visitList, &QXFamousUnit::visiting);
}

bool CFamousPersonSubject::StartVisit(const _GUID& guid) {
    if (!getAttriFamous(guid) || !owner_) return false;
    if (owner_->get_Level() < kLevelForVisits) return refuse("级别不够不能寻访");
    if (!vipOf(owner_)) return false;
    if (visitsToday >= boughtVisits + GetVisitNum()) return refuse("已经到达最大寻访次数");
    const Person person = findMet(guid);
    if (!person || person->visiting) return false;
    return sendAndLog(requestTo(Visit::start, person->record->ID), Log_Famous, kLogStart);
}

// Without a person the server looks for whose time is up.
bool CFamousPersonSubject::EndVisit(const _GUID& guid) {
    const FamousAttribute* record = getAttriFamous(guid);
    return sendRequest(requestTo(Visit::end, record ? record->ID : 0));
}

bool CFamousPersonSubject::AddSpeedEndVisit(const _GUID& guid, unsigned gold) {
    const Person person = findMet(guid);
    if (!owner_ || !person || !person->visiting || !owner_->testPay(Money_Gold, gold)) return false;
    return sendAndLog(requestTo(Visit::hurry, person->record->ID), Log_Famous, kLogHurry);
}

bool CFamousPersonSubject::AddVsisitNum() {
    if (!vipOf(owner_)) return false;
    if (boughtVisits >= GetVipNum()) return refuse("已经到达最大购买次数,请升级VIP进行增加次数");
    const auto* price = getVisitPrice();
    if (!price || !owner_->testPay(Money_Gold, price->gold)) return false;
    return sendAndLog(requestTo(Visit::buyVisit), Log_Famous, kLogBuy);
}

void CFamousPersonSubject::SynVisitTime() {
    sendUntilAnswered(kAskForVisitTimes());
}

bool CFamousPersonSubject::VisitStartSuccess(unsigned event, unsigned success, unsigned id, unsigned money,
                                             const _GUID& target, unsigned goodsType) {
    const Person person = getUnitByID(id);
    if (!person) return false;
    person->visiting = true;
    person->visitTarget = target;
    person->visitEvent = event;
    person->visitResult = event != 0 ? money : success;
    ++visitsToday;
    visitLog.push_back({id, event, success, target, money, goodsType});
    if (visitLog.size() > kLongestLog) visitLog.erase(visitLog.begin());
    return true;
}

bool CFamousPersonSubject::EndVisitSuccess(unsigned id) {
    const Person person = getUnitByID(id);
    if (person) person->visiting = false;
    return person != nullptr;
}

void CFamousPersonSubject::InitVisitList() {
    visitList.clear();
    for (const auto& [dynasty, persons] : met) {
        visitList.insert(visitList.end(), persons.begin(), persons.end());
    }
}

void CFamousPersonSubject::Clear() {
    baseVisits = kDailyVisits;
    visitsToday = boughtVisits = 0;
}

}  // namespace Tarnhold
