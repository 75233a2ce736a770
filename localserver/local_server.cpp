// One thread waits for all sockets. It holds the lock whenever it isn't waiting.
#include "localserver/local_server.h"

#include <algorithm>

#include "Classes/netpkt/batch.h"
#include "foundation/content.h"
#include "foundation/path.h"
#include "foundation/xml.h"
#include "localserver/answers.h"
#include "localserver/battle.h"
#include "localserver/storm.h"

namespace localserver {

using Iocp::NetHeader;

namespace {

constexpr char kName[] = "本地服务器", kHost[] = "127.0.0.1";
constexpr char kOverlay[] = "/config/qm_client.xml", kProfile[] = "/qm_profile.xml";  // in the game's home
constexpr size_t kRequestsKept = 10000;
constexpr auto kLookAtClock = std::chrono::milliseconds(200);  // which a script may move

uint16_t idOf(const Bytes& frame) {
    return NetHeader::of(frame.data()).id;
}

bool strikes(std::multiset<uint16_t>& requests, uint16_t id) {
    return !requests.extract(id).empty();
}

bool wasLastSeenHere(const XmlParse& profile) {
    return profile.FindAttribValueEx("lastloginserver/host") == kHost;
}

// The game remembers one server with this one at its side, and another without.
void exchangeLastServers(XmlParse& profile) {
    constexpr char kLast[] = "lastloginserver", kOther[] = "otherserver";
    for (const REF<XmlNode>& node : profile.children()) {
        if (node->name == kLast || node->name == kOther) node->name = node->name == kLast ? kOther : kLast;
    }
}

// What a lost line still brings would change the hero behind his player's back: he would see more gold than
// he has.
void endFormerLogins(std::list<Connection>& connections, const Connection& latest) {
    for (Connection& other : connections) {
        if (&other != &latest && other.session.port == latest.session.port && other.session.loggedIn)
            other.hangUp();
    }
}

}  // namespace

LocalServer::LocalServer(Options options) : options_(std::move(options)) {
    if (!listPort() || !gamePort() || !web_.isListening() || !playerFile_.load(world_.player)) return;
    const auto& [name, password] = options_.account;
    if (!name.IsEmpty() && (name != world_.player.account || !world_.player.hasPassword(password)))
        world_.player.setAccount(name, password);
    world_.lostProgress = playerFile_.wasDamaged();
    world_.servers.push_back({translate(kName), kHost, gamePort(), 1, {"all"}});
    world_.filesFolder = options_.filesFolder;
    thread_ = std::thread(&LocalServer::run, this);
}

LocalServer::~LocalServer() {
    if (!isListening()) return;
    {
        std::lock_guard lock(mutex_);
        stop_ = true;
    }
    bell_.ring();
    thread_.join();
    if (!home_.IsEmpty()) withdraw();
}

bool LocalServer::announce(const XString& home) {
    if (isOutOfReach(home + kProfile)) return false;  // the game would begin a new one
    home_ = home;
    XmlParse overlay;
    if (!overlay.ParseFromFile(home + kOverlay)) overlay.Parse("<config/>");
    overlay.AddAttribEx("svrlist_net/address") = kHost;
    overlay.AddAttribEx("svrlist_net/port").Format("%d", listPort());
    overlay.AddAttribEx("Download/Url") = web_.url();
    _tovicFileMakeSurePathExists(_tovicFileGetRootA(home + kOverlay));
    if (!SaveXmlToFile(overlay, home + kOverlay)) return false;

    XmlParse profile;
    if (!profile.ParseFromFile(home + kProfile)) return true;
    if (!wasLastSeenHere(profile)) exchangeLastServers(profile);
    if (wasLastSeenHere(profile)) {
        profile.AddAttribEx("lastloginserver/name") = translate(kName);
        profile.AddAttribEx("lastloginserver/port").Format("%d", gamePort());
    }
    return SaveXmlToFile(profile, home + kProfile);
}

// Next time the game may be played without this server.
void LocalServer::withdraw() const {
    if (XmlParse overlay; overlay.ParseFromFile(home_ + kOverlay)) {
        overlay.DelNode("svrlist_net", true);
        overlay.DelNode("Download", true);
        if (overlay.children().empty()) {
            unlink(home_ + kOverlay);
        } else {
            SaveXmlToFile(overlay, home_ + kOverlay);
        }
    }
    const XString packs = home_ + WebServer::kPackList;
    if (XmlParse list; list.ParseFromFile(packs) && list.FindAttribValue("url") == web_.url()) unlink(packs);
    if (XmlParse profile; profile.ParseFromFile(home_ + kProfile) && wasLastSeenHere(profile)) {
        exchangeLastServers(profile);
        SaveXmlToFile(profile, home_ + kProfile);
    }
}

// ---- Its own thread

void LocalServer::run() {
    for (std::unique_lock lock(mutex_); !stop_; waitForWork(lock)) {
        acceptNewcomers();
        for (Connection& connection : connections_) {
            for (const Bytes& request : connection.receive()) {
                serve(connection, request);
            }
        }
        runWorld();
        // Before any answer leaves: what the client has been told is safe.
        if (!playerFile_.keep(world_.player)) refuseToConfirm();
        for (Connection& connection : connections_) {
            connection.sendWhatIsDue();
        }
        connections_.remove_if([](const Connection& connection) { return connection.isOver(); });
    }
}

void LocalServer::waitForWork(std::unique_lock<std::mutex>& lock) {
    Waiting waiting;
    waiting.add(bell_.descriptor(), POLLIN);
    if (isFull()) {
        waiting.add(Clock::now() + kLookAtClock);
    } else {
        waiting.add(list_.descriptor(), POLLIN);
        waiting.add(game_.descriptor(), POLLIN);
    }
    if ((world_.battle || world_.war.isOn()) && !connections_.empty())
        waiting.add(Clock::now() +
                    (world_.battle ? world_.battle->rhythm() : std::chrono::milliseconds(100)));
    if (options_.keepsHours && !connections_.empty()) waiting.add(Clock::now() + kLookAtClock);
    if (world_.player.hero) {
        Hero& hero = *world_.player.hero;
        for (const int seconds : {hero.timers.secondsToNextEnd(), secondsToNextEnd(hero.states)})
            if (seconds != 0) waiting.add(Clock::now() + std::chrono::seconds(seconds));
    }
    for (const Connection& connection : connections_) {
        connection.addTo(waiting);
    }
    lock.unlock();
    waiting.wait();
    bell_.hush();
    lock.lock();
}

// Other users of the machine may connect as often as they like, but no save can be written without a free
// descriptor.
bool LocalServer::isFull() const {
    constexpr size_t kMostConnections = 256;
    return connections_.size() >= kMostConnections;
}

void LocalServer::acceptNewcomers() {
    dismissStrangers();
    for (Port port : {Port::list, Port::game}) {
        const Listener& listener = port == Port::list ? list_ : game_;
        for (int socket; !isFull() && (socket = listener.accept()) >= 0;)
            connections_.emplace_back(socket, port, world_);
    }
}

// The oldest ones first. Who has only just come may be the player, about to log in.
void LocalServer::dismissStrangers() {
    constexpr int kMostStrangers = 16;
    constexpr auto kTimeToLogIn = std::chrono::seconds(1);
    const auto isStranger = [](const Connection& connection) { return !connection.session.loggedIn; };
    for (auto count = std::ranges::count_if(connections_, isStranger); count > kMostStrangers; --count) {
        const auto oldest = std::ranges::find_if(connections_, isStranger);
        if (Clock::now() - oldest->began < kTimeToLogIn) return;
        connections_.erase(oldest);
    }
}

void LocalServer::serve(Connection& connection, const Bytes& request) {
    if (!connection.isOpen()) return;
    if (options_.keepsRequests) received_.push_back(request);
    if (received_.size() > kRequestsKept) received_.pop_front();

    uint16_t id = idOf(request);
    if (strikes(mischief_.drop, id) || --requestsUntilDrop_ == 0) {
        requestsUntilDrop_ = mischief_.dropEach;
        return connection.hangUp();
    }
    if (strikes(mischief_.ignore, id) || mischief_.silent) return;

    const bool wasLoggedIn = connection.session.loggedIn;
    std::vector<Bytes> answers = answer(connection.session, request);
    if (!wasLoggedIn && connection.session.loggedIn) endFormerLogins(connections_, connection);
    if (storm_ && connection.session.loggedIn && world_.player.hero) storm_->joinIn(answers);
    queue(connection, std::move(answers), strikes(mischief_.corrupt, id));
    constexpr int kMostWrongPasswords = 3;
    if (connection.session.wrongPasswords >= kMostWrongPasswords) connection.hangUp();
}

void LocalServer::runWorld() {
    for (Connection& connection : connections_) {
        if (!connection.session.loggedIn || !connection.isOpen() || mischief_.silent) continue;
        if (world_.player.hero) {
            ripenCrops(connection.session);
            tendHome(connection.session);
            endStates(connection.session);
            ambushByAnybody(connection.session);
            if (options_.keepsHours && connection.session.hasArrived) keepHours(connection.session);
        }
        runBattle(connection.session);
        runWar(connection.session);
        std::vector<Bytes> news = std::exchange(connection.session.answers, {});
        if (storm_ && world_.player.hero) storm_->joinIn(news);
        queue(connection, std::move(news), false);
    }
}

void LocalServer::queue(Connection& connection, std::vector<Bytes> answers, bool corrupt) {
    Bytes frames;
    for (Bytes& frame : answers) {
        if (corrupt) std::fill(frame.begin() + sizeof(NetHeader), frame.end(), 0xFF);
        frames.insert(frames.end(), frame.begin(), frame.end());
    }
    if (frames.empty()) return;
    Bytes batch = options_.batches && connection.session.takesBatches ? packBatch(frames) : Bytes();
    const auto jitter = mischief_.jitter * (lrand48() % 1000) / 1000;
    connection.queue(batch.empty() ? frames : batch, mischief_.delay + jitter);
}

// Whoever plays reads why, and comes back in as soon as there is room for what he has done.
void LocalServer::refuseToConfirm() {
    const char* why = whyNotSaved();
    for (Connection& connection : connections_) {
        if (!std::exchange(connection.session.loggedIn, false)) continue;
        connection.dropUnsent();
        connection.session.refuse(Topic::backToLogin, why);
        queue(connection, std::exchange(connection.session.answers, {}), false);
    }
}

// ---- Other threads

World LocalServer::world() const {
    std::lock_guard lock(mutex_);
    return world_;
}

void LocalServer::change(const std::function<void(World&)>& how) {
    std::lock_guard lock(mutex_);
    how(world_);
    if (!playerFile_.keep(world_.player)) bell_.ring();
}

void LocalServer::misbehave(const Mischief& mischief) {
    std::lock_guard lock(mutex_);
    mischief_ = mischief;
    requestsUntilDrop_ = mischief.dropEach;
    storm_ = mischief.storm ? std::make_unique<Storm>(*mischief.storm) : nullptr;
}

// A client may know that it is connected before the server's thread does.
void LocalServer::forEachConnection(Port port, const std::function<void(Connection&)>& what) {
    std::lock_guard lock(mutex_);
    acceptNewcomers();
    for (Connection& connection : connections_) {
        if (connection.session.port == port && connection.isOpen()) what(connection);
    }
    bell_.ring();
}

void LocalServer::push(const NetPacket& packet, Port port) {
    if (auto frame = frameIfItFits(packet)) pushBytes(*frame, port);
}

void LocalServer::pushBytes(const Bytes& bytes, Port port) {
    forEachConnection(port, [&](Connection& connection) { connection.queue(bytes); });
}

void LocalServer::hangUp(Port port) {
    forEachConnection(port, &Connection::hangUp);
}

int LocalServer::connections(Port port) {
    int open = 0;
    forEachConnection(port, [&](Connection&) { ++open; });
    return open;
}

std::vector<Bytes> LocalServer::received() const {
    std::lock_guard lock(mutex_);
    return {received_.begin(), received_.end()};
}

std::vector<int> LocalServer::receivedIds() const {
    std::lock_guard lock(mutex_);
    std::vector<int> ids;
    std::ranges::transform(received_, std::back_inserter(ids), idOf);
    return ids;
}

int LocalServer::count(uint16_t id) const {
    return int(std::ranges::count(receivedIds(), id));
}

Bytes LocalServer::lastFrame(uint16_t id) const {
    std::lock_guard lock(mutex_);
    auto found = std::ranges::find(received_.rbegin(), received_.rend(), id, idOf);
    return found != received_.rend() ? *found : Bytes();
}

void LocalServer::forgetReceived() {
    std::lock_guard lock(mutex_);
    received_.clear();
}

}  // namespace localserver
