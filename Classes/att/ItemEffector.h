// The family of rules that say what using an item does.
#pragma once

#include "Classes/att/rule.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class QXEquipableUnit;
class QXGoods;

class ItemEffector : public Rule<ItemEffector> {
public:
    // What a test answers. A refusal has told the player why, where there is something to tell.
    enum Verdict : int { Refused = 0, Usable = 1, UsedOnReceipt = -1 };

    static void RegisterEffectors();

    virtual Verdict TestDoEffector(const QXEquipableUnit* unit,
                                   const stl::shared_ptr<QXGoods>& goods) const = 0;

    // The client's share of a use. True when the server is still to be asked for the rest.
    virtual bool DoEffector(QXEquipableUnit*, const stl::shared_ptr<QXGoods>&) const { return true; }

    XString GetDescription() const { return description.IsEmpty() ? describe() : description; }
    virtual bool IsAutoUse() const { return false; }

    XString description;  // empty: one is made from the settings

    void fields(XmlFields& x) override { x("desc", description); }

protected:
    virtual XString describe() const { return {}; }
};

}  // namespace Tarnhold
