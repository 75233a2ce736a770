// The layout is ui_famous_formation.xml.
#include "Classes/UI/Dialog/famous/famous_formation_layer.h"

#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/icons/FamousItemIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/famous/famous_formation_attribute_layer.h"
#include "Classes/UI/Dialog/famous/famous_layer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/common/UIDefine.h"
#include "Classes/common/toast.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "engine/menu.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag { kListTag = 1001, kModeTabsTag = 1002, kNoFormationsTag = 1003 };
enum CardTag {
    kNameTag = 1,
    kIconTag = 2,
    kLevelTag = 3,
    kMemberCountTag = 4,
    kStatTags = 6,  // a title and a value for each
    kMemberTags = 15,
    kFaceTag = 19,
    kRaiseTag = 20,
    kReadyTag = 21,
    kMissingTag = 22,
    kMissingNotReadyTag = 23,
    kMissingReadyTag = 24,
    kObtainedReadyTag = 25,
    kObtainedTag = 26,
    kEffectTag = 11911,
};
enum MemberTag { kDynastyTag = 2, kMemberNameTag = 3, kStateTag = 4 };
constexpr size_t kStatsShown = 4, kMembersShown = 4;

const _AttributeList<FormationAttribute>& table() {
    return theAtt.table<FormationAttribute>();
}

void showBackground(engine::Node* holder, unsigned quality) {
    const engine::Rect kPicture{0, 0, 24, 24}, kCaps{8, 8, 11, 10};
    const XString path = CFamousLayer::getFormationCard(quality);
    if (!path.IsEmpty())
        NodeUtil::createBgImage(holder, path, kPicture, kCaps, {}, kBackgroundZ, kBackgroundTag);
}

void showStats(const engine::Node& card, const FormationAttribute& record) {
    const auto stats = record.getValueIndex();
    for (size_t i = 0; i < kStatsShown; ++i) {
        const int titleTag = kStatTags + 2 * int(i);
        for (const int tag : {titleTag, titleTag + 1})
            showPart(&card, tag, i < stats.size());
        if (i >= stats.size()) continue;
        const auto stat = record.getValueByIndex(stats[i]);
        setPartText(&card, titleTag, XString(BattleDataTitleWide(int(stats[i]))) + ":");
        setPartText(&card, titleTag + 1,
                    "+" + (stat.y != 0 ? numberText(stat.y / 10) + "%" : numberText(stat.x)));
    }
}

}  // namespace

const CallbackTable<CFamousFormationLayer> CFamousFormationLayer::callbacks = {
    {"btnAll", &CFamousFormationLayer::btnAll},
    {"btnGet", &CFamousFormationLayer::btnGet},
    {"btnAllAttributeValue", &CFamousFormationLayer::btnAllAttributeValue},
};

bool CFamousFormationLayer::initAfterCreate() {
    return need(list_, kListTag);
}

void CFamousFormationLayer::setVisible(bool visible) {
    if (visible) {
        CLeadInfoLayer::Close(nullptr);
        if (auto* modes = find<CTabControlButton>(kModeTabsTag)) modes->setChoosedIndex(0);
        showsAll_ = true;
    }
    CommonLayer::setVisible(visible);
}

void CFamousFormationLayer::SetMaster(const stl::shared_ptr<HeroParts>& hero) {
    if (hero) master_ = hero;
}

CFamousPersonSubject* CFamousFormationLayer::persons() const {
    return master_ ? master_->famousSubject : nullptr;
}

// ---- The cards

void CFamousFormationLayer::showFormations(bool all) {
    showsAll_ = all;
    SynFormationLayer(kNoEffect);
}

void CFamousFormationLayer::SynFormationLayer(int id) {
    const CFamousPersonSubject* famous = persons();
    if (!famous) return;
    int count = 0;
    auto show = [&](const FormationAttribute& first, const FormationAttribute& record) {
        FamousFormationIconCtl* card = cardAt(count);
        if (!card) return;
        ++count;
        card->setTag(int(first.ID));
        card->formationId = record.ID;
        UpdateAttribute(*card, record);
    };
    if (showsAll_) {
        for (const FormationAttribute& record : table()) {
            if (record.firstLevel != record.Guid) continue;
            const FormationAttribute* held = famous->GetFormation(record.Guid);
            show(record, held ? *held : record);
        }
    } else {
        for (const FormationAttribute* held : famous->formations) {
            const FormationAttribute* first = table().find(held->firstLevel);
            if (first && held->level != 0) show(*first, *held);
        }
    }
    while (list_->getUnitCounts() > count)
        list_->removeUnit(list_->getUnitCounts() - 1);
    list_->placePages(true, false, CommonPageScroll::kSamePage);
    list_->keepPage();
    showPart(this, kNoFormationsTag, count == 0);
    if (id != kNoEffect) SetEffect(unsigned(id));
}

