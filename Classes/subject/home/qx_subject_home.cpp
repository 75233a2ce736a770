// The home as a whole: its XML, the server's news, and what its three parts share.
#include "Classes/subject/home/qx_subject_home.h"

#include "Classes/common/toast.h"
#include "Classes/subject/home/qx_subject_timepool.h"
#include "Classes/subject/society/qx_subject_society.h"
#include "Classes/unit/hero/hero_parts.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

void fieldAttributes(XmlFields x, FarmFieldUnit& field) {
    x("State", field.State)("Level", field.Level);
    x.decimal("Quality", field.Quality).decimal("Classify", field.Classify);
}

// A farm has at least one field.
void farmFields(XmlFields& farm, std::vector<stl::shared_ptr<FarmFieldUnit>>& fields) {
    auto add = [&]() -> auto& { return *fields.emplace_back(stl::shared_ptr<FarmFieldUnit>::make()); };
    farm.readEach("field", [&](XmlFields& x) {
        if (fields.size() < QXHomeSubject::kMostFields) fieldAttributes(x, add());
    });
    if (fields.empty()) add().State = FarmFieldUnit::kEmpty;
    if (farm.reads) return;
    for (auto& field : fields)
        fieldAttributes({*farm.node.AddNode("field"), false}, *field);
}

}  // namespace

XString MoneyNotEnoughStr(MoneyClassify currency) {
    constexpr std::array names = {"铜币", "元宝", "鬼灵晶", "斗神点"};
    return translateFormat("你的%s不足", translate(names[unsigned(currency) < names.size() ? currency : 0]));
}

int QXHomeSubject::SerializeXml(XmlNode& node, int load, int) {
    XmlFields x(node, load);
    x("FeedCount", FeedCount)("ChickenState", ChickenState)("FeedAward", FeedAward);
    x("IFed", IFed)("FedMine", FedMine)("StealTimes", StealTimes);
    if (load) fields.clear();
    x.child("farm", [this](XmlFields& farm) { farmFields(farm, fields); });
    x("CemeteryLev", CemeteryLev)("MyFireLive", MyFireLive)("GuestName", GuestName);
    if (load) cemeteryOpened = CemeteryLev > 0;
    return 1;
}

// The server resets the other counts by its messages.
void QXHomeSubject::OnNextDayUpdateSubject() {
    FeedAward = 0;
    IFed.clear();
    stealRecords.clear();
    homeEvent(HomeFunc_NextDay, 0, 0, {});
}

// He knows his own home by his name.
void QXHomeSubject::OnOwnerNameChanged(const XString& before, const XString& now) {
    for (XString* name : {&MyFireLive, &lastFireLive}) {
        if (*name == before) *name = now;
    }
    std::ranges::replace(IFed, before, now);
    std::ranges::replace(FedMine, before, now);
}

void QXHomeSubject::updateBD() {
    battleShare = {};
    StrikeDirty(this);
}

int QXHomeSubject::CheckFuncAvailable(HomeFuncEvent which) const {
    switch (which) {
        case HomeFunc_Farm:
            return farmState();
        case HomeFunc_PetHouse:
            return petHouseState();
        case HomeFunc_Goddess:
            if (MyFireLive.IsEmpty()) return 0;
            return owner_->timePoolSubject ? secondsLeft(TimePool_OwnGoddess) : -1;
        default:
            return -1;
    }
}

bool QXHomeSubject::OnSynchClientData(HomeFuncEvent code, unsigned a, unsigned b) {
    switch (code) {
        case HomeFunc_FeedCount:
            FeedCount = a;
            break;
        case HomeFunc_ChickenState:
            setChickenState(int(a));
            break;
        case HomeFunc_ExpandField:
            return OnExpandField(a);
        case HomeFunc_Plant:
            if (!OnPlant(a, int(b / 16), int(b % 16))) return false;
            break;
        case HomeFunc_PlantRipe:
            if (!OnPlantRiped(a)) return false;
            break;
        case HomeFunc_Harvest:
            if (!OnHarvest(a)) return false;
            break;
        case HomeFunc_FieldLevel:
            if (!OnFieldUpLevel(a, b)) return false;
            break;
        default:
            return false;
    }
    homeEvent(code, int(a), int(b), {});
    return true;
}

// Half an ingot a minute.
int QXHomeSubject::GoldToFinish(int secondsLeft) {
    return std::max((secondsLeft / 60 + 1) / 2, 1);
}

const SocietyAttribute* QXHomeSubject::findFriend(const XString& name) const {
    auto listed = owner_->societySubject ? owner_->societySubject->FindSociety(name) : nullptr;
    return listed && listed->isFriend() ? listed : nullptr;
}

bool QXHomeSubject::testPay(MoneyClassify currency, int price) const {
    return owner_->TestChgCurrency(currency, -price) || refuseWith(MoneyNotEnoughStr(currency));
}

bool QXHomeSubject::testPayToFinish(TimePoolClassify timer) const {
    const int seconds = secondsLeft(timer);
    return seconds == 0 || testPay(Money_Gold, GoldToFinish(seconds));
}

int QXHomeSubject::secondsLeft(TimePoolClassify timer) const {
    return owner_->timePoolSubject ? std::max(owner_->timePoolSubject->GetTimerLastSecs(timer), 0) : 0;
}

}  // namespace Tarnhold
