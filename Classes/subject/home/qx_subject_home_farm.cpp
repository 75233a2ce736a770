// The home's farm: fields are reclaimed, raised, planted and harvested, and friends' crops are stolen.
#include "Classes/att/home_tables.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/netpkt/requests/home.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/subject/home/qx_subject_timepool.h"
#include "Classes/subject/society/qx_subject_society.h"
#include "Classes/unit/hero/hero_parts.h"

namespace Tarnhold {

namespace {

const PlantAttribute* findPlant(FarmPlantClassify kind, ItemQualityClassify quality) {
    return firstRow(homeTables().farmPlants,
                    [&](const PlantAttribute& row) { return row.kind == kind && row.quality == quality; });
}

}  // namespace

stl::shared_ptr<FarmFieldUnit> QXHomeSubject::GetFarmfieldUnit(unsigned index) const {
    return index < fields.size() ? fields[index] : nullptr;
}

int QXHomeSubject::stateOfField(unsigned index) const {
    return index < fields.size() ? fields[index]->State : FarmFieldUnit::kWild;
}

int QXHomeSubject::farmState() const {
    for (auto& field : fields) {
        if (field->State == FarmFieldUnit::kEmpty) return 1;
        if (field->State == FarmFieldUnit::kRipe) return 2;
    }
    return 0;
}

// ---- Reclaiming and raising

int QXHomeSubject::GetExpandbleFieldIndex() const {
    return fields.size() < kMostFields ? int(fields.size()) : -1;
}

int QXHomeSubject::GetExpandFieldCost() const {
    auto needs = rowOrNothing(homeTables().FarmfieldOpen, GetExpandbleFieldIndex());
    return needs ? needs->copper : 0;
}

bool QXHomeSubject::TestExpandField() const {
    const int index = GetExpandbleFieldIndex();
    if (index < 0) return refuse("你的农田已没有待开垦的土地了");
    auto needs = rowOrNothing(homeTables().FarmfieldOpen, index);
    if (!needs) return refuse("未找到开垦数据");
    if (owner_->get_Level() < needs->heroLevel) return refuse("你的等级不足");
    return testPay(Money_Copper, needs->copper);
}

bool QXHomeSubject::ExpandField(bool) {
    return TestExpandField() && sendRequest(kExpandFarm());
}

int QXHomeSubject::GetFieldUpLevelState(unsigned index) const {
    if (stateOfField(index) != FarmFieldUnit::kEmpty) return -1;
    auto needs = rowOrNothing(homeTables().farmLevels, fields[index]->Level);
    if (!needs) return -1;
    return owner_->get_Level() < needs->heroLevel ? -2 : 0;
}

bool QXHomeSubject::TestFieldUpLevel(unsigned index, bool checkGold) const {
    if (index >= kMostFields) return refuse("该块土地还未开垦");
    const int state = stateOfField(index);
    if (state == FarmFieldUnit::kWild) return refuse("需要先开垦土地才能升级");
    if (state == FarmFieldUnit::kGrowing || state == FarmFieldUnit::kRipe)
        return refuse("需要先收取作物才能进行土地升级");
    auto needs = rowOrNothing(homeTables().farmLevels, fields[index]->Level);
    if (!needs) return refuse("该块土地已达到最大等级");
    if (needs->currency == Money_Gold && !checkGold) return true;
    return testPay(MoneyClassify(needs->currency), needs->price);
}

bool QXHomeSubject::FieldUpLevel(unsigned index, bool) {
    return TestFieldUpLevel(index, true) && sendRequest(kRaiseField(int(index)));
}

// ---- Planting and harvesting

int QXHomeSubject::GetPlantCost(FarmPlantClassify kind, ItemQualityClassify quality) const {
    auto plant = findPlant(kind, quality);
    return plant ? plant->gold : -1;
}

int QXHomeSubject::GetPlantProduct(FarmPlantClassify kind, ItemQualityClassify quality) const {
    auto plant = findPlant(kind, quality);
    return plant ? plant->product : -1;
}

bool QXHomeSubject::TestPlant(unsigned index, FarmPlantClassify kind, ItemQualityClassify quality,
                              bool checkGold) const {
    const int state = stateOfField(index);
    if (state == FarmFieldUnit::kWild) return refuse("该块农田还未开垦");
    if (state != FarmFieldUnit::kEmpty) return refuse("该块农田中尚有作物");
    auto plant = findPlant(kind, quality);
    if (!plant) return refuse("获取作物数据错误");
    if (checkGold && plant->gold != 0 && !testPay(Money_Gold, plant->gold)) return false;
    return owner_->timePoolSubject != nullptr;
}

bool QXHomeSubject::Plant(unsigned index, FarmPlantClassify kind, ItemQualityClassify quality, bool) {
    if (!TestPlant(index, kind, quality, true)) return false;
    NetPacket_Plant order;
    order.field = index;
    order.plant = kind;
    order.quality = quality;
    return sendRequest(order);
}

bool QXHomeSubject::TestHarvest(unsigned index, bool useGold, bool checkGold) const {
    const int state = stateOfField(index);
    if (state == FarmFieldUnit::kWild) return refuse("该块农田还未开垦");
    if (state == FarmFieldUnit::kEmpty) return refuse("该块农田中没有作物");
    if (state != FarmFieldUnit::kGrowing) return true;
    if (!useGold) return refuse("作物尚未成熟");
    if (!owner_->timePoolSubject) return refuse("作物时间计算错误");
    return !checkGold || testPayToFinish(TimePoolClassify(TimePool_FirstField + index));
}

bool QXHomeSubject::Harvest(unsigned index, bool useGold, bool) {
    return TestHarvest(index, useGold, true) && sendRequest(kHarvest(int(index), useGold));
}

// ---- Stealing

int QXHomeSubject::GetMyPlantStateForSteal(unsigned index) const {
    return index < fields.size() ? fields[index]->GetStealState() : 0;
}

const char* QXHomeSubject::objectionToTheft(const XString& friendName, unsigned index) const {
    if (StealTimes >= kStealsADay) return "你今天已经没有偷菜的机会了";
    auto stolen = stealRecords.find(friendName);
    if (stolen != stealRecords.end() && (stolen->second >> index & 1)) return "你今天已经偷过这块地了";
    const SocietyAttribute* victim = findFriend(friendName);
    if (!victim) return "对方不是你的好友，无法偷取";
    if (!(victim->stealableFields >> index & 1)) return "无法偷取这块地";
    return nullptr;
}

bool QXHomeSubject::TestStealPlant(const XString& friendName, unsigned index, bool showTips) const {
    if (friendName.IsEmpty() || index >= kMostFields) return false;
    const char* objection = objectionToTheft(friendName, index);
    if (objection && showTips) toast(objection);
    return !objection;
}

bool QXHomeSubject::StealPlant(const XString& friendName, unsigned index, bool showTips) {
    return TestStealPlant(friendName, index, showTips) && sendRequest(kStealCrop(int(index), friendName));
}

bool QXHomeSubject::QueryFriendFarmData(const XString& friendName) {
    return !friendName.IsEmpty() && sendUntilAnswered(kAskForFriendHome(friendName));
}

// ---- The server's news

bool QXHomeSubject::OnExpandField(unsigned index) {
    if (index >= kMostFields) return false;
    while (fields.size() <= index) {
        fields.emplace_back(stl::shared_ptr<FarmFieldUnit>::make())->State = FarmFieldUnit::kEmpty;
        homeEvent(HomeFunc_ExpandField, int(fields.size()) - 1, 0, {});
    }
    return true;
}

bool QXHomeSubject::OnPlant(unsigned index, FarmPlantClassify kind, ItemQualityClassify quality) {
    if (!OnExpandField(index)) return false;
    *fields[index] = {kind, quality, FarmFieldUnit::kGrowing, fields[index]->Level, {}};
    return true;
}

bool QXHomeSubject::OnFieldUpLevel(unsigned index, unsigned level) {
    if (!OnExpandField(index)) return false;
    fields[index]->Level = level;
    return true;
}

bool QXHomeSubject::setStateOfField(unsigned index, int state) {
    if (!OnExpandField(index)) return false;
    fields[index]->State = state;
    return true;
}

void QXHomeSubject::OnStealFriendPlant(const XString& friendName, int mask, unsigned stealTimes) {
    stealRecords[friendName] = mask;
    StealTimes = stealTimes;
    homeEvent(HomeFunc_Steal, int(stealTimes), 0, {});
}

}  // namespace Tarnhold
