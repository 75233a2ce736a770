// The control types of texts that move: the typewriter, the marquee and the tip of a loading screen.
#include "Classes/UI/Controller/controls/CLoadingTips.h"
#include "Classes/UI/Controller/controls/CRollLabel.h"
#include "Classes/UI/Controller/controls/CTalkLabel.h"
#include "Classes/UI/Controller/layout/CXmlLoader.h"
#include "Classes/UI/Controller/layout/label_loaders.h"
#include "Classes/common/split_string.h"

namespace Tarnhold {

namespace {

bool initTalk(CTalkLabel& label, const ControlXml& xml) {
    return initLabel(label, xml);
}

void setTalk(CTalkLabel& label, const ControlXml& xml) {
    fixTextBox(label, label.getContentSize(), xml);
    label.setStepTime(xml.number("update_time"));
    label.setPauseTime(xml.number("sleep_time"));
}

bool initMarquee(CRollLabel& label, const ControlXml& both) {
    ControlXml xml = both.elementOnly();
    engine::Rgb colour{255, 127, 0};
    SplitStringToColor3B(xml.text("color3", "255,200,20").c_str(), colour);
    return label.init(orOneSpace(xml.translated("str")), xml.text("font", kUsualFont),
                      xml.number("fontSize", 20), colour, xml.number("speed", 10));
}

void setMarquee(CRollLabel& label, const ControlXml&) {
    label.setOrigin(label.getPosition());
}

bool initTips(CLoadingTips& tips, const ControlXml& both) {
    ControlXml xml = both.elementOnly();
    return tips.init(xml.text("font", kUsualFont), xml.number("fontSize", 20), xml.text("tips", " "),
                     xml.number("offset", 1));
}

}  // namespace

void registerAnimatedLabelControls(UIXMLMgr& layouts) {
    registerControl<CTalkLabel>(layouts, "talk_label", {.init = initTalk, .set = setTalk});
    registerControl<CRollLabel>(layouts, "roll_label", {.init = initMarquee, .set = setMarquee});
    registerControl<CLoadingTips>(layouts, "loading_tips", {.init = initTips, .background = kNoBackground});
}

}  // namespace Tarnhold
