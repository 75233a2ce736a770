// Message 1: many frames in one, compressed.
#pragma once

#include "Classes/netpkt/packet.h"
#include "foundation/delegate.h"

namespace Tarnhold {

constexpr uint16_t kBatchId = 1;

// Hands out the frames of a batch in their order, as far as they are sound. `each` may unpack a batch in its
// turn; one that lies inside of four others is dropped.
void unpackBatch(NetReadStream& batch, const Tovic::Delegate<void(void* frame, int length)>& each);

// The frame of a batch of frames that stand back to back. Empty when they are too many for one.
Bytes packBatch(const Bytes& frames);

}  // namespace Tarnhold
