// The player's hero, and the mirror of all that the server keeps for him.
#pragma once

#include <atomic>
#include <limits>

#include "Classes/subject/subject_list.h"
#include "Classes/subject/typed_subjects.h"
#include "Classes/unit/goods/qx_equipableunit.h"
#include "Classes/unit/hero/hero_profile.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "Classes/unit/viewed_player.h"

namespace Tarnhold {

class BuddyAttribute;
class HeroAttribute;
class QXBuddyUnit;
class TreasureItemSetAttribute;
struct ChargeReturnAtt;
struct ItemSaleAttribute;

enum class BuddyEvent : int;
enum class PetEvent : int;
enum class PlayerEvent : int { NameChanged = 0 };

class QXHeroUnit : public QXEquipableUnit, public HeroProfile, public TypedSubjects {
public:
    // ---- Life and loading: qx_herounit.cpp

    static stl::shared_ptr<QXHeroUnit> make();
    QXHeroUnit();
    ~QXHeroUnit() override;

    static const HeroAttribute* FindProfession(int profession);  // its first record, or null

    // Loading, in this order: his own copy of the profession's record (false when there is none), the
    // server's profile, and what follows from all that has come.
    bool PrepareLoad(int profession);
    int SerializeXml(XmlNode& profile, int load, int flags);
    void FinishLoad();
    void PrepareSerializeXml(int load, int flags);

    void update(float dt) override;

    // Null or 0 for a hero who could not be prepared.
    const HeroAttribute* get_Record() const { return record_; }
    int get_Level() const;
    int get_Profession() const;

    XString GetGuildName() override;
    XString GetGuildPosition(XString& memberName) override;
    int GetAthleticsRank() override { return int(GetSingleValue(SingleValue_Rank)); }
    bool IsOverlooKCity() const { return false; }

    _GUID guid;
    ViewedPlayer viewedPlayer;  // whose details he looks at
    Tovic::MultDelegate<void(PlayerEvent, int)> playerEvent;

    // ---- Currencies and values: qx_herounit_values.cpp. A store names the new amount, as the server does.

    bool TestChgCurrency(MoneyClassify kind, int change) const;  // says nothing
    bool ChgCurrency(MoneyClassify kind, int amount);
    bool ModifySingleValue(SingleValueClassify kind, unsigned value, bool fire = true);
    bool ModifySingleValueUint64(SingleValueUint64Classify kind, uint64_t value);
    void AddExp(unsigned exp, bool) override;  // a store, too

    unsigned get_Exp() const override { return GetSingleValue(SingleValue_Exp); }
    int get_MaxExp() const;
    int GetTotalExp() const;
    int get_MaxStamina() const { return 150; }
    int get_VipLevel() const { return int(GetSingleValue(SingleValue_VipLevel)); }
    // What his states add to so much copper or experience.
    int GetExtraMoney(int amount) const;
    int GetExtraExp(int amount) const;

    Tovic::MultDelegate<void(MoneyClassify, int amount, int change)> moneyEvent;
    // With a level, and with a buddy's experience, the last is the unit's index in the team.
    Tovic::MultDelegate<void(SingleValueClassify, int value, int change)> singleValueEvent;
    Tovic::MultDelegate<void(SingleValueUint64Classify, long long value, long long change)> uint64ValueEvent;

    // ---- Subjects: qx_herounit_subjects.cpp

    bool AddSubject(const stl::shared_ptr<QXSubject>& subject);
    // The one that he holds, or else a new one; empty for a name that the registry doesn't know.
    stl::shared_ptr<QXSubject> EnableSubject(const char* name, bool finish);
    stl::shared_ptr<QXSubject> FindSubject(const char* name) const { return subjects_.find(name); }
    template <class Subject>
    stl::shared_ptr<Subject> QuerySubject(const char* name = Subject::kName) const {
        return std::dynamic_pointer_cast<Subject>(FindSubject(name));
    }
    const SubjectList& get_Subjects() const { return subjects_; }

