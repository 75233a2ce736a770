// The hero among other players: his friends, his mail and his guild.
#pragma once

#include <vector>

#include "foundation/xstring.h"

namespace Tarnhold {
class XmlFields;
}

namespace localserver {

struct Session;

// The server has one real player. These keep him company: they chat, make friends and form a guild.
struct Townsman {
    const char* name;  // in Chinese
    uint8_t profession;
    uint16_t level;
    uint8_t vipLevel;
};
constexpr Townsman kTownsmen[] = {
    {"柳如烟", 2, 31, 3}, {"铁牛", 1, 24, 0}, {"沈星河", 3, 18, 6}, {"过路的侠客", 3, 12, 0}};

XString nameOf(const Townsman& townsman);
const Townsman* findTownsman(const XString& name);  // or null

// One of the crowd in the city. After so many their names begin anew.
constexpr unsigned kStrollers = 70;
XString nameOfStroller(unsigned number, bool inChinese = false);

struct Acquaintance {
    XString name;
    bool isFriend = true;  // else he is on the blacklist
    // Today:
    int stolenFields = 0;     // from which the hero has stolen, a bit each
    bool hasCleaned = false;  // the hero's pet house

    void fields(Tarnhold::XmlFields& x);
};

struct Mail {
    int64_t id = 0;
    XString type, title, text;
    XString attachments;  // "i=GUID*3&c=500&g=20&r=5": an item, copper, gold, reputation

    void fields(Tarnhold::XmlFields& x);
};

struct Guild {
    struct Member {
        XString name;
        int position = 3;
        uint32_t contribution = 0;

        void fields(Tarnhold::XmlFields& x);
    };

    struct Skill {
        uint32_t id = 0, exp = 0;

        void fields(Tarnhold::XmlFields& x);
    };

    explicit operator bool() const { return !name.IsEmpty(); }  // false while the hero is in none
    XString master() const;
    void fields(Tarnhold::XmlFields& x);

    XString name = {}, announcement = {};
    int level = 1;
    uint32_t exp = 0, saving = 0;
    bool closed = false;  // to applications
    int notifiedLevel = 0;
    std::vector<Member> members = {};
    std::vector<XString> applicants = {};
    std::vector<Skill> skills = {};
};

// All but the townsmen's. The first has fifty members; their skills are left out.
std::vector<Guild> strollersGuilds();

struct Society {
    const Mail& keep(Mail mail);  // with an id of its own
    void fields(Tarnhold::XmlFields& x);

    std::vector<Acquaintance> acquaintances;
    std::vector<Mail> mails;
    Guild guild;
    std::vector<Guild> leftGuilds;      // as they were when he left
    std::vector<XString> applications;  // to guilds that think it over
    int prayers = 0, helps = 0;         // today: his for the guild, and those of its members for him
};

void sendChatter(Session& session);  // some lines and notices, and a whisper
Society startingSociety();           // a friend, and a welcoming gift in the mail

}  // namespace localserver
