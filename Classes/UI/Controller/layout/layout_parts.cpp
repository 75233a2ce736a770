// What figures on a map take from the layouts.
#include "Classes/common/layout_parts.h"

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/UIMgr.h"

namespace Tarnhold {

engine::Node* createCommonControl(const char* name) {
    return UIXMLMgr::createCommonCtrlByName(name);
}

void resizeControl(engine::Node* control, engine::Size size) {
    NodeUtil::resizeWithBackground(control, size);
}

const XString& vipRingFile(unsigned vipLevel) {
    return uiXml().VipRingImgPath[int64_t(vipLevel) - 1];
}

}  // namespace Tarnhold
