#include "Classes/UI/Dialog/contests/world_boss_result.h"

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/app/GameApp.h"
#include "Classes/netpkt/packets_boss.h"
#include "Classes/unit/goods/qx_goods.h"
#include "engine/director.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kOutcomeTag = 80911,
    kDamageTag = 80912,
    kAwardTag = 80913,
    kSecondAwardTag = 80914,
    kItemsTag = 80915,
    kKilledTag = 80916,
    kSurvivedTag = 80917,
};

}  // namespace

const CallbackTable<GlobalBossResult> GlobalBossResult::callbacks = {
    {"btnResult", &GlobalBossResult::btnResult},
};

bool GlobalBossResult::initAfterCreate() {
    CommonGrid* items = nullptr;
    if (!need(items, kItemsTag)) return false;
    item_ = UIXMLMgr::createNodeFromCommonCtlName<ItemIconCtl>("common_item_icon");
    if (!item_) return false;
    item_->setDescLayerParent(this);
    return items->addUnit(item_, 0, 0, true);
}

void GlobalBossResult::Refresh(const NetPacket_GlobalBoss_Award& award) {
    const bool killed = award.killed >= 0;
    setPartText(this, kOutcomeTag, translate(killed ? "击杀" : "未击杀"));
    setPartText(this, kDamageTag, translateFormat("%s伤害", MoneyConvert(award.damage).c_str()));
    if (auto* value = find<IconValueCtl>(kAwardTag)) value->setString(MoneyConvert(award.award));
    if (auto* value = find<IconValueCtl>(kSecondAwardTag)) value->setString(numberText(award.award2));
    showPart(this, kKilledTag, killed);
    showPart(this, kSurvivedTag, !killed);
    showPart(this, kItemsTag, true);

    const bool hasItem = award.killed != 0 && !award.items.empty();
    const ItemAttribute* item = hasItem ? ItemRef(award.items[0].itemId).record : nullptr;
    if (item || !hasItem) item_->setItemAtt(item, hasItem ? int(award.items[0].count) : 0);
}

void GlobalBossResult::btnResult(engine::Object*) {
    setVisible(false);
    engine::scheduler().setTimeScale(1);
    if (gameApp().battleScene) engine::director().popScene();
}

}  // namespace Tarnhold