    void FlushSubject();
    void OnLevelChanged(unsigned unitIndex, int level);  // his or a buddy's, after it was stored
    void OnNextDayUpdateSubject();
    // The last day of the server's of which his subjects know: it brought them, or he has told them. Each is
    // told once, whatever the device's clock does.
    int64_t knownDay = std::numeric_limits<int64_t>::max();  // none while he is loading

    // ---- Combat figures: qx_herounit_combat.cpp

    void FlushBD();  // adds up his own, which stand in `battleData` unless he fights with borrowed ones
    void resetAtt() override;
    void OnWalletChanged(unsigned unitIndex, WalletClassify kind, unsigned slot, int reserved) override;

    static int CombatValueOf(const BattleData& figures);
    static void addDerivedStats(BattleData& figures);  // what follows from its three attributes

    int CombatValue_TotalValue() const;
    int CombatValue_RoleValue() const;
    int CombatValue_EquipValue() const { return CombatValueOf(equipStats); }
    int CombatValue_FashionValue() const;
    int CombatValue_FamousValue() const;
    int CombatValue_GuildSkillValue() const;
    int CombatValue_PassiveSkillsValue() const;  // with the guild's skills

    // As FlushBD last kept them: role, equipment, pet, fashion, famous persons, passive and guild skills.
    const std::array<uint32_t, 7>& get_CombatValues() const { return combatValues_; }
    int GetWarPotential() const;  // their sum

    void GuildHelp() { guildHelp = true; }
    // A member's figures and combat values stand in for his own in one fight.
    void GuildHelp(const BattleData& helper, const std::array<uint32_t, 7>& values);
    void EndGuildHelp();
    void UpdataGuildCombat() { FlushBD(); }

    bool guildHelp = false;  // he fights a stage with the help of his guild
    Tovic::MultDelegate<void(FashionClassify, int)> fashionEvent;  // whenever his figures were added up

    // ---- Steering him: qx_herounit_move.cpp

    // Walks there, tells the server, and runs the action (may be null) on arrival.
    void MoveAndSend(engine::Point target, engine::Action* then);
    void OnStickKeyChange(int state, int keyCode);  // any thread
    void passOnGamePad();                           // to the battle

    // ---- Functions that open as he grows: qx_herounit_functions.cpp

    bool IsFuncOpened(OpenMainBtnClassify function) const;
    static XString GetFuncOpenRuleDescription(OpenMainBtnClassify function);
    static XString GetFuncOpenRuleTip(OpenMainBtnClassify function);

    // ---- Skills in battle: qx_herounit_skill.cpp

    int TestCastSkill(const SkillAttribute* skill) const override;  // 0, or 10 after a toast
    stl::shared_ptr<QXSkillUnit> GetSkillUnit(const SkillAttribute* skill) const override;
    stl::shared_ptr<QXSkillUnit> GetSkillUnit(unsigned skillId) const override;
    stl::shared_ptr<QXSkillUnit> GetConfigSkill(unsigned key) const override;
    void PreloadSkillEffect() override;

    // ---- Purchases, and who wears what: qx_herounit_purchase.cpp

    // He himself for 0 and for the zero GUID; else a buddy, by his position or his record. Empty for nobody.
    stl::shared_ptr<QXEquipableUnit> get_EquipableUnit(unsigned index) const;
    stl::shared_ptr<QXEquipableUnit> get_EquipableUnit(const _GUID& buddyGuid) const;

    bool PopulaceFunction_TestBuyGoods(const ItemSaleAttribute& sale) const;
    bool PopulaceFunction_TestBuyTreasureGoods(const GoodsPtr& goods) const;
    bool IsBagFull(unsigned itemId, unsigned count) const;
    XString GetCarryActFile() const;  // of the pet that he carries

    int treasureShopSeconds = 0;  // until its offers are renewed, as the server last said

