// Messages of a few plain values. Each class serves many ids, in both directions: the id says what the
// values mean. They are made in one go: `NetPacket_IntInt(330, 0, 6)`.
#pragma once

#include "Classes/netpkt/packet.h"

namespace Tarnhold {

struct NetPacket_Null : Packet<NetPacket_Null> {
    using Packet::Packet;

    void fields(auto&) {}
};

struct NetPacket_Int : Packet<NetPacket_Int> {
    explicit NetPacket_Int(uint16_t id = 0, int32_t value = 0) : Packet(id), value(value) {}

    int32_t value;

    void fields(auto& w) { w.svar(value); }
};

struct NetPacket_IntInt : Packet<NetPacket_IntInt> {
    explicit NetPacket_IntInt(uint16_t id = 0, int32_t value = 0, int32_t value2 = 0)
        : Packet(id), value(value), value2(value2) {}

    int32_t value, value2;

    void fields(auto& w) { w.svar(value).svar(value2); }
};

struct NetPacket_IntIntInt : Packet<NetPacket_IntIntInt> {
    explicit NetPacket_IntIntInt(uint16_t id = 0, int32_t value = 0, int32_t value2 = 0, int32_t value3 = 0)
        : Packet(id), value(value), value2(value2), value3(value3) {}

    int32_t value, value2, value3;

    void fields(auto& w) { w.svar(value).svar(value2).svar(value3); }
};

struct NetPacket_Int64 : Packet<NetPacket_Int64> {
    explicit NetPacket_Int64(uint16_t id = 0, int64_t value = 0) : Packet(id), value(value) {}

    int64_t value;

    void fields(auto& w) { w.svar(value); }
};

struct NetPacket_IntInt64 : Packet<NetPacket_IntInt64> {
    explicit NetPacket_IntInt64(uint16_t id = 0, int64_t value = 0, int64_t value2 = 0)
        : Packet(id), value(value), value2(value2) {}

    int64_t value, value2;

    void fields(auto& w) { w.svar(value).svar(value2); }
};

struct NetPacket_IntIntInt64 : Packet<NetPacket_IntIntInt64> {
    explicit NetPacket_IntIntInt64(uint16_t id = 0, int64_t value = 0, int64_t value2 = 0, int64_t value3 = 0)
        : Packet(id), value(value), value2(value2), value3(value3) {}

    int64_t value, value2, value3;

    void fields(auto& w) { w.svar(value).svar(value2).svar(value3); }
};

struct NetPacket_Guid : Packet<NetPacket_Guid> {
    explicit NetPacket_Guid(uint16_t id = 0, const _GUID& guid = {}) : Packet(id), guid(guid) {}

    _GUID guid;

    void fields(auto& w) { w.guid(guid); }
};

struct NetPacket_String : Packet<NetPacket_String> {
    explicit NetPacket_String(uint16_t id = 0, const XString& text = {}) : Packet(id), text(text) {}

    XString text;

    void fields(auto& w) { w.text(text); }
};

struct NetPacket_IntString : Packet<NetPacket_IntString> {
    explicit NetPacket_IntString(uint16_t id = 0, int32_t value = 0, const XString& text = {})
        : Packet(id), value(value), text(text) {}

    int32_t value;
    XString text;

    void fields(auto& w) { w.svar(value).text(text); }
};

struct NetPacket_StringString : Packet<NetPacket_StringString> {
    explicit NetPacket_StringString(uint16_t id = 0, const XString& text = {}, const XString& text2 = {})
        : Packet(id), text(text), text2(text2) {}

    XString text, text2;

    void fields(auto& w) { w.text(text).text(text2); }
};

struct NetPacket_IntStringString : Packet<NetPacket_IntStringString> {
    explicit NetPacket_IntStringString(uint16_t id = 0, int32_t value = 0, const XString& text = {},
                                       const XString& text2 = {})
        : Packet(id), value(value), text(text), text2(text2) {}

    int32_t value;
    XString text, text2;

    void fields(auto& w) { w.svar(value).text(text).text(text2); }
};

struct NetPacket_IntIntString : Packet<NetPacket_IntIntString> {
    explicit NetPacket_IntIntString(uint16_t id = 0, int32_t value = 0, int32_t value2 = 0,
                                    const XString& text = {})
        : Packet(id), value(value), value2(value2), text(text) {}

    int32_t value, value2;
    XString text;

    void fields(auto& w) { w.svar(value).svar(value2).text(text); }
};

struct NetPacket_IntIntIntString : Packet<NetPacket_IntIntIntString> {
    explicit NetPacket_IntIntIntString(uint16_t id = 0, int32_t value = 0, int32_t value2 = 0,
                                       int32_t value3 = 0, const XString& text = {})
        : Packet(id), value(value), value2(value2), value3(value3), text(text) {}

    int32_t value, value2, value3;
    XString text;

    void fields(auto& w) { w.svar(value).svar(value2).svar(value3).text(text); }
};

struct NetPacket_3String : Packet<NetPacket_3String> {
    explicit NetPacket_3String(uint16_t id = 0, const XString& text = {}, const XString& text2 = {},
                               const XString& text3 = {})
        : Packet(id), text(text), text2(text2), text3(text3) {}

    XString text, text2, text3;

    void fields(auto& w) { w.text(text).text(text2).text(text3); }
};

struct NetPacket_4String : Packet<NetPacket_4String> {
    explicit NetPacket_4String(uint16_t id = 0, const XString& text = {}, const XString& text2 = {},
                               const XString& text3 = {}, const XString& text4 = {})
        : Packet(id), text(text), text2(text2), text3(text3), text4(text4) {}

    XString text, text2, text3, text4;

    void fields(auto& w) { w.text(text).text(text2).text(text3).text(text4); }
};

struct NetPacket_5String : Packet<NetPacket_5String> {
    explicit NetPacket_5String(uint16_t id = 0, const XString& text = {}, const XString& text2 = {},
                               const XString& text3 = {}, const XString& text4 = {},
                               const XString& text5 = {})
        : Packet(id), text(text), text2(text2), text3(text3), text4(text4), text5(text5) {}

    XString text, text2, text3, text4, text5;

    void fields(auto& w) { w.text(text).text(text2).text(text3).text(text4).text(text5); }
};

}  // namespace Tarnhold
