// A new level; the layout is ui_config_levelup_info.xml.
#include "Classes/UI/Dialog/hero/level_up_info_layer.h"

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/rows/AwardItemsUnit.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/att/activity_tables.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/hero_tables.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/common/bits.h"
#include "Classes/subject/skills/skill_due.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "engine/changes.h"
#include "engine/composites.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

enum Tag {
    kOkTag = 107,
    kTitleTag = 33001,
    kLevelTag = 34002,
    kHaloTag = 34003,
    kCornerTag = 34005,
    kStarTag = 34006,
    kBurstTag = 34007,
    kFiguresTag = 34009,
    kFirstFigureTag = 34010,  // the old and the new strength, intelligence and constitution
    kSkillTag = 34019,
    kSkillIconTag = 34020,
    kSkillNameTag = 34021,
    kGiftTag = 34029,
    kGiftItemsTag = 34031,
    kClaimTag = 34032,
    kNoClaimTag = 34033,  // the same button while there is nothing to claim
    kLevelsToGoTag = 34034,
    kGiftWordsTag = 34035,
    kFrameTag = 70998,  // as large as the panel
};

constexpr int kRevealTag = 34000;  // of an action

// It comes after so many seconds, and then does `entrance`.
void reveal(Node* node, float delay, Action* entrance) {
    if (!node) return;
    node->stopActionByTag(kRevealTag);
    node->setVisible(false);
    node->runAction(Sequence::create(Delay::create(delay), Show::create(), entrance))->setTag(kRevealTag);
}

void setFigures(const Node* dialog, const AttFromLevel& figures, int firstTag) {
    const int values[] = {figures.strength, figures.intelligence, figures.dexterity};
    for (int i = 0; i < 3; ++i)
        setPartText(dialog, firstTag + 2 * i, std::to_string(values[i]).c_str());
}

}  // namespace

const CallbackTable<CLevelUpInfoLayer> CLevelUpInfoLayer::callbacks = {
    {"btnSure", &CLevelUpInfoLayer::btnCloseCallback},
    {"btnCheckFunc", &CLevelUpInfoLayer::btnCheckFuncCallback},
    {"btnCheckGift", &CLevelUpInfoLayer::btnCheckGiftCallback},
};

bool CLevelUpInfoLayer::initAfterCreate() {
    if (!need(panel_, kPanelTag) || !need(skill_, kSkillTag) || !need(gift_, kGiftTag) ||
        !need(upperParts_[0], kTitleTag) || !need(upperParts_[1], kFiguresTag)) {
        return false;
    }
    findOrMake(upperParts_[2], kCornerTag);
    findOrMake(levelsToGo_, kLevelsToGoTag);
    findOrMake(giftWords_, kGiftWordsTag);
    findOrMake(giftItems_, kGiftItemsTag);
    giftHeight_ = gift_->getContentSize().height;
    lowerHeight_ = skill_->getContentSize().height + giftHeight_;
    skillPlace_ = skill_->getPosition();
    wordsPlace_ = giftWords_->getPosition();

    if (const auto hero = leadHero()) {
        heroChanged_ = hero->singleValueEvent.subscribe([this](SingleValueClassify kind, int taken, int) {
            if (kind != SingleValue_LevelAward || giftRow_ < 0) return;
            if (hasBitOrLast(uint32_t(taken), giftRow_)) showClaim(false);
        });
    }
    return true;
}

void CLevelUpInfoLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (!visible) {
        if (CLeadInfoLayer::HideStepOf(this)) CLeadInfoLayer::Close(nullptr);
        return;
    }
    CLeadInfoLayer::Hide(nullptr);
    startAction();
}

// ---- What it tells

void CLevelUpInfoLayer::RefreshData() {
    const auto hero = leadHero();
    if (!hero) return;
    showNewSkill(*hero);
    showNextGift(int(hero->get_Level()));
    showFigures(*hero);
    fitPanel();
}

// The skills stand in the order in which they can be learnt.
void CLevelUpInfoLayer::showNewSkill(const HeroParts& hero) {
    hasNewSkill_ = false;
    for (const _GUID& guid : learnableLines(&hero, SkillClassify_Active)) {
        const auto* skill = theAtt.table<SkillAttribute>().find(guid);
        if (!skill || int(skill->requiredLevel) < int(hero.get_Level())) continue;
        if (int(skill->requiredLevel) != int(hero.get_Level())) return;
        hasNewSkill_ = true;
        showPartPicture(this, kSkillIconTag, skill->icon);
        return setPartText(this, kSkillNameTag, skill->Name);
    }
}

void CLevelUpInfoLayer::showNextGift(int level) {
    const std::vector<LevelGiftAtt>& gifts = activityTables().levelGifts;
    const auto next = std::ranges::find_if(gifts, [&](auto& gift) { return gift.heroLevel >= level; });
    giftRow_ = next == gifts.end() ? -1 : int(next - gifts.begin());
    gift_->setVisible(giftRow_ >= 0);
    if (giftRow_ < 0) return;

    const int missing = next->heroLevel - level;
    showClaim(missing == 0);
    levelsToGo_->setVisible(missing > 0);
    float before = 0;
    if (missing > 0) {
        setPartText(this, kLevelsToGoTag, translateFormat("再升%d级", missing));
        before = levelsToGo_->getContentSize().width;
    }
    giftWords_->setPosition(wordsPlace_ + Point{before, 0});

    AwardItemsUnit::fill(*giftItems_, "lev_info_icon_ctl", *next, this);
    giftItems_->placeUnits(true);
    const float spare = giftItems_->getParent()->getContentSize().width - giftItems_->getContentSize().width;
    giftItems_->setPosition({spare / 2, giftItems_->getPosition().y});
}

