// The famous persons' list and its tabs; the layout is ui_famous_layer.xml.
#include "Classes/UI/Dialog/famous/famous_layer.h"

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/icons/FamousItemIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/famous/famous_formation_layer.h"
#include "Classes/UI/Dialog/famous/famous_info_layer.h"
#include "Classes/UI/Dialog/famous/famous_person_popups.h"
#include "Classes/UI/Dialog/famous/famous_skill_layer.h"
#include "Classes/UI/Dialog/famous/famous_visit_layer.h"
#include "Classes/UI/Dialog/famous/gold_question.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/hero_tables.h"
#include "Classes/att/screen_tables.h"
#include "Classes/common/screen_events.h"
#include "Classes/common/toast.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/hero_functions.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kNextPriceTag = 906,
    kBoughtVisitsTag = 907,
    kVisitCountTag = 908,
    kVisitPanelTag = 909,
    kListPanelTag = 963,
    kTabsTag = 17004,
    kDynastyTabsTag = 17006,
    kSkillsTabTag = 17007,
    kFormationsTabTag = 17008,
    kVisitsTabTag = 17009,
    kListTag = 102100,
};
constexpr int kTabDotTag = 3, kTabGlowTag = 77777;
enum CardTag { kNameTag = 6, kRelationTag = 7, kStateTag = 8, kHeadHolderTag = 13 };

// The guide leads from a person to his skill, and from there to its key.
constexpr unsigned kFirstPersonStep = 400, kSkillTabStep = 404;

}  // namespace

const CallbackTable<CFamousLayer> CFamousLayer::callbacks = {
    {"btnTabMake", &CFamousLayer::btnTabMake},     {"btnTabNotMake", &CFamousLayer::btnTabNotMake},
    {"btnFormation", &CFamousLayer::btnFormation}, {"btnSkill", &CFamousLayer::btnSkill},
    {"btnVisitAdd", &CFamousLayer::btnVisitAdd},   {"btnTabjing", &CFamousLayer::btnDynasty<0>},
    {"btnTabsui", &CFamousLayer::btnDynasty<1>},   {"btnTabtang", &CFamousLayer::btnDynasty<2>},
    {"btnTabsong", &CFamousLayer::btnDynasty<3>},  {"btnTabyuan", &CFamousLayer::btnDynasty<4>},
    {"btnTabming", &CFamousLayer::btnDynasty<5>},  {"btnTabqing", &CFamousLayer::btnDynasty<6>},
};

CFamousLayer::CFamousLayer() = default;

CFamousLayer::~CFamousLayer() {
    if (!info_) return;
    info_->setDialog(nullptr);
    info_->setListener(nullptr);
    closeUI(info_);  // it may lie below others
    info_->removeFromParent();
}

bool CFamousLayer::initAfterCreate() {
    const auto hero = leadHero();
    if (!hero || !need(list_, kListTag)) return false;
    panel_ = getPageGround();
    findOrMake(listPanel_, kListPanelTag);
    findOrMake(dynastyTabs_, kDynastyTabsTag);
    findOrMake(tabs_, kTabsTag);
    tabs_->setDelegate(this);
    news_.listen(hero->singleValueEvent, [this](SingleValueClassify kind, int, int) {
        if (kind == SingleValue_Reputation) UpdateData(false);
    });
    news_.listen(screens<HeroScreens>().vipLevelChanged, [this] { UpdateVisitUI(); });
    listenToNews();
    return true;
}

void CFamousLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (!visible && wasDrawn()) CLeadInfoLayer::Close(nullptr);
    if (!visible || !master_) return;
    screens<MainButtonScreens>().glow(OpenMainBtn_Famous, false);
    list_->setChoosedPageIndex(0, true, true);
}

void CFamousLayer::renew() {
    listPersons(false);
    UpdateVisitUI();
    showFormationGlow();
    SetTabNotifyVisible();
}

void CFamousLayer::afterClose() {
    if (info_) info_->tellBeforeClose();
}

void CFamousLayer::callbackVisibleTrue() {
    CommonFullScreenFuncLayer::callbackVisibleTrue();
    guideToFirstPerson();
}

