// Waiting times of online awards.
#include "Classes/att/activity_tables.h"

#include "Classes/att/text_forms.h"

namespace Tarnhold {

bool OnlineAwardAttribute::FromCSV(Cells line) {
    XString duration;
    bool whole = readCells(line, duration, copper, gold, dropList);
    seconds = PropertyGridEditor::TimeSecondConvert::FromString(duration);
    return whole;
}

}  // namespace Tarnhold
