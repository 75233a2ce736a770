// The hero's log of missions: those that he has completed, and those that he holds with their progress.
#pragma once

#include "Classes/att/mission_purpose.h"
#include "Classes/common/screen_events.h"
#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

class MissionAttribute;
class QXBuddyUnit;
class QXWallet;
enum class BuddyEvent : int;
enum class WalletEvent : int32_t;
enum HomeFuncEvent : int;

enum class MissionEvent { Accepted, Deleted, Completed, Progressed, LevelChanged };

inline constexpr unsigned kMissionCompletedEffect = 8;

struct MissionScreens {
    // CMainGameFuncLayer::showEffect, at scale 1, with that entry of the list "ImgPath" in ui_data.xml.
    ScreenEvent<unsigned> showEffect;
};

// A mission that the hero holds.
class QXMission {
public:
    // Null without a record.
    static stl::shared_ptr<QXMission> make(const MissionAttribute* attribute);
    static stl::shared_ptr<QXMission> make(unsigned id);

    unsigned get_ID() const;
    void FillSorttag(const QXMissionSubject* subject);

    uint32_t sortTag = 0;
    int32_t record = 0;  // the progress, as the server counts it
    const MissionAttribute* attribute = nullptr;
};

class QXMissionSubject : public NamedSubject<QXMissionSubject> {
public:
    static constexpr char kName[] = "Mission";
    static constexpr size_t kMaxActive = 20;
    static constexpr unsigned kMaxId = 0x100000;

    using Mission = stl::shared_ptr<QXMission>;
    using Records = std::vector<const MissionAttribute*>;

    int SerializeXml(XmlNode& node, int load, int flags) override;
    void FinishSerializeXml(int load, int flags) override;
    void OnOwnerLevelChanged(int level) override;

    // Those that can be handed in come first; then the main line before the others, then the higher id.
    const std::vector<Mission>& get_ActiveMissions() const { return activeMissions_; }
    Mission LookforMission(unsigned id) const;
    bool IsCompleted(unsigned id) const;
    bool IsPayable(const QXMission* mission) const;

    // levelSlack: the hero counts as that many levels higher.
    bool _CheckAcceptMission(const MissionAttribute* record, unsigned levelSlack) const;
    bool _CheckAdward(const QXMission* mission) const;  // does the award fit his bag? Says so when not.

    // The highest required level first. mainLineSlack: also the next main mission, if he is too young for it.
    int LookforAcceptableMission(Records& out, bool mainLineSlack) const;
    bool IsHaveNewMission();  // has a side mission become acceptable since the last call?

    // Each gives the mission, or null when nothing has changed. The hero may run ahead of the server with
    // what it will allow by all rules, once he has asked for it; what it refuses, or a lost line has
    // swallowed, is taken back. What the server has `decided` is applied without them.
    Mission AcceptMission(unsigned id, bool decided = false);
    Mission CompleteMission(unsigned id, bool decided = false);
    Mission DeleteMission(unsigned id, bool sendToServer);  // sends when the player abandons it
    void ChangeRecode(QXMission* mission, int record, bool = false);

    Tovic::MultDelegate<void(QXMissionSubject*, MissionEvent, unsigned id, int record)> event;

    // ---- What the goals of the held missions are told: qx_subject_mission_hooks.cpp

    using Battle = MissionPurpose::Battle;
    using Pet = MissionPurpose::Pet;
    void OnKillUnit(const stl::shared_ptr<QXBattleUnit>& unit, const Battle& battle);
    void OnBattleComplete(BattleEvaluation grade, const Battle& battle, MissionPurpose::Loot& loot);
    void OnBattleComplete(BattleEvaluation grade, unsigned level, MissionPurpose::Loot& loot);
    void OnTalkWithNpc(const stl::shared_ptr<QXUnit>& npc, const XString& tag);
    void OnGoodsChanged(QXWallet*, WalletEvent change, int);
    void OnBuddyChanged(const stl::shared_ptr<QXBuddyUnit>&, BuddyEvent change, int);
    void OnBuildingChanged(HomeFuncEvent change, int building, int, const XString&);
    void OnEquipmentForged(EquipSlotClassify slot, unsigned level);
    void OnEquipmentAdvanced(EquipSlotClassify slot, unsigned level);
    void OnEquipmentMakeHole(EquipSlotClassify slot, unsigned holes);
    void OnAthleticsChanged(int first, int second);
    void OnHellRoadChanged();
    void OnPetHatched(const Pet& pet);
    void OnPetLevelUp(const Pet& pet);
    void OnPetOpenAcupoint(const Pet& pet);
    void OnPetGatherDan(const Pet& pet);
    void OnFamourChanged(const QXFamousUnit* famous);
    void OnSkillChanged(const stl::shared_ptr<QXSkillUnit>& skill);

private:
    template <class Hook, class... Arguments>
    void tellGoals(Hook hook, Arguments&&... arguments);
    bool mayAccept(const MissionAttribute* record) const;
    Records acceptableMissions(bool mainLineSlack) const;
    void sortMissions();
    void reopen(const Mission& mission);

    std::vector<uint32_t> completedBits_;
    std::vector<Mission> activeMissions_;
    std::vector<Tovic::Subscription> subscriptions_;
};

}  // namespace Tarnhold
