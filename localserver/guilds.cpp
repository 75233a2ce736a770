// The guilds of the people who stroll about the city.
#include "Classes/unit/qx_guild.h"
#include "foundation/translate.h"
#include "localserver/society.h"

namespace localserver {

using namespace Tarnhold;

namespace {

struct Sect {
    const char* name;
    int level;
    unsigned members;
    bool closed = false;
};
constexpr Sect kSects[] = {
    {"青云阁", 8, 50},   {"万剑山庄", 6, 45}, {"落霞门", 5, 38, true}, {"寒江派", 5, 31},  {"天机阁", 4, 27},
    {"飞雪山庄", 4, 35}, {"醉月楼", 3, 22},   {"紫竹林", 3, 9, true},  {"金刀堂", 3, 17},  {"逍遥谷", 2, 14},
    {"铁衣卫", 2, 25},   {"沧浪派", 2, 6},    {"漱玉斋", 1, 12, true}, {"无名客栈", 1, 3}, {"白鹿书院", 1, 8},
};

int positionOf(unsigned number) {
    constexpr unsigned kElders = 2;
    return number == 0         ? GuildPosition_Master
           : number <= kElders ? GuildPosition_Elder
                               : GuildPosition_Member;
}

}  // namespace

std::vector<Guild> strollersGuilds() {
    std::vector<Guild> guilds;
    unsigned first = 0;  // of its members
    for (const Sect& sect : kSects) {
        Guild& guild = guilds.emplace_back();
        guild.name = translate(sect.name);
        guild.announcement = translate("来者是客，留下便是一家人。");
        guild.level = sect.level;
        guild.exp = 12'345u * unsigned(sect.level) / 10;
        guild.closed = sect.closed;
        for (unsigned i = 0; i < sect.members; ++i)
            guild.members.push_back(
                {nameOfStroller((first + i) % kStrollers), positionOf(i), 37 * (sect.members - i)});
        first += 11;
    }
    return guilds;
}

}  // namespace localserver
