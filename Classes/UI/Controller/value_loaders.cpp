// The control types of values, counters, timers and the HUD's buttons.
#include "Classes/UI/Controller/CXmlLoader.h"

namespace Tarnhold {

void registerValueControls(UIXMLMgr&) {}

}  // namespace Tarnhold
