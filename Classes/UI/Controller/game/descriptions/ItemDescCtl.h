// The pop-up that describes an item beside the icon that was tapped, and offers what can be done with it.
#pragma once

#include "Classes/UI/Controller/game/descriptions/DescPanel.h"
#include "Classes/UI/Controller/game/descriptions/item_desc_buttons.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class CommonGrid;
class MagicEquipLevCtl;
class QXGoods;
class HeroParts;

class ItemDescCtl : public DescPanel {
    // ---- what it shows: ItemDescCtl.cpp
public:
    static constexpr const char* kLayout = "ui/config/ui_config_itemdesc.xml";
    enum Tag {
        kNameTag = 1,
        kForgeTag,
        kStatTag,
        kLevelTag,
        kProfessionTag,
        kDescriptionTag,
        kPriceTag,
        kEffectTag,
        kPetQualityTag,
        kPetAptitudeTag,
        kWaysHeadingTag,
        kWaysTag,
        kNameRuleTag,
        kDescriptionRuleTag,
        kGemsRuleTag,
        kGroundTag,
        kMagicLevelTag = 18,
        kGemsTag,
    };

    bool initAfterCreate() override;
    // Shows it. The goods may be empty. False without an item, an anchor or a parent.
    bool setItem(const ItemAttribute* item, const stl::shared_ptr<QXGoods>& goods, engine::Node* anchor,
                 const ItemDescButtons& buttons);
    ItemIconClassify getAnchorClassify() const { return place_; }  // ItemIcon_Plain for what is no item icon
    static engine::Rgb getEquality(int quality);                   // the colour of an item's name

    void setVisible(bool visible) override;
    void callbackVisibleTrue() override;

protected:
    engine::Node* getDescribed() const override { return anchor_ ? anchor_->getParent() : nullptr; }

private:
    void updateContent(const HeroParts& hero);
    void showForgeLevel();
    void showPetEgg();
    void showGems();
    void showObtainWays();
    void arrangeRows();

    const ItemAttribute* item_ = nullptr;
    stl::shared_ptr<QXGoods> goods_;
    engine::Weak<engine::Node> anchor_;  // its list may be rebuilt while this is open
    ItemIconClassify place_ = ItemIcon_Plain;

    MagicEquipLevCtl* magicLevel_ = nullptr;
    CommonGrid *gems_ = nullptr, *ways_ = nullptr;
    engine::Node *nameRule_ = nullptr, *descriptionRule_ = nullptr, *gemsRule_ = nullptr, *ground_ = nullptr;

    // ---- what its buttons do: ItemDescCtl_buttons.cpp
public:
    static void openSkillOf(const ItemAttribute& book);

private:
    static ButtonKind kindOf(ItemDescFuncClassify function);
    void setBtnFunc(const ItemDescButtons& buttons);
    void onButton(size_t index) override;
    // These answer whether the panel has done its work and closes.
    bool perform(ItemDescFuncClassify function);
    bool performOnGoods(ItemDescFuncClassify function, HeroParts& hero);
    bool askToDiscard(const HeroParts& hero);
    void onDelItemConfirmCallback();

    ItemDescButtons functions_;
};

}  // namespace Tarnhold