void CFamousLayer::SetMaster(const stl::shared_ptr<HeroParts>& hero) {
    if (!hero) return;
    master_ = hero;
    if (tabs_->getChoosedIndex() != kPersonsTab) SetTabIndex(kPersonsTab);
    btnTabMake();
}

CFamousPersonSubject* CFamousLayer::persons() const {
    return master_ ? master_->famousSubject : nullptr;
}

bool CFamousLayer::showsLeadHero() const {
    return master_ && master_ == leadHero();
}

// ---- The persons of one dynasty: whom the hero has met, then the others; of both the best come first

void CFamousLayer::ShowIndexFamous(unsigned dynasty) {
    closeGuide();
    dynasty_ = dynasty;
    listPersons();
    guideToFirstPerson();
}

void CFamousLayer::listPersons(bool fromTop) {
    CFamousPersonSubject* famous = persons();
    if (!famous) return;
    famous->SetChaoDaiIndex(dynasty_);
    listed_ = famous->page;
    if (const auto strangers = famous->notMet.find(dynasty_); strangers != famous->notMet.end())
        listed_.insert(listed_.end(), strangers->second.begin(), strangers->second.end());

    const int count = int(listed_.size());
    fromTop |= list_->getUnitCounts() != count;
    while (list_->getUnitCounts() > count)
        list_->removeUnit(list_->getUnitCounts() - 1);
    while (list_->getUnitCounts() < count && addCard()) {
    }
    fillCards();
    if (fromTop) list_->placePages(true, false, 0);
}

void CFamousLayer::fillCards() {
    if (!persons()) return;  // the server may send another hero, who loads for a while
    for (int i = 0; i < std::ssize(listed_); ++i) {
        if (auto* card = dynamic_cast<FamousItemIconCtl*>(list_->getUnit(i)))
            showPerson(*card, *listed_[size_t(i)]);
    }
    UpdateData(false);
}

bool CFamousLayer::addCard() {
    auto* card = UIXMLMgr::createNodeFromCommonCtlName<FamousItemIconCtl>("common_famous_icon");
    if (!card) return false;
    cards_.listen(card->clickEvent, [this](int id, unsigned part) { OnEventChanged(unsigned(id), part); });
    return list_->addUnit(card, CommonPageScroll::kAppend, false, false);
}

void CFamousLayer::showPerson(FamousItemIconCtl& card, const QXFamousUnit& person) {
    constexpr engine::Rgb kKnown, kUnknown{166, 166, 166};
    const FamousAttribute& record = *person.record;
    card.famousId = int(record.ID);
    card.setTag(int(record.ID));
    showName(&card, kNameTag, record);
    showHead(card.find(kHeadHolderTag), record, persons()->IsExchange(record.Guid));
    card.SetQualityStr(getHeadFrame(record.quality));
    if (const XString bar = getRelationBar(person.relationLevel); !bar.IsEmpty()) card.SetProgressColor(bar);
    setPartText(&card, kStateTag, GetFamousStateString(person.relationLevel));
    tintPart(&card, kStateTag, person.relationLevel != 0 ? kKnown : kUnknown);
}

void CFamousLayer::UpdateData(bool delay) {
    for (int i = 0; i < std::ssize(listed_); ++i) {
        auto* card = dynamic_cast<FamousItemIconCtl*>(list_->getUnit(i));
        if (!card) return;
        const QXFamousUnit& person = *listed_[size_t(i)];
        const FamousProgress relation = progressOf(
            person.relation, CFamousPersonSubject::GetRelationValue(person.record->ID, person.relationLevel));
        setPartText(card, kRelationTag, relation.text);
        card->SetPorgress(relation.percent, delay);
    }
}

// It points at what makes way for something else. Before the dialog is open, it is the town's.
void CFamousLayer::closeGuide() {
    if (isVisible()) CLeadInfoLayer::Close(nullptr);
}

