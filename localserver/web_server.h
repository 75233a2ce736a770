// The server's HTTP side: the list of updates, and the files of one folder as patches and resource packs.
#pragma once

#include <atomic>
#include <mutex>
#include <set>
#include <thread>

#include "foundation/content.h"
#include "foundation/xml.h"
#include "localserver/sockets.h"

namespace localserver {

// Null for what is no file below the folder: neither a name nor a link leads out of it.
REF<ByteArray> readBelow(const XString& folder, const XString& name);

// What befalls the next download of the file with that name, in its middle. An entry strikes once.
struct WebMischief {
    std::multiset<XString> cut = {};    // the connection is closed
    std::multiset<XString> stall = {};  // nothing more comes, until the game gives up
    std::multiset<XString> spoil = {};  // a byte is wrong
};

// On the loopback address; any thread may call it. A download can be resumed.
class WebServer {
public:
    static constexpr char kPackList[] = "/config/qm_assemble.xml";  // in the game's home

    explicit WebServer(const XString& folder, uint16_t port = 0);  // 0: a free one
    ~WebServer();

    bool isListening() const { return listener_.port() != 0; }
    XString url() const;

    // Tells a game with this writable folder that it can have that archive here. False when that fails.
    bool announcePack(const XString& home, const XString& name) const;
    // Lists that archive as the next version, which needs the one before it. False when it is missing.
    bool offerPatch(const XString& name);
    void misbehave(const WebMischief& mischief);  // in place of the mischief so far

private:
    void run();
    struct Visit;

    void answer(Visit& visit);
    void send(const Descriptor& client, const XString& name, std::string content);
    REF<ByteArray> find(const XString& name);
    REF<ByteArray> readArchive(const XString& name) const;
    bool strikes(std::multiset<XString>& mischief, const XString& name);

    const XString folder_;
    Listener listener_;
    Bell bell_;
    std::atomic<bool> stop_ = false;

    std::mutex mutex_;  // guards what follows
    XmlNode versions_;
    WebMischief mischief_;

    std::thread thread_;
};

}  // namespace localserver
