// The controls of the advancing page's layout, ui_config_equipment_advanced.xml.
#pragma once

namespace Tarnhold::AdvanceTag {

enum {
    kName = 2022,
    kNextName = 2023,
    kValue = 2220,
    kMaterialName = 2225,
    kGrade = 2230,
    kIcon = 116003,
    kMaterial = 116004,
    kNextIcon = 116005,
    kNextValue = 116006,
    kForgeLevel = 116007,
    kForgeLevelNeeded = 116008,
    kMaterialCount = 116009,
    kNextGrade = 116012,
    kCopperPrice = 116013,
    kGoldPrice = 116014,
    kButton = 116017,
    kStat = 116020,
};

}  // namespace Tarnhold::AdvanceTag
