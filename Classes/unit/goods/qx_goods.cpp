// Goods: how they are made, what forging and gems add to them, and how the server's state text is read.
#include "Classes/unit/goods/qx_goods.h"

#include <algorithm>
#include <cstdlib>

#include "Classes/att/attribute_content.h"
#include "Classes/att/forge_tables.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/netpkt/packets_common.h"
#include "Classes/rules/item_effectors.h"

namespace Tarnhold {

namespace {

// What strengthens a blade strengthens a spell as well.
void addToMainStat(BattleData& bonus, const ItemAttribute& item, BattleData::Stat amount) {
    const auto stat = BattleDataExClassify(item.getValidValueIndex());
    if (stat == BattleDataExClassify::None) return;
    BattleData more;
    more[stat] = amount;
    if (stat == BattleDataExClassify::PhysicDamage) more[BattleDataExClassify::MagicDamage] = amount;
    bonus += more;
}

BattleData::Stat mainStat(const ItemAttribute& item) {
    return item.getValueByIndex(item.getValidValueIndex());
}

int forgeBonusOf(const ItemAttribute& item, unsigned level) {
    if (item.slot > EquipSlot_LastOrdinary) {
        auto step = theAtt.GetMagicEquipForgeData(item.slot, int(level - 1));
        return step ? step->statBonus : 0;
    }
    auto row = theAtt.GetItemForgeData(item.slot, int(level), int(item.level));
    return row ? row->statBonus : 0;
}

uint32_t rollAptitude(PetEggAttribute::AptitudeRange range) {
    if (range.max <= range.min) return 0;
    const uint32_t rolled = range.min + uint32_t(lrand48()) % (range.max - range.min);
    return (rolled + 99) / 100 * 100;
}

}  // namespace

ItemRef::ItemRef(unsigned itemId) : record(theAtt.table<ItemAttribute>().find(itemId)) {}
ItemRef::ItemRef(const _GUID& guid) : record(theAtt.table<ItemAttribute>().find(guid)) {}

QXGoods::QXGoods(const ItemAttribute& item)
    : record(&item),
      stackOrDurability(item.stacks ? 1 : int(item.maxStack)),
      holes_(item.gemSockets ? 1 : 0) {
    if (item.classify == ItemClassify_PetEgg) RandomPetEggAtt();
    if (item.slot > EquipSlot_LastOrdinary) set_ForgeLev(item.forgeLevel);
}

GoodsPtr QXGoods::make() {
    static const ItemAttribute nothing;
    GoodsPtr goods = make(&nothing);
    goods->stackOrDurability = 0;
    return goods;
}

GoodsPtr QXGoods::make(ItemRef item) {
    return item.record ? GoodsPtr::make(*item.record) : nullptr;
}

GoodsPtr QXGoods::make(const GoodsNetDefine& define) {
    GoodsPtr goods = make(define.itemId);
    if (!goods) return nullptr;
    goods->slot = define.slot;
    goods->stackOrDurability = int(define.stackOrDurability);
    goods->set_Xml(define.xml);
    return goods;
}

size_t QXGoods::make(GoodsList& out, const ItemCounts& counts) {
    for (auto [guid, count] : counts) {
        const ItemRef item = guid;
        while (item.record && count > 0) {
            QXGoods& goods = *out.emplace_back(make(item));
            if (item.record->stacks) goods.stackOrDurability = std::min(count, goods.get_MaxStack());
            count -= goods.get_Stack();
        }
    }
    return out.size();
}

bool QXGoods::isEquipAvailable(const GoodsPtr& goods) {
    return goods && ItemAttribute::isEquipment(goods->record);
}

bool QXGoods::isUseAvailable(const GoodsPtr& goods) {
    return goods && ItemAttribute::isUsableItem(goods->record);
}

bool QXGoods::isSellAvailable(const GoodsPtr& goods) {
    return goods && !goods->record->disableSale;
}

int QXGoods::get_Stack() const {
    return record->stacks ? stackOrDurability : 1;
}

int QXGoods::get_MaxStack() const {
    return record->stackLimit();
}

int QXGoods::get_Durable() const {
    return record->stacks ? 0 : stackOrDurability;
}

// ---- Forging and gems

void QXGoods::set_ForgeLev(unsigned level) {
    forgeLevel_ = level;
    if (level == 0) return;
    using Stat = BattleData::Stat;
    const int bonus = forgeBonusOf(*record, level);
    forgeBonus_ = {};
    addToMainStat(forgeBonus_, *record, mainStat(*record).x ? Stat{bonus, 0} : Stat{0, bonus});
}

BattleData::Stat QXGoods::getValue() const {
    const BattleData::Stat own = mainStat(*record);
    const BattleData::Stat forged = forgeBonus_.getValueByIndex(record->getValidValueIndex());
    return {own.x + forged.x, own.y + forged.y};
}

bool QXGoods::hasEmptyHole() const {
    return std::ranges::count(holes_, nullptr) > 0;
}

void QXGoods::DigHole() {
    if (holes_.size() < record->gemSockets) holes_.push_back(nullptr);
}

void QXGoods::InlayGem(unsigned gemItemId) {
    InlayGem(gemItemId, unsigned(std::ranges::find(holes_, nullptr) - holes_.begin()));
}

void QXGoods::InlayGem(unsigned gemItemId, unsigned hole) {
    setGem(hole, ItemRef(gemItemId).record);
}

void QXGoods::DismountGem(unsigned hole) {
    setGem(hole, nullptr);
}

void QXGoods::setGem(unsigned hole, const ItemAttribute* gem) {
    if (hole >= holes_.size()) return;
    holes_[hole] = gem;
    updateInlayGemBD();
}

void QXGoods::copyGemsInfo(const GoodsPtr& other) {
    if (!other) return;
    const size_t count = std::max(holes_.size(), other->holes_.size());
    holes_ = other->holes_;
    holes_.resize(count);
    updateInlayGemBD();
}

void QXGoods::updateInlayGemBD() {
    if (holes_.empty()) return;
    gemBonus_ = {};
    for (const ItemAttribute* gem : holes_) {
        if (gem) addToMainStat(gemBonus_, *gem, mainStat(*gem));
    }
}

void QXGoods::RandomPetEggAtt() {
    auto effector = effectorOf<Item_Pet_Effector>(record);
    const PetEggAttribute* egg = effector ? effector->GetPetAtt() : nullptr;
    petStrength = egg ? rollAptitude(egg->strength) : 0;
    petIntelligence = egg ? rollAptitude(egg->intelligence) : 0;
    petPhysique = egg ? rollAptitude(egg->physique) : 0;
}

// ---- The state text

void QXGoods::set_Xml(const XString& text) {
    xml_ = text;
    SerializeXml(1, 0);
}

bool QXGoods::SerializeXml(int read, int) {
    if (!read) return true;
    XmlParse state;
    if (!state.Parse(xml_)) return false;
    uint32_t level = 0;
    XmlFields x(state, true);
    x.decimal("MoneyT", priceKind)("Money", price)("InBuy", bought)("Forge", level);
    x("PetStrength", petStrength)("PetIntelligence", petIntelligence)("PetPhysique", petPhysique);
    if (level) set_ForgeLev(level);
    if (const XString* gems = state.FindAttrib("Gems")) readGems(*gems);
    return true;
}

void QXGoods::readGems(const XString& text) {
    std::vector<XString> entries = piecesOf(text, ";", false);
    if (entries.empty()) entries.emplace_back();  // each piece has its first hole
    holes_.assign(std::min<size_t>(entries.size(), record->gemSockets), nullptr);
    for (size_t hole = 0; hole < holes_.size(); ++hole) {
        if (entries[hole].IsEmpty()) continue;
        holes_[hole] = ItemRef(PropertyGridEditor::PropertyConvert<_GUID>::FromString(entries[hole])).record;
    }
    updateInlayGemBD();
}

}  // namespace Tarnhold
