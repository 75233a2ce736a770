// What a training of the spirit costs, and what a confirmed roll changes.
#include "Classes/subject/hero/qx_subject_spirit.h"

#include "Classes/att/hero_tables.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/unit/hero/hero_parts.h"

namespace Tarnhold {

namespace {

using Roll = std::vector<QXCultureGodSubject::attri>;

struct TrainedStat {
    const char* key;
    BattleDataExClassify stat;
};

// In the order of a roll's stat numbers.
const std::vector<TrainedStat> kTrainedStats = {
    {"nMaxLife", BattleDataExClassify::MaxLife},
    {"nMaxMana", BattleDataExClassify::MaxMana},
    {"nPhysicDamage", BattleDataExClassify::PhysicDamage},
    {"nPhysicDefence", BattleDataExClassify::PhysicDefence},
    {"nMagicDamage", BattleDataExClassify::MagicDamage},
    {"nMagicDefence", BattleDataExClassify::MagicDefence},
};

const GodConsumeAtt* needsOf(int kind) {
    return rowOrLast(heroTables().consume, kind);
}

NetPacket_OriginalSpirit requestFor(int kind) {
    NetPacket_OriginalSpirit request;
    request.kind = kind;
    return request;
}

int firstChange(const Roll& roll, auto&& fits) {
    const auto* entry = firstRow(roll, fits);
    return entry ? entry->change : 0;
}

}  // namespace

bool QXCultureGodSubject::Initialize(HeroParts* owner, unsigned dirtyBit, QXSubject* parent) {
    level = 1;
    const CultureAttribute* first = rowOrNothing(heroTables().cultureLevels, level);
    exp = first ? first->exp : 0;
    return QXSubject::Initialize(owner, dirtyBit, parent);
}

int QXCultureGodSubject::SerializeXml(XmlNode& node, int load, int) {
    XmlFields x(node, load);
    for (const TrainedStat& trained : kTrainedStats) {
        x(trained.key, battleShare[trained.stat].x);
    }
    x("nLastUseProficiency", lastUseProficiency)("nTodayCultureGodTimes", trainingsToday)("nFlag", flag_);
    return 1;
}

std::optional<int64_t> QXCultureGodSubject::priceOf(int kind, uint32_t trainingsBefore) {
    if (kind < OnceForCopper || kind > TenForGold) return 0;
    const int trainings = kind == TenForCopper || kind == TenForGold ? 10 : 1;
    int64_t price = 0;
    for (int64_t n = 0; n < trainings; ++n) {
        const CultureGod* row = rowOrLast(heroTables().culturePrices, trainingsBefore + n);
        if (!row) return {};
        price += isForGold(kind) ? row->gold : row->copper;
    }
    return price;
}

bool QXCultureGodSubject::hasPillsFor(int kind) const {
    const GodConsumeAtt* needs = needsOf(kind);
    return owner_ && needs && int64_t(owner_->GetSingleValue(SingleValue_Drug)) >= needs->pills;
}

bool QXCultureGodSubject::Startculture(int kind) {
    if (!owner_ || !needsOf(kind)) return false;
    if (!hasPillsFor(kind)) return refuse("你的培养丹不足");
    // Its price is not known yet, and its roll would take the place of the one that is to come.
    if (unansweredRequests().awaits(kTrainSpirit.id)) return refuse("请稍候");
    const auto price = priceOf(kind, trainingsToday);
    return price && owner_->testPay(isForGold(kind) ? Money_Gold : Money_Copper, *price) &&
           sendRequest(requestFor(kind));
}

// After a lost line the server offers the latest roll again.
bool QXCultureGodSubject::SetPktAttri(std::vector<attri> roll) {
    if (roll == dropped_ && unansweredRequests().awaits(kResumeSession.id)) return false;
    isOfferedAgain_ = !roll.empty() && (roll == taken_ || roll == roll_);
    if (isOfferedAgain_) taken_.clear();
    roll_ = std::move(roll);
    isRollSeen = false;
    return true;
}

void QXCultureGodSubject::dropRoll() {
    if (!roll_.empty()) dropped_ = std::exchange(roll_, {});
}

bool QXCultureGodSubject::SureCulture() {
    if (!owner_ || !sendRequest(requestFor(Confirm))) return false;
    taken_ = std::exchange(roll_, {});
    isOfferedAgain_ = false;
    return true;
}

bool QXCultureGodSubject::isTaking() const {
    return !isOfferedAgain_ &&
           unansweredRequests().awaits(
               [confirm = requestFor(Confirm).frame()](const Bytes& frame) { return frame == confirm; });
}

// Copper is not asked for.
bool QXCultureGodSubject::IsShowNotify() const {
    for (int kind : {OnceForCopper, TenForCopper, OnceForGold, TenForGold}) {
        if (hasPillsFor(kind) && (!isForGold(kind) || owner_->canPay(Money_Gold, needsOf(kind)->gold)))
            return true;
    }
    return false;
}

// Mana is never trained, whatever the roll says. He may have taken a roll before it came.
void QXCultureGodSubject::CultureOk() {
    for (const attri& entry : std::exchange(taken_.empty() ? roll_ : taken_, {})) {
        const TrainedStat* trained = rowOrNothing(kTrainedStats, entry.stat);
        if (!trained || trained->stat == BattleDataExClassify::MaxMana) continue;
        int32_t& value = battleShare[trained->stat].x;
        value = int32_t(int64_t(value) + entry.change);
    }
    StrikeDirty(this);
}

int QXCultureGodSubject::GetChangeAttriValue(int stat) const {
    return firstChange(roll_, [stat](const attri& entry) { return entry.stat == stat; });
}

int QXCultureGodSubject::GetAddAttributeValue() const {
    return firstChange(roll_, [](const attri& entry) { return entry.change >= 0; });
}

int QXCultureGodSubject::GetSubTractAttributeValue() const {
    return firstChange(roll_, [](const attri& entry) { return entry.change < 0; });
}

bool QXCultureGodSubject::AddExp(unsigned value, bool) {
    if (!owner_ || value == 0) return false;
    exp = value;
    return true;
}

bool QXCultureGodSubject::LevelChange(unsigned newLevel) {
    level = newLevel;
    return false;
}

}  // namespace Tarnhold
