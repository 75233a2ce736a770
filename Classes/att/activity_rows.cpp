// Waiting times of online awards, and the draws of the time prison's boxes.
#include "Classes/att/activity_rows.h"

#include <cstdlib>

#include "Classes/att/text_forms.h"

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

bool OnlineAwardAttribute::FromCSV(Cells line) {
    XString duration;
    bool whole = readCells(line, duration, copper, gold, dropList);
    seconds = PropertyGridEditor::TimeSecondConvert::FromString(duration);
    return whole;
}

int TimePrisionAtt::GetCommonCopper() const {
    return drawCopper(commonBox);
}

int TimePrisionAtt::GetCoinCopper() const {
    return drawCopper(goldBox);
}

}  // namespace Tarnhold
