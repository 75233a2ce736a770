#include "Classes/world/game.h"

#include "Classes/files/down_file_manager.h"
#include "Classes/files/qx_cache_file_utils.h"
#include "Classes/unit/goods/purchase_interface.h"
#include "Classes/unit/goods/qx_store.h"
#include "Classes/unit/hero/qx_chat.h"

namespace Tarnhold {

Game::Game()
    : downFileManager(stl::shared_ptr<DownFileManager>::make()),
      voiceChatCache(stl::shared_ptr<QXVoiceChatCache>::make()),
      store(stl::shared_ptr<QXStore>::make()),
      vipStore(stl::shared_ptr<QXVIPStore>::make()) {}

Game::~Game() = default;

}  // namespace Tarnhold
