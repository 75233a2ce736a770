// The hero's home: his farm, the pet house and the throne.
#pragma once

#include <vector>

#include "foundation/xstring.h"

namespace Tarnhold {
class XmlFields;
}

namespace localserver {

struct Home {
    // As the client reads it.
    struct Field {
        enum : int { kEmpty = 1, kGrowing = 2, kRipe = 3 };

        int state = kEmpty, level = 1;
        int kind = 0, quality = 0;

        void fields(Tarnhold::XmlFields& x);
    };

    Field* field(unsigned index) { return index < farm.size() ? &farm[index] : nullptr; }
    void fields(Tarnhold::XmlFields& x);  // of the client's document, too
    void farmFields(Tarnhold::XmlFields& x);
    void beginDay();
    void rename(const XString& before, const XString& now);

    std::vector<Field> farm = {Field()};

    int petHouse = 1;               // a ChickenState
    unsigned cleanings = 0;         // since it was last opened
    std::vector<XString> cleaned;   // whose pet houses he has cleaned today, his own among them
    std::vector<XString> cleaners;  // who has cleaned his
    unsigned returned = 0;          // so often have friends done so today

    XString goddess, guest;   // in whose throne his own gathers, and whose gathers in his
    bool favourDone = false;  // her host has sent his own once
    unsigned thefts = 0;      // today
};

}  // namespace localserver
