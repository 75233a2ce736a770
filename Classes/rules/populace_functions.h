// The things that town NPCs offer.
#pragma once

#include "Classes/att/goods_drop.h"
#include "Classes/att/item_sale_attribute.h"
#include "Classes/att/populace_function.h"
#include "Classes/att/wallet_classify.h"

namespace Tarnhold {

// Declares the offers of town NPCs as small rule classes that read their data in fields and do
// their work in one virtual method. PopulaceFunction adds the classification to the common base,
// and its subclasses override act, which the base calls after checking the hero.
// UncheckedPopulaceFunction replaces that interaction with one that goes straight to open. A
// subclass therefore picks its base by whether the check is to be made again at the moment of use.
template <class Self, int classify = PopulaceFunctionEffector::Plain>
class PopulaceFunction : public Cloneable<Self, PopulaceFunctionEffector> {
public:
    // Lets a caller that holds only the base class tell the kinds apart without a cast. Offers
    // that name no kind report Plain.
    int GetEffectorClassify() const override { return classify; }
};

// Opens its dialog for anyone: the talk has disabled its button for a hero who fails the check.
template <class Self>
class UncheckedPopulaceFunction : public PopulaceFunction<Self> {
public:
    // Final, so no subclass can bring the check back in here. Hero and NPC are ignored and may be
    // null, and the result is 1 whatever open does. CheckInteraction is still inherited and can be
    // asked separately.
    int OnInteraction(const PopulaceFunctionEffector::Hero&,
                      const PopulaceFunctionEffector::Npc&) const final {
        open();
        return 1;
    }

private:
    // Empty rather than pure, so that an offer without a dialog can still be created; using it
    // then only returns 1.
    virtual void open() const {}
};

class PopulaceFunction_Shop_Effector
    : public PopulaceFunction<PopulaceFunction_Shop_Effector, PopulaceFunctionEffector::Shop> {
public:
    WalletClassify wallet{};  // the bag that opens beside the shop
    ItemSaleSetAttribute goods;

    void fields(XmlFields& x) override;

private:
    void act(const QXPopulaceUnit& npc) const override;
};

// Has no fields of its own: its dialog gets nothing but the NPC's id, unlike the shop, which hands
// over its goods.
class PopulaceFunction_TreasureShop_Effector
    : public PopulaceFunction<PopulaceFunction_TreasureShop_Effector,
                              PopulaceFunctionEffector::TreasureShop> {
    void act(const QXPopulaceUnit& npc) const override;
};

// The gate to another town. The server moves the hero; his way-finding picks a gate by its scene.
class PopulaceFunction_SwitchScene_Effector : public PopulaceFunction<PopulaceFunction_SwitchScene_Effector> {
public:
    // Neither the scene nor the location goes into the gate request, which carries the NPC's id
    // and the errand's pending command.
    XString scene;
    TPoint<int32_t> location;

