// The HUD of every battle: the hero's bars, the stick and the keys, what the fight shows in numbers, and the
// panels that end it. One source file a subject: battle_main_layer_touch.cpp, _keys, _panels, ...
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Dialog/battle/hit_display.h"
#include "Classes/UI/Dialog/hud/item_notices.h"
#include "Classes/common/UIDefine.h"
#include "Classes/netpkt/packets_battle.h"
#include "engine/input.h"
#include "foundation/delegate.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class BattleManager;
class BattleSceneAttribute;
class BossLifeBar;
class CBattleResultLayer;
class CJJCResultLayer;
class CBMPLabel;
class CMainGameFuncLayer;
class CProgressTimer;
class CTTFLabel;
class CTreasureBoxLayer;
class CommonGrid;
class MissionAnimateLayer;
class QXSkillUnit;
class RoleAttribute;
class SkillKeyCtl;
struct QXBattleBuffUnit;
class TimeCountCtl;
enum SkillClassify : int32_t;
enum SingleValueClassify : int;
enum SkillEventClassify : int;
enum class BattleEvent;
enum class BattleKind;
enum class BattleUnitEvent;

// Whatever its layout leaves out is missing on the screen and nowhere else.
class CBattleMainLayer : public CommonLayer, public engine::TouchDelegate {
public:
    static constexpr char kLayout[] = "ui/config/battle/ui_config_battle_main.xml";
    LAYOUT_CALLBACKS(CBattleMainLayer, CommonLayer);

    bool initAfterCreate() override;
    void onEnter() override;
    void onExit() override;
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

    // The name and the head of the other side.
    const XString& getRivalName() const { return rivalName_; }
    const XString& getRivalHead() const { return rivalHead_; }

    // ---- The stick, and who gets a touch: battle_main_layer_touch.cpp

    // While the fight runs, fingers come as to an engine delegate; while a dialog is there, as gestures.
    bool began(engine::Touch* touch) override;
    void moved(engine::Touch* touch) override;
    void ended(engine::Touch* touch) override;
    void cancelled(engine::Touch* touch) override { ended(touch); }
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;
    void stopJoystick();
    // It gets its touches before the stick does.
    void addPriorityControl(engine::Node* control) { addControl(priorityControls_, control); }

    // ---- Keys and buttons: battle_main_layer_keys.cpp

    void initSpSkills(const BattleSceneAttribute* scene);
    void updateSkillShortcutKey();
    void updateSkillFamousKey(bool allowed);
    void updateHpRegain(bool shown);
    void updateHpRegainGold(ValueIconShow kind, int price);
    void initAutoBtnState();
    void pressHeldKeys();  // fingers may wait on them for the fight to begin
    void onPadButton(unsigned slot, bool down);
    void btnLeaveCallback(engine::Object* sender);
    void btnReviveCallback(engine::Object* sender);

    // ---- Panels and the boss's life: battle_main_layer_panels.cpp

    using Done = Tovic::Delegate<void()>;

    void reset();
    void setSucCondition(const XString& text);
    void showMiddleInfo(const XString& text);
    void setBattleCounter(int seconds);
    void haltBattleCounter();
    void ShowGotoNextAnime(bool show);
    void ShowBossWarning();
    void initBossShow(unsigned bossId, const XString& head, int life, int lifePerBar);
    void onHpBarChanged(int life);
    void initDataByBattleClassify(BattleKind kind);
    // `done` is called when the time is over; without a time there is none to see.
    void showReviveInfo(bool show, unsigned ms, const Done& done, bool timePrison);
    void OnHeroDead(int ms);
    void OnHeroTimePrisonDead(int ms);
    void OnRevie();
    bool isHeroDown() const;  // and is asked what to do
    void showBossEndInfo(bool show, unsigned ms, const Done& done);
    void OnBossEnd(int ms);
    void OnLeaveBossEnd();
    void ShowBattleBeginTimer();  // counts down from three

    // ---- The result, the chests and the stories around the fight: battle_main_layer_results.cpp

