// Hands files to the loaders of textures and of everything else.
#include "Classes/files/preload.h"

#include <algorithm>

#include "Classes/app/GameApp.h"
#include "Classes/files/qx_cache_file_utils.h"
#include "engine/texture_cache.h"
#include "foundation/path.h"

namespace Tarnhold {

static bool isPicture(const XString& file) {
    constexpr std::string_view kKinds[] = {"png", "jpg", "jpeg", "tga", "wdp"};
    return std::ranges::count(kKinds, _tovicFileGetExtA(file).view());
}

void preloadFile(const XString& file, engine::Pretreatment* treatment) {
    if (isPicture(file)) {
        engine::textures().loadLater(file, treatment);
    } else if (gameApp().cacheFileUtils) {
        gameApp().cacheFileUtils->cacheFile(file);
    }
}

}  // namespace Tarnhold
