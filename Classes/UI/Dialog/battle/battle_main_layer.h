// The HUD of every battle: its parts, what the fight shows in numbers, and its panels.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Dialog/battle/battle_buffs.h"
#include "Classes/UI/Dialog/battle/battle_ending.h"
#include "Classes/UI/Dialog/battle/battle_keys.h"
#include "Classes/UI/Dialog/battle/battle_stick.h"
#include "Classes/UI/Dialog/battle/burst_strokes.h"
#include "Classes/UI/Dialog/battle/combo_counter.h"
#include "Classes/UI/Dialog/battle/fight_clock.h"
#include "Classes/UI/Dialog/battle/fight_guide.h"
#include "Classes/UI/Dialog/battle/hero_bars.h"
#include "Classes/UI/Dialog/battle/hit_display.h"
#include "Classes/UI/Dialog/battle/touch_order.h"
#include "Classes/UI/Dialog/battle/wait_panels.h"
#include "Classes/UI/Dialog/hud/item_notices.h"
#include "engine/input.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class BossLifeBar;
class CMainGameFuncLayer;
class RoleAttribute;
enum SingleValueClassify : int;
enum class BattleEvent;
enum class BattleKind;

// Whatever its layout leaves out is missing on the screen and nowhere else.
class CBattleMainLayer : public CommonLayer, public engine::TouchDelegate {
public:
    static constexpr char kLayout[] = "ui/config/battle/ui_config_battle_main.xml";
    LAYOUT_CALLBACKS(CBattleMainLayer, CommonLayer);

    // ---- its parts, and what concerns several of them: battle_main_layer.cpp

    CBattleMainLayer();
    bool initAfterCreate() override;
    void onEnter() override;
    void onExit() override;
    void backKeyPressed() override;
    void askAgain() override { keys->countLostPotion(); }
    void reset();
    void updateHeroHp();
    void updateHeroMp();
    void updateHpRegainGold(ValueIconShow kind, int price) { keys->updateHpRegainGold(kind, price); }
    void callbackPetDisappeared() { buffs->callbackPetDisappeared(); }
    void setBattleCounter(int seconds);
    void setResultLayer(const NetPacket_BattleCompleteResult& message);
    void setJJCResultLayer(const NetPacket_JJCBattleCompleteResult& message);
    void setRivalInfo(const NetPacket_EnterJJC_NpcRival& message);
    void setRivalInfo(const NetPacket_EnterJJC_HeroRival& message);
    void setRivalInfo(const NetPacket_EnterPK_HeroRival& message);
    const XString& getRivalName() const { return rivalName_; }
    const XString& getRivalHead() const { return rivalHead_; }

    TouchOrder touchOrder;
    HeroBars* const bars;
    BattleStick* const stick;
    BurstStrokes* const strokes;
    BattleKeys* const keys;
    BattleBuffs* const buffs;
    ComboCounter* const combo;
    FightClock* const clock;
    WaitPanels* const waits;
    FightGuide* const guide;
    BattleEnding* const ending;
    BossLifeBar* bossLife = nullptr;

    // ---- touches: battle_main_layer_touch.cpp

    // While the fight runs, fingers come as to an engine delegate; while a dialog is there, as gestures.
    bool began(engine::Touch* touch) override;
    void moved(engine::Touch* touch) override;
    void ended(engine::Touch* touch) override;
    void cancelled(engine::Touch* touch) override { ended(touch); }
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

    // ---- panels, and the boss's life: battle_main_layer_panels.cpp

    void setSucCondition(const XString& text);
    void showMiddleInfo(const XString& text);
    void ShowGotoNextAnime(bool show);
    void ShowBossWarning();
    void initBossShow(unsigned bossId, const XString& head, int life, int lifePerBar);
    void onHpBarChanged(int life);
    void initDataByBattleClassify(BattleKind kind);
    void OnHeroDead(int ms);
    void OnHeroTimePrisonDead(int ms);
    void OnRevie();
    void OnBossEnd(int ms);
    void OnLeaveBossEnd();

    // ---- numbers, hits and notices: battle_main_layer_feedback.cpp

    // From its pools; free again once the caller has taken them off the map. Null for an unknown kind.
    // An effect plays once it is on the map, and takes itself off.
    engine::Node* getValidDamageLabel(int kind);
    engine::Node* getValidBeAttackEffect(int kind);
    void awardItem(const std::vector<ItemCount>& items);                        // in notices
    void awardItem(const XString& title, const std::vector<ItemCount>& items);  // in a list
    CMainGameFuncLayer* getOverlay() const;  // of its scene, for other gains; may be null

private:
    // battle_main_layer_events.cpp
    void listenToHero();
    void listenToFight();
    void OnHeroValueChanged(SingleValueClassify kind, int value, int change);
    void onBattleChanged(BattleEvent event, int value);
    void tellOfPotion(int life, int mana);

    void takeStick(engine::Point world);
    bool beginStroke(engine::Point point);
    void showFamousPerson(unsigned skillId);  // as he comes to help
    void setRival(const RoleAttribute* record);

    void initAutoBtnState();
    void btnAutoCallback(engine::Object* sender);
    void btnReviveCallback(engine::Object* sender);
    void btnLeaveCallback(engine::Object* sender);
    void btnCastXPCallback(engine::Object* sender);
    void btnNothingCallback(engine::Object* /*sender*/) {}

    HitDisplay hits_;
    ItemNotices notices_;
    XString rivalName_, rivalHead_;
    Tovic::Subscriptions subscriptions_;
};

}  // namespace Tarnhold
