// Frames, the streams that read and write their bodies, and the base of every message.
#pragma once

#include <bit>
#include <cstring>

#include "Classes/netpkt/waits.h"
#include "Classes/netpkt/wire.h"

static_assert(std::endian::native == std::endian::little, "numbers travel as they lie in memory");

namespace Iocp {

// The start of every frame.
struct NetHeader {
    uint16_t id = 0;
    uint16_t length = 0;  // of the whole frame

    // A frame may begin at any address.
    static NetHeader of(const void* frame) {
        NetHeader header;
        memcpy(static_cast<void*>(&header), frame, sizeof header);
        return header;
    }
};

}  // namespace Iocp

namespace Tarnhold {

// Players read it as 1.0.6.
constexpr int kClientVersion = 10006;
constexpr int kMajorVersion = kClientVersion / 10000, kMinorVersion = kClientVersion / 100 % 100,
              kPatchVersion = kClientVersion % 100;

// Reads the body of one frame, which it neither owns nor copies. Behind the end numbers are 0 and the stream
// has failed; a text is only cut short.
class NetReadStream : public WireWords<NetReadStream> {
public:
    static constexpr bool reads = true;

    // `size` counts the header, too.
    NetReadStream(const void* frame, unsigned size)
        : data_(static_cast<const uint8_t*>(frame)), size_(size) {}

    uint16_t id() const { return Iocp::NetHeader::of(data_).id; }
    const uint8_t* here() const { return data_ + position_; }
    unsigned left() const { return size_ - position_; }
    bool failed() const { return failed_; }

    unsigned Read(void* to, unsigned length);  // how many bytes there were
    uint64_t ReadUInt64();
    unsigned ReadBinary(const void*& bytes);  // they lie in the frame

    void raw(auto& word) {
        if (Read(&word, sizeof word) != sizeof word) failed_ = true;
    }
    void varint(uint64_t& word) { word = ReadUInt64(); }
    template <std::signed_integral T>
    void zigzag(T& word) {
        auto folded = std::make_unsigned_t<T>(ReadUInt64());
        word = T(folded >> 1) ^ -T(folded & 1);
    }
    NetReadStream& text(XString& value);
    NetReadStream& binary(Bytes& value);

    // Every element takes a byte at least.
    bool admits(uint32_t count) {
        if (count > left()) failed_ = true;
        return !failed_;
    }

private:
    const uint8_t* data_;
    unsigned size_;
    unsigned position_ = sizeof(Iocp::NetHeader);
    bool failed_ = false;
};

// Appends to bytes that somebody else owns.
class NetWriteStream : public WireWords<NetWriteStream> {
public:
    static constexpr bool reads = false;

    explicit NetWriteStream(Bytes& bytes) : bytes_(bytes) {}

    void Write(const void* from, unsigned length);
    void WriteUInt64(uint64_t value);
    void WriteBinary(const void* from, unsigned length);

    void raw(const auto& word) { Write(&word, sizeof word); }
    void varint(uint64_t word) { WriteUInt64(word); }
    template <std::signed_integral T>
    void zigzag(T word) {
        using Folded = std::make_unsigned_t<T>;
        WriteUInt64(Folded(Folded(word) << 1) ^ Folded(word < 0 ? -1 : 0));
    }
    NetWriteStream& text(const XString& value);
    NetWriteStream& binary(const Bytes& value);

private:
    Bytes& bytes_;
};

struct NetPacket {
    explicit NetPacket(uint16_t id, Waits waits = {}) : id(id), waits(waits) {}

    uint16_t id;
    Waits waits;  // of a request, for the game alone

    // Takes the frame's id, too. False when the body ran short.
    bool ReadStream(NetReadStream& stream);
    // Header and body. Connections refuse a frame of more than 65535 bytes.
    Bytes frame() const;

    // Its own inverse.
    static void MixEncrypt(void* bytes, unsigned length, uint8_t index);

    virtual void OnRead(NetReadStream& stream) = 0;
    virtual void OnWrite(NetWriteStream& stream) const = 0;

protected:
    NetPacket(const NetPacket&) = default;
    NetPacket& operator=(const NetPacket&) = default;
    ~NetPacket() = default;
};

// The base of a message class with `void fields(auto& w)`.
template <class Message, uint16_t defaultId = 0, Waits defaultWaits = Waits()>
struct Packet : NetPacket {
    static constexpr uint16_t ownId = defaultId;
    static constexpr Waits ownWaits = defaultWaits;

    explicit Packet(uint16_t id = defaultId) : NetPacket(id, defaultWaits) {}

    void OnRead(NetReadStream& stream) final { static_cast<Message*>(this)->fields(stream); }
    // A stream that writes changes no field.
    void OnWrite(NetWriteStream& stream) const final {
        const_cast<Message*>(static_cast<const Message*>(this))->fields(stream);
    }
};

}  // namespace Tarnhold
