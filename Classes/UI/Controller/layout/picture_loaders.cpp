// The control types "sprite", "sprite9" and "particle".
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/controls/CommonSprite9.h"
#include "Classes/UI/Controller/layout/CXmlLoader.h"
#include "Classes/map/effect_actions.h"
#include "Classes/map/particle_shape.h"
#include "Classes/map/shape_function.h"
#include "Classes/map/tpxml_animate.h"
#include "engine/actions.h"
#include "engine/composites.h"
#include "engine/texture_cache.h"

namespace Tarnhold {

namespace {

// With faulty frames the sprite shows the whole sheet. One that is `manual` plays once and keeps its frames.
bool initAnimation(CommonSprite& sprite, const XString& path, bool manual) {
    const TpxmlFile file = TpxmlFile::read(path);
    engine::Texture* sheet = file.document ? engine::textures().load(file.texture) : nullptr;
    if (!sheet || !sprite.init(sheet)) return false;

    auto* frames = engine::make<TpxmlAnimate>();
    if (!frames->InitFromXml(*file.document, sheet, -1)) return true;
    if (manual) {
        frames->playOn(sprite, frames);
        sprite.storedAction = frames;
    } else {
        frames->playOn(sprite, engine::RepeatForever::create(frames));
    }
    sprite.setScale(frames->get_Scale());
    return true;
}

bool initSprite(CommonSprite& sprite, const ControlXml& xml) {
    const XString& path = xml.text("tfile");
    if (path.IsEmpty()) return false;
    if (const auto part = xml.supplierOf("tfile").rect("trect")) return sprite.init(path, *part);
    if (ShapeFunction::hasExtension(path, "tpxml")) return initAnimation(sprite, path, xml.has("manual"));
    return sprite.init(path);
}

void placeSprite(CommonSprite& sprite, const ControlXml& xml) {
    const std::vector<float> size = xml.numbers("subsize");
    if (size.size() >= 2) sprite.setContentSize({size[0], size[1]});
    UIXMLMgr::setCommonDataFromXml(&sprite, xml);
}

bool initNinePatch(CommonSprite9& patch, const ControlXml& xml) {
    if (!xml.has("bg9Img")) return true;
    const ControlXml picture = xml.supplierOf("bg9Img");
    patch.showCentre(!picture.flag("HideCenter"));
    return patch.init(picture.text("bg9Img"), picture.rect("bg9Rect").value_or(engine::Rect()),
                      picture.rect("bg9Inset").value_or(engine::Rect()));
}

// They play once, unless they are endless; the node stays.
void startParticles(CommonNode& node, const ControlXml& xml) {
    const REF<ParticleShape> particles(new ParticleShape);
    particles->set_ParticleSysFile(xml.text("prt"), false);
    engine::Node* system = particles->get_ParticleSystem();
    if (!system) return;
    node.addChild(system);
    const float seconds = particles->get_Duration();
    if (seconds < 0) return;
    node.runAction(engine::Sequence::create(engine::Delay::create(seconds),
                                            RemoveParticleShapeAction::create(particles.get())));
}

}  // namespace

void registerPictureControls(UIXMLMgr& layouts) {
    registerControl<CommonSprite>(layouts, "sprite",
                                  {.init = initSprite, .place = placeSprite, .background = kNoBackground});
    registerControl<CommonSprite9>(layouts, "sprite9", {.init = initNinePatch, .background = kNoBackground});
    registerControl<CommonNode>(layouts, "particle", {.set = startParticles, .background = kNoBackground});
}

}  // namespace Tarnhold