// It may still be on its way.
void CLevelUpInfoLayer::showClaim(bool shown) {
    showPart(this, kNoClaimTag, !shown);
    Node* claim = find(kClaimTag);
    if (!claim) return;
    claim->stopActionByTag(kRevealTag);
    claim->setVisible(shown);
}

void CLevelUpInfoLayer::showFigures(const HeroParts& hero) {
    const unsigned level = hero.get_Level();
    const auto* growth = rowOrNothing(heroTables().heroGrowth, unsigned(hero.get_Profession()));
    const AttFromLevel* now = growth ? rowOrNothing(*growth, level) : nullptr;
    if (!now) return;
    setPartText(this, kLevelTag, translateFormat("%u级", level));
    setFigures(this, *now, kFirstFigureTag + 1);
    if (level > 0) setFigures(this, (*growth)[level - 1], kFirstFigureTag);
}

// Without a new skill, or after the last gift, the panel is lower by its height.
void CLevelUpInfoLayer::fitPanel() {
    skill_->setVisible(hasNewSkill_);
    const float giftHeight = giftRow_ >= 0 ? giftHeight_ : 0;
    skill_->setPosition(skillPlace_ - Point{0, giftHeight_ - giftHeight});
    const float height = giftHeight + (hasNewSkill_ ? skill_->getContentSize().height : 0);
    const float growth = height - std::exchange(lowerHeight_, height);
    if (growth == 0) return;
    for (Node* ground : {panel_, find(kFrameTag)}) {
        if (!ground) continue;
        const Size size = ground->getContentSize();
        NodeUtil::resizeWithBackground(ground, {size.width, size.height + growth});
    }
    const float anchor = panel_->isAnchorIgnored() ? 0 : panel_->getAnchorPoint().y;
    panel_->setPosition(panel_->getPosition() - Point{0, growth * (0.5f - anchor)});  // it stays centred
    for (Node* part : upperParts_)
        part->setPosition(part->getPosition() + Point{0, growth});
}

// ---- How it comes

void CLevelUpInfoLayer::startAction() {
    Node* title = upperParts_[0];
    title->stopActionByTag(kRevealTag);
    title->setScaleX(1.1f);
    title->runAction(Sequence::create(Delay::create(0.2f), ScaleTo::create(0.1f, 1)))->setTag(kRevealTag);
    Node* level = findControl(this, kLevelTag);
    if (level) level->setScale(5);
    reveal(upperParts_[1], 0.3f, FadeIn::create(0.1f));
    reveal(findControl(this, kHaloTag), 0.4f, FadeIn::create(0.2f));
    reveal(level, 1, ScaleTo::create(0.1f, 1));
    if (auto* burst = find<CommonSprite>(kBurstTag); burst && burst->storedAction) {
        burst->stopAllActions();
        reveal(burst, 1, Sequence::create(burst->storedAction->copy(), Hide::create()));
    }
    if (hasNewSkill_) {
        reveal(skill_, 0.35f,
               Sequence::create(FadeIn::create(0.1f), Call::create(this, &CLevelUpInfoLayer::showGuide)));
    }
    if (giftRow_ >= 0) {
        reveal(gift_, 0.4f, FadeIn::create(0.1f));
        reveal(find(kGiftItemsTag), 0.5f, FadeIn::create(0.15f));
        Node* claim = find(kClaimTag);
        if (claim && claim->isVisible()) reveal(claim, 0.8f, FadeIn::create(0.15f));
    }
    reveal(upperParts_[2], 0.8f, FadeIn::create(0.15f));
    for (const int tag : {kStarTag, kOkTag})
        reveal(findControl(this, tag), 1, nullptr);
}

// A beginner is led to his first skills.
void CLevelUpInfoLayer::showGuide() {
    constexpr std::pair<int, unsigned> kStepsAtLevels[] = {{6, 350}, {14, 360}};
    for (const auto& [level, step] : kStepsAtLevels) {
        if (leadHero() && int(leadHero()->get_Level()) == level)
            CLeadInfoLayer::ShowLead(step, this, nullptr);
    }
}

// ---- Where it leads

void CLevelUpInfoLayer::btnCloseCallback(Object* button) {
    CommonFullScreenFuncLayer::btnCloseCallback(button);
    if (!CLeadInfoLayer::Show(nullptr)) openLeadLayerForMainMissionTrack(0, kGuideAsItCloses);
}

void CLevelUpInfoLayer::btnCheckFuncCallback(Object* button) {
    const bool leadsToSkills = hasNewSkill_;
    btnCloseCallback(button);
    if (leadsToSkills) openSkillDialog(0, -1);
}

void CLevelUpInfoLayer::btnCheckGiftCallback(Object* button) {
    btnCloseCallback(button);
    openLevelUpgradeGiftDialog();
}

}  // namespace Tarnhold
