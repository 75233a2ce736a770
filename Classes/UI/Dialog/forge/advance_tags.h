// The controls of the advancing page's layout, ui_config_equipment_advanced.xml.
#pragma once

namespace Tarnhold::AdvanceTag {

// Most layouts leave some of them out.
enum {
    kForgeLevelInWords = 2018,
    kHeroLevelInWords = 2019,
    kName = 2022,
    kNextName = 2023,
    kForgeLevelToo = 2034,
    kForgeLevelNeededToo = 2036,
    kValue = 2220,
    kForgeLevelNeededAgain = 2223,
    kMaterialName = 2225,
    kGrade = 2230,
    kForgeLevelNeededLater = 16008,
    kGrid = 116002,
    kIcon = 116003,
    kMaterial = 116004,
    kNextIcon = 116005,
    kNextValue = 116006,
    kForgeLevel = 116007,
    kForgeLevelNeeded = 116008,
    kMaterialCount = 116009,
    kGold = 116010,
    kCopper = 116011,
    kNextGrade = 116012,
    kCopperPrice = 116013,
    kGoldPrice = 116014,
    kButton = 116017,
    kStat = 116020,
    kEmptyHint = 116021,
};

}  // namespace Tarnhold::AdvanceTag
