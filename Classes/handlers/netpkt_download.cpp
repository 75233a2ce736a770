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
    const uint64_t end = uint64_t(packet.offset) + packet.chunk.size(), size = uint64_t(packet.size);
    if (end <= size) downloads->WriteFile(packet.request, packet.offset, packet.chunk);
    if (end >= size) downloads->DownFileFinished(packet.request, end == size);
}

}  // namespace Tarnhold
