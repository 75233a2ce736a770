// The control types of item, unit and skill icons.
#include "Classes/UI/Controller/game/icons/BuddyIconCtl.h"
#include "Classes/UI/Controller/game/icons/CeremonyIconCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtlForSell.h"
#include "Classes/UI/Controller/game/icons/PetIconCtl.h"
#include "Classes/UI/Controller/game/icons/SkillIconCtl.h"
#include "Classes/UI/Controller/game/icons/SkillKeyCtl.h"
#include "Classes/UI/Controller/layout/CXmlLoader.h"
#include "foundation/log.h"

namespace Tarnhold {
namespace {

bool hasIconType(const IconCtl& icon, const ControlXml& xml, const char* loader) {
    if (xml.has("icon_type")) return true;
    logLine("%s::initFromXml faild: cannot find attribute of icon_type from t=[%d]", loader, icon.getUITag());
    return false;
}

bool initItemIcon(ItemIconCtl& icon, const ControlXml& xml) {
    return hasIconType(icon, xml, "CItemIconCtlXmlLoader") &&
           icon.initWithIconClassify(ItemIconClassify(xml.integer("icon_type")));
}

bool initBuddyIcon(BuddyIconCtl& icon, const ControlXml& xml) {
    return hasIconType(icon, xml, "CBuddyIconCtlXmlLoader") &&
           icon.initWithIconClassify(BuddyIconClassify(xml.integer("icon_type")));
}

template <class Icon>
void setLabels(Icon& icon, const ControlXml& xml) {
    icon.show_name = xml.flag("show_name");
    icon.show_lev = xml.flag("show_lev");
}

}  // namespace

void registerIconControls(UIXMLMgr& layouts) {
    registerControl<ItemIconCtl>(layouts, "item_icon", {.init = initItemIcon, .background = kIconBackground});
    registerControl<ItemIconCtlForSell>(layouts, "item_sell_ctl");
    registerControl<BuddyIconCtl>(layouts, "buddy_icon",
                                  {.init = initBuddyIcon, .set = setLabels, .background = kIconBackground});
    registerControl<PetIconCtl>(layouts, "pet_icon", {.set = setLabels, .background = kIconBackground});
    registerControl<CeremonyIconCtl>(
        layouts, "ceremony_icon_unit",
        {.after = [](CeremonyIconCtl& icon, const ControlXml&) { icon.setVisible(false); }});
    registerControl<SkillIconCtl>(layouts, "skill_unit", {.set = setLabels, .background = {.z = -1}});
    registerControl<SkillKeyCtl>(
        layouts, "skill_key_unit",
        {.background = kIconBackground, .tinted = false, .ready = &SkillKeyCtl::initAfterCreate});
}

}  // namespace Tarnhold
