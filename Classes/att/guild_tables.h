// The tables of the guild: its levels, functions and skills, and what is given to it.
#pragma once

#include "Classes/att/cells.h"
#include "Classes/att/row_lookup.h"

namespace Tarnhold {

struct GuildLevelAtt {
    int exp = 0;  // needed to leave the level
    int maxMembers = 0;
    int dailyStamina = 0;
    int dailyGold = 0;
    int worshipExpPercent = 0;

    bool FromCSV(Cells line) {
        return readCells(line, unread, exp, maxMembers, dailyStamina, dailyGold, worshipExpPercent);
    }
};

// A function of a guild, such as its hall, and when it opens.
struct GuildTipAtt {
    int function = 0;
    XString text;
    int guildLevel = 0;

    bool FromCSV(Cells line) { return readCells(line, function, text, guildLevel); }
};

// How far a guild of some level can raise a skill.
struct GuildSkillAtt {
    int skill = 0;  // the ID of its first level
    int guildLevel = 0;
    int maxSkillLevel = 0;

    bool FromCSV(Cells line) { return readCells(line, skill, guildLevel, maxSkillLevel); }
};

// A donation to the guild.
struct GuildContributionAtt {
    int contribution = 0;
    int prestige = 0;
    int price = 0;
    int points = 0;  // for the guild or its skill; may be left out

    bool Serialize(const XString& item) {
        return readPieces(item + "&0", contribution, prestige, price, points);
    }
};

struct GuildTables {
    std::vector<GuildLevelAtt> guildLevels;   // level
    std::vector<GuildTipAtt> guildFunctions;  // 2: the hall, 4: the academy
    std::vector<GuildSkillAtt> guildSkillRows;
    RowGroups<GuildSkillAtt> guildSkillRowsOfSkill;
    std::vector<GuildSkillAtt> guildSkills;            // the first row of each skill
    std::vector<GuildContributionAtt> guildDonations;  // 0 to 2: prayers, 3 to 5: materials
    std::vector<int> GuildQiFuList;
};

const GuildTables& guildTables();  // all empty until everything is loaded

}  // namespace Tarnhold
