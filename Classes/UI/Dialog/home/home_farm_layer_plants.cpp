// What can be done with an empty field: two panels that open over it.
#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/rows/farm_rows.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/UI/Dialog/home/home_farm_layer.h"
#include "Classes/att/home_tables.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "engine/view.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kRaiseTag = 14240,  // before the three kinds of crops
    kPriceTag = 14244,
    kHeroLevelTag = 14245,
    kSeedTag = 14250,  // the poorest quality of five
    kPictureTag = 1400,
    kSeedPriceTag = 1401,
    kYieldTag = 1402,
    kQualityTag = 1403,
};
constexpr int kDeeds = 4, kQualities = 5;
constexpr ValueIconShow kYields[] = {ValueIcon_Copper, ValueIcon_Experience, ValueIcon_VitalEnergy};

// By how much the deeds would leave a narrow screen, if their middle were on that of the field.
float overhang(const engine::Node* deeds, const engine::Node& field) {
    constexpr float kMargin = 8;
    if (!deeds) return 0;
    const float middle = field.toWorld({field.getContentSize().width / 2, 0}).x;
    const float edge = engine::view().getVisibleOrigin().x + engine::view().getVisibleSize().width - kMargin;
    return std::max(middle + deeds->getContentSize().width / 2 - edge, 0.f);
}

// Puts the panel's middle on a point of the field, given as fractions of its box, or so much further left.
void openOver(engine::Node& panel, const engine::Node& field, engine::Point place, float left) {
    const engine::Size size = field.getContentSize(), own = panel.getContentSize();
    const engine::Node* parent = panel.getParent();
    const engine::Point there =
        parent->toNode(field.toWorld({size.width * place.x, size.height * place.y}) - engine::Point{left, 0});
    const engine::Point middle = parent->toNode(panel.toWorld({own.width / 2, own.height / 2}));
    panel.setPosition(panel.getPosition() + there - middle);
    panel.setVisible(true);
}

CMenuTTFLabel* findButton(const engine::Node* panel, int tag) {
    return dynamic_cast<CMenuTTFLabel*>(panel->getChildByTag(tag));
}

void popIn(engine::Node& button, float from, float delay) {
    button.stopAllActions();
    button.setScale(from);
    button.setVisible(true);
    button.runAction(engine::Sequence::create(engine::Delay::create(delay),
                                              engine::Ease::backInOut(engine::ScaleTo::create(0.3f, 1))));
}

void showValue(engine::Node& seed, int tag, ValueIconShow kind, int amount) {
    auto* value = findControl<IconValueCtl>(&seed, tag);
    if (!value) return;
    value->initData(kind, amount);
    value->setString(MoneyConvert(amount));
}

}  // namespace

void CHomeFarmLayer::closeAllLayer() {
    for (engine::Node* panel : {seeds_, deeds_})
        if (panel) panel->setVisible(false);
}

// ---- The deeds

void CHomeFarmLayer::openPlantFunc() {
    if (!deeds_) return;
    closeAllLayer();
    if (chosenField_ >= fields_.size() || !fields_[chosenField_] || !leadSubject(&HeroParts::homeSubject))
        return;
    const engine::Node& field = *fields_[chosenField_];
    openOver(*deeds_, field, {0.5f, 0.5f}, overhang(deeds_, field));
    float delay = 0;
    for (int i = 0; i < kDeeds; ++i) {
        CMenuTTFLabel* button = findButton(deeds_, kRaiseTag + i);
        if (!button) continue;
        button->setVisible(false);
        if (i == 0 && !showRaising(*button)) continue;
        popIn(*button, 0.2f, delay);
        button->setOpacity(0);
        button->runAction(
            engine::Sequence::create(engine::Delay::create(delay), engine::FadeIn::create(0.2f)));
        delay += 0.1f;
    }
}

