// One thing in a wallet: a stack of an item, a piece of equipment with its forge level and gems, or an egg.
#pragma once

#include <utility>
#include <vector>

#include "Classes/att/battle_data.h"
#include "Classes/att/wallet_classify.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class ItemAttribute;
class QXGoods;
struct GoodsNetDefine;

using GoodsPtr = stl::shared_ptr<QXGoods>;
using GoodsList = std::vector<GoodsPtr>;
using ItemCounts = std::vector<std::pair<_GUID, int>>;

// An item, named by its record, its ID or its GUID. It has no record when the table doesn't know it.
struct ItemRef {
    ItemRef(const ItemAttribute* item) : record(item) {}
    ItemRef(unsigned itemId);
    ItemRef(const _GUID& guid);

    const ItemAttribute* record;
};

class QXGoods {
public:
    static GoodsPtr make();  // of an item that is nothing

    // Empty for an unknown item.
    static GoodsPtr make(ItemRef item);
    static GoodsPtr make(const GoodsNetDefine& define);

    // Appends the known items in as many stacks as they need, and returns the size of `out`.
    static size_t make(GoodsList& out, const ItemCounts& counts);

    explicit QXGoods(const ItemAttribute& item);

    static bool isEquipAvailable(const GoodsPtr& goods);
    static bool isUseAvailable(const GoodsPtr& goods);
    static bool isSellAvailable(const GoodsPtr& goods);

    int get_Stack() const;     // 1 for what doesn't stack
    int get_MaxStack() const;  // likewise
    int get_Durable() const;   // 0 for what stacks

    // ---- Forging and gems

    unsigned get_ForgeLev() const { return forgeLevel_; }  // magic equipment: 6 for a stage, 1 for a star
    void set_ForgeLev(unsigned level);                     // 0 leaves the bonus as it is
    const BattleData& get_ForgeBD() const { return forgeBonus_; }
    BattleData::Stat getValue() const;  // the item's main stat with its forge bonus

    int get_GemHoleCount() const { return int(holes_.size()); }
    const std::vector<const ItemAttribute*>& get_Holes() const { return holes_; }  // null: an empty one
    const ItemAttribute* get_Gem(unsigned hole) const {
        return hole < holes_.size() ? holes_[hole] : nullptr;
    }
    const BattleData& get_GemBD() const { return gemBonus_; }
    bool hasEmptyHole() const;

    void DigHole();
    void InlayGem(unsigned gemItemId);  // into the first empty hole
    void InlayGem(unsigned gemItemId, unsigned hole);
    void DismountGem(unsigned hole);
    void copyGemsInfo(const GoodsPtr& other);
    void updateInlayGemBD();

    void RandomPetEggAtt();

    // ---- The state text, which only the server writes

    void set_Xml(const XString& text);
    const XString& get_Xml() const { return xml_; }
    bool SerializeXml(int read, int flags);  // false for a text that is no XML

    const ItemAttribute* const record;  // never null
    int stackOrDurability = 0;

    // Where it lies: its wallet keeps these.
    WalletClassify wallet = WalletClassify::None;
    unsigned slot = 0;

    // An offer of the treasure shop.
    int32_t priceKind = 0;  // a MoneyClassify
    uint32_t price = 0;
    bool bought = false;

    // The aptitudes of an egg.
    uint32_t petStrength = 0, petIntelligence = 0, petPhysique = 0;

private:
    void setGem(unsigned hole, const ItemAttribute* gem);
    void readGems(const XString& text);

    unsigned forgeLevel_ = 0;
    std::vector<const ItemAttribute*> holes_;
    BattleData forgeBonus_, gemBonus_;
    XString xml_;
};

}  // namespace Tarnhold
