// The control types of texts: "label", "bmplabel" and "textfield".
#include "Classes/UI/Controller/layout/label_loaders.h"

#include "Classes/UI/Controller/controls/CTextField.h"
#include "Classes/UI/Controller/layout/CXmlLoader.h"
#include "engine/files.h"
#include "foundation/text.h"

namespace Tarnhold {

namespace {

XString readTextFile(const XString& path) {
    XString text;
    if (const REF<ByteArray> file = engine::files().getFileData(path))
        _tovicParseString(text, file->data(), unsigned(file->length()));
    return text;
}

template <class Alignment>
Alignment readAlignment(const ControlXml& xml, const char* name) {
    const int code = xml.integer(name);
    return Alignment(code == 1 || code == 2 ? code : 0);
}

void setLabel(CTTFLabel& label, const ControlXml& xml) {
    fixTextBox(label, label.getContentSize(), xml);
    label.setAutoHeight(xml.flag("variable_length", label.hasAutoHeight()));
    if (label.hasAutoHeight()) {
        const float text = label.measureHeight(label.getString());
        const float spare = text < 0 ? label.getExtraHeight() : label.getContentSize().height - text;
        label.setExtraHeight(xml.number("dimension_height", spare));
    }
    label.setAutoHeight(xml.flag("variable_height", label.hasAutoHeight()));
    if (xml.flag("variable_height")) {
        label.setExtraHeight(0);
        label.setString(label.getString());
    }
}

void saveColour(CTTFLabel& label, const ControlXml&) {
    label.saveColor();
}

bool initBitmapLabel(CBMPLabel& label, const ControlXml& xml) {
    return xml.has("font") && label.init(readLabelText(xml), xml.text("font"), xml.number("width", -1),
                                         readAlignment<engine::Horizontal>(xml, "alignH"), {});
}

bool initTextField(CTextField& box, const ControlXml& xml) {
    UIXMLMgr::initCommonDataFromXml(box.getInnerField(), xml.elementOnly());
    box.setAnchorPoint({});
    return box.initWithTextFieldData(orOneSpace(xml.translated("str")), readTextStyle(xml, kUsualFont));
}

void setTextField(CTextField& box, const ControlXml& xml) {
    if (const auto colour = xml.colour("space_color3")) box.getInnerField()->setPlaceholderColour(*colour);
    if (xml.has("max_count")) box.setMaxLength(unsigned(xml.integer("max_count")));
}

}  // namespace

XString orOneSpace(const XString& text) {
    return text.IsEmpty() ? XString(" ") : text;
}

XString readLabelText(const ControlXml& xml) {
    const XString text = xml.has("str_file") ? readTextFile(xml.text("str_file")) : XString();
    return text.IsEmpty() ? xml.translated("str") : text;
}

engine::TextStyle readTextStyle(const ControlXml& xml, const char* defaultFont) {
    return {.font = xml.text("font", defaultFont),
            .size = xml.number("fontSize", 20),
            .box = xml.size("dimSize").value_or(engine::Size{}),
            .horizontal = readAlignment<engine::Horizontal>(xml, "alignH"),
            .vertical = readAlignment<engine::Vertical>(xml, "alignV"),
            .outline = xml.integer("fontBorder") == 1};
}

bool initLabel(CTTFLabel& label, const ControlXml& xml) {
    return label.init(orOneSpace(readLabelText(xml)), readTextStyle(xml));
}

void fixTextBox(CTTFLabel& label, engine::Size size, const ControlXml& xml) {
    if (xml.has("csize")) label.setDimensions(size);
}

void registerLabelControls(UIXMLMgr& layouts) {
    registerControl<CTTFLabel>(layouts, "label", {.init = initLabel, .set = setLabel, .after = saveColour});
    registerControl<CBMPLabel>(layouts, "bmplabel", {.init = initBitmapLabel});
    registerControl<CTextField>(layouts, "textfield", {.init = initTextField, .set = setTextField});
}

}  // namespace Tarnhold
