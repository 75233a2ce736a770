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
enum Place { kMountain, kMarket, kPalace, kPlaces };

const char* nameOf(int place) {
    return place == kMountain ? translate("名山") : place == kMarket ? translate("集市") : translate("皇宫");
}

}  // namespace

void CVistSceneLayer::showVisitOf(const FamousAttribute& person, unsigned event) {
    person_ = &person;
    event_ = event;
    setVisible(true);
}

void CVistSceneLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (visible) return UpdateUI();
    if (page_) page_->VisitSceneClose();
}

uint32_t CVistSceneLayer::qmOnNativeTouchEvent(engine::Point, uint32_t, engine::Touch*) {
    setVisible(false);
    return 1;  // nothing below it is touched
}

// Friends are met everywhere, goods are found where there are people, and bad luck waits at the market.
int CVistSceneLayer::GetSceneManifestation(unsigned event) {
    const long chance = lrand48();
    switch (event) {
        case VisitEventInfo::kMeeting:
            return int(chance % kPlaces);
        case VisitEventInfo::kGoods:
            return chance % 2 ? kMarket : kPalace;
        case VisitEventInfo::kNothingFound:
            return chance % 2 ? kMountain : kMarket;
        default:
            return kMarket;
    }
}

void CVistSceneLayer::UpdateUI() {
    const int place = GetSceneManifestation(event_);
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