// It would lie over the story with which a new friend introduces himself: then it comes the next time.
void CFamousLayer::guideToFirstPerson() {
    const LeadInfoAttribute* step = CLeadInfoLayer::GetLeadInfoAtt(kFirstPersonStep);
    const bool isOnTop = gameApp().mainLayer && gameApp().mainLayer->getTopmostUI() == this;
    if (!step || !showsLeadHero() || !isOnTop || !list_->isVisible()) return;
    const CFamousPersonSubject* famous = persons();
    const FamousAttribute* person = CFamousPersonSubject::getAttriFamous(step->subject);
    // A new friend has his place in the list only once his bar is full.
    const bool isListed =
        famous && std::ranges::any_of(famous->page, [&](const auto& met) { return met->record == person; });
    engine::Node* card = isListed ? list_->getUnitByTag(int(person->ID)) : nullptr;
    if (card && CLeadInfoLayer::ShowLead(kFirstPersonStep, card, nullptr))
        CLeadInfoLayer::SaveLeadInfo(kFirstPersonStep);
}

// ---- One person

void CFamousLayer::OnEventChanged(unsigned id, unsigned part) {
    if (part == FamousItemIconCtl::kHeadPhoto) return tellOf(id);
    if (part != FamousItemIconCtl::kExchange) return;
    if (!showsLeadHero()) return toast("其他人的名人,不能交流");
    CLeadInfoLayer::Close(nullptr);
    if (!openInfo(theAtt.table<FamousAttribute>().find(id))) return;
    info_->setListener([this] { OnFamousInfoLayerClose(); });
    if (persons()) persons()->SynVisitTime();
}

// In short: how he is met, whom he knows, and what he brings along.
void CFamousLayer::tellOf(unsigned id) {
    const auto* record = theAtt.table<FamousAttribute>().find(id);
    auto* page = record ? getDialog<CFamousVisitInfoLayer>() : nullptr;
    if (!page) return;
    CLeadInfoLayer::Close(nullptr);
    page->SetFamousID(record->Guid);
    openVisitInfoFamousDialog();
}

void CFamousLayer::OpenFamousInfoDialog(unsigned id) {
    openInfo(theAtt.table<FamousAttribute>().find(id));
}

bool CFamousLayer::openInfo(const FamousAttribute* record) {
    if (!record) return false;
    if (!info_) {
        info_ = UIXMLMgr::createLayerWithXmlByPath<FamousInfoLayer>(FamousInfoLayer::kLayout, this);
        if (!info_) return false;
        info_->setVisible(false);
        info_->setDialog(this);
    }
    info_->showPerson(*record);
    // This dialog may have come up over him.
    if (auto* hud = gameApp().mainLayer.get()) hud->bringUp(info_, kNoArea, false);
    return true;
}

// Whoever has filled a slot for passive skills knows how it is done.
void CFamousLayer::OnFamousInfoLayerClose() {
    if (CLeadInfoLayer::HasSaveLead(CFamousSkillLayer::kKeyStep)) return;
    const auto skills = leadSubject(&HeroParts::skillSubject);
    if (!skills || skills->passiveSkills[0].lock()) {
        for (unsigned step = kSkillTabStep; step <= CFamousSkillLayer::kKeyStep; ++step)
            CLeadInfoLayer::SaveLeadInfo(step);
    } else if (skills->HasLearnedFamousSkill() && isVisible() && !isHiding()) {
        CLeadInfoLayer::ShowLead(kSkillTabStep, this, nullptr);
    }
}

// ---- Tabs

void CFamousLayer::SetTabIndex(unsigned tab) {
    tabs_->setChoosedIndex(int(tab));
}

void CFamousLayer::openVisits() {
    openFamousDialog();
    auto* famous = getDialog<CFamousLayer>();
    if (!famous) return;
    famous->SetTabIndex(kVisitsTab);
    famous->btnTabNotMake();
}

bool CFamousLayer::BeforeUnitBtnActive(unsigned tab) {
    constexpr OpenMainBtnClassify kFunctions[] = {OpenMainBtn_Famous, OpenMainBtn_Visit,
                                                  OpenMainBtn_Formation, OpenMainBtn_Present};
    constexpr OpenMainBtnClassify kFurtherTabs{50};
    if (!showsLeadHero()) return tab != kVisitsTab || refuse("其他人的寻访,无法查看");
    const OpenMainBtnClassify function = tab < std::size(kFunctions) ? kFunctions[tab] : kFurtherTabs;
    return master_->functions->IsFuncOpened(function) ||
           refuseWith(HeroFunctions::GetFuncOpenRuleDescription(function));
}

