// What all control types of picture buttons read alike.
#pragma once

#include "Classes/UI/Controller/controls/ImageButton.h"
#include "Classes/UI/Controller/layout/ControlXml.h"

namespace Tarnhold {

// `img_normal`, and from the same element `img_sel` and `img_dis`. False when a picture is missing.
bool initButtonPictures(ImageButton& button, const ControlXml& xml);
// The init step of "btn": the same, but without `img_dis` a disabled button is a grey copy.
bool initImageButton(ImageButton& button, const ControlXml& xml);

}  // namespace Tarnhold
