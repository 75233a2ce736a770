// A client that speaks with the local server request by request, over a real connection.
//
//     client.logIn();
//     EXPECT_EQ(client.ask(kAskForUnits()).ids(), "47 46");
#pragma once

#include <algorithm>

#include "Classes/netpkt/packets.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/tcp_client.h"
#include "localserver/local_server.h"
#include "tests/netpkt/net_test.h"

namespace localserver {

// The frames that one request has brought.
struct Answers {
    std::vector<Bytes> frames;

    // The ids stand in order of arrival with one space between them: frames 9 and 39 give "9 39",
    // and no frames give "".
    std::string ids() const {
        std::string text;
        for (const Bytes& frame : frames) {
            text += (text.empty() ? "" : " ") + std::to_string(Iocp::NetHeader::of(frame.data()).id);
        }
        return text;
    }
    // A frame that doesn't parse fails the test but the message is still returned; an index past
    // the last frame throws.
    template <class Message>
    Message as(size_t index = 0) const {
        Message message;
        EXPECT_TRUE(readFrame(message, frames.at(index)));
        return message;
    }
    int32_t result() const { return as<NetPacket_IntString>().value; }
};

class Client {
public:
    explicit Client(uint16_t port) {
        // The delegate keeps `this`, so a Client has to stay at the address where it was built.
        connection_.receiveDelegate = [this](TcpClient*, void* frame, int length) {
            heard_.emplace_back(static_cast<uint8_t*>(frame), static_cast<uint8_t*>(frame) + length);
        };
        connection_.Connect("127.0.0.1", port);
        // A connection that fails ends this wait too; isConnected() tells the two outcomes apart.
        EXPECT_TRUE(eventually([&] { return !connection_.Update() || connection_.isConnected(); }));
    }

    void send(const Bytes& bytes) { connection_.SendBuffer(bytes.data(), int(bytes.size())); }
    // Until the connection ends, or this frame has come.
    Answers hear(const Bytes& end = {}) {
        // Without an `end` this looks for an empty frame, which no frame with a header equals, so
        // the wait lasts until the connection ends.
        const auto place = [&] { return std::ranges::find(heard_, end); };
        EXPECT_TRUE(eventually([&] { return !connection_.Update() || place() != heard_.end(); }));
        // One copy of the awaited frame is taken out. The rest goes to the caller, with whatever
        // came unasked since the last call, and heard_ starts empty again.
        if (place() != heard_.end()) heard_.erase(place());
        return {std::exchange(heard_, {})};
    }
    // The ping behind it tells when all answers are there.
    Answers ask(const NetPacket& request, const Bytes& end = NetPacket_Ping().frame()) {
        send(join({request.frame(), NetPacket_Ping().frame()}));
        return hear(end);
    }
    Answers logIn(const XString& account = "lin", const char* password = "sesame") {
        return ask(kLogIn(account, password));
    }
    Answers makeHero(const XString& name = "林小满", uint8_t profession = 3) {
        NetPacket_NewHero request;
        request.name = name;
        request.profession = profession;
        return ask(request);
    }
    bool isConnected() const { return connection_.isConnected(); }

private:
    TcpClient connection_;
    std::vector<Bytes> heard_;
};

}  // namespace localserver
