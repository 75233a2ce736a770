// The controls of the forge's layout, ui_config_equipment_forge.xml.
#pragma once

namespace Tarnhold::ForgeTag {

enum {
    kForgePage = 910,
    kResultSize = 1006,  // as large as the effect of a success is drawn
    kWithGold = 2013,
    kLevelNeeded = 2018,
    kName = 2022,
    kValue = 2041,
    kLevelToo = 2332,
    kGrid = 16002,
    kIcon = 16003,
    kStat = 16004,
    kNextValue = 16006,
    kLevel = 16007,
    kNextLevel = 16008,
    kCopper = 16010,
    kGold = 16011,
    kCopperPrice = 16013,
    kGoldPrice = 16014,
    kSparks = 16019,
    kGemTab = 16020,
    kForgeTab = 16021,
    kAdvanceTab = 16022,
    kComposeTab = 16023,
    kSuccessRate = 16032,
    kIncrease = 16033,
    kEmptyHint = 16034,
    kTabs = 17004,
};

}  // namespace Tarnhold::ForgeTag
