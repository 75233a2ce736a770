// The control types of mission rows.
#include "Classes/UI/Controller/game/MainMissionTrackCtl.h"
#include "Classes/UI/Controller/game/rows/mission_rows.h"
#include "Classes/UI/Controller/layout/CXmlLoader.h"

namespace Tarnhold {

namespace {

template <class Row>
void readColours(Row& row, const ControlXml& xml) {
    MissionColours& colours = row.colours;
    colours.normal = xml.colour("color3_normal").value_or(colours.normal);
    colours.complete = xml.colour("color3_complete").value_or(colours.complete);
    colours.invalid = xml.colour("color3_invalid").value_or(colours.invalid);
}

}  // namespace

void registerMissionControls(UIXMLMgr& layouts) {
    registerControl<MissionListUnit>(layouts, "mission_list_ctl", {.set = readColours});
    registerControl<MissionTrackListUnit>(
        layouts, "mission_track_ctl",
        {.set = readColours, .ready = &MissionTrackListUnit::onAfterChildPrepared});
    registerControl<MainMissionTrackCtl>(layouts, "main_mission_track_ctl", {.background = kIconBackground});
}

}  // namespace Tarnhold
