// The control types of the rows of lists.
#include "Classes/UI/Controller/CXmlLoader.h"

namespace Tarnhold {

void registerRowControls(UIXMLMgr&) {}

}  // namespace Tarnhold