    enum StoryMode { kBeforeFight = 0, kAfterFight = 1 };
    void setResultLayer(const NetPacket_BattleCompleteResult& message);
    void setJJCResultLayer(const NetPacket_JJCBattleCompleteResult& message);
    void setTreasureBoxLayer();
    void showTreasureBoxLayer();
    void setCustomCoin(int gold, int copper);
    void showResultAward(const NetPacket_ResultAward& message);
    void showResultLayer(const _GUID& animation);  // a null one: at once
    bool PlayMissionAnimate(const _GUID& animation, int mode);

    // ---- Numbers, hits and notices: battle_main_layer_feedback.cpp

    // From its pools; free again once the caller has taken them off the map. Null for an unknown kind.
    // An effect plays once it is on the map, and takes itself off.
    engine::Node* getValidDamageLabel(int kind);
    engine::Node* getValidBeAttackEffect(int kind);
    void awardItem(const std::vector<ItemCount>& items);                        // in notices
    void awardItem(const XString& title, const std::vector<ItemCount>& items);  // in a list
    void updateContinueCount(int count);
    CMainGameFuncLayer* getOverlay() const;  // of its scene, for other gains; may be null

    // ---- Buffs and the pet: battle_main_layer_buffs.cpp

    void flushBattleBuffGrid();
    void initPetShow();
    void setPetDisapper();
    void callbackPetDisappeared();

    // ---- The hero's first fight, and what the guide says in later ones: battle_main_layer_newbie.cpp

    void setNewbie();
    void FlushNewbieMonster();
    void guideStart();          // the time begins to run
    void endGuide();            // the fight is over
    int newbieStep = kNoGuide;  // the scene also sets it

private:
    enum NewbieStep {
        kNoGuide = -1,  // not his first fight
        kFirstMove = 0,
        kWalking = 1,
        kFirstKey = 2,
        kFirstKeyPressed = 3,
        kLastGuide = 206,
        kGuideOver = 210,
    };
    enum Tag {
        kStickTag = 1000,
        kLeaveTag = 1018,
        kAutoTag = 1019,
        kSkillTag = 1020,
        kFamousTag = 1025,
        kSpecialTag = 1027,
        kPotionTag = 1029,
        kBurstTag = 1046,
        kBurstHintTag = 1047,
        kBurstFullTag = 1048,
        kHeadTag = 1050,
        kKnobTag = 1106,
        kStickHintTag = 1107,
        kMoveTargetTag = 1110,
        kDangerTag = 1111,
        kAutoFightTag = 1112,
        kTouchBeginTag = 1120,
        kSlidingTag = 1121,
        kPotionHintTag = 3333,
    };
    static constexpr unsigned kSkillKeys = 5, kHelperGuide = 220;
    using Controls = std::vector<engine::Weak<engine::Node>>;

    // Empty without a hero, or while he does not fight.
    static bool isHalted();  // the fight has not begun, or waits for the server

    // ---- battle_main_layer.cpp

    void showHero();
    void setRival(const RoleAttribute* record);
    void warnOfLowLife(float percent);
    void showPotionHint();

    struct Bar {
        CProgressTimer* bar = nullptr;
        CTTFLabel* text = nullptr;
    };
    Bar life_, mana_, exp_;
    CProgressTimer* burst_ = nullptr;
    bool lowLife_ = false, lowMana_ = false;
    bool lifeLost_ = false;  // for the first time: the guide has been asked
    XString rivalName_, rivalHead_;
    int bestCombo_ = 0;  // for the result

    // ---- battle_main_layer_events.cpp

    void listenToHero();
    void listenToFight();
    void onBattleHeroChanged(BattleUnitEvent event);
    void OnHeroValueChanged(SingleValueClassify kind, int value, int change);
    void onBattleChanged(BattleEvent event, int value);
    void tellOfPotion(int life, int mana);

    Tovic::Subscriptions subscriptions_;

    // ---- battle_main_layer_touch.cpp

    void findStick();
    void startJoystick(engine::Point point);
    void onSliding(engine::Point point);
    void showStick();
    void continueMove(float);
    void releaseStick();
    void setBurstMode(int value);
    bool beginSwipe(engine::Point point);
    bool swipe(engine::Point point);
    engine::Node* getTouchedCtl(engine::Point world) const;
    static void addControl(Controls& controls, engine::Node* control);
    void holdKey(size_t finger, engine::Node* key);
    void pressAgain(engine::Node* key);