    // ---- Stages: qx_herounit_stage.cpp

    // A level is one difficulty of a stage. Only the test for entering says why it refuses.
    bool TestBattleStageDLvelShow(unsigned levelId) const;  // its appearance has been played
    bool TestBattleStageDLvelHaveComplete(unsigned levelId) const;
    bool TestBattleStageDLvelVisible(unsigned levelId) const;
    bool TestBattleStageDLvelHaveMission(unsigned levelId) const;  // an unfinished mission leads to it
    bool TestBattleStageDLvelIsMain(unsigned levelId) const;       // one of the main line does
    bool TestBattleStageDLvelAccessible(unsigned levelId, bool showTip) const;
    XString GetShowStageKey(unsigned levelId) const;  // in the profile; "1" once the appearance was played

    // The same of a stage's first level, and for missions of any of its first three.
    bool TestBattleStageShow(unsigned stageId) const;
    bool TestBattleStageVisible(unsigned stageId) const;
    bool TestBattleStageHaveMission(unsigned stageId) const;
    bool TestBattleStageMissionIsMain(unsigned stageId) const;

    // ---- Gifts, awards and offers: qx_herounit_gift.cpp

    // A gift is named by its row in its table.
    bool TestAwardLevelGift(unsigned row) const;  // not whether he has the level
    bool AwardLevelGift(unsigned row);
    bool IsAwardLevel() const;  // one waits for him
    bool TestAwardTotalLoginGift(unsigned row) const;
    bool AwardTotalLoginGift(unsigned row);
    bool TestGetAwardGoods() const;  // one waits for him
    bool TestAwardGet();             // and their dialog should open by itself
    void ShowLandReward();

    bool TestAwardTopListGift(const _GUID& item) const;
    bool AwardTopListGift(const _GUID& item);  // sends nothing
    bool AwardAchievementGift(unsigned type, int step);
    bool SubmitRedeemCode(const XString& code);

    bool IsHaveChargeFlag(unsigned flags) const { return payFlags & flags; }
    bool IsGetChargeRtDay() const;  // today's return of the monthly card is still to be taken

    void NewbieActivity_QueryLastSecs() const;
    void NewbieActivity_QueryReward();
    bool NewbieActivity_ReturnCharge(unsigned tier);
    bool NewbieActivity_TestBuyGoods(unsigned id, bool checkGold) const;
    bool NewbieActivity_BuyGoods(unsigned id);

    // Null below the first set's level, and from the last one's on.
    static const TreasureItemSetAttribute* getTreasureItemSet(unsigned level);

    // ---- Pets: qx_herounit_pet.cpp, qx_herounit_pet_training.cpp

    // A pet's index is its place in the list, from 1. With `send` an action runs its test and asks the
    // server; without, it applies the server's answer, whatever the test would say by then.
    using PetPtr = stl::shared_ptr<QXPetUnit>;
    using Indexes = std::vector<unsigned>;
    static constexpr unsigned kMostPets = 32, kFollowers = 3;

    PetPtr get_PetUnit(unsigned index) const;
    int FindFirstPetSlot(const PetPtr& pet) const;  // its index, or -1
    bool IsFollower(const PetPtr& pet) const;
    unsigned GetCarryPetQuality() const;
    XString GetCarryPetName() const;
    bool Pet_Add(const PetPtr& pet, bool);
    bool Del_Pet(const PetPtr& pet);

    bool Pet_TestCarry(unsigned index) const;
    bool Pet_Carry(unsigned index, bool send);
    bool Pet_TestCancelCarry(unsigned index) const;
    bool Pet_CancelCarry(unsigned index, bool send);
    bool Pet_TestFollow(unsigned position, unsigned index) const;
    bool Pet_Follow(unsigned position, unsigned index, bool send);
    void OnPetFollow(unsigned position, unsigned index);
    bool Pet_TestHatch(unsigned bagSlot) const;
    bool Pet_Hatch(unsigned bagSlot);

