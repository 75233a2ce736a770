// The cells of the pet dialogs: a pet to choose, a follower, a slot for an inner elixir.
#pragma once

#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class ItemAttribute;
class QXPetUnit;

// "pet_choose_unit".
class PetChooseCtl : public Clickable<Tagged<engine::Node>> {
public:
    enum Tag { kHeadTag = 1, kQualityTag = 2, kStarsTag = 11 };

    void setBindUnit(const stl::shared_ptr<QXPetUnit>& pet);
    const stl::shared_ptr<QXPetUnit>& getBindUnit() const { return pet_; }

private:
    stl::shared_ptr<QXPetUnit> pet_;
};

// "pet_follow_unit". Its tag says what the follower lends: 0 strength, 1 intelligence, 2 physique. Clicks are
// the matter of the PetChooseCtl in it.
class PetFollowCtl : public Tagged<engine::Node> {
public:
    enum Tag { kPetTag = 102, kBonusTag = 104 };

    void setBindUnit(const stl::shared_ptr<QXPetUnit>& pet);  // it can't be emptied
    const stl::shared_ptr<QXPetUnit>& getBindUnit() const { return pet_; }

private:
    stl::shared_ptr<QXPetUnit> pet_;
};

// "pet_internaldan_ctl".
class PetInternalDanUnitCtl : public Clickable<Tagged<engine::Node>> {
public:
    enum Tag { kIconTag = 1, kLockTag, kCountTag, kQualityTag, kLevelTag, kOpenTag, kChosenTag = 10 };

    void SetUnit(int value);                                  // below 0 locked, 0 empty, else an item's id
    void SetUnit(const ItemAttribute* item, unsigned count);  // from the bag
    int getValue() const { return value_; }
    const ItemAttribute* getItem() const { return item_; }

    void SetLocked(bool locked);
    void setChoose(bool chosen);  // only an elixir is marked
    void setOpenState(bool canOpen);

private:
    void showElixir();

    const ItemAttribute* item_ = nullptr;
    int value_ = -1;
};

}  // namespace Tarnhold
