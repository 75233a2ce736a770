// Makes the frame of any message that the game receives, from values that somebody hands in one by one.
#pragma once

#include <map>

#include "Classes/netpkt/messages.h"
#include "Classes/netpkt/packets.h"

namespace Tarnhold {

// Asked in the order of the message's fields; a list's length is a number like any other.
class FrameMaker : public WireWords<FrameMaker> {
public:
    static constexpr bool reads = true;

    virtual ~FrameMaker() = default;

    Bytes makeFrame(uint16_t id) {
#define MAKER(id, name, Message) {id, &FrameMaker::make<Message>},
        static const std::map<uint16_t, Bytes (FrameMaker::*)(uint16_t)> makers = {
            GAME_MESSAGES(MAKER) SERVER_LIST_MESSAGES(MAKER)};
#undef MAKER
        return (this->*makers.at(id))(id);
    }

    template <class Number>
    void raw(Number& word) {
        word = Number(nextNumber());
    }
    void raw(_GUID& guid) {
        guid = nextGuid();
    }
    void varint(uint64_t& word) {
        raw(word);
    }
    void zigzag(auto& word) {
        raw(word);
    }
    FrameMaker& text(XString& value) {
        return value = nextText().c_str(), *this;
    }
    FrameMaker& binary(Bytes& value) {
        const std::string bytes = nextText();
        value.assign(bytes.begin(), bytes.end());
        return *this;
    }
    bool failed() const {
        return false;
    }
    bool admits(uint32_t count) const {
        return count <= kLongestList;
    }

private:
    static constexpr uint32_t kLongestList = 64;

    virtual int64_t nextNumber() = 0;
    virtual std::string nextText() = 0;
    virtual _GUID nextGuid() = 0;

    template <class Message>
    Bytes make(uint16_t id) {
        Message message;
        message.id = id;
        message.fields(*this);
        return message.frame();
    }
};

}  // namespace Tarnhold