    void FlushPetAtt();  // the pets' share of his figures
    unsigned GetPetStarFormationClassify() const;
    unsigned CombatValue_PetValue(PetPtr pet, unsigned strength, unsigned dexterity,
                                  unsigned intelligence) const;
    unsigned CombatValue_PetValue() const;
    void OnPetChanged(const PetPtr& pet, PetEvent change, int, int);

    unsigned get_GobbleUp_Exp(const Indexes& eaten, const Indexes& bagSlots) const;
    bool Pet_TestGobbleUp(unsigned index, const Indexes& eaten, const Indexes& bagSlots) const;
    bool Pet_GobbleUp(unsigned index, const Indexes& eaten, const Indexes& bagSlots, bool send);
    bool Pet_TestUpStar(unsigned mainIndex, unsigned subIndex) const;
    bool Pet_UpStar(unsigned mainIndex, unsigned subIndex, bool send);
    bool OnPetUpStar(unsigned mainIndex, unsigned subIndex);
    bool Pet_TestGatherInternalDan(unsigned index) const;
    bool Pet_GatherInternalDan(unsigned index, bool send);
    bool Pet_TestPickInternalDan(unsigned index, unsigned slot) const;
    bool Pet_PickInternalDan(unsigned index, unsigned slot, bool send);
    bool Pet_TestInlayInternalDan(unsigned index, unsigned slot, unsigned itemId) const;
    bool Pet_InlayInternalDan(unsigned index, unsigned slot, unsigned itemId, bool send);
    bool Pet_TestOpenAcupoint(unsigned index, unsigned acupoint) const;
    bool Pet_OpenAcupoint(unsigned index, unsigned acupoint, bool send);
    bool Pet_TestResetAtt(unsigned index) const;
    bool Pet_ResetAtt(unsigned index, bool send);
    bool Pet_TestSureReset(unsigned index, unsigned strength, unsigned intelligence, unsigned physique) const;
    bool Pet_SureReset(unsigned index, unsigned strength, unsigned intelligence, unsigned physique,
                       bool send);
    void OnPetResetAtt(unsigned index, unsigned strength, unsigned intelligence, unsigned physique);

    std::vector<PetPtr> pets;
    stl::weak_ptr<QXPetUnit> carriedPet;
    // They lend him their strength, their intelligence and their physique, in this order.
    std::array<stl::weak_ptr<QXPetUnit>, kFollowers> followers;
    Tovic::MultDelegate<void(const PetPtr&, PetEvent, int, int)> petEvent;
    Tovic::MultDelegate<void(PetEvent, int /*pets left*/)> petCountEvent;

    // ---- Buddies: qx_herounit_buddy.cpp

    // The server hires and dismisses them, without a test of the hero's. A buddy's position is his place
    // among the hired, from 1.
    using BuddyPtr = stl::shared_ptr<QXBuddyUnit>;
    static constexpr unsigned kMostBuddies = 8;

    bool Buddy_TestHire(const BuddyAttribute* record) const;  // says nothing
    bool Buddy_Hire(const BuddyAttribute* record, bool);
    bool Buddy_Add__(const BuddyPtr& buddy, bool fired, bool);
    bool Buddy_TestFire(unsigned position) const { return position >= 1 && position <= buddies.size(); }
    bool Buddy_Fire(unsigned position, bool);
    bool Buddy_Modify(unsigned position, const BuddyPtr& successor);
    bool Buddy_Resort(bool);
    BuddyPtr Buddy_FindFiredBuddy(const BuddyAttribute* record) const;
    BuddyPtr Buddy_FindFiredBuddy(const _GUID& recordGuid) const;
    unsigned Buddy_GetRankIdByBuddyId(unsigned position) const;  // in `orderedBuddies`, from 1; or 0

