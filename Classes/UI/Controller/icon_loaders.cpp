// The control types of item, unit and skill icons.
#include "Classes/UI/Controller/CXmlLoader.h"

namespace Tarnhold {

void registerIconControls(UIXMLMgr&) {}

}  // namespace Tarnhold