FamousFormationIconCtl* CFamousFormationLayer::cardAt(int index) {
    if (auto* card = dynamic_cast<FamousFormationIconCtl*>(list_->getUnit(index))) return card;
    auto* card = UIXMLMgr::createNodeFromCommonCtlName<FamousFormationIconCtl>("formation");
    if (!card) return nullptr;
    if (auto* raise = findControl<engine::MenuItem>(card, kRaiseTag))
        onClick(*raise, {this, &CFamousFormationLayer::btnUpLev});
    return list_->addUnit(card, index, true, false) ? card : nullptr;
}

void CFamousFormationLayer::UpdateAttribute(FamousFormationIconCtl& card, const FormationAttribute& record) {
    const bool ready = persons()->IsUpLev(record), obtained = persons()->IsGetFormation(record.Guid);
    for (const auto& [tag, shown] : std::initializer_list<std::pair<int, bool>>{
             {kRaiseTag, ready},
             {kReadyTag, ready},
             {kMissingTag, !obtained},
             {kMissingNotReadyTag, !obtained && !ready},
             {kMissingReadyTag, !obtained && ready},
             {kObtainedReadyTag, obtained && ready},
             {kObtainedTag, obtained},
         })
        showPart(&card, tag, shown);

    showBackground(card.find(kFaceTag), record.quality);
    setPartText(&card, kNameTag, record.showName);
    showPartPicture(&card, kIconTag, record.icon);
    setPartText(&card, kLevelTag,
                obtained ? translateFormat("LV.%d", int(record.level)) : XString(translate("未获得")));
    setPartText(&card, kMemberCountTag, translateFormat("%d人阵", int(record.members.size())));
    showStats(card, record);

    const FormationAttribute* next = table().find(record.nextLevel);
    const auto& members = (next ? *next : record).members;
    for (size_t i = 0; i < kMembersShown; ++i) {
        const int tag = kMemberTags + int(i);
        showPart(&card, tag, false);
        if (i < members.size()) showMember(card.find(tag), members[i]);
    }
}

// Stays hidden for somebody unknown.
void CFamousFormationLayer::showMember(engine::Node* row, const FormationFamousInfo& member) {
    constexpr engine::Rgb kNotYet{255, 255, 255}, kReached{0, 255, 0};
    const FamousAttribute* record = CFamousPersonSubject::getAttriFamous(member.famous);
    if (!row || !record) return;
    auto person = persons()->getUnitByID(record->ID);
    if (!person) person = persons()->GetNotFamousUnit(record->ID);
    const unsigned state = person ? person->relationLevel : 0;
    setPartText(row, kDynastyTag, CFamousPersonSubject::dynastyName(record->dynasty));
    setPartText(row, kMemberNameTag, record->Name);
    setPartText(row, kStateTag,
                XString(CFamousLayer::GetFamousStateString(state)) + "/" +
                    CFamousLayer::GetFamousStateString(member.state));
    tintPart(row, kStateTag, state < member.state ? kNotYet : kReached);
    row->setVisible(true);
}

// ---- The next level

void CFamousFormationLayer::btnUpLev(engine::Object* sender) {
    if (master_ != leadHero()) return toast("其他人的缘分,不能操作");
    const auto* button = dynamic_cast<engine::Node*>(sender);
    const auto* card = button ? dynamic_cast<FamousFormationIconCtl*>(button->getParent()) : nullptr;
    const FormationAttribute* record = card ? table().find(card->formationId) : nullptr;
    if (record && persons()) persons()->UpLevFormation(*record);
}

void CFamousFormationLayer::SetEffect(unsigned id) {
    const FormationAttribute* record = table().find(id);
    const FormationAttribute* first = record ? table().find(record->firstLevel) : nullptr;
    engine::Node* card = first ? list_->getUnitByTag(int(first->ID)) : nullptr;
    if (!card) return;
    if (engine::Node* running = card->getChildByTag(kEffectTag)) running->removeFromParent();
    engine::Node* effect = UIXMLMgr::createCommonCtrlByName("formationuplev_effect", card);
    if (!effect) return;
    effect->setTag(kEffectTag);
    effect->runAction(engine::Sequence::create(engine::Delay::create(1), engine::Remove::create()));
}

// ---- What all of them give

void CFamousFormationLayer::btnAllAttributeValue(engine::Object*) {
    if (!summary_) {
        summary_ = UIXMLMgr::createLayerWithXmlByPath<CFamousFormationAttributeLayer>(
            CFamousFormationAttributeLayer::kLayout, this);
        if (!summary_) return;
        summary_->setVisible(false);
    }
    summary_->SetMaster(master_);
    if (!summary_->GetIsShow()) return toast("目前没有阵型获得属性");
    summary_->setVisible(true);
}

}  // namespace Tarnhold
