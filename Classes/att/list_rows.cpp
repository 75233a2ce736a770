// The items of the global lists that are more than pieces in a row.
#include "Classes/att/list_rows.h"

namespace Tarnhold {
namespace {

// Parses list items that need more than a plain split: here "5&&7" must give three pieces, the
// middle one empty, so that later pieces keep their columns.
std::vector<XString> piecesWithEmptyOnes(const XString& item) {
    std::vector<XString> pieces;
    _tovicSplitStringA(item, '&', pieces);
    return pieces;
}

}  // namespace

bool GuildContributionAtt::Serialize(const XString& item) {
    // "10&20&30" becomes "10&20&30&0", which gives 0 points.
    return readPieces(item + "&0", contribution, prestige, price, points);
}

bool DynastyJoin::Serialize(const XString& item) {
    return readCells(piecesWithEmptyOnes(item), points, prize);
}

bool DynastyPoint::Serialize(const XString& item) {
    return readCells(piecesWithEmptyOnes(item), wins, points);
}

bool PetUpStarTable::Serialize(const XString& item) {
    const std::vector<XString> parts = piecesOf(item, "-");
    // Fewer than six ranges are refused, more are ignored. A bad range leaves those before it
    // already stored.
    if (parts.size() < stars.size()) return false;
    for (size_t i = 0; i < stars.size(); ++i)
        if (!readPieces(parts[i], stars[i].lowPercent, stars[i].highPercent)) return false;
    return true;
}

}  // namespace Tarnhold
