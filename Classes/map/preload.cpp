// Hands files to the loaders of textures and of everything else.
#include "Classes/map/preload.h"

#include <algorithm>

#include "Classes/files/qx_cache_file_utils.h"
#include "Classes/map/shape_function.h"
#include "Classes/map/tpxml_animate.h"
#include "Classes/world/game.h"
#include "engine/texture_cache.h"
#include "foundation/content.h"
#include "foundation/path.h"

namespace Tarnhold {

static bool isPicture(const XString& file) {
    constexpr std::string_view kKinds[] = {"png", "jpg", "jpeg", "tga", "wdp"};
    return std::ranges::count(kKinds, _tovicFileGetExtA(file).view());
}

// A projectile flies, and bursts.
static void preloadActs(const XString& figure, engine::Pretreatment* treatment) {
    XmlParse acts;
    if (!LoadXmlFromFile(acts, figure, true, true)) return;
    for (const REF<XmlNode>& act : acts.children()) {
        if (!act->isComment()) preloadFile(act->FindAttribValue("File"), treatment);
    }
}

void preloadFile(const XString& file, engine::Pretreatment* treatment) {
    if (isPicture(file)) return engine::textures().loadLater(file, treatment);
    if (ShapeFunction::hasExtension(file, "act")) return preloadActs(file, treatment);
    if (game().cacheFileUtils) game().cacheFileUtils->cacheFile(file);
    if (!ShapeFunction::hasExtension(file, "tpxml")) return;
    const XString sheet = TpxmlFile::read(file).texture;
    if (!sheet.IsEmpty()) engine::textures().loadLater(sheet, treatment);
}

}  // namespace Tarnhold
