// The parts of the world: zones, and the places on the world map.
#pragma once

#include "Classes/att/attributes.h"
#include "engine/values.h"

namespace Tarnhold {

class ZoneAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/ZoneAttribute.xml", 0x72A8C2965146C20E};

    XString copyName, copyImage;  // of its dungeon
    XString zoneName, zoneImage;
    uint32_t mission = 0;
    int32_t order = 0;
    XString scene;

    void fields(XmlFields& x) override {
        keyFields(x)("CopyName", copyName)("CopyImage", copyImage);
        x("ZoneName", zoneName)("ZoneImage", zoneImage)("Mission", mission)("Sort", order)("Scene", scene);
    }
};

class GlobalMapAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/GlobalMapAttribute.xml", 0x7B2C67BB5305687D};

    XString description;
    XString scene;
    XString picture;
    engine::Point bornLocation;  // where a hero arrives
    uint32_t mission = 0;
    int32_t minLevel = 0;

    void fields(XmlFields& x) override {
        Attributes::fields(x);
        x("Desc", description)("Scene", scene)("Pic", picture)("BornLocation", bornLocation);
        x("Mission", mission)("MinLevel", minLevel);
    }
};

}  // namespace Tarnhold
