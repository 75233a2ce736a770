// What is told of one famous person; the layout is ui_config_famous_info_layer.xml.
#include "Classes/UI/Dialog/famous/famous_info_layer.h"

#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/descriptions/ItemDescCtl.h"
#include "Classes/UI/Controller/game/descriptions/SkillDescCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/game/rows/info_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/famous/famous_advanced_relation_layer.h"
#include "Classes/UI/Dialog/famous/famous_layer.h"
#include "Classes/UI/Dialog/famous/famous_visit_layer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/common/question.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/map/shape_function.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "engine/texture_cache.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kHeadPanelTag = 994,
    kCountdownTag = 1013,
    kGuideCaptionTag = 1117,  // of the person whose visit leads to this one
    kGuideNameTag = 1118,
    kVisitTag = 1119,
    kGuideHintTag = 1125,
    kSourceTag = 1126,  // any other way
    kGiftTags = 1204,
    kGiftNameTag = 1208,
    kLevelTextTags = 1210,  // every second one
    kLevelBarTags = 1217,
    kDescriptionTag = 1224,
    kFrameTag = 2000,
    kBonusTags = 10003,
    kBonusTextTags = 11001,  // name, value; name, value; ...
};
enum HeadTag {
    kInnerFrameTag = 1,
    kGiveTag = 2,
    kNameTag = 6,
    kRelationTag,
    kStateTag,
    kBarTag,
    kHeadTag = 13,
    kQualityTag = 151
};
enum GiftTag { kIconTag = 3, kLockTag = 7, kLockedTag = 8, kReceivedTag = 9 };
enum Source : uint32_t { kByMission, kByVisit };

constexpr int kGifts = 4, kLevels = 4, kBonuses = 4;
constexpr float kBarSeconds = 1;
constexpr unsigned kGiveStep = 401, kSkillStep = 403;  // of the guide

void moveBar(engine::ProgressTimer* bar, float percent) {
    if (!bar) return;
    bar->stopAllActions();
    bar->runAction(engine::ProgressTo::create(kBarSeconds, percent));
}

}  // namespace

const CallbackTable<FamousInfoLayer> FamousInfoLayer::callbacks = {
    {"btnGO", &FamousInfoLayer::btnGo},
    {"btnVisit", &FamousInfoLayer::btnVisit},
};

bool FamousInfoLayer::initAfterCreate() {
    const auto hero = leadHero();
    if (!hero || !need(headPanel_, kHeadPanelTag)) return false;
    bar_ = findControl<CProgressTimer>(headPanel_, kBarTag);
    countdown_ = find<TimeCountCtl>(kCountdownTag);
    if (countdown_) countdown_->setListener(this, &FamousInfoLayer::VisitTimeEnd);
    if (auto* give = findControl<CMenuTTFLabel>(headPanel_, kGiveTag))
        onClick(*give, {this, &FamousInfoLayer::btnGiveGoods});

    if (hero->skillSubject) {
        events_.listen(hero->skillSubject->skillEvent,
                       [this](SkillEventClassify, SkillClassify, unsigned id, int) {
                           const auto* skill = theAtt.table<SkillAttribute>().find(id);
                           if (!skill || !record_) return;
                           if (std::ranges::count(record_->rewards, skill->Guid, &FamousSkillAndGoods::skill))
                               learned_ = skill;
                       });
    }
    for (int slot = 0; slot < kGifts; ++slot) {
        if (auto* icon = findControl<ItemIconCtl>(find(kGiftTags + slot), kIconTag))
            events_.listen(icon->clickEvent, [this, slot](int, unsigned) { ItemClick(slot); });
    }
    return true;
}

void FamousInfoLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (visible) return;
    if (presents_) presents_->setVisible(false);
    givesPresents_ = false;
    setPartText(headPanel_, kGiveTag, translate("送礼"));
    if (bar_) bar_->stopAllActions();
    if (bar_) bar_->setPercentage(0);
    if (wasDrawn()) CLeadInfoLayer::Close(nullptr);
    if (const auto closed = std::exchange(closed_, nullptr)) closed();
}

void FamousInfoLayer::callbackVisibleTrue() {
    CommonFullScreenFuncLayer::callbackVisibleTrue();
    CLeadInfoLayer::Close(nullptr);
    if (isMet() && CLeadInfoLayer::ShowLead(kGiveStep, headPanel_, nullptr))
        CLeadInfoLayer::SaveLeadInfo(kGiveStep);
}

