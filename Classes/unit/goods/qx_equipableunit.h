// A unit that wears equipment and carries goods: the hero, his buddies, and other players.
//
// A Wallet_Test… tells the player why it refuses. The action of the same name runs its test and sends one
// request; the wallets change when the server answers.
#pragma once

#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/qx_battleunit.h"

namespace Tarnhold {

class QXHeroUnit;
enum MoneyClassify : int;
enum class WalletOperation : uint8_t;

class QXEquipableUnit : public QXBattleUnit {
public:
    static constexpr int kBackpackStep = 5;         // slots are bought so many at a time
    static constexpr int kMaterialsMissing = -100;  // as the advance refusal code

    ~QXEquipableUnit() override;

    void __set_Master(const stl::shared_ptr<QXHeroUnit>& hero);
    stl::shared_ptr<QXHeroUnit> get_Master() const;  // empty once he is gone
    virtual const _GUID& GetBuddyIdentify() const;   // all zero for who is no buddy

    // Null for a wallet that it doesn't have, whatever the number.
    QXWallet* get_Wallet(WalletClassify kind) const {
        return unsigned(kind) < kWalletCount ? wallets[unsigned(kind)].get() : nullptr;
    }
    QXWallet& makeWallet(WalletClassify kind, unsigned slots);  // an empty one of its own
    GoodsPtr get_Goods(WalletClassify kind, unsigned slot) const;
    GoodsPtr get_Equipment(unsigned slot) const { return get_Goods(WalletClassify::Equipment, slot); }
    unsigned get_ExteriorEquipID() const;  // 0 without such a piece

    // From its own wallets. Where many slots have changed, the slot is unsigned(QXWallet::kAllSlots).
    virtual void OnWalletChanged(unsigned unitIndex, WalletClassify kind, unsigned slot, int reserved);
    void FlushEquipAtt();

    // From the master's purse, and false without him. The second, for copper and gold, offers him more.
    bool canPay(MoneyClassify kind, int64_t price) const;
    bool testPay(MoneyClassify kind, int64_t price) const;

    std::array<stl::shared_ptr<QXWallet>, kWalletCount> wallets;  // a buddy shares all but the first
    unsigned teamIndex = 0;                                       // 0 the hero, n his n-th buddy
    BattleData equipStats, petStats;
    uint32_t shownPetId = 0;    // of the PetAttribute that follows it
    uint32_t shownFashion = 0;  // a viewed player's outfit; the hero has his in his profile

    // ---- Across its wallets: qx_equipableunit.cpp. A test answers 0 when all fits.

    int Wallet_NumOfItem(ItemRef item) const;  // without what the shops hold
    unsigned Wallet_DelItem(ItemRef item, unsigned count);
    bool Wallet_FindGoodsByClassifyAndLevel(ItemClassify kind, unsigned leastLevel) const;

    int Wallet_TestMergeItem(const ItemAttribute* item, int count) const;
    int Wallet_TestMergeItem(const GoodsPtr& goods) const;
    int Wallet_TestMergeOutStackItem(const ItemAttribute* item, int count) const;
    int Wallet_TestMergeItem(const GoodsList& list) const;
    int Wallet_TestAddItem(const ItemCounts& counts) const;

    // A list keeps the goods that didn't fit; the result is how many items those are.
    bool Wallet_MergeItem(const GoodsPtr& goods);
    int Wallet_MergeItem(GoodsList& list);
    int Wallet_MergeItem_UseEffector(GoodsList& list);  // what is used on receipt isn't stored
    int Wallet_MergeItem_UseEffector(const GoodsPtr& goods);

    // ---- Wearing, using and trading: qx_equipableunit_use.cpp

    bool Wallet_TestGoodsRequire(const GoodsPtr& goods) const;  // level and profession, without a word
    bool Wallet_TestEquipGoods(const GoodsPtr& goods) const;
    bool Wallet_TestDismountGoods(unsigned slot) const;
    bool Wallet_TestAbandonGoods(unsigned slot, WalletClassify kind) const;
    bool Wallet_TestUseGoods(const GoodsPtr& goods) const;

    bool Wallet_UseGoods(unsigned slot, WalletClassify kind);
    bool Wallet_ItemAddFamous(const GoodsPtr& goods);
    bool Wallet_ComposeFragment(const GoodsPtr& goods);

    // Asks the server, without any test. False when he has to wait first.
    bool sendWalletRequest(WalletOperation operation, WalletClassify kind, unsigned slot,
                           unsigned moneyKind = 0) const;

    // These change the wallets here and send nothing.
    bool Wallet_EquipGoods(unsigned slot, WalletClassify from, WalletSynchClassify synch);
    bool Wallet_DismountGoods(unsigned slot, WalletSynchClassify synch);
    bool Wallet_SaleGoods(unsigned backpackSlot, WalletSynchClassify synch);
    bool Wallet_BuybackGoods(unsigned listSlot);

    // ---- A larger backpack: qx_equipableunit_backpack.cpp

    bool GetBackPackAddCost(unsigned slotCount, int& cost) const;  // above 0 gold, below 0 copper
    bool Wallet_TestBackpackAdd(bool checkGold) const;
    void PressBackPackAdd(int slots);  // asks the player first
    void SendBackPackAdd(int slots);
    bool Wallet_BackpackAdd();  // here, without a request

    // ---- Better equipment: qx_equipableunit_forge.cpp. A slot is one of the worn equipment.

    bool Wallet_TestForgeGoods(unsigned slot, unsigned moneyKind) const;
    bool Wallet_ForgeGoods(unsigned slot, unsigned moneyKind);
    bool Wallet_ForgeGoodsFiveTimes(unsigned slot, unsigned moneyKind);

    bool Wallet_TestEquipAdvancedGoods(unsigned slot) const;
    int get_AdvanceRefusal() const { return advanceRefusal_; }  // of the last such test
    bool Wallet_EquipAdvanced(unsigned slot);

    bool Wallet_TestForgeMagicEquip(unsigned slot, bool stage, bool useGold, bool checkGold) const;
    bool Wallet_ForgeMagicEquip(unsigned slot, bool stage, bool useGold);

    // The red dots.
    bool IsShowForgeNotify() const;
    bool IsShowAdvanceNotify() const;
    bool IsShowNotify() const;  // something that is open to him

    // ---- Gems: qx_equipableunit_gems.cpp

    bool Wallet_TestDigHole(unsigned slot, bool checkGold) const;
    bool Wallet_DigHole(unsigned slot);
    bool Wallet_TestInlayGem(unsigned slot, unsigned gemBagSlot) const;
    bool Wallet_InlayGem(unsigned slot, unsigned gemBagSlot);
    bool Wallet_TestDismountGem(unsigned slot, unsigned hole) const;
    bool Wallet_DismountGem(unsigned slot, unsigned hole);

    // Two gems make one of the next level: both from the bag, or one of them in its hole.
    bool Wallet_TestComposeGems(unsigned gemItemId, unsigned count) const;
    bool Wallet_ComposeGems(unsigned gemItemId, unsigned count);
    unsigned getComposeMaxNum(unsigned gemItemId) const;
    bool Wallet_TestInlayComposeGem(unsigned slot, unsigned hole) const;
    bool Wallet_InlayComposeGem(unsigned slot, unsigned hole);

    bool IsShowInlayGemNotify() const;
    bool IsShowComposeGemNotify() const;

protected:
    void OnFinalDestroy() override;

private:
    std::weak_ptr<QXHeroUnit> master_;
    mutable int advanceRefusal_ = 0;
};

}  // namespace Tarnhold
