// How stars scale aptitudes: a list of ranges.
#include "Classes/att/pet_tables.h"

namespace Tarnhold {

bool PetUpStarTable::Serialize(const XString& item) {
    const std::vector<XString> parts = piecesOf(item, "-");
    if (parts.size() < stars.size()) return false;
    for (size_t i = 0; i < stars.size(); ++i)
        if (!readPieces(parts[i], stars[i].lowPercent, stars[i].highPercent)) return false;
    return true;
}

}  // namespace Tarnhold
