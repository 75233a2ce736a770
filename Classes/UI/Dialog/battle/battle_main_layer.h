// The HUD of every battle: the hero's bars, the stick and the keys, what the fight shows in numbers, and the
// panels that end it. One source file a subject: battle_main_layer_touch.cpp, _keys, _panels, ...
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/common/UIDefine.h"
#include "Classes/netpkt/packets_battle.h"
#include "engine/label.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class BattleSceneAttribute;
class CBattleResultLayer;
class CJJCResultLayer;
class CTreasureBoxLayer;
enum class BattleKind;

class CBattleMainLayer : public CommonLayer {
public:
    static CBattleMainLayer* create() { return engine::make<CBattleMainLayer>(); }
    bool init() override;
    void backKeyPressed() override;

    // ---- The hero's bars and labels: battle_main_layer.cpp

    void updateHeroHp();
    void updateHeroMp();
    void updateHeroExp();
    void updateHeroXp();
    void updateHeroLevel();
    void updateHeroVIP();
    void updateHeroName();
    void updateHeroCombatValue();
    void setRivalInfo(const NetPacket_EnterJJC_NpcRival& message);
    void setRivalInfo(const NetPacket_EnterJJC_HeroRival& message);
    void setRivalInfo(const NetPacket_EnterPK_HeroRival& message);

    // ---- The stick, and who gets a touch: battle_main_layer_touch.cpp

    void stopJoystick();

    // ---- Keys and buttons: battle_main_layer_keys.cpp

    void initSpSkills(const BattleSceneAttribute* scene);
    void updateSkillShortcutKey();
    void updateSkillFamousKey(bool allowed);
    void updateHpRegain(bool shown);
    void updateHpRegainGold(ValueIconShow kind, int price);
    void initAutoBtnState();
    void initAutoSortBtnState();
    void btnLeaveCallback(engine::Object* sender);

    // ---- Panels, the boss's life and the dialogs of the result: battle_main_layer_panels.cpp

    using Done = Tovic::Delegate<void()>;

    void reset();
    void setSucCondition(const XString& text);
    void showMiddleInfo(const XString& text);
    void setBattleCounter(int seconds);
    void ShowGotoNextAnime(bool show);
    void ShowBossWarning();
    void initBossShow(unsigned bossId, const XString& head, int life, int lifePerBar);
    void onHpBarChanged(int life);
    void initDataByBattleClassify(BattleKind kind);
    void showReviveInfo(bool show, unsigned ms, const Done& done, bool timePrison);
    void OnHeroDead(int ms);
    void OnHeroTimePrisonDead(int ms);
    void OnRevie();
    void showBossEndInfo(bool show, unsigned ms, const Done& done);
    void OnLeaveBossEnd();
    void setResultLayer(const NetPacket_BattleCompleteResult& message);
    void setJJCResultLayer(const NetPacket_JJCBattleCompleteResult& message);
    void setTreasureBoxLayer();
    void showTreasureBoxLayer();
    void setCustomCoin(int gold, int copper);
    void showResultAward(const NetPacket_ResultAward& message);
    void showResultLayer(const _GUID& animation);               // a null one: at once
    bool PlayMissionAnimate(const _GUID& animation, int mode);  // 0: before the fight, 1: after it

    // ---- Numbers, hits and notices: battle_main_layer_feedback.cpp

    // From its pools; free again once the caller has taken them off the map. Null for an unknown kind.
    // An effect plays once it is on the map, and takes itself off.
    virtual engine::Node* getValidDamageLabel(int kind);
    virtual engine::Node* getValidBeAttackEffect(int kind);
    void awardItem(const std::vector<ItemCount>& items);
    void updateContinueCount(int count);

    // ---- Buffs and the pet: battle_main_layer_buffs.cpp

    void flushBattleBuffGrid();
    void initPetShow();
    void setPetDisapper();
    void callbackPetDisappeared();

    // ---- The hero's first fight: battle_main_layer_newbie.cpp

    void setNewbie();
    void FlushNewbieMonster();
    int newbieStep = -1;  // -1: not his first; the scene also sets it

private:
    void showRival(const XString& name);

    engine::TextLabel* rivalLabel_ = nullptr;
};

}  // namespace Tarnhold
