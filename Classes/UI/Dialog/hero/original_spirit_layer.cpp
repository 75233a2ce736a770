// The original spirit; the layout is ui_config_originalspirit.xml.
#include "Classes/UI/Dialog/hero/original_spirit_layer.h"

#include "Classes/UI/Controller/controls/CheckBoxButton.h"
#include "Classes/UI/Controller/controls/level_bar.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/hero/original_spirit_ways.h"
#include "Classes/UI/Dialog/pets/pet_common.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/hero_tables.h"
#include "Classes/att/vip_tables.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/subject/hero/qx_subject_spirit.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/changes.h"
#include "engine/composites.h"
#include "engine/menu.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kStandTag = 970,
    kPillPriceTag = 990,
    kCopperPriceTag,
    kGoldPriceTag,
    kTrainingTag = 1001,  // all that only the hero himself needs
    kPotentialRowTag = 1002,
    kLevelTag = 1003,
    kPotentialTag,
    kRollPriceTag,
    kGoldTag = 10711,
    kCopperTag,
    kPillsTag,
    kGainTag,
    kAcceptTag = 10720,
    kDropTag,
    kTrainTag,
};
enum Part { kTitlePart = 1, kChangePart, kValuePart, kRadioPart };  // of a stat and of a way to train

struct Way {
    int tag;
    const char* caption;
};
// By QXCultureGodSubject::Training.
constexpr Way kWays[] = {
    {997, "单次培养元神"}, {995, "十次培养元神"}, {996, "单次元宝培养"}, {994, "十次元宝培养"}};

struct Row {
    int tag;
    int rollStat;
    BattleDataExClassify stat;
    const char* title;
};
constexpr Row kRows[] = {{986, 0, BattleDataExClassify::MaxLife, "生    命"},
                         {988, 2, BattleDataExClassify::PhysicDamage, "物理攻击"},
                         {987, 3, BattleDataExClassify::PhysicDefence, "物    防"},
                         {984, 4, BattleDataExClassify::MagicDamage, "法术攻击"},
                         {983, 5, BattleDataExClassify::MagicDefence, "法    防"}};

constexpr engine::Rgb kOnPaper{65, 38, 12}, kRed{255, 20, 20}, kGreen{0, 255, 0};
constexpr unsigned kTrainStep = 160, kAcceptStep = 161;  // of the guide

void showAmount(const engine::Node& dialog, int tag, const XString& text) {
    auto* amount = findControl<IconValueCtl>(&dialog, tag);
    if (!amount) return;
    amount->setString(text);
    amount->setStringColor(kOnPaper);
}

}  // namespace

const CallbackTable<OriginalspiritLayer> OriginalspiritLayer::callbacks = {
    {"btnHatch", &OriginalspiritLayer::btnHatch},
    {"btnHatchOK", &OriginalspiritLayer::btnHatchOK},
    {"btnHatchCancel", &OriginalspiritLayer::btnHatchCancel},
    {"btnSelect", &OriginalspiritLayer::btnSelect},
    {"btnDesc", &OriginalspiritLayer::btnDesc},
    {"btnAddqianneng", &OriginalspiritLayer::btnAddqianneng},
    {"btnAddpeiyangdan", &OriginalspiritLayer::btnAddpeiyangdan},
};

