// The one player: all that is kept from one run of the server to the next.
#pragma once

#include <optional>
#include <vector>

#include "foundation/text.h"

namespace Tarnhold {
class XmlFields;
}

namespace localserver {

// Of an account or a hero: one that fits into messages and can be read back from the player's file.
bool isUsableName(const XString& name);

// One feature's state, as the client's subject of that name reads it.
struct Subject {
    XString name, xml;

    void fields(Tarnhold::XmlFields& x);
};

struct Hero {
    XString name;
    _GUID guid;
    int profession = 2;
    int level = 1;
    int copper = 0, gold = 0, stamina = 120;
    XString scene;  // file below scene/
    int x = 0, y = 0;
    std::vector<Subject> subjects;  // the client makes the missing ones itself

    void fields(Tarnhold::XmlFields& x);
};

struct Player {
    XString account;  // empty until somebody logs in
    XString passwordHash;
    std::optional<Hero> hero;

    // False, and nothing changes, for an unusable name, or a password that is empty or over 511 bytes.
    bool setAccount(const XString& name, const XString& password);
    bool hasPassword(const XString& password) const;

    void fields(Tarnhold::XmlFields& x);
};

// With an empty path it does nothing.
class PlayerFile {
public:
    explicit PlayerFile(const XString& path) : path_(path) {}

    bool load(Player& player);  // false for a file that is there but damaged
    void keep(Player& player);  // writes when he has changed, so that no answer has to think of it

private:
    XString path_;
    XString kept_;
};

}  // namespace localserver
