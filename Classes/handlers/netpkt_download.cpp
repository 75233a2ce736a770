// The game server's answers to requests for single files.
#include "Classes/files/down_file_manager.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/world/game.h"

namespace Tarnhold {

void ProcessPacket_DownloadFile(TcpClient*, NetPacket_DownloadFile& packet) {
    const stl::shared_ptr<DownFileManager> downloads = game().downFileManager;
    if (!downloads) return;
    if (packet.size < 0) {
        return downloads->DownFileFinished(packet.request, packet.size == packet.kCopyIsCurrent);
    }
    downloads->WriteFile(packet.request, packet.offset, packet.chunk);
    const uint64_t end = uint64_t(packet.offset) + packet.chunk.size();
    if (end >= uint64_t(packet.size)) downloads->DownFileFinished(packet.request, true);
}

}  // namespace Tarnhold
