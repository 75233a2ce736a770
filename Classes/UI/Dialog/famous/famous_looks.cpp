// How qualities and relations look in all dialogs of famous persons. The pictures are the configuration's.
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/famous/famous_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/famous_attribute.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr engine::Rgb kColours[CFamousLayer::kQualities] = {{255, 255, 255}, {148, 211, 65}, {94, 219, 246},
                                                            {217, 50, 215},  {255, 217, 0},  {255, 0, 0}};

// Keys of the configuration.
constexpr const char* kHeadFrames[CFamousLayer::kQualities] = {
    "famouspic1/famouscolorgbg/greenheadbg",  "famouspic1/famouscolorgbg/greenheadbg",
    "famouspic1/famouscolorbbg/blueheadbg",   "famouspic1/famouscolorpbg/purpleheadbg",
    "famouspic1/famouscolorybg/yellowheadbg", "famouspic1/famouscolorrbg/redheadbg"};
constexpr const char* kFormationCards[CFamousLayer::kQualities] = {
    "famouspic/famouscolorg/green",  "famouspic/famouscolorg/green",  "famouspic/famouscolorb/blue",
    "famouspic/famouscolorp/purple", "famouspic/famouscolory/yellow", "famouspic/famouscolorr/red"};
constexpr const char* kBars[CFamousLayer::kQualities] = {
    "famouspic2/famousgreenbg/greenbg",   "famouspic2/famousbluebg/bluebg",
    "famouspic2/famouspurplebg/purplebg", "famouspic2/famousyellowbg/yellowbg",
    "famouspic2/famousredbg/redbg",       "famouspic2/famousredbg/redbg"};

XString configured(const auto& keys, unsigned index) {
    return index < std::size(keys) ? gameApp().configDoc.FindAttribValueEx(keys[index]) : XString();
}

}  // namespace

engine::Rgb CFamousLayer::GetColorByQuality(unsigned quality) {
    return quality < kQualities ? kColours[quality] : kColours[kQualities - 1];
}

const char* CFamousLayer::GetFamousStateString(unsigned state) {
    switch (state) {
        case 0:
            return translate("未结识");
        case 1:
            return translate("初识");
        case 2:
            return translate("益友");
        case 3:
            return translate("知己");
        case 4:
            return translate("至交");
        case 5:
            return translate("亲密无间");
        default:
            return translate("最大值");
    }
}

XString CFamousLayer::getHeadFrame(unsigned quality) {
    return configured(kHeadFrames, quality);
}

XString CFamousLayer::getRelationBar(unsigned state) {
    return configured(kBars, state);
}

XString CFamousLayer::getFormationCard(unsigned quality) {
    return configured(kFormationCards, quality);
}

FamousProgress CFamousLayer::progressOf(unsigned points, unsigned full) {
    return {translateFormat("%d/%d", int(points), int(full)),
            full ? std::min(float(points) / float(full) * 100, 100.0f) : 0};
}

void CFamousLayer::showName(const engine::Node* control, int tag, const FamousAttribute& record) {
    setPartText(control, tag, record.Name);
    if (record.quality < kQualities) tintPart(control, tag, GetColorByQuality(record.quality));
}

void CFamousLayer::showHead(engine::Node* holder, const FamousAttribute& record, bool met) {
    constexpr int kHeadZ = 1, kHeadTag = 1235;
    constexpr engine::Rgb kShadow{0, 0, 0}, kLight;
    if (!holder || !NodeUtil::createBgImageNoDelay(holder, record.icon, {}, kHeadZ, kHeadTag)) return;
    auto* head = dynamic_cast<engine::Tintable*>(NodeUtil::getBgImg(holder, kHeadTag));
    if (head) head->setColor(met ? kLight : kShadow);
}

}  // namespace Tarnhold
