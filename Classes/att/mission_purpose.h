// The goal of a mission. The server counts the progress; the goal says what that count means.
#pragma once

#include <map>

#include "Classes/att/xml_fields.h"
#include "foundation/refobject.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class BattleUnitsManager;
class QXBattleUnit;
class QXFamousUnit;
class QXMission;
class QXMissionSubject;
class QXPetUnit;
class QXPopulaceUnit;
class QXSkillUnit;
class QXUnit;
enum BattleEvaluation : int;
enum EquipSlotClassify : int32_t;

enum class MissionPurposeClassify {
    None,
    KillMonster,
    HaveItems,
    TalkWithNpc,
    HireBuddy,
    UseFormat,
    EquipmentForge,
    Building,
    Athletics,
    HellRoad,
    CompleteBattle,
    EquipmentAdvanced,
    PetHatch,
    PetSpirit,
    FamousRelation,
    SkillLev,
    PetGatherDan,
    EquipmentMakeHole,
    HaveItemsLevel,
};

// Where the player has to go, for MainGameScene::NavigateToNpc.
struct NavigateRefPopulace {
    enum class Kind {
        None,
        Accept,
        HandIn,
        KillInStage,
        Talk,
        HireBuddy,
        ObtainItem,
        HudFunction,
        PassStage,
        CollectInStage,
        // No goal leads to these; dialogs do.
        Activity,
        MaterialStage,
        PotentialStage,
    };

    _GUID target = {};  // the NPC to walk to; a stage level names its own
    Kind kind = Kind::None;
    XString tag = {};   // of a talk
    int32_t value = 0;  // a stage level, or a function of the HUD with its argument in the high 16 bits
    _GUID wanted = {};  // the buddy or the item

    bool operator==(const NavigateRefPopulace&) const = default;
};

class MissionPurpose : public AuxIUnknown<MissionPurpose> {
public:
    using Npcs = std::map<unsigned, stl::shared_ptr<QXPopulaceUnit>>;  // those of the town, by unit id

    XString description;  // without one, most goals put theirs together from their settings

    static REF<MissionPurpose> CreatePurpose(MissionPurposeClassify kind);  // never null

    int SerializeXml(XmlNode& node, int read) { return Tarnhold::SerializeXml(*this, node, read); }
    virtual void fields(XmlFields& x) { x("Desc", description); }

    // May it be handed in? Without a mission the progress is 0, here and in the description.
    bool IsPayable(const QXMission* mission, const QXMissionSubject* = nullptr) const;
    bool ExecuteComplete(QXMission*, QXMissionSubject*) const { return true; }
    XString GetDescription(const QXMission* mission, const QXMissionSubject* subject, bool = false) const;
    virtual void GetNavigateRefs(const Npcs&, NavigateRefPopulace& ref) const { ref = {}; }

    static XString GetBattleStageDLevelDesc(const std::vector<uint32_t>& levels);
    static bool IsBattleStageDLevelSuitable(uint32_t level, const std::vector<uint32_t>& levels);

    // What happens in the game while the mission is held. No goal counts for itself, so none listens.
    using Battle = stl::shared_ptr<BattleUnitsManager>;
    using Pet = stl::shared_ptr<QXPetUnit>;
    using Loot = std::vector<std::pair<_GUID, int>>;
    virtual void OnKillUnit(QXMission*, QXMissionSubject*, const stl::shared_ptr<QXBattleUnit>&,
                            const Battle&) {}
    virtual void OnGoodsChanged(QXMission*, QXMissionSubject*) {}
    virtual void OnTalkWithNpc(QXMission*, QXMissionSubject*, const stl::shared_ptr<QXUnit>&,
                               const XString&) {}
    virtual void OnBuddyChanged(QXMission*, QXMissionSubject*) {}
    virtual void OnFormatChanged(QXMission*, QXMissionSubject*, int /*formationEvent*/) {}
    virtual void OnBuildingChanged(QXMission*, QXMissionSubject*, int) {}
    virtual void OnEquipmentForged(QXMission*, QXMissionSubject*, EquipSlotClassify, unsigned) {}
    virtual void OnEquipmentAdvanced(QXMission*, QXMissionSubject*, EquipSlotClassify, unsigned) {}
    virtual void OnEquipmentMakeHole(QXMission*, QXMissionSubject*, EquipSlotClassify, unsigned) {}
    virtual void OnAthleticsChanged(QXMission*, QXMissionSubject*, int, int) {}
    virtual void OnHellRoadChanged(QXMission*, QXMissionSubject*) {}
    virtual void OnBattleComplete(QXMission*, QXMissionSubject*, BattleEvaluation, const Battle&, Loot&) {}
    virtual void OnBattleComplete(QXMission*, QXMissionSubject*, BattleEvaluation, unsigned, Loot&) {}
    virtual void OnPetHatched(QXMission*, QXMissionSubject*, const Pet&) {}
    virtual void OnPetLevelUp(QXMission*, QXMissionSubject*, const Pet&) {}
    virtual void OnPetOpenAcupoint(QXMission*, QXMissionSubject*, const Pet&) {}
    virtual void OnPetGatherDan(QXMission*, QXMissionSubject*, const Pet&) {}
    virtual void OnFamourChanged(QXMission*, QXMissionSubject*, const QXFamousUnit*) {}
    virtual void OnSkillChanged(QXMission*, QXMissionSubject*, const stl::shared_ptr<QXSkillUnit>&) {}

protected:
    virtual bool isReached(int progress) const { return progress > 0; }
    virtual XString compose(const QXMissionSubject*) const { return {}; }
    virtual XString withProgress(const XString& text, int /*progress*/) const { return text; }
};

}  // namespace Tarnhold
