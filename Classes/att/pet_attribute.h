// Pets, and the eggs that they hatch from.
#pragma once

#include "Classes/att/attributes.h"

namespace Tarnhold {

class PetEggAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/PetEggAttribute.xml", 0x1A1DB6115270AB93};

    // Never empty once it is read: max lies above min.
    struct AptitudeRange {
        uint32_t min = 0, max = 0;

        void fields(XmlFields& x, const char* minName, const char* maxName) {
            x(minName, min)(maxName, max);
            if (max < min + 1) max = min + 1;
        }
    };

    AptitudeRange strength, intelligence, physique;
    uint32_t spendValue = 0;
    std::vector<_GUID> actFiles;

    void fields(XmlFields& x) override {
        Attributes::fields(x);
        strength.fields(x, "StrengthAptMinValue", "StrengthAptMaxValue");
        intelligence.fields(x, "IntelligenceAptMinValue", "IntelligenceAptMaxValue");
        physique.fields(x, "PhysiqueAptMinValue", "PhysiqueAptMaxValue");
        x("SpendValue", spendValue)("GuidActFiles", actFiles);
    }
};

class PetAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/PetAttribute.xml", 0x32929F155270AB7F};

    XString action;  // the file that lists the figure's animations
    XString headIcon;
    XString info;
    uint32_t scale = 100;  // per cent
    _GUID randomItems;     // an ItemSetAttribute, from which a new pet draws one item
    _GUID producedItems;

    void fields(XmlFields& x) override {
        Attributes::fields(x);
        x("Action", action)("HeadIcon", headIcon)("Info", info)("Scale", scale);
        x("RandomItemList", randomItems)("ProduceItemList", producedItems);
    }

    // Without one of its own it is shown as it is drawn.
    uint32_t shownScale() const { return scale ? scale : 100; }
};

}  // namespace Tarnhold
