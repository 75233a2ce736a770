// The kinds of goals: when each is reached, what it says, and where it leads the player.
#include <bit>

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/pet_quality.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/rules/populace_functions.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "Classes/unit/qx_populace_unit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

using Kind = NavigateRefPopulace::Kind;
using Subject = const QXMissionSubject*;

// No dialog answers to these two.
constexpr OpenMainBtnClassify kBuildings{4200}, kFormations{4612};

// Null for an unknown record.
template <class Record>
const char* nameOf(const _GUID& guid) {
    const Record* record = theAtt.table<Record>().find(guid);
    return record ? record->Name.c_str() : nullptr;
}

template <size_t N>
const char* wordAt(const char* const (&words)[N], uint32_t index, const char* otherwise) {
    return index < N ? translate(words[index]) : otherwise;
}

// ---- What several goals have in common

// Something that has to be done a number of times.
struct Counted : MissionPurpose {
    int32_t count = 0;

    void fields(XmlFields& x) override { MissionPurpose::fields(x("Count", count)); }
    bool isReached(int progress) const override { return progress >= count; }
    XString withProgress(const XString& text, int progress) const override {
        return count < 2 ? text : translateFormat("%s(%d/%d)", text.c_str(), progress, count);
    }
};

// Something that is done in any of some stage levels.
template <Kind kind>
struct InStages : Counted {
    std::vector<uint32_t> levels;

    void fields(XmlFields& x) override { Counted::fields(x("DLvels", levels)); }
    void GetNavigateRefs(const Npcs&, NavigateRefPopulace& ref) const override {
        ref = {.kind = kind, .value = levels.empty() ? 0 : int32_t(levels.front())};
    }
    XString where() const { return GetBattleStageDLevelDesc(levels); }
};

// Something that is done in one of the HUD's dialogs.
template <OpenMainBtnClassify function, class Base = MissionPurpose>
struct InDialog : Base {
    void GetNavigateRefs(const MissionPurpose::Npcs&, NavigateRefPopulace& ref) const override {
        ref = {.kind = Kind::HudFunction, .value = function};
    }
};

// Something that is done to a piece of equipment. The dialog opens at the first slot that the goal names.
template <OpenMainBtnClassify function>
struct OnEquipment : MissionPurpose {
    uint32_t slots = 0;  // a bit each
    uint32_t count = 0;

    void fields(XmlFields& x) override { MissionPurpose::fields(x("Slot", slots)("Count", count)); }
    void GetNavigateRefs(const Npcs&, NavigateRefPopulace& ref) const override {
        const uint32_t withPage = slots & 0b111110;
        ref = {.kind = Kind::HudFunction,
               .value = function | (withPage ? std::countr_zero(withPage) << 16 : 0)};
    }
};

// ---- Goals in the stages

struct MissionPurpose_KillMonster : InStages<Kind::KillInStage> {
    _GUID monster;

    void fields(XmlFields& x) override { InStages::fields(x("Monster", monster)); }
    XString compose(Subject) const override {
        const char* name = nameOf<BattleNpcAttribute>(monster);
        if (levels.empty()) return name ? translateFormat("击败 %s", name) : translateFormat("击败 未知目标");
        return name ? translateFormat("在 %s 击败 %s", where().c_str(), name)
                    : translateFormat("在 %s 击败 未知目标", where().c_str());
    }
};

struct MissionPurpose_HaveItems : InStages<Kind::CollectInStage> {
    _GUID goods;
    bool keep = false;
    int32_t dropPercent = 0, leastDropped = 0, mostDropped = 0;

    void fields(XmlFields& x) override {
        InStages::fields(x("Goods", goods)("Keep", keep));
        x("DropPercent", dropPercent)("Min", leastDropped)("Max", mostDropped);
    }
    void GetNavigateRefs(const Npcs& npcs, NavigateRefPopulace& ref) const override {
        if (!levels.empty()) return InStages::GetNavigateRefs(npcs, ref);
        ref = {.kind = Kind::ObtainItem, .wanted = goods};
        const ItemAttribute* item = theAtt.table<ItemAttribute>().find(goods);
        if (item && !item->populaces.empty()) ref.target = item->populaces.front();
    }
    XString compose(Subject) const override {
        const char* name = nameOf<ItemAttribute>(goods);
        const XString what = name ? translateFormat("获得 %s", name) : translateFormat("获得 未知物品");
        return levels.empty() ? what : translateFormat("在 %s %s", where().c_str(), what.c_str());
    }
};

struct MissionPurpose_CompleteBattle : InStages<Kind::PassStage> {
    int32_t stars = 0;