void FamousInfoLayer::showPerson(const FamousAttribute& record) {
    if (record_ != &record) {
        learned_ = nullptr;
        if (givesPresents_) btnGiveGoods(nullptr);
    }
    record_ = &record;
    showVisit(false);
    if (isVisible()) renew();
}

FamousInfoLayer::Person FamousInfoLayer::person() const {
    const auto famous = leadSubject<CFamousPersonSubject>();
    if (!famous || !record_) return nullptr;
    const Person met = famous->getUnitByID(record_->ID);
    return met ? met : famous->GetNotFamousUnit(record_->ID);
}

bool FamousInfoLayer::isMet() const {
    const auto famous = leadSubject<CFamousPersonSubject>();
    return famous && record_ && famous->IsExchange(record_->Guid);
}

bool FamousInfoLayer::isGuide(unsigned id) const {
    const Person him = person();
    return him && him->sourceType == kByVisit && him->sourceId == id;
}

// ---- What is shown

void FamousInfoLayer::renew() {
    if (!record_) return;
    CFamousLayer::showName(headPanel_, kNameTag, *record_);
    CFamousLayer::showHead(findControl(headPanel_, kHeadTag), *record_, isMet());
    engine::Node* frame = findControl(headPanel_, kFrameTag);
    const XString headFrame = CFamousLayer::getHeadFrame(record_->quality);
    NodeUtil::createBgImage(frame, headFrame);
    NodeUtil::createBgImage(findControl(headPanel_, kQualityTag), headFrame);
    NodeUtil::createBgImage(findControl(frame, kInnerFrameTag),
                            CFamousLayer::getRelationBar(record_->quality), {0, 0, 33, 32}, {13, 13, 6, 6},
                            {}, kBackgroundZ, kBackgroundTag);
    setPartText(this, kDescriptionTag, record_->description);
    showRelationBar();
    showSource();
    showGifts();
    UpdateSkillLock();
    showLevels();
    UpdateFamousBD();
}

void FamousInfoLayer::showRelationBar() {
    const Person him = person();
    if (!him) return;
    const FamousProgress relation = CFamousLayer::progressOf(
        him->relation, CFamousPersonSubject::GetRelationValue(record_->ID, him->relationLevel));
    setPartText(headPanel_, kRelationTag, relation.text);
    const XString picture = CFamousLayer::getRelationBar(him->relationLevel);
    if (bar_ && bar_->getPicture() && !picture.IsEmpty()) {
        if (engine::Texture* texture = engine::textures().load(picture))
            bar_->getPicture()->setTexture(texture);
    }
    moveBar(bar_, relation.percent);
}

void FamousInfoLayer::UpdateRelation() {
    showLevels();
    if (presents_) presents_->renew();
}

// Of the four friendships, what lies behind him is full, and what lies ahead is empty.
void FamousInfoLayer::showLevels() {
    const Person him = person();
    if (!him) return;
    setPartText(headPanel_, kStateTag, CFamousLayer::GetFamousStateString(him->relationLevel));
    for (int i = 0; i < kLevels; ++i) {
        const auto level = unsigned(i) + 1;
        const unsigned full = CFamousPersonSubject::GetRelationValue(record_->ID, level);
        const unsigned points = him->relationLevel > level    ? full
                                : him->relationLevel == level ? him->relation
                                                              : 0;
        const FamousProgress progress = CFamousLayer::progressOf(points, full);
        setPartText(this, kLevelTextTags + 2 * i, progress.text);
        moveBar(find<CProgressTimer>(kLevelBarTags + i), progress.percent);
    }
}

void FamousInfoLayer::showGifts() {
    for (int i = 0; i < kGifts; ++i) {
        engine::Node* slot = find(kGiftTags + i);
        const FamousSkillAndGoods* gift = rowOrNothing(record_->rewards, i);
        if (slot) slot->setVisible(gift);
        auto* icon = findControl<ItemIconCtl>(slot, kIconTag);
        if (!gift || !icon) continue;
        const auto* item = theAtt.table<ItemAttribute>().find(gift->goods);
        const auto* skill = theAtt.table<SkillAttribute>().find(gift->skill);
        icon->setItemAtt(item);
        if (!item && skill) icon->setItemIcon(skill->icon);
        setPartText(slot, kGiftNameTag, item ? item->Name : skill ? skill->Name : XString());
    }
}