    struct Stick {
        engine::Node *base = nullptr, *knob = nullptr, *hint = nullptr;
        engine::Point centre = {}, touch = {};  // in the base's space
        float radius = 0;                       // that the knob may travel
        float angle = 0;
        int finger = 0;
    };
    Stick stick_;
    bool m_bTouchBegin = false;  // the stick is held
    engine::Node *touchBeginArea_ = nullptr, *m_pSlidingArea = nullptr;
    Controls priorityControls_, keyControls_;
    static constexpr size_t kPad = 2;                     // counts as one more finger
    std::array<engine::Weak<engine::Node>, 3> heldKeys_;  // by finger

    // While the hero's burst runs, a long stroke of a finger beside all controls makes him strike.
    struct Swipe {
        bool allowed = false, free = false;
        bool rightwards = false;
        float distance = 0;
        engine::Point last = {};
    };
    Swipe swipe_;

    // ---- battle_main_layer_keys.cpp

    void dimKeys();                                                    // that he can't pay for
    void bindKey(int tag, const stl::shared_ptr<QXSkillUnit>& skill);  // hidden without one
    void onKeyPressed(engine::Node* key);
    void onKeyReleased(engine::Node* key);
    void wishFor(engine::Node& key);
    bool isWishAlive() const;
    void grantWish();
    void castFamousSkill(SkillKeyCtl& key, unsigned slot);
    void useSpecialSkill(SkillKeyCtl& key, unsigned slot);
    void drinkPotion(SkillKeyCtl& key);
    void OnSkillChanged(SkillEventClassify event, SkillClassify kind, unsigned skillId, int value);
    void btnAutoCallback(engine::Object* sender);
    void btnCastXPCallback(engine::Object* sender);
    void btnNothingCallback(engine::Object* /*sender*/) {}

    std::array<_GUID, 2> specialSkills_{};

    // A key that he couldn't answer in the middle of a blow.
    struct Wish {
        engine::Weak<engine::Node> key = {};
        int64_t since = 0;  // ms
    };
    Wish wish_;

    // ---- battle_main_layer_newbie.cpp

    void showGuide(unsigned step);
    void guideMove();
    void markTarget(engine::Point place);
    void guideToFirstKey();
    void guideKeyPress();
    void guideKeyRelease();
    void guideToHelper();
    void bringSecondKey();
    void teachSecondKey();
    void finishGuide();

    engine::Weak<engine::Node> moveMarker_;

    // ---- battle_main_layer_panels.cpp and _results.cpp

    void initPanels();
    void stopBattleCounter();
    void announceTimeShort(TimeCountCtl& time, int seconds);
    void onTimeShort();
    void hurry();
    void onRevivalTimeOver();
    bool offersToRise() const;  // for nothing
    void onBossEndTimeOver();
    void onResultRead();

    BossLifeBar* bossLife_ = nullptr;
    Done revivalOver_, bossEndOver_;
    CBattleResultLayer* result_ = nullptr;
    CJJCResultLayer* arenaResult_ = nullptr;
    CTreasureBoxLayer* chests_ = nullptr;
    MissionAnimateLayer* story_ = nullptr;

    // ---- battle_main_layer_feedback.cpp

    void initFeedback();
    void showFamousPerson(unsigned skillId);  // as he comes to help
    void flyRagePoint();                      // from the hero to the burst's ring

    HitDisplay hits_;
    ItemNotices notices_;
    CBMPLabel* combo_ = nullptr;
    engine::Point comboRest_;

    // ---- battle_main_layer_buffs.cpp

    void initBuffs();
    void showPetBuff(const QXBattleBuffUnit& buff);
    void onBuffGridTouched(engine::Node* cell);

    CommonGrid *heroBuffs_ = nullptr, *petBuffs_ = nullptr, *buffLines_ = nullptr;
    bool petGone_ = false;
};

}  // namespace Tarnhold
