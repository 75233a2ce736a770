// The rows of an item's description, and how it comes and goes.
#include "Classes/UI/Controller/game/descriptions/ItemDescCtl.h"

#include <climits>

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/MagicEquipLevCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/game/icons/quality_colours.h"
#include "Classes/UI/Controller/game/rows/item_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/forge_tables.h"
#include "Classes/att/pet_quality.h"
#include "Classes/att/role_attribute.h"
#include "Classes/att/screen_tables.h"
#include "Classes/common/bits.h"
#include "Classes/rules/item_effectors.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "foundation/translate.h"

namespace Tarnhold {
namespace {

// ---- The texts. An empty one hides its line.

BattleData::Stat mainStat(const ItemAttribute& item, const QXGoods* goods) {
    if (goods && goods->get_ForgeLev() > 0) return goods->getValue();
    BattleData::Stat stat = item.getValueByIndex(unsigned(item.getValidValueIndex()));
    // Magic equipment may be born with stars.
    const auto* step =
        item.isMagic() ? theAtt.GetMagicEquipForgeData(item.slot, item.forgeLevel - 1) : nullptr;
    if (step) stat.x += step->statBonus;
    return stat;
}

XString statText(const ItemAttribute& item, const QXGoods* goods) {
    const int index = item.getValidValueIndex();
    return index ? XString(BattleDataTitleWide(index)) + ": " + statAmountText(mainStat(item, goods)) : "";
}

XString professionText(const ItemAttribute& item, const HeroParts& hero) {
    const auto allowed = uint32_t(item.professions);
    if (hasBit(allowed, hero.get_Profession())) return {};
    XString text = translate("需求职业:");
    for (int profession = 0; profession < kProfessionCount; ++profession) {
        if (hasBit(allowed, profession)) text += professionName(profession);
    }
    return text;
}

XString effectText(const ItemAttribute& item) {
    const XString effect = item.effector ? item.effector->GetDescription() : XString();
    if (effect.IsEmpty()) return {};
    if (item.classify == ItemClassify_InternalDan) return translateFormat("宠物内丹：%s", effect.c_str());
    const XString afterUse = translate("使用后");
    return effect.view().starts_with(afterUse.view()) ? effect : afterUse + effect;  // some say it themselves
}

XString descriptionText(const ItemAttribute& item) {
    XString text = item.description;
    text.Replace("\\r\\n", "\n");
    if (!text.IsEmpty() || item.classify != kFragment) return text;
    const auto* recipe = effectorOf<Item_Fragment_Effector>(&item);
    const ItemAttribute* whole = recipe ? ItemRef(recipe->wholeItem).record : nullptr;
    if (!whole) return {};
    return translateFormat("%d个%s可以合成一个%s", int(recipe->count), item.Name.c_str(),
                           whole->Name.c_str());
}

XString priceText(const ItemAttribute& item, const QXGoods* goods) {
    if (item.sellPrice == 0) return {};
    const int64_t price = int64_t(item.sellPrice) * (goods ? goods->get_Stack() : 1);
    return XString(translate("出售价格:")) + " " + MoneyConvert(int(std::min<int64_t>(price, INT_MAX)));
}

// ---- The two grids

template <class Row>
void addRows(CommonGrid& grid, const char* name) {
    constexpr int kRows = 6;
    for (int i = 0; i < kRows; ++i) {
        if (auto* row = UIXMLMgr::createNodeFromCommonCtlName<Row>(name)) grid.addUnit(row, i, i, false);
    }
    grid.placeUnits(false);
}

// A row for each of the first records; a grid without any is hidden.
template <class Row, class Record>
void showInRows(CommonGrid& grid, const std::vector<const Record*>& records) {
    grid.setVisible(!records.empty());
    for (size_t i = 0; engine::Node * row : grid.getUnits()) {
        row->setVisible(i < records.size());
        if (i < records.size()) static_cast<Row*>(row)->setData(records[i++]);
    }
}

template <class Record>
std::vector<const Record*> knownRecords(const auto& entries, auto guidOf) {
    std::vector<const Record*> records;
    for (const auto& entry : entries) {
        if (auto* record = theAtt.table<Record>().find(std::invoke(guidOf, entry))) records.push_back(record);
    }
    return records;
}

}  // namespace

bool ItemDescCtl::initAfterCreate() {
    if (!findControls(kWaysHeadingTag) || !need(gems_, kGemsTag) || !need(magicLevel_, kMagicLevelTag) ||
        !need(ways_, kWaysTag) || !need(nameRule_, kNameRuleTag) ||
        !need(descriptionRule_, kDescriptionRuleTag) || !need(ground_, kGroundTag)) {
        return false;
    }
    gemsRule_ = find(kGemsRuleTag);
    nameRule_->setVisible(true);
    ground_->setVisible(true);
    addRows<InlayedGemInfoCtl>(*gems_, "gem_info_ctl");
    addRows<ObtainWayInfoCtl>(*ways_, "obtain_way_info_ctl");
    return true;
}

bool ItemDescCtl::setItem(const ItemAttribute* item, const GoodsPtr& goods, engine::Node* anchor,
                          const ItemDescButtons& buttons) {
    if (!item || !anchor || !getParent()) return false;
    const auto* icon = dynamic_cast<ItemIconCtl*>(anchor);
    item_ = item;
    goods_ = goods;
    anchor_ = anchor;
    place_ = icon ? icon->getIconClassify() : ItemIcon_Plain;
    setBtnFunc(buttons);
    if (const auto hero = leadHero()) updateContent(*hero);
    openBeside(anchor);
    return true;
}

engine::Rgb ItemDescCtl::getEquality(int quality) {
    constexpr engine::Rgb kColours[] = {{255, 255, 255}, {102, 255, 131}, {107, 191, 255},
                                        {235, 102, 255}, {255, 255, 255}, {255, 30, 30}};
    return kColours[quality >= 0 && quality < std::ssize(kColours) ? quality : 0];
}

// ---- The rows

void ItemDescCtl::updateContent(const HeroParts& hero) {
    const ItemAttribute& item = *item_;
    setLine(kNameTag, item.Name);
    line(kNameTag)->setColor(getEquality(item.quality));
    setLine(kStatTag, statText(item, goods_.get()));
    setLine(kLevelTag, item.requiredLevel ? figureText("需求等级:", item.requiredLevel) : "");
    setLine(kProfessionTag, professionText(item, hero));
    setLine(kEffectTag, effectText(item));
    setLine(kPriceTag, priceText(item, goods_.get()));
    setLine(kDescriptionTag, descriptionText(item));
    descriptionRule_->setVisible(line(kDescriptionTag)->isVisible());
    showForgeLevel();
    showPetEgg();
    showGems();
    showObtainWays();
    arrangeRows();
}

void ItemDescCtl::showForgeLevel() {
    const bool ordinary = item_->slot >= EquipSlot_First && item_->slot <= EquipSlot_LastOrdinary;
    setLine(kForgeTag, goods_ && ordinary ? figureText("强化等级:", goods_->get_ForgeLev()) : "");
    magicLevel_->setVisible(goods_ && item_->isMagic());
    if (magicLevel_->isVisible()) magicLevel_->setData(goods_->get_ForgeLev());
}

void ItemDescCtl::showPetEgg() {
    const auto* egg = item_->classify == ItemClassify_PetEgg ? effectorOf<Item_Pet_Effector>(item_) : nullptr;
    const bool hatches = egg && egg->eggClassify == Item_Pet_Effector::Hatches && egg->GetPetAtt();
    const XString quality = XString(translate("宠物品质: ")) + " " + petQualityName(item_->quality);
    setLine(kPetQualityTag, hatches ? quality : "");
    line(kPetQualityTag)->setColor(qualityColour(item_->quality));
    if (!hatches || !goods_) return setLine(kPetAptitudeTag, "");
    const int64_t aptitude = int64_t(goods_->petStrength) + goods_->petIntelligence + goods_->petPhysique;
    setLine(kPetAptitudeTag, figureText("宠物资质: ", aptitude / 100));
}

void ItemDescCtl::showGems() {
    showInRows<InlayedGemInfoCtl>(*gems_, goods_ ? goods_->get_Holes() : std::vector<const ItemAttribute*>());
    if (gemsRule_) gemsRule_->setVisible(gems_->isVisible());
}

// The famous persons who give it take the place of all other ways.
void ItemDescCtl::showObtainWays() {
    if (place_ != ItemIcon_Bag && place_ != ItemIcon_Material && place_ != ItemIcon_Last) {
        ways_->setVisible(false);
    } else if (item_->obtainByFamous.empty()) {
        showInRows<ObtainWayInfoCtl>(
            *ways_, knownRecords<ObtainWayAttribute>(item_->obtainWays, &ObtainWayUnit::way));
    } else {
        showInRows<ObtainWayInfoCtl>(*ways_,
                                     knownRecords<FamousAttribute>(item_->obtainByFamous, std::identity()));
    }
    line(kWaysHeadingTag)->setVisible(ways_->isVisible());
}

void ItemDescCtl::arrangeRows() {
    std::vector<Node*> rows = {line(kNameTag),
                               nameRule_,
                               line(kForgeTag),
                               magicLevel_,
                               line(kStatTag),
                               line(kPetQualityTag),
                               line(kPetAptitudeTag),
                               line(kLevelTag),
                               line(kProfessionTag),
                               line(kEffectTag),
                               line(kPriceTag),
                               descriptionRule_,
                               line(kDescriptionTag),
                               gemsRule_,
                               gems_,
                               line(kWaysHeadingTag),
                               ways_};
    std::erase(rows, nullptr);
    const float unusedRule = descriptionRule_->isVisible() ? 0 : descriptionRule_->getContentSize().height;
    const float bottom = stackRows(rows, unusedRule);

    // The ground lies behind all rows below the name, and reaches a little beyond them.
    constexpr float kBelow = 3, kAbove = 2;
    const float height = line(kNameTag)->getPosition().y - bottom + kBelow + kAbove;
    ground_->setPosition({ground_->getPosition().x, bottom - kBelow});
    ground_->setScaleY(height / ground_->getContentSize().height);
}

// ---- Coming and going

void ItemDescCtl::setVisible(bool visible) {
    using namespace engine;
    stopAllActions();
    DescPanel::setVisible(visible);
    if (!visible) return CLeadInfoLayer::Close(nullptr);
    setScale(0.1f);
    runAction(Sequence::create(Ease::backOut(ScaleTo::create(0.2f, 1)),
                               Call::create(this, &ItemDescCtl::callbackVisibleTrue)));
}

// The guide points a new player to the first button, for the one item that its step is about.
void ItemDescCtl::callbackVisibleTrue() {
    using enum ItemDescFuncClassify;
    constexpr unsigned kHatchStep = 153, kFirstInlayStep = 510, kInlayStep = 512, kEquipStep = 551;
    DescPanel::callbackVisibleTrue();
    const ItemDescFuncClassify first = functions_.empty() ? None : functions_.front();
    if (first != Hatch && first != Inlay && first != Equip) return;
    const unsigned step = first == Hatch ? kHatchStep : first == Inlay ? kInlayStep : kEquipStep;
    const auto* row = rowOrNothing(screenTables().guideSteps, CLeadInfoLayer::CheckShow(step, this));
    if (!row || row->subject != item_->Guid) return;
    CLeadInfoLayer::ShowLead(step, this, nullptr);
    if (step != kInlayStep) return;
    for (unsigned done = kFirstInlayStep; done <= kInlayStep; ++done)
        CLeadInfoLayer::SaveLeadInfo(done);
}

}  // namespace Tarnhold
