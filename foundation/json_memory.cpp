// The memory of JSON values. A text has a value for every few bytes, and they mostly end together: so they
// are cut from blocks, and a block is freed with the last of its values, on whichever thread. A value that
// is kept for long holds its whole block: keep what GetValue gives instead.
#include <sanitizer/asan_interface.h>

#include <new>

#include "foundation/json.h"

namespace {

constexpr size_t blockSize = 16384;

// Lies at a multiple of its size, so that a place's address tells its block.
struct alignas(blockSize) Block {
    static constexpr size_t placeCount = blockSize / sizeof(JsonBase) - 1;

    std::atomic<size_t> unreturned = placeCount;
    alignas(JsonBase) std::byte places[placeCount][sizeof(JsonBase)];

    void takeBack(size_t count) {
        if (unreturned.fetch_sub(count, std::memory_order_acq_rel) == count) delete this;
    }
};

// The block that a thread is using up.
struct Supply {
    Block* block = nullptr;
    size_t left = 0;

    ~Supply() {
        if (left) block->takeBack(std::exchange(left, 0));
    }
};

thread_local Supply supply;

}  // namespace

void* JsonBase::operator new(size_t) {
    if (supply.left == 0) {
        supply.block = new Block;
        supply.left = Block::placeCount;
    }
    return supply.block->places[Block::placeCount - supply.left--];
}

void JsonBase::operator delete(void* place) {
    ASAN_POISON_MEMORY_REGION(place, sizeof(JsonBase));
    reinterpret_cast<Block*>(uintptr_t(place) & ~(blockSize - 1))->takeBack(1);
}
