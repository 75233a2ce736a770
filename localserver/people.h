// The other players. Nobody keeps them: a place, counted from the strongest, and the world's day tell all.
#pragma once

#include "localserver/player.h"

namespace localserver {

struct Person {
    XString name;
    uint8_t profession = 2;
    uint16_t level = 12;
    uint32_t combat = 240, vipLevel = 0, fashion = 0;
    uint32_t pet = 0, petQuality = 0;  // that he takes into fights
};

constexpr unsigned kPeople = 500;

// The world is as old as the hero's time in it.
inline unsigned worldsDay(const Hero& hero) {
    return hero.GetSingleValue(Tarnhold::SingleValue_LoginDays);
}

XString nameOfRival(unsigned place, bool inChinese = false);
unsigned placeOfStroller(unsigned number);
Person personAt(unsigned place, unsigned day);
std::optional<Person> findPerson(const XString& name, unsigned day);  // also a townsman
Hero heroOf(const Person& person);                                    // as strong as he is said to be
Person personOf(const Hero& hero);
// He himself, too. Whom nobody knows has only just begun.
Person personCalled(const Hero& hero, const XString& name);
unsigned placeOfEqual(const Hero& hero);  // of the one who is about as strong

// The boards, as the client numbers them. All but the strongest's and the highest levels' have an order of
// their own.
enum Board : uint32_t { Board_Combat, Board_Level, Board_Gold, Board_Pets, Board_Duels, Board_Count };
Person personOnBoard(Board board, unsigned place, unsigned day);
unsigned valueOnBoard(Board board, unsigned place, unsigned day);
unsigned placeOnBoard(Board board, unsigned value, unsigned day);  // of whoever has so much; 501 is the last

}  // namespace localserver
