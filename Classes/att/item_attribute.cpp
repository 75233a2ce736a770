// The attributes of items.
#include "Classes/att/item_attribute.h"

#include <algorithm>

namespace Tarnhold {

// Binds items and the ways of obtaining them to XML, one `fields` serving both directions, and
// defines what copying an item means. The copy constructor goes through the assignment, so that
// one place decides it.
void ObtainWayAttribute::fields(XmlFields& x) {
    Attributes::fields(x);
    x("ObtainWayDes", description)("IconPath", icon);
    x.decimal("ItemObtainClassify", classify)("DLvels", stageLevels);
}

ItemAttribute::ItemAttribute(const ItemAttribute& other) : Attributes(), ItemProperties() {
    *this = other;
}

// The target keeps its own values of the members that aren't copied. The effector is cloned, so
// that the two items don't share one.
ItemAttribute& ItemAttribute::operator=(const ItemAttribute& other) {
    if (this == &other) return *this;
    Attributes::operator=(other);
    ItemProperties::operator=(other);
    effector = other.effector ? other.effector->Clone() : nullptr;
    return *this;
}

// Indexes start at 1, which leaves 0 free to mean none.
int ItemAttribute::getValidValueIndex() const {
    for (unsigned index = 1; index <= BattleData::kStatCount; ++index) {
        if (getValueByIndex(index) != BattleData::Stat()) return int(index);
    }
    return 0;
}

// Without `stacks` the maximum may be a durability, so it is ignored. The clamp turns 0 into 1 and
// keeps values above INT32_MAX from becoming negative in the cast.
int ItemAttribute::stackLimit() const {
    return stacks ? int(std::clamp<uint32_t>(maxStack, 1, INT32_MAX)) : 1;
}

void ItemAttribute::fields(XmlFields& x) {
    Attributes::fields(x);
    x("Level", level)("RequireLevel", requiredLevel).decimal("RequireProf", professions);
    x.decimal("Slot", slot).decimal("Classify", classify);
    x.decimal("Quality", quality).decimal("GemClassify", gemClassify);
    walletField(x, wallet);
    x("ValidSecs", validSeconds)("ExpireSecs", expireSeconds);
    x("Desc", description)("strDesc1", secondDescription)("IconPath", icon);
    x("SellPrice", sellPrice)("BuyPrice", buyPrice);
    x("StackEnable", stacks)("DecCountAfterUse", usedUp)("DeleteOnZeroStack", deleteOnZeroStack);
    x("DisableSale", disableSale)("DisableAbandon", disableAbandon)("MaxStackDurable", maxStack);
    if (x.reads && maxStack == 0) maxStack = 1;
    x("Unique", unique)("InlaySlotCount", gemSockets)("ForgeLev", forgeLevel)("ActFile", actFile);
    x("nNpcGuid", npc)("GuidForge", forge)("RefPopulace", populaces).child("BD", stats);
    // Only reading handles the effector, whose object is made from the element's node.
    if (x.reads)
        x.child("Effector", [&](XmlFields& element) { effector = ItemEffector::read(element.node); });
    x.children("ObtainWay", obtainWays)("ObtainByFamous", obtainByFamous);
}

}  // namespace Tarnhold
