#include "Classes/UI/Dialog/society/society_unit_layer.h"

#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/society/society_layer.h"
#include "Classes/UI/Dialog/society/society_unit_btns_layer.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kNameTag = 2,
    kProfessionTag = 3,
    kLevelTag = 4,
    kPortraitTag = 5,
    kNumberTag = 13,
    kInteractTag = 14,
};

}  // namespace

const CallbackTable<SocietyUnitLayer> SocietyUnitLayer::callbacks = {
    {"callback", &SocietyUnitLayer::callback},
    {"btnInteract", &SocietyUnitLayer::btnInteract},
};

void SocietyUnitLayer::updateSocietyAttribute(const XString& name, const SocietyAttribute& record) {
    name_ = name;
    setPartText(this, kNameTag, name);
    setPartText(this, kProfessionTag, professionName(record.profession));
    setPartText(this, kLevelTag, numberText(int(record.level)));
    setPartText(this, kNumberTag, numberText(int(record.shownNumber)));
    showHead(record);

    const auto mode = dialog_ ? dialog_->getMode() : SocietyInteractiveClassify::None;
    showPart(this, kInteractTag, mode != SocietyInteractiveClassify::None && record.isFriend());
    setPartText(this, kInteractTag,
                mode == SocietyInteractiveClassify::Throne ? translate("入住") : translate("清扫"));
}

// Of those who are away only the outline is seen.
void SocietyUnitLayer::showHead(const SocietyAttribute& record) {
    constexpr engine::Rgb kAway{51, 51, 51};
    auto* portrait = find<CommonSprite>(kPortraitTag);
    if (!portrait) return;
    if (const HeroAttribute* hero = HeroParts::FindProfession(record.profession))
        portrait->init(hero->headIcon2);
    portrait->setShader(record.isOnline() ? "ShaderColour" : "ShaderSilhouette");
    portrait->setColor(record.isOnline() ? engine::Rgb{255, 255, 255} : kAway);
}

void SocietyUnitLayer::callback(engine::Object*) {
    if (dialog_) dialog_->getBtnsLayer()->setRelativeUnit(this);
}

void SocietyUnitLayer::btnInteract(engine::Object*) {
    const auto home = leadSubject(&HeroParts::homeSubject);
    if (!home || !dialog_ || name_.IsEmpty()) return;
    if (dialog_->getMode() == SocietyInteractiveClassify::PetHouse) home->FeedChicken(name_);
    if (dialog_->getMode() == SocietyInteractiveClassify::Throne) home->Cemetery_LiveInCemetery(name_, true);
}

}  // namespace Tarnhold
