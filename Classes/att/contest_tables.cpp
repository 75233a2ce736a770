// The draws of the time prison's boxes, and awards of the dynasty war with empty pieces.
#include "Classes/att/contest_tables.h"

#include <cstdlib>

namespace Tarnhold {
namespace {

int drawCopper(std::span<const TimePrisionAtt::Chance> chances) {
    int64_t total = 0;
    for (const auto& chance : chances)
        total += chance.weight;
    if (total <= 0) return 0;

    int64_t draw = lrand48() % total;
    for (const auto& chance : chances) {
        if (draw < chance.weight) return chance.copper;
        draw -= chance.weight;
    }
    return 0;
}

}  // namespace

int TimePrisionAtt::GetCommonCopper() const {
    return drawCopper(commonBox);
}

int TimePrisionAtt::GetCoinCopper() const {
    return drawCopper(goldBox);
}

bool DynastyJoin::Serialize(const XString& item) {
    return readCells(piecesOf(item, "&", false), points, prize);
}

bool DynastyPoint::Serialize(const XString& item) {
    return readCells(piecesOf(item, "&", false), wins, points);
}

}  // namespace Tarnhold