bool OriginalspiritLayer::initAfterCreate() {
    const auto hero = leadHero();
    if (!hero) return false;
    for (size_t kind = 0; kind < std::size(kWays); ++kind) {
        const engine::Node* way = find(kWays[kind].tag);
        setPartText(way, kValuePart, translate(kWays[kind].caption));
        radios_[kind] = findControl<CRadioBtn>(way, kRadioPart);
        if (radios_[kind]) radios_[kind]->setTag(kWays[kind].tag);
    }
    events_.listen(hero->moneyEvent,
                   [this](MoneyClassify kind, int, int change) { showMoney(kind, change < 0); });
    events_.listen(hero->singleValueEvent,
                   [this](SingleValueClassify kind, int, int change) { OnSingleValueChange(kind, change); });
    events_.listen(screens<CultureScreens>().rolled, [this] { offerRoll(); });
    events_.listen(screens<CultureScreens>().countChanged, [this] { updatePrices(); });
    events_.listen(screens<CultureScreens>().confirmed, [this] {
        updateStats();
        showRoll(false);
    });
    showMoney(Money_Gold, false);
    showMoney(Money_Copper, false);
    constexpr float kFeet = 120, kScale = 1.2f;
    figure_.show(find(kStandTag), "hero/daohun/daohun.act", kScale, kFeet);
    return true;
}

void OriginalspiritLayer::SetMaster(const stl::shared_ptr<HeroParts>& hero) {
    master_ = hero;
    for (const int tag : {kTrainTag, kGoldTag, kCopperTag, kPillsTag, kTrainingTag, kPotentialRowTag})
        showPart(this, tag, hero == leadHero());
}

QXCultureGodSubject* OriginalspiritLayer::spirit() const {
    return master_ ? master_->cultureGodSubject : nullptr;
}

void OriginalspiritLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    CLeadInfoLayer::Close(nullptr);
    if (!visible) return;
    // Another dialog that came unasked may have hidden it before he has decided about what he paid for.
    const auto subject = spirit();
    const bool comesBack = std::exchange(wasShown_, true);
    if (comesBack && subject && subject->hasRoll()) return;
    updateLevel();
    chooseKind(comesBack ? kind_ : QXCultureGodSubject::OnceForCopper);
    if (rules_) rules_->setVisible(false);
    subject && subject->hasRoll() && !subject->isRollSeen ? offerRoll() : forgetRoll();
}

// A training that was lost with the line has no roll to decide about.
void OriginalspiritLayer::renew() {
    updateStats();
    const auto subject = spirit();
    if (!subject || subject->hasRoll() || unansweredRequests().awaits(kTrainSpirit.id)) return;
    showRoll(false);
    const auto* accept = find<engine::MenuItem>(kAcceptTag);
    if (!accept || !accept->isEnabled()) return;
    CLeadInfoLayer::Close(nullptr);
    offer(Buttons::train);
}

// The guide points at a button's final place.
void OriginalspiritLayer::callbackVisibleTrue() {
    CommonFullScreenFuncLayer::callbackVisibleTrue();
    if (master_ == leadHero()) CLeadInfoLayer::ShowLead(kTrainStep, this, nullptr);
}

// ---- What it shows

void OriginalspiritLayer::showMoney(MoneyClassify kind, bool blink) {
    const auto hero = leadHero();
    const int tag = kind == Money_Gold ? kGoldTag : kind == Money_Copper ? kCopperTag : 0;
    if (!hero || !tag) return;
    showAmount(*this, tag, MoneyConvert(hero->GetCurrency(kind)));
    auto* amount = find<IconValueCtl>(tag);
    if (amount && blink) amount->blink();
}

void OriginalspiritLayer::updatePrices() {
    const auto subject = spirit();
    if (!subject) return;
    const int64_t price = subject->priceOf(kind_, subject->trainingsToday).value_or(0);
    const int64_t gold = subject->isForGold(kind_) ? price : 0;
    const GodConsumeAtt* needs = rowOrLast(heroTables().consume, kind_);
    showAmount(*this, kPillPriceTag, std::to_string(needs ? needs->pills : 0).c_str());
    showAmount(*this, kCopperPriceTag, MoneyConvert(int(price - gold)));
    showAmount(*this, kGoldPriceTag, MoneyConvert(int(gold)));
    if (gold > dearestGold_) {
        dearestGold_ = gold;
        if (engine::Node* amount = find(kGoldPriceTag)) amount->runAction(engine::Blink::create(1, 4));
    }
    showAmount(*this, kPillsTag, std::to_string(master_->GetSingleValue(SingleValue_Drug)).c_str());
}

