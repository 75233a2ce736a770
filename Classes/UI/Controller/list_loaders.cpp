// The control types of lists, tabs, wheels and bars.
#include "Classes/UI/Controller/CXmlLoader.h"

namespace Tarnhold {

void registerListControls(UIXMLMgr&) {}

}  // namespace Tarnhold
