// The hero's farm.
#pragma once

#include <vector>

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
    void fields(Tarnhold::XmlFields& x);

    std::vector<Field> farm = {Field()};
};

}  // namespace localserver
