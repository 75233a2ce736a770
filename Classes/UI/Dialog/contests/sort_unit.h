// A place on a ranking board, with what it earns: "sort_normal_unit", and "sort_pet_unit" for the pets.
#pragma once

#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/layout/callback_protocols.h"
#include "Classes/netpkt/packets_arena.h"

namespace Tarnhold {

class ItemAttribute;

enum RankingBoard : unsigned { Board_Combat, Board_Level, Board_Recharge, Board_Pet, Board_DouShen };

constexpr engine::Rgb kRankingInk{65, 34, 22};

class SortUnitCtl : public Clickable<CommonNode>, public CallbackNodeProtocol {
public:
    LAYOUT_CALLBACKS(SortUnitCtl, CallbackNodeProtocol);
    enum Tag {
        kPlaceTag = 100,
        kNameTag = 101,
        kValueTag = 102,
        kBadgeTag = 103,
        kCountOrPetTag = 104,
        kPrizeTag = 105,
        kPetsCountTag = 106,
    };

    // The place counts from 0. The dialog shows the prize's description.
    void SetIndex(unsigned place, unsigned board, engine::Node* dialog);
    void UpDataUI(const TopListEntry& entry, unsigned board);
    void UpDataUI(const NetPacket_PetSoltTopList::Entry& entry);
    const XString& getName() const { return name_; }

private:
    void btnAwardCallback(engine::Object* button);

    XString name_;
    const ItemAttribute* prize_ = nullptr;
    engine::Node* dialog_ = nullptr;
};

// Of a row with these tags. The first places have badges, named by `family`, and the others their number.
void showRankBadge(const engine::Node& row, unsigned place, const char* family);

}  // namespace Tarnhold
