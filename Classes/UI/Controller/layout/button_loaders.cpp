// The control types "menu", "btn", "cmdbtn" and "lbbtn".
#include "Classes/UI/Controller/layout/button_loaders.h"

#include "Classes/UI/Controller/controls/CMenuFrame.h"
#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/layout/CXmlLoader.h"
#include "Classes/UI/Controller/layout/label_loaders.h"
#include "foundation/log.h"

namespace Tarnhold {

namespace {

// "points, share, tag": the spacing is so many points plus that share of the width of the node with the tag.
void alignItems(CMenuFrame& menu, const ControlXml& xml) {
    const bool inRow = xml.has("alignChildH");
    if (!inRow && !xml.has("alignChildV")) return;
    const std::vector<float> numbers = xml.numbers(inRow ? "alignChildH" : "alignChildV");
    if (numbers.size() != 3) return logLine("read alignChildV failed : error format");

    const int tag = int(numbers[2]);
    const engine::Node* reference = tag == 0                 ? menu.getParent()
                                    : tag == menu.getUITag() ? &menu
                                                             : menu.getChildByTag(tag);
    if (!reference) return logLine("read alignChildV failed : cannot find ref node which tag=[%d]", tag);

    const float spacing = numbers[0] + numbers[1] * reference->getContentSize().width;
    inRow ? menu.alignInRow(spacing) : menu.alignInColumn(spacing);
}

void setImageButton(ImageButton& button, const ControlXml& xml) {
    CXmlLoader::bindCallback(button, xml);
    button.setBounce(xml.flag("click_action", button.bounces()));
}

bool initCommandButton(CommandButton& button, const ControlXml& xml) {
    return initButtonPictures(button, xml);
}

void setCommandButton(CommandButton& button, const ControlXml& xml) {
    CXmlLoader::bindCallback(button, xml);
}

bool initLabelButton(CMenuTTFLabel& button, const ControlXml& xml) {
    auto* label = engine::make<CTTFLabel>();
    return initLabel(*label, xml) && button.init(label);
}

void setLabelButton(CMenuTTFLabel& button, const ControlXml& xml) {
    fixTextBox(static_cast<CTTFLabel&>(*button.getLabel()), button.getContentSize(), xml);
    CXmlLoader::bindCallback(button, xml);
}

}  // namespace

bool initButtonPictures(ImageButton& button, const ControlXml& xml) {
    if (!xml.has("img_normal")) return false;
    const ControlXml pictures = xml.supplierOf("img_normal");
    const XString& normal = pictures.text("img_normal");
    return button.init(normal, pictures.text("img_sel", normal), pictures.text("img_dis", normal)) &&
           button.getNormalPicture() && button.getSelectedPicture() && button.getDisabledPicture();
}

bool initImageButton(ImageButton& button, const ControlXml& xml) {
    if (!initButtonPictures(button, xml)) return false;
    if (!xml.supplierOf("img_normal").has("img_dis")) button.getDisabledPicture()->setColor({120, 120, 120});
    return true;
}

void registerButtonControls(UIXMLMgr& layouts) {
    registerControl<CMenuFrame>(layouts, "menu", {.background = kNoBackground, .after = alignItems});
    registerControl<ImageButton>(
        layouts, "btn", {.init = initImageButton, .set = setImageButton, .background = kNoBackground});
    registerControl<CommandButton>(layouts, "cmdbtn", {.init = initCommandButton, .set = setCommandButton});
    registerControl<CMenuTTFLabel>(layouts, "lbbtn", {.init = initLabelButton, .set = setLabelButton});
}

}  // namespace Tarnhold