    void fields(XmlFields& x) override { InStages::fields(x.decimal("Evaluation", stars)); }
    XString compose(Subject) const override {
        static constexpr const char* kStars[] = {"一星", "二星", "三星", "四星", "五星"};
        const XString what =
            levels.empty() ? translateFormat("通关 任意副本") : translateFormat("通关 %s", where().c_str());
        const char* grade = wordAt(kStars, uint32_t(stars) - 1, nullptr);
        return grade ? what + translateFormat("，并达到 %s评价", grade) : what;
    }
    XString withProgress(const XString& text, int progress) const override {
        return count < 2 ? text : translateFormat("%s(%d/%d次)", text.c_str(), progress, count);
    }
};

// ---- Goals in the town

struct MissionPurpose_TalkWithNpc : MissionPurpose {
    _GUID npc;
    XString tag;

    void fields(XmlFields& x) override { MissionPurpose::fields(x("NPC", npc)("Tag", tag)); }
    bool isReached(int progress) const override { return progress != 0; }
    void GetNavigateRefs(const Npcs&, NavigateRefPopulace& ref) const override {
        ref = {.target = npc, .kind = Kind::Talk, .tag = tag};
    }
    XString compose(Subject) const override {
        const char* name = nameOf<PopulaceAttribute>(npc);
        return name ? translateFormat("拜访 %s", name) : translateFormat("拜访 未知人士");
    }
};

struct MissionPurpose_HireBuddy : Counted {
    _GUID buddy;  // none: any
    bool fire = false;

    void fields(XmlFields& x) override { Counted::fields(x("Buddy", buddy)("Fire", fire)); }
    bool isReached(int progress) const override { return progress >= (buddy ? 1 : count); }
    void GetNavigateRefs(const Npcs& npcs, NavigateRefPopulace& ref) const override {
        ref = {.kind = Kind::HireBuddy, .wanted = buddy};
        if (!buddy) {
            ref.target = anyoneWhoHires(npcs);
        } else if (const BuddyAttribute* record = theAtt.table<BuddyAttribute>().find(buddy)) {
            ref.target = record->populace;
        }
    }
    XString compose(Subject) const override {
        if (!buddy) return translate("招募伙伴");
        const char* name = nameOf<BuddyAttribute>(buddy);
        return name ? translateFormat("招募 %s", name) : translateFormat("招募 未知人士");
    }

    static _GUID anyoneWhoHires(const Npcs& npcs) {
        for (const auto& [id, npc] : npcs) {
            unsigned cursor = 0;
            while (auto* hire =
                       npc->LookupNextEffector(cursor, typeid(PopulaceFunction_HireBuddy_Effector))) {
                const auto hero = leadHero();
                if (!hero || hire->CheckInteraction(hero) == hire->kUsable) return npc->get_Attribute()->Guid;
            }
        }
        return {};
    }
};

// ---- Goals in the dialogs

struct MissionPurpose_UseFormat : InDialog<kFormations> {
    XString compose(Subject) const override { return translate("使用阵型"); }
};

struct MissionPurpose_EquipmentForge : OnEquipment<OpenMainBtn_Forge> {
    XString compose(Subject) const override { return translate("强化装备"); }
};

struct MissionPurpose_EquipmentAdvanced : OnEquipment<OpenMainBtn_Advance> {
    XString compose(Subject) const override { return translate("装备进阶"); }
};

struct MissionPurpose_EquipmentMakeHole : OnEquipment<OpenMainBtn_InlayGem> {
    XString compose(Subject) const override { return translate("将指定装备打孔"); }
};

struct MissionPurpose_HaveItemsLevel : InDialog<OpenMainBtn_ComposeGem> {
    int32_t classify = 0;
    uint32_t level = 0;

    void fields(XmlFields& x) override { InDialog::fields(x.decimal("Classify", classify)("Level", level)); }
};

struct MissionPurpose_Building : InDialog<kBuildings, Counted> {
    uint32_t slot = 0;

    void fields(XmlFields& x) override { Counted::fields(x("Slot", slot)); }
    bool isReached(int) const override { return true; }
    XString withProgress(const XString& text, int) const override { return Counted::withProgress(text, 0); }
};

struct MissionPurpose_Athletics : InDialog<OpenMainBtn_Arena, Counted> {
    int32_t rank = 0;
    bool win = false;

    void fields(XmlFields& x) override { Counted::fields(x("Rank", rank)("Win", win)); }
    bool isReached(int progress) const override { return progress >= std::max(count, 1); }
};

