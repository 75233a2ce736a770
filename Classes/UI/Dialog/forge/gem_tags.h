// The controls of the gem page's layout, ui_config_equipment_gem.xml.
#pragma once

namespace Tarnhold::GemTag {

enum {
    kComposePageToo = 995,
    kProgress = 1003,
    kSparkStart = 1004,
    kSpark = 1005,
    kEffectSize = 1006,  // as large as the effect of a success is drawn
    kCount = 1998,
    kBag = 17003,
    kEmptyBag = 17004,
    kSocketPage = 17010,
    kSockets = 17011,
    kComposePage = 17020,
    kSource = 17021,
    kResult = 17023,
    kComposeButton = 17024,
    kGold = 17026,
    kCopper = 17027,
    kStock = 17028,
    kCopperPrice = 116013,
    kGoldPrice = 116014,
};

}  // namespace Tarnhold::GemTag
