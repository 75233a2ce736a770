// The plain building blocks of every layout.
#include "Classes/UI/Controller/layout/CXmlLoader.h"

namespace Tarnhold {

void registerWidgetControls(UIXMLMgr& layouts) {
    registerContainerControls(layouts);
    registerPictureControls(layouts);
    registerLabelControls(layouts);
    registerButtonControls(layouts);
}

}  // namespace Tarnhold
