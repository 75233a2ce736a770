// The outfits; the layout is ui_config_fashion_layer.xml.
#include "Classes/UI/Dialog/hero/fashion_layer.h"

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hero/fashion_unit_ctl.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/fashion_attribute.h"
#include "Classes/subject/hero/qx_subject_fashion.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/checked_format.h"

namespace Tarnhold {

namespace {

enum Tag {
    kVipTag = 1000,
    kFiguresTag = 1001,
    kBonusesTag = 1101,
    kStandTag = 3000,
    kButtonsTag = 3001,  // in the order of the actions
    kCellsTag = 7000,
};
constexpr int kProfessions = kProfessionCount - 1;

using enum BattleDataExClassify;
constexpr BattleDataExClassify kStats[] = {PhysicDamage, PhysicDefence, MagicDamage,
                                           MagicDefence, MaxLife,       Critical};

}  // namespace

const CallbackTable<FashionLayer> FashionLayer::callbacks = {
    {"btnCharge", &FashionLayer::btnChargeCallBack},
    {"btnDress", &FashionLayer::btnDressCallBack},
    {"btnUndress", &FashionLayer::btnUndressCallBack},
};

bool FashionLayer::initAfterCreate() {
    if (!leadHero() || !need(cells_, kCellsTag)) return false;
    InitDatas();
    btnFashionChoosedCallBack(cells_->getUnit(int(leadHero()->fashionClassify)));
    // What a recharge has opened to him may come only after he is back from it.
    figuresChanged_ = leadHero()->figures->fashionEvent.subscribe([this](FashionClassify, int) { renew(); });
    return true;
}

void FashionLayer::renew() {
    UpdateDatas();
    UpdateShowBTType();
}

// Each profession has as many outfits.
void FashionLayer::InitDatas() {
    const int profession = leadHero()->get_Profession();
    const int count = int(theAtt.table<FashionAttribute>().size()) / kProfessions;
    for (int i = 0; i < count; ++i) {
        const FashionAttribute* outfit = FashionAttribute::find(profession, i);
        if (!outfit) {
            FashionAttribute::logMissing(profession, i);
            break;
        }
        auto* cell = UIXMLMgr::createNodeFromCommonCtlName<FashionUnitCtl>("common_fashion_unit");
        if (!cell) return;
        cell->SetUnit(outfit);
        cell->setListener(this, &FashionLayer::btnFashionChoosedCallBack);
        cells_->addUnit(cell, i, i, false);
    }
    cells_->placeUnits(false);
}

void FashionLayer::btnFashionChoosedCallBack(engine::Node* cell) {
    chosen_ = dynamic_cast<FashionUnitCtl*>(cell);
    if (!chosen_) return;
    updateChooseFrame();
    ShowActionShape();
    renew();
}

void FashionLayer::updateChooseFrame() {
    for (const auto& cell : cells_->getUnits())
        static_cast<FashionUnitCtl*>(cell.get())->setChoose(cell.get() == chosen_);
}

void FashionLayer::ShowActionShape() {
    constexpr float kScale = 1.5f;
    figure_.show(find(kStandTag), chosen_->getOutfit(), kScale);
}

// His own figures stand beside what the chosen outfit would add. They hold that of the best one that he may
// wear, worn or not.
void FashionLayer::UpdateDatas() {
    const auto hero = leadHero();
    if (!hero || !hero->unit().battleData || !chosen_) return;
    const int vipLevel = hero->get_VipLevel();
    const FashionAttribute* counted = QXFashionSubject::bestRecordAt(vipLevel);
    setPartText(this, kVipTag, formatWithNumber("VIP%d", vipLevel));
    for (int i = 0; i < int(std::size(kStats)); ++i) {
        const int bonus = chosen_->getOutfit()->stats[kStats[i]].x;
        const int own = (*hero->unit().battleData)[kStats[i]].x - (counted ? counted->stats[kStats[i]].x : 0);
        setPartText(this, kFiguresTag + i, numberText(own));
        setPartText(this, kBonusesTag + i, formatWithNumber("+%d", bonus));
        showPart(this, kBonusesTag + i, bonus > 0);
    }
}

// ---- The button

void FashionLayer::UpdateShowBTType() {
    const auto fashion = leadSubject(&HeroParts::fashionSubject);
    if (!chosen_ || !fashion) return;
    if (chosen_->getTag() == 0) return ShowBTType(kNothing);
    switch (fashion->_TestChangeFashionRtType(unsigned(chosen_->getTag()))) {
        case QXFashionSubject::Allowed:
            return ShowBTType(kDress);
        case QXFashionSubject::AlreadyWorn:
            return ShowBTType(kUndress);
        case QXFashionSubject::NoSuchFashion:
        case QXFashionSubject::VipTooLow:
            return ShowBTType(kCharge);
    }
}

void FashionLayer::ShowBTType(Action action) {
    for (int i = kCharge; i < kNothing; ++i)
        showPart(this, kButtonsTag + i, i == action);
}

void FashionLayer::btnDressCallBack(engine::Object*) {
    const auto fashion = leadSubject(&HeroParts::fashionSubject);
    if (!chosen_ || !fashion) return;
    fashion->ChangeFashion(unsigned(chosen_->getTag()));
    ShowBTType(kUndress);
}

void FashionLayer::btnUndressCallBack(engine::Object*) {
    if (const auto fashion = leadSubject(&HeroParts::fashionSubject)) fashion->ChangeFashion(0);
    ShowBTType(kDress);
}

void FashionLayer::btnChargeCallBack(engine::Object*) {
    openChargeInputDialog();
}

}  // namespace Tarnhold