    // An override has to call the base's fields as well, or the conditions and other common data
    // would not be read.
    void fields(XmlFields& x) override { PopulaceFunction::fields(x("Scene", scene)("Location", location)); }

private:
    void act(const QXPopulaceUnit& npc) const override;
};

class PopulaceFunction_GotoBattleScene_Effector
    : public PopulaceFunction<PopulaceFunction_GotoBattleScene_Effector> {
public:
    uint32_t battle = 0;

    void fields(XmlFields& x) override { PopulaceFunction::fields(x("Battle", battle)); }

private:
    // Overrides the base's act, so no talk request is sent for this offer. The check in
    // OnInteraction still applies.
    void act(const QXPopulaceUnit&) const override {}
};

class PopulaceFunction_BattleActivityLayer_Effector
    : public PopulaceFunction<PopulaceFunction_BattleActivityLayer_Effector,
                              PopulaceFunctionEffector::BattleActivity> {
    // Looks up the inherited activity and passes both its battle and its id to the dialog.
    void act(const QXPopulaceUnit& npc) const override;
};

class PopulaceFunction_BattleActivityFixTimeLayer_Effector
    : public PopulaceFunction<PopulaceFunction_BattleActivityFixTimeLayer_Effector,
                              PopulaceFunctionEffector::FixTimeActivity> {
    // Makes the same lookup as the battle activity offer but passes on only the record's id.
    void act(const QXPopulaceUnit& npc) const override;
};

// A tomb, for a hero whom the tomb-raiding dialog has sent to one.
class PopulaceFunction_OpenMoJin_Effector
    : public PopulaceFunction<PopulaceFunction_OpenMoJin_Effector, PopulaceFunctionEffector::MoJin> {
public:
    // Asks for a fitting errand before the usual conditions, so the same hero can be refused at
    // one time and admitted at another.
    int CheckInteraction(const Hero& hero) const override;

private:
    void act(const QXPopulaceUnit& npc) const override;
};

class PopulaceFunction_OpenGuiBai_Effector
    : public PopulaceFunction<PopulaceFunction_OpenGuiBai_Effector, PopulaceFunctionEffector::GuiBai> {
    void act(const QXPopulaceUnit& npc) const override;
};

class PopulaceFunction_BattleStage_Effector
    : public UncheckedPopulaceFunction<PopulaceFunction_BattleStage_Effector> {
    void open() const override;
};

class PopulaceFunction_RedeemCode_Effector
    : public UncheckedPopulaceFunction<PopulaceFunction_RedeemCode_Effector> {
    void open() const override;
};

class PopulaceFunction_GlobalMap_Effector
    : public UncheckedPopulaceFunction<PopulaceFunction_GlobalMap_Effector> {
    void open() const override;
};

// ---- These are not registered, so no table can name them.

class PopulaceFunction_HireBuddy_Effector
    : public UncheckedPopulaceFunction<PopulaceFunction_HireBuddy_Effector> {
public:
    std::vector<_GUID> buddies;

    void fields(XmlFields& x) override { PopulaceFunction::fields(x("Buddies", buddies)); }
};

// This and the next two keep the empty open, so they differ from each other only in type.
class PopulaceFunction_FireBuddy_Effector
    : public UncheckedPopulaceFunction<PopulaceFunction_FireBuddy_Effector> {};
class PopulaceFunction_BuddyRank_Effector
    : public UncheckedPopulaceFunction<PopulaceFunction_BuddyRank_Effector> {};
class PopulaceFunction_BuddyInherit_Effector
    : public UncheckedPopulaceFunction<PopulaceFunction_BuddyInherit_Effector> {};

class PopulaceFunction_EquipGem_Effector
    : public UncheckedPopulaceFunction<PopulaceFunction_EquipGem_Effector> {
    void open() const override;
};

class PopulaceFunction_BattleCopy_Effector : public PopulaceFunction<PopulaceFunction_BattleCopy_Effector> {
public:
    // Replaces the whole interaction, so neither CheckInteraction nor act is run.
    int OnInteraction(const Hero&, const Npc&) const override;
};

// Only adds data. It keeps the base's act, so a hero who passes the check causes a talk request.
class PopulaceFunction_Battle_Effector : public PopulaceFunction<PopulaceFunction_Battle_Effector> {
public:
    GoodsDropInstance drop;
    std::array<_GUID, 10> formation;
    XString scene;
    int32_t exp = 0, money = 0;

    void fields(XmlFields& x) override {
        PopulaceFunction::fields(x);
        // The drop reads its fields from the same element, after the formation, scene and rewards.
        drop.fields(x("Formation", formation)("Scene", scene)("Exp", exp)("Money", money));
    }
};

class PopulaceFunction_AwardRandom_Effector : public PopulaceFunction<PopulaceFunction_AwardRandom_Effector> {
public:
    GoodsDropInstance drop;
    int32_t exp = 0, money = 0, gold = 0;

    void fields(XmlFields& x) override {
        PopulaceFunction::fields(x);
        drop.fields(x("Exp", exp)("Money", money)("Gold", gold));
    }
};

// Goes through Cloneable again so that a clone has this type and not that of its parent. The drop,
// the rewards and their fields are inherited unchanged.
class PopulaceFunction_FinishBattleCopy_Effector
    : public Cloneable<PopulaceFunction_FinishBattleCopy_Effector, PopulaceFunction_AwardRandom_Effector> {
public:
    bool CheckBattleCopyFinished(HeroParts*, QXPopulaceUnit*) const { return false; }
};

}  // namespace Tarnhold