    std::vector<BuddyPtr> buddies;
    std::vector<BuddyPtr> firedBuddies;    // they keep their equipment, should they come back
    std::vector<BuddyPtr> orderedBuddies;  // the hired, by the ids of their records
    Tovic::MultDelegate<void(const BuddyPtr&, BuddyEvent, int)> buddyEvent;

    // ---- Chat, mail and notices: qx_herounit_chat.cpp

    // A channel is a ChatType; a line that comes for channel 4 is a broadcast. `extra` is a private line's
    // receiver.
    stl::shared_ptr<class QXBaseChat> get_Chat(int channel) const;  // empty for any other number
    void Chat_sayMsg(int channel, const XString& text, const XString& extra);
    void Chat_receivedNewMsg(int channel, const XString& msg, const XString& sender, const XString& extra,
                             unsigned char vipLevel);
    void Chat_receivedBroadcast(const XString& msg);
    void Chat_receivedMoudleNewMsg(int, const XString& msg, const XString&, const XString&, unsigned char);
    void Chat_receiveVoiceChatMsg(int channel, const XString& sender, unsigned clipId, unsigned recordTime);
    void Chat_receiveRequestVoiceChatDataMsg(int, unsigned clipId, const std::vector<uint8_t>& data,
                                             unsigned recordTime);
    bool ChangeName(unsigned slot, const XString& name);  // the backpack slot of the rename card
    void OnNameChanged(const XString& name);              // the server has agreed: qx_herounit_rename.cpp
    XString ProfileStep(bool isNew = false) const;        // where the profile keeps what is his

    void AddTipinfo(const stl::shared_ptr<struct QXTipinfoEntry>& entry, bool);
    void UpdateTipinfo(const stl::shared_ptr<QXTipinfoEntry>& entry);
    // The server hands out what is attached and deletes the entry. Only the first minds whether it is listed.
    bool ExecuteTipinfo(long long id);
    void ReadMail(long long id);

    stl::shared_ptr<class QXTipinfo> tipinfo;

protected:
    void OnFinalDestroy() override;

private:
    friend class QXSubject;  // marks him dirty

    void enableSubjectsOfLevel(bool finish);
    void releaseSubjects();
    void stopFollowing(const PetPtr& pet);
    void makeChatsAndMail();

    const HeroAttribute* record_ = nullptr;
    SubjectList subjects_;
    unsigned subjectDirtyMask_ = 0;
    BattleData subjectStats_;
    std::array<uint32_t, 7> combatValues_{};
    BattleData borrowedFigures_;
    std::array<stl::shared_ptr<QXBaseChat>, 4> chats_;
    // The last change of the game pad's stick and of its buttons, or 0.
    std::atomic<int> stickSlot_ = 0, buttonSlot_ = 0;
};

// The worth of a piece for a hero with these figures, and of the figures themselves.
int CombatValue_GoodsValue(bool magic, const BattleData& base, const BattleData& goods);
int CombatValue_RoleValue(bool magic, const BattleData& figures);

// The highest row of returns that a recharge reaches; below the first, a share in per cent.
void _ChargeReturnGold(unsigned amount, ChargeReturnAtt& out);

// ---- For handlers and rules. Each is empty while there is no hero, or he holds no such subject.

stl::shared_ptr<QXHeroUnit> leadHero();
stl::shared_ptr<BattleManager> heroController();
bool isHeroHimself(const XString& name);

// if (auto boss = leadSubject<QXGlobalBossSubject>()) …
template <class Subject>
stl::shared_ptr<Subject> leadSubject() {
    auto hero = leadHero();
    return hero ? hero->QuerySubject<Subject>() : nullptr;
}

// if (auto home = leadSubject(&QXHeroUnit::homeSubject)) …, which is also empty while he is loading.
template <class Subject>
Subject* leadSubject(Subject* TypedSubjects::*pointer) {
    auto hero = leadHero();
    return hero ? (*hero).*pointer : nullptr;
}

}  // namespace Tarnhold
