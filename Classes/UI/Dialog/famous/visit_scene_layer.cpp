// The layout is ui_config_visitscene.xml.
#include "Classes/UI/Dialog/famous/visit_scene_layer.h"

#include <cstdlib>

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/famous/famous_visit_layer.h"
#include "Classes/UI/Dialog/famous/visit_texts.h"
#include "Classes/att/famous_attribute.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag { kGroundTags = 1003, kSightTags = 1006, kTextTag = 1009 };
constexpr int kPlaces = 3;

const char* nameOf(int place) {
    return place == 0 ? translate("名山") : place == 1 ? translate("集市") : translate("皇宫");
}

}  // namespace

void CVistSceneLayer::showVisitOf(const FamousAttribute& person) {
    person_ = &person;
    setVisible(true);
}

void CVistSceneLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (visible) return UpdateUI();
    if (page_) page_->VisitSceneClose();
}

uint32_t CVistSceneLayer::qmOnNativeTouchEvent(engine::Point, uint32_t event, engine::Touch*) {
    if (event == engine::touch::kClick || event == engine::touch::kBackKey) setVisible(false);
    return event;  // nothing below it is touched
}

void CVistSceneLayer::UpdateUI() {
    const int place = std::rand() % kPlaces;
    for (int i = 0; i < kPlaces; ++i) {
        showPart(this, kGroundTags + i, i == place);
        showPart(this, kSightTags + i, i == place);
    }
    if (!person_) return;
    const char* name = person_->Name.c_str();
    setPartText(this, kTextTag,
                visitText("VisitScene/talk0/famous0", name) + "\r\n" +
                    visitText("VisitScene/talk1/famous1", name, nameOf(place)) + "\r\n" +
                    visitText("VisitScene/talk2/famous2"));
}

}  // namespace Tarnhold
