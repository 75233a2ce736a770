// The ring of the three professions: what turns it, and all that shows which one is in front.
#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Dialog/roles/ProfLayerUnit.h"
#include "Classes/UI/Dialog/roles/RoleCreationLayer.h"
#include "Classes/att/hero_tables.h"
#include "engine/actions.h"
#include "engine/input.h"
#include "foundation/log.h"

using namespace engine;

namespace Tarnhold {

namespace {

enum Tag {
    kCarouselTag = 3004,
    kDescriptionTag = 3005,
    kPedestalTag = 3026,
    kFigureTag = 3027,
    kMarkerTag = 3154,
    kFirstRatingTag = 5001,
    // Plus the profession.
    kPictureTags = 3100,
    kSelectorTags = 3150,
    kNameTags = 4000,
};

constexpr float kTurnSeconds = 0.5f, kFigureFadeSeconds = 1.5f, kChosenScale = 1.2f, kFigureScale = 1.2f;
constexpr int kFigureZ = 100, kBestRating = 5;

bool fail(const char* what, int number) {
    logLine("RoleCreationLayer::%s[%d]", what, number);
    return false;
}

constexpr char kNoProfession[] = "initialize faild: cannot create ProfessionClassify for prof";

}  // namespace

bool RoleCreationLayer::buildCarousel() {
    m_pLabelProDesc = find<CTTFLabel>(kDescriptionTag);
    carousel_ = find(kCarouselTag);
    marker_ = find(kMarkerTag);
    pedestal_ = find(kPedestalTag);
    if (!m_pLabelProDesc)
        return fail("initAfterCreate() faild: cannot find m_pLabelProDesc by tag", kDescriptionTag);
    if (!carousel_)
        return fail("initAfterCreate() faild: cannot find parent layer of profession sprites by tag",
                    kCarouselTag);
    if (!marker_) return fail(kNoProfession, kMarkerTag);

    for (int tag = kFirstRatingTag; CProgressTimer * &bar : ratings_)
        bar = find<CProgressTimer>(tag++);
    for (int profession = 1; profession <= kProfessions; ++profession) {
        if (!addChoice(profession)) return false;
    }
    return true;
}

bool RoleCreationLayer::addChoice(int profession) {
    ProfLayerUnit* unit = ProfLayerUnit::create(profession);
    if (!unit) return fail(kNoProfession, profession);
    Node* picture = find(kPictureTags + profession);
    if (!picture) return fail("initialize faild: cannot create pRoleNode of tag", kPictureTags + profession);
    unit->setRoleSprite(picture);
    carousel_->addChild(unit, 0, 0);  // searches by tag leave out what has none

    auto* selector = find<RoleCreationUnitCtl>(kSelectorTags + profession);
    if (selector) {
        selector->SetUnit(profession);
        selector->setListener(this, &RoleCreationLayer::onUnitCtrlClicked);
    }
    choiceOf(profession) = {unit, selector, find(kNameTags + profession)};
    return true;
}

// ---- turning

uint32_t RoleCreationLayer::qmOnNativeTouchEvent(Point point, uint32_t event, Touch* finger) {
    if (event == touch::kSlide && !animating_) {
        const Point step = finger->getLocation() - finger->getPreviousLocation();
        swipeIsHorizontal_ = std::abs(step.x) > std::abs(step.y);
        swipeTowardsNext_ = step.x >= 0;
    }
    if (event == touch::kSlideEnd && swipeIsHorizontal_) chgProfScroll(swipeTowardsNext_);
    return CommonLayer::qmOnNativeTouchEvent(point, event, finger);
}

// On a ring of three, every other profession is one step away.
void RoleCreationLayer::onUnitCtrlClicked(Node* selector) {
    const int wanted = static_cast<RoleCreationUnitCtl*>(selector)->getProfession();
    if (wanted != profession_) chgProfScroll(wanted == stepsOn(profession_, 1));
}

void RoleCreationLayer::chgProfScroll(bool towardsNext) {
    if (std::exchange(animating_, true)) return;
    const int former = profession_;
    profession_ = stepsOn(former, towardsNext ? 1 : kProfessions - 1);
    ProfLayerUnit* coming = choiceOf(profession_).unit;
    for (int steps = 0; steps < kProfessions; ++steps) {
        ProfLayerUnit* unit = choiceOf(stepsOn(former, steps)).unit;
        carousel_->reorder(unit, steps);
        if (unit != coming) unit->Exit(towardsNext);
    }
    coming->Enter();
    runAction(Sequence::create(Delay::create(kTurnSeconds),
                               Call::create(this, &RoleCreationLayer::callbackAnimationEnd)));

    callbackDescLabel(false);
    setProfAnimation(coming->getActFile(), kFigureFadeSeconds);
    setChoosedRole();
    showProfName();
    showProfEvaluate();
}

// The former description has shrunk away by now.
void RoleCreationLayer::callbackAnimationEnd() {
    m_pLabelProDesc->setString(choiceOf(profession_).unit->getProfDesc());
    callbackDescLabel(true);
    choiceOf(profession_).unit->playFloat();
    animating_ = false;
}

// ---- what shows the choice

void RoleCreationLayer::callbackDescLabel(bool show) {
    m_pLabelProDesc->stopAllActions();
    m_pLabelProDesc->runAction(
        show ? Sequence::create(Show::create(), Group::create(ScaleTo::create(0.25f, 1), FadeIn::create(1)))
             : Sequence::create(Group::create(ScaleTo::create(0.25f, 0.3f), FadeTo::create(0.25f, 0)),
                                Hide::create()));
}

void RoleCreationLayer::setChoosedRole() {
    for (const Choice& choice : choices_) {
        if (!choice.selector) continue;
        const bool chosen = &choice == &choiceOf(profession_);
        choice.selector->setScale(chosen ? kChosenScale : 1);
        if (chosen) marker_->setPosition(choice.selector->getPosition());
    }
}

void RoleCreationLayer::showProfName() {
    for (const Choice& choice : choices_) {
        if (choice.name) choice.name->setVisible(&choice == &choiceOf(profession_));
    }
}

void RoleCreationLayer::showProfEvaluate() {
    const ProfessionEvaluate* row = rowOrLast(heroTables().professionRatings, profession_);
    for (size_t index = 0; index < ratings_.size(); ++index) {
        const float rating = row ? float(row->ratings[index]) : 0;
        if (ratings_[index]) ratings_[index]->setPercentage(rating * 100 / kBestRating);
    }
}

void RoleCreationLayer::setProfAnimation(const XString& file, float fadeSeconds) {
    if (!pedestal_) return;
    if (figure_) figure_->Detach();
    figure_ = REF(new ActionShape);
    figure_->set_SpriteFile(file, false);
    figure_->set_ActName(Act::Idle, true, true, 0);
    Sprite* sprite = figure_->get_Sprite();
    if (!sprite) return;

    addChild(sprite, kFigureZ, kFigureTag);
    figure_->SetAnchor(0.5f, 0);
    const Point onPedestal = toNode(pedestal_->toWorld({pedestal_->getContentSize().width / 2, 20}));
    figure_->set_Location(onPedestal + Point{0, 20});
    figure_->SetShadow(0);
    figure_->set_Scale(kFigureScale);
    figure_->RunShapeAction(FadeIn::create(fadeSeconds));
}

}  // namespace Tarnhold
