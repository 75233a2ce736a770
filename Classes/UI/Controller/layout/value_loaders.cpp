// The control types of values, counters, timers and the HUD's buttons.
#include "Classes/UI/Controller/controls/CLabelSpriteCtl.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/game/BDValueCtl.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/MagicEquipLevCtl.h"
#include "Classes/UI/Controller/game/MainFuncBtn.h"
#include "Classes/UI/Controller/game/NotifyRedPoint.h"
#include "Classes/UI/Controller/game/rows/GlobalMapUnitCtl.h"
#include "Classes/UI/Controller/layout/CXmlLoader.h"
#include "Classes/UI/Controller/layout/button_loaders.h"

namespace Tarnhold {

namespace {

void fillLabelSprite(CLabelSpriteCtl& control, const ControlXml& xml) {
    if (xml.has("tfile")) control.setImg(xml.text("tfile"));
    if (xml.has("str")) control.setString(xml.translated("str"));
}

void fillValue(IconValueCtl& control, const ControlXml& xml) {
    if (xml.has("classify")) control.initData(ValueIconShow(xml.integer("classify")), 0);
}

void fillFigure(BDValueCtl& control, const ControlXml& xml) {
    control.unify_atk = xml.flag("unify_atk", true);
    control.mark = xml.flag("mark", true);
    if (xml.has("classify")) control.setData(BattleDataClassify(xml.integer("classify")), 0, false);
}

bool initFunctionButton(MainFuncBtn& button, const ControlXml& xml) {
    return initButtonPictures(button, xml);
}

// Its pictures take the size that the layout gives it.
void placeFunctionButton(MainFuncBtn& button, const ControlXml& xml) {
    const engine::Size before = button.getContentSize();
    UIXMLMgr::setCommonDataFromXml(&button, xml);
    const engine::Size size = button.getContentSize();
    if (size == before) return;
    for (auto* picture :
         {button.getNormalPicture(), button.getSelectedPicture(), button.getDisabledPicture()}) {
        const engine::Size own = picture->getContentSize();
        if (own.width > 0) picture->setScaleX(size.width / own.width);
        if (own.height > 0) picture->setScaleY(size.height / own.height);
    }
}

void setFunctionButton(MainFuncBtn& button, const ControlXml& xml) {
    CXmlLoader::bindCallback(button, xml);
    if (xml.has("classify")) button.setFuncClassify(OpenMainBtnClassify(xml.integer("classify")));
}

}  // namespace

void registerValueControls(UIXMLMgr& layouts) {
    registerControl<CLabelSpriteCtl>(layouts, "lb_sprite", {.after = fillLabelSprite});
    registerControl<IconValueCtl>(layouts, "value_icon_ctl",
                                  {.ready = &IconValueCtl::onAfterChildPrepared, .after = fillValue});
    registerControl<BDValueCtl>(layouts, "bd_value_ctl",
                                {.ready = &BDValueCtl::onAfterChildPrepared, .after = fillFigure});
    registerControl<MagicEquipLevCtl>(layouts, "magicequip_lev_ctl",
                                      {.ready = &MagicEquipLevCtl::onAfterChildPrepared});
    registerControl<TimeCountCtl>(layouts, "time_count_ctl", {.ready = &TimeCountCtl::onAfterChildPrepared});
    registerControl<MainFuncBtn>(layouts, "main_func_btn",
                                 {.init = initFunctionButton,
                                  .place = placeFunctionButton,
                                  .set = setFunctionButton,
                                  .background = kNoBackground});
    registerControl<GlobalMapUnitCtl>(layouts, "global_map_unit");
    registerControl<NotifyRedPoint>(layouts, "notify_red_point",
                                    {.background = kIconBackground, .tinted = false});
}

}  // namespace Tarnhold
