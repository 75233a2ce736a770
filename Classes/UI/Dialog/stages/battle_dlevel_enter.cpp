// The ways into the chosen level: to fight in it, to sweep it, or with the guild's help.
#include "Classes/UI/Controller/controls/button_pause.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/guild/guild_help_layer.h"
#include "Classes/UI/Dialog/stages/battle_dlevel_choose_layer.h"
#include "Classes/UI/Dialog/stages/gear_for_fight.h"
#include "Classes/UI/Dialog/stages/stage_dialogs.h"
#include "Classes/UI/Dialog/stages/sweep_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/common/sounds.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/requests/stages.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/hero_stages.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/menu.h"

namespace Tarnhold {

namespace {

constexpr int kEnterButtonTag = 44000;

}  // namespace

const BattleStageDLevelAttribute* CBattleDLevelChooseLayer::testEnter(const HeroParts& hero) const {
    const auto* stage = theAtt.table<BattleStageAttribute>().find(stageId_);
    if (!stage) return nullptr;
    const BattleStageDLevelAttribute* level = levelAt(chosen_);
    if (!level) {
        toast(chosen_ < stage->levels.size() ? "未找到相应关卡数据" : "未找到相应关卡");
        return nullptr;
    }
    if (!hero.stages->TestBattleStageDLvelAccessible(level->ID, true)) return nullptr;
    if (level->costMoney && !hero.TestChgCurrency(Money_Copper, -int(level->costMoney))) {
        gameApp().notifyChargeCoin("铜币不足");
        return nullptr;
    }
    if (level->costStamina > hero.GetSingleValue(SingleValue_Stamina)) {
        gameApp().notifyBuyStamina(true);
        return nullptr;
    }
    return level;
}

unsigned CBattleDLevelChooseLayer::getChosenLevel() const {
    const BattleStageDLevelAttribute* level = levelAt(chosen_);
    return level ? level->ID : 0;
}

bool CBattleDLevelChooseLayer::enterLevel(const HeroParts& hero, unsigned levelId) {
    putOnBestGear(hero);
    if (!sendRequest(kEnterStage(int32_t(levelId), 1))) return false;
    setVisible(false);
    playConfiguredSound("Sound/OpenFight");
    return true;
}

void CBattleDLevelChooseLayer::btnEnterCallback(engine::Object* sender) {
    const auto hero = leadHero();
    const auto* level = hero ? testEnter(*hero) : nullptr;
    if (level && enterLevel(*hero, level->ID)) {
        if (auto* button = dynamic_cast<engine::MenuItem*>(sender)) pauseButton(*button);
    }
    logStageChoice(Log_StageEntry, 0);
}

void CBattleDLevelChooseLayer::allowEntering() {
    if (auto* button = find<engine::MenuItem>(kEnterButtonTag)) resumeButton(*button);
}

void CBattleDLevelChooseLayer::btnGuildHelpCallback(engine::Object*) {
    const auto hero = leadHero();
    const auto guild = leadSubject<QXGuildSubject>();
    if (!hero) return;
    if (!guild || !guild->HasGuild()) return toast("您还未加入任何宗门");
    if (!testEnter(*hero)) return;
    if (!help_) help_ = UIXMLMgr::createLayerWithXmlByPath<GuildHelpLayer>(GuildHelpLayer::kLayout, this);
    if (!help_) return;
    CLeadInfoLayer::Hide(nullptr);  // its arrow would point at whatever lies above the target
    help_->setVisible(true);
}

void CBattleDLevelChooseLayer::btnSweepCallback(engine::Object*) {
    if (!sweep_) {
        sweep_ = UIXMLMgr::createLayerWithXmlByPath<CSweepLayer>(CSweepLayer::kLayout, this);
        if (!sweep_) return;
        sweep_->setVisible(false);
    }
    if (!levelAt(chosen_)) return toast("未找到相应关卡");
    CLeadInfoLayer::Hide(nullptr);
    sweep_->init(stageId_, chosen_, levelAt(chosen_)->ID);
    sweep_->setVisible(true);
}

}  // namespace Tarnhold