void OriginalspiritLayer::updateStats() {
    const auto subject = spirit();
    if (!subject) return;
    updatePrices();
    showAmount(*this, kPotentialTag,
               std::to_string(master_->GetSingleValue(SingleValue_Proficiency)).c_str());
    for (const Row& row : kRows) {
        const engine::Node* line = find(row.tag);
        setPartText(line, kTitlePart, translate(row.title));
        setPartText(line, kValuePart, std::to_string(subject->battleShare[row.stat].x).c_str());
    }
}

void OriginalspiritLayer::updateLevel() {
    const auto subject = spirit();
    auto* bar = find<engine::ProgressTimer>(kLevelTag);
    const CultureAttribute* level = subject ? rowOrLast(heroTables().cultureLevels, subject->level) : nullptr;
    if (!level || level->exp <= 0) return;
    const float percent = 100.f * float(subject->exp) / float(level->exp);
    if (bar) runLevelBar(*bar, percent);
    setPartText(this, kPotentialTag, percentText(percent));  // where a layout has a label for it
}

// What the roll would change, and what potential it takes.
void OriginalspiritLayer::showRoll(bool shown) {
    const auto subject = spirit();
    const int64_t sum =
        subject ? int64_t(subject->GetAddAttributeValue()) + subject->GetSubTractAttributeValue() : 0;
    showPart(this, kRollPriceTag, sum != 0);
    if (sum != 0) {
        setPartText(this, kRollPriceTag, ((sum > 0 ? "-" : "+") + std::to_string(std::abs(sum))).c_str());
        tintPart(this, kRollPriceTag, kRed);
    }
    for (const Row& row : kRows) {
        const engine::Node* line = find(row.tag);
        const int change = subject ? subject->GetChangeAttriValue(row.rollStat) : 0;
        showPart(line, kChangePart, shown);
        setPartText(line, kChangePart,
                    change == 0 ? "" : ((change > 0 ? "+" : "") + std::to_string(change)).c_str());
        tintPart(line, kChangePart, change < 0 ? kRed : kGreen);
    }
}

void OriginalspiritLayer::OnSingleValueChange(SingleValueClassify kind, int change) {
    if (!master_ || master_ != leadHero()) return;
    if (kind == SingleValue_Drug) {
        showAmount(*this, kPillsTag, std::to_string(master_->GetSingleValue(kind)).c_str());
        if (change != 0) showGain(change);
    } else if (kind == SingleValue_Proficiency) {
        showAmount(*this, kPotentialTag, std::to_string(master_->GetSingleValue(kind)).c_str());
    }
}

// It drops into its place and fades.
void OriginalspiritLayer::showGain(int pills) {
    using namespace engine;
    auto* gain = find<IconValueCtl>(kGainTag);
    if (!gain) return;
    constexpr Point kAbove{100, 220}, kPlace{100, 120};
    gain->setString(std::to_string(pills).c_str());
    gain->stopAllActions();
    gain->setScale(1.3f);
    gain->setOpacity(0);
    gain->setPosition(kAbove);
    gain->setVisible(true);
    gain->runAction(
        Sequence::create(Group::create(FadeIn::create(0.3f), Ease::out(MoveTo::create(0.3f, kPlace), 10)),
                         Delay::create(0.5f), FadeOut::create(0.5f), Hide::create()));
}

// ---- A way to train

void OriginalspiritLayer::btnSelect(engine::Object* radio) {
    const auto chosen = std::ranges::find(radios_, radio);
    if (chosen == radios_.end()) return;
    chooseKind(int(chosen - radios_.begin()));
    forgetRoll();
}

void OriginalspiritLayer::chooseKind(int kind) {
    kind_ = kind;
    for (CRadioBtn* radio : radios_) {
        if (radio) radio->activateBtn(radio == radios_[size_t(kind)], false);
    }
    offer(Buttons::train);
    updatePrices();
}

