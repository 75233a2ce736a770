// The pictures that the lists of the UI data name.
#include "Classes/UI/Controller/layout/ui_paths.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "foundation/checked_format.h"

namespace Tarnhold {

XString pathOrDefault(const XString& path, DefaultPicture standIn) {
    return path.IsEmpty() ? uiXml().ImgPath[int(standIn)] : path;
}

XString formatPath(PathFormat family, int number) {
    return formatWithNumber(uiXml().PathFormat[int(family)], number);
}

}  // namespace Tarnhold
