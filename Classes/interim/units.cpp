// Units know their record and their figure; the hero also knows his numbers and walks in straight lines.
#include "Classes/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/global_data.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/role/unit_move.h"
#include "Classes/unit/qx_herounit.h"
#include "foundation/log.h"
#include "foundation/translate.h"

namespace Tarnhold {

// ---- the hero

const HeroAttribute* QXHeroUnit::FindProfession(int profession) {
    for (const HeroAttribute& record : theAtt.table<HeroAttribute>()) {
        if (record.profession == profession) return &record;
    }
    return nullptr;
}

bool QXHeroUnit::PrepareLoad(int profession) {
    const HeroAttribute* record = FindProfession(profession);
    if (record) role = REF(new BattleAttribute(*record));
    if (!record) logLine("%s", translate("新建角色失败，请检查英雄的职业配置是否正确"));
    return record;
}

int QXHeroUnit::SerializeXml(XmlNode& profile, int load, int) {
    auto value = [this](SingleValueClassify kind) -> unsigned& {
        return singleValues[kind - SingleValue_First];
    };
    XmlFields(profile, load)("Stamina", value(SingleValue_Stamina))(
        "BuyStaNum", value(SingleValue_BuyStaNum))("TotalGold", value(SingleValue_TotalGold));
    return 1;
}

// The VIP level follows from all the gold that he has bought.
void QXHeroUnit::FinishLoad() {
    const auto& levels = theAtt.global().vipLevels;
    const int64_t bought = GetSingleValue(SingleValue_TotalGold);
    const auto tooDear =
        std::ranges::find_if(levels, [&](const auto& level) { return level.rechargeNeeded > bought; });
    ModifySingleValue(SingleValue_VipLevel, unsigned(std::max<ptrdiff_t>(tooDear - levels.begin() - 1, 0)),
                      false);
}

bool QXHeroUnit::ChgCurrency(MoneyClassify kind, int amount) {
    const int old = std::exchange(currencies[kind], amount);
    moneyEvent(kind, amount, int(int64_t(amount) - old));
    return true;
}

bool QXHeroUnit::ModifySingleValue(SingleValueClassify kind, unsigned value, bool fire) {
    if (kind < SingleValue_First || kind > SingleValue_Last) return false;
    if (kind == SingleValue_MoJin) value = std::min(value, 9999u);
    const unsigned old = std::exchange(singleValues[kind - SingleValue_First], value);
    if (fire) singleValueEvent(kind, int(value), int(value - old));
    return true;
}

void QXHeroUnit::OnLevelChanged(unsigned unitIndex, int level) {
    singleValueEvent(SingleValue_Level, level, int(unitIndex));
}

void QXHeroUnit::MoveAndSend(engine::Point target, engine::Action* then) {
    unitMove.Init(target, then, this, true);
    gameApp().netSend(NetPacket_IntInt(107, int(target.x), int(target.y)));
}

void QXHeroUnit::OnStickKeyChange(int state, int keyCode) {
    if (!gameApp().battleRuns) return;
    constexpr int kKeys[] = {19, 20, 21, 22, 97, 96, 99, 100, 108};  // four directions, then the buttons
    const int index = int(std::ranges::find(kKeys, keyCode) - kKeys);
    if (index < std::ssize(kKeys)) (index < 4 ? stickSlot : buttonSlot) = state * 10000 + 100 + index;
}

}  // namespace Tarnhold
