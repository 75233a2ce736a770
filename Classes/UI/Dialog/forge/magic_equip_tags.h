// The controls of the layout of magic equipment, ui_config_equipment_magicequip.xml.
#pragma once

namespace Tarnhold::MagicTag {

enum {
    kCompanions = 18001,
    kSlots = 18002,
    kBag = 18003,
    kTabs = 18004,
    kTotals = 18005,  // and the next three, one for each slot
    kGold = 18080,
    kCrystals = 18081,
    kWayToMine = 18082,
    kWayToPieces = 18083,
    kNothingWorn = 18084,

    kStarPage = 18010,
    kSpare = 18012,
    kSpareCount = 18030,
    kStarButton = 18032,
    kStarForGoldButton = 18033,
    kStarGoldPrice = 18034,

    kStagePage = 18050,
    kCrystalPrice = 18070,
    kStageGoldPrice = 18071,
    kStageButton = 18072,
    kStageForGoldButton = 18073,
    kStarsMissing = 18074,
};

}  // namespace Tarnhold::MagicTag