struct MissionPurpose_PetHatch : InDialog<OpenMainBtn_Pet> {
    int32_t quality = 1;
    uint32_t level = 0, acupoint = 0;

    void fields(XmlFields& x) override {
        InDialog::fields(x.decimal("Quality", quality)("Level", level)("Acupoint", acupoint));
    }
    XString compose(Subject) const override {
        const char* name = petQualityName(quality);
        if (level < 2) {
            if (quality > 1) return translateFormat("孵化一只[%s]品质的宠物蛋", name);
            return translate(quality == 1 ? "孵化任意一只宠物蛋" : "孵化一只[未知品质]宠物蛋");
        }
        if (acupoint) return {};
        return quality > 0 ? translateFormat("拥有一只[%s]品质的[%d]级宠物", name, int(level))
                           : translateFormat("拥有一只[%d]级宠物", int(level));
    }
};

struct MissionPurpose_PetGatherDan : InDialog<OpenMainBtn_Pet, Counted> {
    XString compose(Subject) const override { return translate("为宠物聚丹"); }
};

struct MissionPurpose_PetSpirit : InDialog<OpenMainBtn_Famous> {
    XString compose(Subject) const override { return translate("还没做这个任务目的"); }
};

struct MissionPurpose_FamousRelation : InDialog<OpenMainBtn_Famous> {
    _GUID famous;  // none: any
    uint32_t state = 0;

    void fields(XmlFields& x) override { InDialog::fields(x("Famous", famous)("m_nState", state)); }
    XString compose(Subject) const override {
        static constexpr const char* kStates[] = {"未结识", "初识", "益友", "知己", "至交"};
        const char* name = famous ? nameOf<FamousAttribute>(famous) : translate("任意名人");
        return translateFormat("与[%s]的状态达到%s以上", name && *name ? name : translate("未知名人"),
                               wordAt(kStates, state, ""));
    }
};

struct MissionPurpose_SkillLev : InDialog<OpenMainBtn_Skill> {
    std::vector<_GUID> skills;  // one for each profession
    uint32_t level = 1;

    void fields(XmlFields& x) override { InDialog::fields(x("SkillBase", skills)("Level", level)); }
    XString compose(Subject subject) const override {
        const HeroParts* hero = subject ? subject->get_Owner() : nullptr;
        const SkillAttribute* his = nullptr;
        for (const _GUID& guid : skills) {
            const SkillAttribute* skill = theAtt.table<SkillAttribute>().find(guid);
            if (hero && skill && skill->admits(hero->get_Profession())) his = skill;
        }
        if (!his) return {};
        const char* name = his->Name.IsEmpty() ? translate("未知技能") : his->Name.c_str();
        return level ? translateFormat("将技能[%s]的技能提升至[%u]级", name, level)
                     : translateFormat("习得技能[%s]", name);
    }
};

// ---- Goals that lead nowhere

struct MissionPurpose_HellRoad : MissionPurpose {
    int32_t road = 0;

    void fields(XmlFields& x) override { MissionPurpose::fields(x("Road", road)); }
    bool isReached(int) const override { return false; }
};

struct MissionPurpose_None : MissionPurpose {
    bool isReached(int) const override { return true; }
};

template <class Purpose>
REF<MissionPurpose> make() {
    return REF<MissionPurpose>(new Purpose);
}

// In the order of MissionPurposeClassify.
constexpr REF<MissionPurpose> (*kMakers[])() = {
    make<MissionPurpose_None>,           make<MissionPurpose_KillMonster>,
    make<MissionPurpose_HaveItems>,      make<MissionPurpose_TalkWithNpc>,
    make<MissionPurpose_HireBuddy>,      make<MissionPurpose_UseFormat>,
    make<MissionPurpose_EquipmentForge>, make<MissionPurpose_Building>,
    make<MissionPurpose_Athletics>,      make<MissionPurpose_HellRoad>,
    make<MissionPurpose_CompleteBattle>, make<MissionPurpose_EquipmentAdvanced>,
    make<MissionPurpose_PetHatch>,       make<MissionPurpose_PetSpirit>,
    make<MissionPurpose_FamousRelation>, make<MissionPurpose_SkillLev>,
    make<MissionPurpose_PetGatherDan>,   make<MissionPurpose_EquipmentMakeHole>,
    make<MissionPurpose_HaveItemsLevel>,
};

}  // namespace

REF<MissionPurpose> MissionPurpose::CreatePurpose(MissionPurposeClassify kind) {
    return kMakers[size_t(kind) < std::size(kMakers) ? size_t(kind) : 0]();
}

}  // namespace Tarnhold