void FamousInfoLayer::UpdateSkillLock() {
    const auto famous = leadSubject<CFamousPersonSubject>();
    if (!famous || !record_) return;
    const bool isOpen = isVisible() && !isHiding();  // he may have left before the gift has glowed
    for (int i = 0; i < kGifts; ++i) {
        const bool received = famous->IsGetGoods(record_->Guid, unsigned(i));
        const engine::Node* slot = find(kGiftTags + i);
        for (int tag : {kLockTag, kLockedTag})
            showPart(slot, tag, !received);
        showPart(slot, kReceivedTag, received);
        const FamousSkillAndGoods* gift = rowOrNothing(record_->rewards, i);
        const bool isSkill = gift && !gift->goods && gift->skill;
        if (received && isSkill && isOpen && CLeadInfoLayer::ShowLead(kSkillStep, this, nullptr))
            CLeadInfoLayer::SaveLeadInfo(kSkillStep);
    }
}

void FamousInfoLayer::UpdateFamousBD() {
    int row = 0;
    for (unsigned stat = 1; stat <= BattleData::kStatCount && row < kBonuses; ++stat) {
        const int value = record_->stats.getValueByIndex(stat).x;
        if (value <= 0) continue;
        setPartText(this, kBonusTextTags + 2 * row, BattleDataTitle(int(stat), false));
        setPartText(this, kBonusTextTags + 2 * row + 1, "+" + numberText(value));
        showPart(this, kBonusTags + row++, true);
    }
    for (; row < kBonuses; ++row)
        showPart(this, kBonusTags + row, false);
}

// ---- How he is met

void FamousInfoLayer::showSource() {
    const Person him = person();
    if (!him) return;
    const FamousAttribute* guide =
        him->sourceType == kByVisit ? theAtt.table<FamousAttribute>().find(him->sourceId) : nullptr;
    for (int tag : {kGuideCaptionTag, kGuideHintTag, kGuideNameTag})
        showPart(this, tag, him->sourceType == kByVisit);
    showPart(this, kSourceTag, him->sourceType != kByVisit);
    showPart(this, kVisitTag, him->sourceType == kByVisit && !isMet());
    if (him->sourceType == kByVisit) {
        constexpr engine::Rgb kRed{255, 0, 0};
        setPartText(this, kGuideNameTag, guide ? guide->Name : XString());
        return tintPart(this, kGuideNameTag, kRed);
    }

    const auto* mission =
        him->sourceType == kByMission ? theAtt.table<MissionAttribute>().find(him->sourceId) : nullptr;
    XString text;
    if (him->sourceType != kByMission) text = translate("其他来源");
    if (mission) text = translateFormat("(任务:%s)结识(%s)", mission->Name.c_str(), record_->Name.c_str());
    setPartText(this, kSourceTag, text);
}

void FamousInfoLayer::showVisit(bool running) {
    setPartText(this, kVisitTag, translate(running ? "寻访中..." : "委托寻访"));
    showPart(this, kCountdownTag, running && !isMet());
}

void FamousInfoLayer::VisitEvent(unsigned id, bool running) {
    if (isGuide(id)) showVisit(running);
}

void FamousInfoLayer::UpdateVisitTime(unsigned id, unsigned seconds) {
    if (!isGuide(id) || !countdown_) return;
    countdown_->countDown(seconds);
    showVisit(true);
}

void FamousInfoLayer::VisitTimeEnd() {
    if (const auto famous = leadSubject<CFamousPersonSubject>()) famous->EndVisit({});
}

// The one who knows him goes on a visit, or has to be met first.
void FamousInfoLayer::btnVisit(engine::Object*) {
    const Person him = person();
    const FamousAttribute* guide =
        him && him->sourceType == kByVisit ? theAtt.table<FamousAttribute>().find(him->sourceId) : nullptr;
    const auto famous = leadSubject<CFamousPersonSubject>();
    if (!guide || !famous) return;
    if (!famous->IsExchange(guide->Guid)) return showPerson(*guide);
    const engine::Held<FamousInfoLayer> alive = this;
    btnCloseCallback(nullptr);
    CFamousLayer::openVisits();
    if (CFamousVisitLayer* visits = dialog_ ? dialog_->getVisitPage() : nullptr)
        visits->btnClickVisit(guide->ID, VistFamousInfoCtl::kVisit);
}

// ---- Presents, and what they bring

