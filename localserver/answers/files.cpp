// Single files for the game's download folder.
#include "foundation/crc32.h"
#include "localserver/answers.h"
#include "localserver/web_server.h"

namespace localserver {

namespace {

constexpr size_t kChunk = 16 * 1024;

}  // namespace

// The request: its number, the checksum of the client's copy, the name.
void answerDownload(Session& session, const NetPacket_IntIntString& request) {
    NetPacket_DownloadFile piece;
    piece.request = uint32_t(request.value);
    REF<ByteArray> file = readBelow(session.world.filesFolder, request.text);
    if (!file) {
        piece.size = piece.kNoSuchFile;
        return session.send(piece);
    }
    auto* bytes = reinterpret_cast<const uint8_t*>(file->data());
    size_t size = file->length();
    bool hasCopy = request.value2 != 0;
    if (hasCopy && CRC32_Generate(0, bytes, unsigned(size)) == uint32_t(request.value2)) {
        piece.size = piece.kCopyIsCurrent;
        return session.send(piece);
    }
    piece.size = int32_t(size);
    do {
        piece.chunk.assign(bytes + piece.offset, bytes + std::min(size, piece.offset + kChunk));
        session.send(piece);
        piece.offset += kChunk;
    } while (piece.offset < size);
}

}  // namespace localserver
