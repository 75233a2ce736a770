// The one player: all that is kept from one run of the server to the next.
#pragma once

#include <optional>
#include <vector>

#include "Classes/unit/hero/hero_profile.h"
#include "foundation/text.h"
#include "localserver/companions.h"
#include "localserver/contests.h"
#include "localserver/home.h"
#include "localserver/lotteries.h"
#include "localserver/offers.h"
#include "localserver/progress.h"
#include "localserver/skills.h"
#include "localserver/society.h"
#include "localserver/states.h"
#include "localserver/timers.h"
#include "localserver/wallets.h"

namespace localserver {

// Of an account or a hero: one that fits into messages and can be read back from the player's file.
bool isUsableName(const XString& name);
// A file that is there but can't be read, which the log tells. After a start as root it belongs to root: who
// takes it for a missing or a damaged one writes over it.
bool isOutOfReach(const XString& path);

// A subject's document as it stands, in place of the one that its feature would write.
struct Subject {
    XString name, xml;

    void fields(Tarnhold::XmlFields& x);
};

struct Hero : Tarnhold::HeroProfile {
    Hero() { stored(Tarnhold::SingleValue_Stamina) = 120; }

    XString name;
    _GUID guid;
    int profession = 2;
    int level = 1;
    XString scene;  // file below scene/
    int x = 0, y = 0;
    int64_t nextStaminaTime = 0;  // 0: none is on its way
    int32_t day = 0;              // of which his daily counts are

    std::vector<Subject> subjects;
    Timers timers;
    std::vector<State> states;
    Wallets wallets;
    Skills skills;
    int fashionByItem = 0;
    Progress progress;
    Companions companions;
    Home home;
    Society society;
    Famous famous;
    Arena arena;
    Tower tower;
    Duels duels;
    Spirit spirit;
    Offers offers;
    Lotteries lotteries;
    Tombs tombs;

    void fields(Tarnhold::XmlFields& x);
};

struct Player {
    XString account;  // empty until somebody logs in
    XString passwordHash;
    std::optional<Hero> hero;

    // False, and nothing changes, for an unusable name, or a password that is empty or over 511 bytes.
    bool setAccount(const XString& name, const XString& password);
    // Until one was right each takes long to look at, and nobody is answered meanwhile.
    bool hasPassword(const XString& password);

    void fields(Tarnhold::XmlFields& x);

private:
    XString password_;  // once it is known; never kept
};

// With an empty path it does nothing. As it was before the server's start it is kept beside it, as .old.
class PlayerFile {
public:
    explicit PlayerFile(const XString& path) : path_(path), old_(path + ".old") {}

    // From the old one when the file is damaged; false when that is no better.
    bool load(Player& player);
    bool wasDamaged() const { return wasDamaged_; }
    // Writes when he has changed, so that no answer has to think of it. False when he isn't safe.
    [[nodiscard]] bool keep(Player& player);

private:
    const XString path_, old_;
    XString kept_;
    bool wasDamaged_ = false;
    bool isOldKept_ = true;  // or there is none to keep
};

}  // namespace localserver
