// The skills that the hero has learned, by their ids (0 is an empty key or slot), and his outfit.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

namespace Tarnhold {
class HeroAttribute;
class SkillAttribute;
class XmlFields;
}  // namespace Tarnhold

namespace localserver {

struct Hero;
struct Session;

struct Skills {
    std::vector<uint32_t> active, others;
    std::array<uint32_t, 5> keys{}, passiveSlots{};
    std::array<uint32_t, 2> famousSlots{};
    uint32_t xp = 0;

    const Tarnhold::SkillAttribute* ofLine(const Tarnhold::SkillAttribute& anyLevel) const;  // or null
    void learn(const Tarnhold::SkillAttribute& record);  // a level takes the places of the one before

    void fields(Tarnhold::XmlFields& x);  // in the player's file as in the subject
};

std::vector<const Tarnhold::SkillAttribute*> commonBlows(const Tarnhold::HeroAttribute& profession);

// The normal attack with its combo, and the active and burst skills, cost nothing: they come with the level
// and go on free keys.
void addStartingSkills(Hero& hero, const Tarnhold::HeroAttribute& profession);
void grantSkillsOfLevel(Session& session);

void teachSkill(Session& session, const Tarnhold::SkillAttribute& record);  // and tell the client
void tellOfSkills(Session& session);  // of all: the client may have missed some
void tellOfSlots(Session& session);   // which of them he uses
bool readBook(Session& session, const Tarnhold::SkillAttribute* record);  // false: he has that line already
bool changeFashion(Session& session, int fashion, bool byItem);  // false: his profession has no such outfit

}  // namespace localserver