void CFamousLayer::turnTo(engine::Node* page) {
    closeGuide();
    for (engine::Node* part :
         {static_cast<engine::Node*>(list_), listPanel_, static_cast<engine::Node*>(dynastyTabs_)})
        part->setVisible(!page);
    showPart(this, kVisitPanelTag, false);
    for (engine::Node* other : {static_cast<engine::Node*>(visits_), static_cast<engine::Node*>(formations_),
                                static_cast<engine::Node*>(skills_)}) {
        if (other) other->setVisible(other == page);
    }
}

void CFamousLayer::btnTabMake(engine::Object*) {
    turnTo(nullptr);
    ShowIndexFamous(dynasty_);
}

void CFamousLayer::btnTabNotMake(engine::Object*) {
    if (!visits_) {
        visits_ = UIXMLMgr::createLayerWithXmlByPath<CFamousVisitLayer>(CFamousVisitLayer::kLayout, panel_);
        if (!visits_) return;
        visits_->setDialog(this);
    }
    turnTo(visits_);
    showPart(this, kVisitPanelTag, true);
    UpdateVisitUI();
    if (CFamousPersonSubject* famous = persons()) famous->SynVisitTime();
}

void CFamousLayer::btnFormation(engine::Object*) {
    if (!formations_) {
        formations_ =
            UIXMLMgr::createLayerWithXmlByPath<CFamousFormationLayer>(CFamousFormationLayer::kLayout, panel_);
        if (!formations_) return;
    }
    formations_->SetMaster(master_);
    turnTo(formations_);
}

void CFamousLayer::btnSkill(engine::Object*) {
    if (!skills_) {
        skills_ = UIXMLMgr::createLayerWithXmlByPath<CFamousSkillLayer>(CFamousSkillLayer::kLayout, panel_);
        if (!skills_) return;
        skills_->setDialog(this);
    }
    skills_->SetMaster(master_);
    turnTo(skills_);
    SetFamousSkillTabVisible(false);
}

void CFamousLayer::SetTabNotifyVisible() {
    const auto famous = leadSubject<CFamousPersonSubject>();
    if (!famous) return;
    showPart(find(kVisitsTabTag), kTabDotTag, famous->IsShowVisitNotify());
    showPart(find(kFormationsTabTag), kTabDotTag, famous->IsShowFormationNotify());
    screens<RedDotScreens>().show(OpenMainBtn_Famous, famous->IsShowNotify());
}

void CFamousLayer::SetFamousSkillTabVisible(bool dot) {
    showPart(find(kSkillsTabTag), kTabDotTag, dot);
}

// While a formation can be obtained or raised.
void CFamousLayer::showFormationGlow() {
    engine::Node* tab = find(kFormationsTabTag);
    const CFamousPersonSubject* famous = persons();
    if (!tab || !famous) return;
    engine::Node* glow = tab->getChildByTag(kTabGlowTag);
    if (!glow && (glow = UIXMLMgr::createCommonCtrlByName("btn_effect", tab)))
        glow->setScaleX(glow->getScaleX() * 2);  // the tab is wide
    if (glow) glow->setVisible(famous->IsUpLevFormation());
}

// ---- More visits

void CFamousLayer::UpdateVisitUI() {
    const CFamousPersonSubject* famous = persons();
    if (!famous) return;
    setPartText(this, kVisitCountTag,
                translateFormat("%d/%d", int(famous->visitsToday), int(famous->GetVisitNum())));
    XString bought;
    if (famous->boughtVisits > 0) bought.Format("+%u", famous->boughtVisits);
    setPartText(this, kBoughtVisitsTag, bought);
    const auto* price = famous->boughtVisits < famous->GetVipNum() ? famous->getVisitPrice() : nullptr;
    showNextPrice(this, kNextPriceTag, price ? int(price->gold) : 0);
}

void CFamousLayer::btnVisitAdd(engine::Object*) {
    const CFamousPersonSubject* famous = persons();
    const auto* price = famous ? famous->getVisitPrice() : nullptr;
    if (!price) return;
    askToSpend(price->gold, translateFormat("增加5次需要%d个元宝，你确定要增加吗？", int(price->gold)),
               translate("增加"), "Affirm/Cfamous/BtnVisitADD/flg", [] {
                   if (const auto visits = leadSubject<CFamousPersonSubject>()) visits->AddVsisitNum();
               });
}

}  // namespace Tarnhold
