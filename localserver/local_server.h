// A game server and its server list for one player on one machine: a peer to play and to test against.
#pragma once

#include <chrono>
#include <functional>
#include <list>
#include <mutex>
#include <optional>
#include <set>
#include <thread>

#include "host/home_account.h"
#include "localserver/connection.h"
#include "localserver/web_server.h"

namespace localserver {

class Storm;

struct Options {
    uint16_t listPort = 0, gamePort = 0;  // 0: a free one
    XString playerFile = {};              // empty: the player lives as long as the server
    HomeAccount account = {};             // the player's; empty: whoever comes first chooses one
    XString filesFolder = {};             // what the game may download
    bool batches = false;                 // all answers to a request travel as one batch
    uint16_t webPort = 0;
    XString webFolder = {};     // where patches and resource packs lie
    bool keepsRequests = true;  // for tests, which ask what came
    bool keepsHours = false;    // what is open depends on the time of the day
};

// What real servers do now and then. Requests are named by their ids; an entry strikes once.
struct Mischief {
    std::multiset<uint16_t> drop = {};     // the connection is closed in place of an answer
    std::multiset<uint16_t> ignore = {};   // no answer
    std::multiset<uint16_t> corrupt = {};  // the answers' bodies are garbage
    std::chrono::milliseconds delay{0};    // of every answer
    std::chrono::milliseconds jitter{0};   // up to so much more, now this and now that
    bool silent = false;                   // nothing is answered at all
    int dropEach = 0;                      // every so many requests the connection is closed; 0 is never
    std::optional<unsigned> storm = {};    // nonsense of this seed follows what a hero is answered
};

// It listens on the loopback address and works on a thread of its own; any thread may call it.
class LocalServer {
public:
    explicit LocalServer(Options options = {});
    ~LocalServer();

    // False, after a line in the log, when a port is taken or the player's file is damaged.
    bool isListening() const { return thread_.joinable(); }
    uint16_t listPort() const { return list_.port(); }
    uint16_t gamePort() const { return game_.port(); }
    WebServer& web() { return web_; }
    // Tells a game with this writable folder where the server list and the updates are, and where this server
    // is now if the hero has been here. At this server's end it takes that back.
    bool announce(const XString& home);

    World world() const;
    void change(const std::function<void(World&)>& how);
    void misbehave(const Mischief& mischief);  // in place of the mischief so far

    // To everybody who is connected to that port.
    void push(const NetPacket& packet, Port port = Port::game);
    void pushBytes(const Bytes& bytes, Port port = Port::game);
    void hangUp(Port port = Port::game);  // once what was pushed has left
    int connections(Port port = Port::game);

    // The latest requests on both ports, in their order.
    std::vector<Bytes> received() const;
    std::vector<int> receivedIds() const;
    int count(uint16_t id) const;
    // The latest of this kind; nothing when there was none.
    template <class Message>
    std::optional<Message> last(const Request<Message>& kind) const;
    void forgetReceived();

private:
    void withdraw() const;
    void run();
    void waitForWork(std::unique_lock<std::mutex>& lock);
    bool isFull() const;
    void acceptNewcomers();
    void dismissStrangers();
    void forEachConnection(Port port, const std::function<void(Connection&)>& what);
    void serve(Connection& connection, const Bytes& request);
    void runWorld();
    void queue(Connection& connection, std::vector<Bytes> answers, bool corrupt);
    void refuseToConfirm();
    Bytes lastFrame(uint16_t id) const;

    const Options options_;
    Listener list_{options_.listPort}, game_{options_.gamePort};
    WebServer web_{options_.webFolder, options_.webPort};
    Bell bell_;
    XString home_;  // in which it is announced

    mutable std::mutex mutex_;
    World world_;
    PlayerFile playerFile_{options_.playerFile};
    Mischief mischief_;
    int requestsUntilDrop_ = 0;
    std::unique_ptr<Storm> storm_;
    std::list<Connection> connections_;
    std::deque<Bytes> received_;
    bool stop_ = false;

    std::thread thread_;
};

template <class Message>
std::optional<Message> LocalServer::last(const Request<Message>& kind) const {
    const Bytes frame = lastFrame(kind.id);
    if (frame.empty()) return {};
    NetReadStream stream(frame.data(), unsigned(frame.size()));
    Message request;
    if (!request.ReadStream(stream)) return {};
    return request;
}

}  // namespace localserver
