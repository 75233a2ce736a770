// What all control types that show a text read alike.
#pragma once

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/layout/ControlXml.h"

namespace Tarnhold {

constexpr const char* kUsualFont = "font/default.ttf";

// An empty label would have no height to be placed by.
XString orOneSpace(const XString& text);
// The file of `str_file`, else `str`. May be empty.
XString readLabelText(const ControlXml& xml);
// `font`, `fontSize`, `dimSize`, `alignH`, `alignV`, `fontBorder`
engine::TextStyle readTextStyle(const ControlXml& xml, const char* defaultFont = "default.ttf");

// The init step of "label".
bool initLabel(CTTFLabel& label, const ControlXml& xml);
// The size that `csize` has given becomes the text box. A label without one goes on growing with its text.
void fixTextBox(CTTFLabel& label, engine::Size size, const ControlXml& xml);

}  // namespace Tarnhold