// He may have turned to another way to train meanwhile. A quick player takes a roll before it comes.
void OriginalspiritLayer::offerRoll() {
    showRoll(true);
    const auto subject = spirit();
    if (!subject) return;
    subject->isRollSeen = true;
    if (!subject->isTaking()) offer(Buttons::decide);
}

void OriginalspiritLayer::forgetRoll() {
    if (const auto subject = spirit()) subject->dropRoll();
    showRoll(false);
}

void OriginalspiritLayer::offer(Buttons buttons) {
    for (const int tag : {kAcceptTag, kDropTag})
        enablePart(this, tag, buttons == Buttons::decide);
    enablePart(this, kTrainTag, buttons == Buttons::train);
}

// ---- A roll

bool OriginalspiritLayer::testTrainingForGold() const {
    const auto hero = leadHero();
    const std::vector<VipCapability>& levels = vipTables().vipLevels;
    if (!hero) return false;
    const VipCapability* own = hero->vip();
    if (own && own->goldCulture) return true;
    for (size_t level = size_t(hero->get_VipLevel()) + 1; level < levels.size(); ++level) {
        if (!levels[level].goldCulture) continue;
        gameApp().notifyChargeGold("元宝培养VIP%u开放，当前VIP等级不足，是否充值？", unsigned(level));
        return false;
    }
    gameApp().notifyChargeGold("元宝不足");
    return false;
}

void OriginalspiritLayer::btnHatch(engine::Object*) {
    const auto subject = spirit();
    if (!subject) return;
    // Without pills no VIP level would help.
    if (subject->isForGold(kind_) && subject->hasPillsFor(kind_) && !testTrainingForGold()) return;
    if (subject->Startculture(kind_)) {
        offer(Buttons::decide);
        unansweredRequests().onFailure([page = engine::Weak(this)] {
            const auto training = page ? page->spirit() : nullptr;
            if (!training || training->hasRoll()) return;
            CLeadInfoLayer::Close(nullptr);
            page->offer(Buttons::train);
        });
        if (CLeadInfoLayer::ShowLead(kAcceptStep, this, nullptr)) {
            CLeadInfoLayer::SaveLeadInfo(kTrainStep);
            CLeadInfoLayer::SaveLeadInfo(kAcceptStep);
        }
    }
    gameApp().WriteOperateLog(Log_Spirit, 0, kind_);
}

void OriginalspiritLayer::btnHatchOK(engine::Object*) {
    CLeadInfoLayer::Close(nullptr);
    const auto subject = spirit();
    if (!subject || !subject->SureCulture()) return;
    gameApp().WriteOperateLog(Log_Spirit, 1, kind_);
    offer(Buttons::train);
}

void OriginalspiritLayer::btnHatchCancel(engine::Object*) {
    CLeadInfoLayer::Close(nullptr);
    forgetRoll();
    offer(Buttons::train);
}

// ---- Pop-ups

void OriginalspiritLayer::btnDesc(engine::Object*) {
    CLeadInfoLayer::Close(nullptr);
    if (!rules_)
        rules_ = UIXMLMgr::createLayerWithXmlByPath<CRuleLayer>(
            "ui/config/pet/ui_config_originalsprit_rule.xml", this);
    if (rules_) rules_->setVisible(true);
}

void OriginalspiritLayer::openWays(unsigned page) {
    CLeadInfoLayer::Close(nullptr);
    if (!ways_)
        ways_ = UIXMLMgr::createLayerWithXmlByPath<COriginalspiritGetResourceLayer>(
            "ui/config/pet/ui_config_getoriginalsprit.xml", this);
    if (!ways_) return;
    ways_->setVisible(true);
    ways_->setVisibleLayer(page);
}

void OriginalspiritLayer::btnAddqianneng(engine::Object*) {
    openWays(0);
}

void OriginalspiritLayer::btnAddpeiyangdan(engine::Object*) {
    openWays(1);
}

}  // namespace Tarnhold
