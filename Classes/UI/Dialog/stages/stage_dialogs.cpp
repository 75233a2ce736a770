#include "Classes/UI/Dialog/stages/stage_dialogs.h"

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/question.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_stages.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"

namespace Tarnhold {

void appearOnce(engine::Node& node, const HeroParts& hero, unsigned levelId) {
    using namespace engine;
    if (hero.stages->TestBattleStageDLvelShow(levelId)) return;
    node.runAction(Sequence::create(Show::create(), FadeIn::create(0), ScaleTo::create(0.2f, 0.8f),
                                    ScaleTo::create(0.1f, 1)));
    gameApp().profileDoc.AddAttribEx(hero.stages->GetShowStageKey(levelId)) = "1";
}

void logStageChoice(unsigned kind, unsigned detail) {
    gameApp().WriteOperateLog(kind, unsigned(GetCurMainMissionID()), detail);
}

bool testDungeonAttack() {
    const auto hero = leadHero();
    if (!hero) return false;
    const QXWallet* bag = hero->get_Wallet(WalletClassify::Backpack);
    if (!bag || bag->get_NumFreeSlot() == 0) {
        tell("背包没有多余的空间存放物品\n请先清理背包，然后再继续");
        return false;
    }
    if (hero->GetSingleValue(SingleValue_Stamina) != 0) return true;
    gameApp().notifyBuyStamina(true);
    return false;
}

ItemIconCtl* addItemIcon(CommonPageScroll& list, engine::Node& dialog) {
    auto* icon = UIXMLMgr::createNodeFromCommonCtlName<ItemIconCtl>("common_item_icon");
    if (!icon) return nullptr;
    icon->setDescLayerParent(&dialog);
    list.addUnit(icon, list.getUnitCounts(), false, false);
    return icon;
}

}  // namespace Tarnhold
