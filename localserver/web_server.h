// The files of one folder over HTTP: where the game's resource packs come from.
#pragma once

#include <atomic>
#include <thread>

#include "foundation/content.h"
#include "localserver/sockets.h"

namespace localserver {

// Null for what is no file below the folder: neither a name nor a link leads out of it.
REF<ByteArray> readBelow(const XString& folder, const XString& name);

// On a free port of the loopback address, one request at a time. Files are always sent whole.
class WebServer {
public:
    explicit WebServer(const XString& folder) : folder_(folder) {}
    ~WebServer();

    // Tells a game with this writable folder that it can have that archive here. False when that fails.
    bool announcePack(const XString& home, const XString& name) const;

private:
    void run();
    void answer(const Descriptor& client);

    const XString folder_;
    Listener listener_{0};
    std::atomic<bool> stop_ = false;
    std::thread thread_{&WebServer::run, this};
};

}  // namespace localserver
