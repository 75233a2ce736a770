// The hero's pets and buddies.
#pragma once

#include "Classes/netpkt/packets_pet.h"

namespace Tarnhold {
class XmlFields;
}

namespace localserver {

struct Pet : Tarnhold::PetNetDefine {
    void fields(Tarnhold::XmlFields& x);
};

struct Buddy {
    uint32_t id = 0;  // of a BuddyAttribute
    uint32_t level = 1, experience = 0;
    bool dismissed = false;

    void fields(Tarnhold::XmlFields& x);
};

struct Companions {
    Pet* pet(uint32_t index) { return index - 1 < pets.size() ? &pets[index - 1] : nullptr; }  // from 1
    void removePet(uint32_t index);

    std::vector<Pet> pets;
    std::vector<Buddy> buddies;    // the hired before the dismissed: his place, from 1, is his unit
    Tarnhold::PetAptitudes offer;  // the latest roll, which he may still take
};

Companions startingCompanions();

}  // namespace localserver