void FamousInfoLayer::btnGiveGoods(engine::Object*) {
    if (QuarrymoorTouchDispatcher::isHurrying()) return;  // a double tap would only turn the page back
    CLeadInfoLayer::Close(nullptr);
    if (!record_) return;
    if (!presents_) {
        presents_ = UIXMLMgr::createLayerWithXmlByPath<CFamousAdvancedRelationLayer>(
            CFamousAdvancedRelationLayer::kLayout, getPageGround());
        if (!presents_) return;
        presents_->setPage(this);
    }
    givesPresents_ = !givesPresents_;
    const auto* lesson = firstRow(record_->rewards, [](auto& reward) { return bool(reward.skill); });
    presents_->SetFamousGuid(*record_, lesson ? lesson->skill : _GUID());
    presents_->setVisible(givesPresents_);
    setPartText(headPanel_, kGiveTag, translate(givesPresents_ ? "查看" : "送礼"));
}

// The player may have gone on to somebody else before the answer came.
void FamousInfoLayer::SetEffect(const _GUID& person) {
    closest_ = person;
    if (!record_ || record_->Guid != person) return;
    if (!bar_ || !presents_ || !givesPresents_) return showRelationBar();
    presents_->renew();
    const engine::Size size = bar_->getContentSize();
    presents_->SetEffect(bar_->toWorld({size.width * bar_->getPercentage() / 100, size.height / 2}));
}

// On the gift of the friendship that has just been filled. The presents make way for it.
void FamousInfoLayer::AnimateCallBack() {
    isGiving_ = true;
    const _GUID closest = std::exchange(closest_, {});
    if (closest && record_ && record_->Guid != closest) return EffectCallBack();
    if (givesPresents_) {
        btnGiveGoods(nullptr);
        runAction(callAfter(CFamousAdvancedRelationLayer::kSlideSeconds, [this] { AnimateCallBack(); }));
        return;
    }
    constexpr unsigned kGiftPath = 21;  // in "ImgPath"
    constexpr unsigned kFirstWithGift = 2;
    const Person him = person();
    if (!him || !isMet()) return EffectCallBack();  // he looks at somebody else by now
    const bool full = him->relation > CFamousPersonSubject::GetRelationValue(record_->ID, him->relationLevel);
    engine::Node* slot = find(kGiftTags + int(him->relationLevel + full) - int(kFirstWithGift));
    if (!slot) return EffectCallBack();
    const engine::Size size = slot->getContentSize();
    ShapeFunction::AddDelayRemoveShapeEx(slot, uiXml().ImgPath[kGiftPath], {size.width / 2, size.height / 2},
                                         1000, 1, false,
                                         engine::Call::create(this, &FamousInfoLayer::EffectCallBack));
}

void FamousInfoLayer::EffectCallBack() {
    isGiving_ = false;
    const auto famous = leadSubject<CFamousPersonSubject>();
    if (!famous) return;
    UpdateSkillLock();
    const std::vector<_GUID> gained = famous->GetGoodsGuidList();
    if (learned_ && std::ranges::count(gained, learned_->Guid)) tellOfSkill(*learned_);
    CMainGameFuncLayer* notices = gameApp().mainScene ? gameApp().mainScene->m_pMainFuncLayer : nullptr;
    for (const _GUID& guid : gained) {
        const auto* item = theAtt.table<ItemAttribute>().find(guid);
        if (item && notices) notices->awardItem(item->ID, 1);
    }
}

void FamousInfoLayer::tellOfSkill(const SkillAttribute& skill) {
    if (dialog_) dialog_->SetFamousSkillTabVisible(true);
    tellWith(translateFormat("恭喜! 从(%s)处习得援助技能(%s)", record_->Name.c_str(), skill.Name.c_str()),
             translate("提示"), translate("确定"));
}

void FamousInfoLayer::ItemClick(int slot) {
    const FamousSkillAndGoods* gift = record_ ? rowOrNothing(record_->rewards, slot) : nullptr;
    const auto* skill = gift ? theAtt.table<SkillAttribute>().find(gift->skill) : nullptr;
    auto* icon = findControl<ItemIconCtl>(find(kGiftTags + slot), kIconTag);
    if (!skill || !icon) return;
    // A book tells less than the skill that it teaches.
    if (ItemDescCtl* book = icon->getItemAtt() ? ItemIconCtl::getDescLayer(icon) : nullptr) book->close();
    if (!skillPanel_) {
        skillPanel_ = UIXMLMgr::createLayerWithXmlByPath<SkillDescCtl>(SkillDescCtl::kLayout, this);
    }
    if (skillPanel_) skillPanel_->setSkill(skill, icon);
}

void FamousInfoLayer::btnGo(engine::Object*) {
    openSkillDialog(-1, -1);
}

}  // namespace Tarnhold
