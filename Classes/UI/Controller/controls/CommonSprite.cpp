#include "Classes/UI/Controller/controls/CommonSprite.h"

#include <strings.h>

#include <cstdio>

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "engine/composites.h"
#include "engine/texture_cache.h"
#include "foundation/content.h"
#include "foundation/path.h"
#include "foundation/xml.h"

namespace Tarnhold {
namespace {

// Two fractions of the texture's size, in pixels.
engine::Point pixelsOf(const XString& fractions, const engine::Texture& texture) {
    engine::Point part;
    sscanf(fractions, "%f%*[,; \t]%f", &part.x, &part.y);
    return {part.x * float(texture.getWidth()), part.y * float(texture.getHeight())};
}

}  // namespace

CommonSprite* CommonSprite::createWithFile(const XString& path) {
    if (strcasecmp(_tovicFileGetExtA(path), "tpxml") == 0) return createWithTpxml(path);
    return engine::make<CommonSprite>(path);
}

CommonSprite* CommonSprite::createWithFile(const XString& path, const engine::Rect& area) {
    return engine::make<CommonSprite>(path, area);
}

CommonSprite* CommonSprite::createWithTpxml(const XString& path) {
    XmlParse doc;
    if (!LoadXmlFromFile(doc, path, true, true)) return nullptr;
    const XString file = doc.FindAttribValue("File");
    const XmlNode* frame = doc.FindFirstNodeEx("RelativeParams/Texture");
    if (file.IsEmpty() || !frame) return nullptr;
    engine::Texture* texture = engine::textures().load(_tovicFileFixupPathExA(path + "/../" + file, false));
    if (!texture) return nullptr;
    const engine::Point size = pixelsOf(frame->FindAttribValue("Size"), *texture);
    return engine::make<CommonSprite>(
        texture, engine::Rect(pixelsOf(frame->FindAttribValue("Locate"), *texture), {size.x, size.y}));
}

void CommonSprite::actionEnd() {
    const engine::Held<engine::TimedAction> action = std::move(storedAction);
    if (!action) return;
    stopAction(action);  // its single pass may still be under way
    runAction(engine::RepeatForever::create(action));
    action->update(0);
}

void CommonSprite::setColor(engine::Rgb colour) {
    Sprite::setColor(colour);
    setColorOfChildren(*this, colour);
}

void CommonSprite::setOpacity(uint8_t opacity) {
    Sprite::setOpacity(opacity);
    setOpacityOfChildren(*this, opacity);
}

}  // namespace Tarnhold
