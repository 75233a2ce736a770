// Bodies byte by byte. A varint's first byte tells by its low one-bits how many more bytes follow.
#include "Classes/netpkt/packet.h"

#include <algorithm>

namespace Tarnhold {

unsigned NetReadStream::Read(void* to, unsigned length) {
    length = std::min(length, left());
    if (length) memcpy(to, here(), length);
    position_ += length;
    return length;
}

uint64_t NetReadStream::ReadUInt64() {
    uint8_t first = 0;
    raw(first);
    unsigned more = std::countr_one(first);
    if (more == 0) return first >> 1;

    uint64_t rest = 0;
    if (Read(&rest, more) != more) {
        failed_ = true;
        return 0;
    }
    return more == 8 ? rest : (rest << 8 | first) >> (more + 1);
}

unsigned NetReadStream::ReadBinary(const void*& bytes) {
    unsigned length = uint32_t(ReadUInt64());
    length = std::min(length, left());
    bytes = here();
    position_ += length;
    return length;
}

NetReadStream& NetReadStream::text(XString& value) {
    const void* bytes;
    unsigned length = ReadBinary(bytes);
    value = XString(static_cast<const char*>(bytes), int(length));
    return *this;
}

NetReadStream& NetReadStream::binary(Bytes& value) {
    const void* bytes;
    unsigned length = ReadBinary(bytes);
    value.assign(here() - length, here());
    return *this;
}

void NetWriteStream::Write(const void* from, unsigned length) {
    auto first = static_cast<const uint8_t*>(from);
    bytes_.insert(bytes_.end(), first, first + length);
}

void NetWriteStream::WriteUInt64(uint64_t value) {
    unsigned more = unsigned(std::bit_width(value | 1) - 1) / 7;
    if (more >= 8) {
        bytes_.push_back(0xFF);
        return raw(value);
    }
    uint64_t word = value << (more + 1) | ((1u << more) - 1);
    Write(&word, more + 1);
}

void NetWriteStream::WriteBinary(const void* from, unsigned length) {
    WriteUInt64(length);
    Write(from, length);
}

NetWriteStream& NetWriteStream::text(const XString& value) {
    WriteBinary(value.c_str(), unsigned(value.GetLength()));
    return *this;
}

NetWriteStream& NetWriteStream::binary(const Bytes& value) {
    WriteBinary(value.data(), unsigned(value.size()));
    return *this;
}

bool NetPacket::ReadStream(NetReadStream& stream) {
    id = stream.id();
    OnRead(stream);
    return !stream.failed();
}

Bytes NetPacket::frame() const {
    Bytes bytes;
    bytes.reserve(512);
    NetWriteStream stream(bytes);
    stream.raw(Iocp::NetHeader());
    OnWrite(stream);
    Iocp::NetHeader header{id, uint16_t(bytes.size())};
    memcpy(bytes.data(), &header, sizeof header);
    return bytes;
}

// The award server knows the same 256 keys, no two of them alike.
void NetPacket::MixEncrypt(void* bytes, unsigned length, uint8_t index) {
    uint8_t key = uint8_t(index * 167 + 0x5B);
    for (auto at = static_cast<uint8_t*>(bytes), end = at + length; at != end; ++at) {
        *at ^= key;
    }
}

}  // namespace Tarnhold