bool CHomeFarmLayer::showRaising(CMenuTTFLabel& button) {
    const auto& home = *leadHero()->homeSubject;
    const int state = home.GetFieldUpLevelState(chosenField_);
    // Some layouts have these two beside the button.
    showPart(this, kPriceTag, state == 0);
    showPart(this, kHeroLevelTag, state == -2);
    if (state == -1) return false;
    button.setEnabled(state == 0);
    const auto& needs = homeTables().farmLevels[home.GetFarmfieldUnit(chosenField_)->Level];
    setPartText(this, kHeroLevelTag, translateFormat("%u级开放", unsigned(needs.heroLevel)));
    showValue(*this, kPriceTag, ValueIconShow(needs.currency), needs.price);
    return true;
}

// On a slow line the panel may be open again before the field has risen: the next level has another price.
void CHomeFarmLayer::renewRaising() {
    CMenuTTFLabel* button = deeds_ ? findButton(deeds_, kRaiseTag) : nullptr;
    if (button) button->setVisible(showRaising(*button));
}

void CHomeFarmLayer::btnFieldUpLevelCallback(engine::Object*) {
    closeAllLayer();
    if (const auto home = leadSubject(&HeroParts::homeSubject)) home->FieldUpLevel(chosenField_, true);
}

void CHomeFarmLayer::btnPlantMoneyCallback(engine::Object*) {
    openPlantList(0);
}

void CHomeFarmLayer::btnPlantExpCallback(engine::Object*) {
    openPlantList(1);
}

void CHomeFarmLayer::btnPlantVitalityCallback(engine::Object*) {
    openPlantList(2);
}

// ---- The seeds

void CHomeFarmLayer::openPlantList(FarmPlantClassify kind) {
    chosenKind_ = kind;
    if (!seeds_) return;
    const engine::Node* field = chosenField_ < fields_.size() ? fields_[chosenField_] : nullptr;
    if (field) openOver(*seeds_, *field, {0, 0.5f}, overhang(deeds_, *field));
    seeds_->setVisible(true);
    const auto home = leadSubject(&HeroParts::homeSubject);
    float delay = 0;
    for (int quality = 0; quality < kQualities; ++quality) {
        CMenuTTFLabel* option = findButton(seeds_, kSeedTag + quality);
        if (!option) continue;
        option->setVisible(false);
        if (!home || home->GetPlantCost(kind, quality) == -1) continue;
        setPlantData(*option, kind, quality);
        popIn(*option, 0.01f, delay);
        delay += 0.06f;
    }
}

void CHomeFarmLayer::setPlantData(engine::Node& option, FarmPlantClassify kind, ItemQualityClassify quality) {
    using namespace engine;
    const auto& home = *leadHero()->homeSubject;
    showPartPicture(&option, kPictureTag, formatPath(PathFormat::Seedling, kind));
    showPartPicture(&option, kQualityTag, formatPath(PathFormat::CropQuality, quality));
    if (Node* sign = NodeUtil::getBgImg(findControl(&option, kQualityTag))) {
        sign->stopAllActions();
        sign->runAction(RepeatForever::create(Sequence::create(FadeOut::create(0.7f), FadeIn::create(0.7f))));
    }
    showValue(option, kSeedPriceTag, ValueIcon_Gold, home.GetPlantCost(kind, quality));
    const bool isKnown = unsigned(kind) < std::size(kYields);
    if (isKnown) showValue(option, kYieldTag, kYields[kind], home.GetPlantProduct(kind, quality));
    showPart(&option, kYieldTag, isKnown);
}

void CHomeFarmLayer::btnPlantCallback(engine::Object* seed) {
    const engine::Node* option = seed ? seed->asNode() : nullptr;
    const int quality = option ? option->getTag() - kSeedTag : -1;
    const auto home = leadSubject(&HeroParts::homeSubject);
    if (quality < 0 || !home) return;
    if (home->Plant(chosenField_, chosenKind_, quality, true)) closeAllLayer();
    CLeadInfoLayer::Close(nullptr);
}

}  // namespace Tarnhold
