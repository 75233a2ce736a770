// What all figures of the game have in common, and what those that fight have besides.
#pragma once

#include "Classes/att/attributes.h"
#include "Classes/att/battle_data.h"

namespace Tarnhold {

class RoleAttribute : public Attributes {
public:
    XString showName;  // what the player reads; Name is internal
    int32_t level = 0;
    int32_t profession = 0;
    XString title;
    XString action;  // the file that lists the figure's animations
    XString headIcon, headIcon2;
    XString info;
    XString sound, hitSound;
    float hue = 0, saturation = 0, lightness = 0;  // changes to the figure's colours
    int32_t vipLevel = 0;                          // in no file: a unit keeps it in its copy of the record

    void fields(XmlFields& x) override;
};

class BattleAttribute : public RoleAttribute {
public:
    BattleData stats;
    _GUID skill;
    uint32_t lifeBars = 0;                   // a boss's life is shown in so many bars
    uint32_t bodyWidth = 1, bodyHeight = 1;  // in cells
    _GUID ai;
    std::vector<_GUID> skills;

    void fields(XmlFields& x) override;

protected:
    void heroStatFields(XmlFields& x);
};

// An entry of a role's list of animations.
class ActionAttribute : public Attributes {
public:
    XString file;

    void fields(XmlFields& x) override;
};

}  // namespace Tarnhold
