// The body of a batch is the size of its frames in 16 bits, then the frames as a zlib stream.
#include "Classes/netpkt/batch.h"

#include <zlib.h>

#include "Classes/netpkt/messages.h"

namespace Tarnhold {

using Iocp::NetHeader;

namespace {

constexpr int kDeepestBatch = 4;  // a stream can be made that unpacks to itself

// Of a damaged stream, what came before the damage.
Bytes framesOf(NetReadStream& batch) {
    uint16_t size = 0;
    if (batch.u16(size).failed()) return {};
    Bytes frames(size);
    uLongf produced = size;
    if (uncompress(frames.data(), &produced, batch.here(), batch.left()) == Z_MEM_ERROR) return {};
    frames.resize(produced);
    return frames;
}

}  // namespace

void unpackBatch(NetReadStream& batch, const Tovic::Delegate<void(void* frame, int length)>& each) {
    thread_local int depth = 0;
    if (depth == kDeepestBatch) return;

    Bytes frames = framesOf(batch);
    ++depth;
    for (std::span rest(frames); rest.size() >= sizeof(NetHeader);) {
        auto header = NetHeader::of(rest.data());
        if (header.length < sizeof header || header.length > rest.size()) break;
        if (header.id <= kLastMessageId) each(rest.data(), header.length);
        rest = rest.subspan(header.length);
    }
    --depth;
}

Bytes packBatch(const Bytes& frames) {
    if (frames.size() > UINT16_MAX) return {};
    constexpr size_t kStart = sizeof(NetHeader) + sizeof(uint16_t);
    Bytes packed(UINT16_MAX - kStart);
    uLongf length = packed.size();
    if (compress(packed.data(), &length, frames.data(), frames.size()) != Z_OK) return {};

    Bytes batch;
    NetWriteStream stream(batch);
    stream.raw(NetHeader{kBatchId, uint16_t(kStart + length)});
    stream.raw(uint16_t(frames.size()));
    stream.Write(packed.data(), unsigned(length));
    return batch;
}

}  // namespace Tarnhold
