// The control types of mission rows.
#include "Classes/UI/Controller/CXmlLoader.h"

namespace Tarnhold {

void registerMissionControls(UIXMLMgr&) {}

}  // namespace Tarnhold
