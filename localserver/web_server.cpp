// Just enough HTTP for the game's downloads.
#include "localserver/web_server.h"

#include <sys/socket.h>

#include <filesystem>
#include <future>
#include <list>

#include "Classes/netpkt/packet.h"
#include "foundation/log.h"
#include "foundation/md5.h"
#include "foundation/path.h"
#include "foundation/socket.h"
#include "foundation/text.h"

namespace localserver {

namespace {

// The game asks below the folder of its platform, and for the list beside that.
constexpr char kPatchFolder[] = "pb/", kVersionFile[] = "pb_android/version.xml";
constexpr char kRange[] = "\nRange: bytes=";

}  // namespace

REF<ByteArray> readBelow(const XString& folder, const XString& name) {
    namespace fs = std::filesystem;
    std::error_code error;
    fs::path root = fs::canonical(folder.c_str(), error);
    if (error) return nullptr;
    fs::path file = fs::canonical(root / name.c_str(), error);
    if (error || !file.native().starts_with((root / "").native())) return nullptr;
    return fs::is_regular_file(file, error) ? readDiskFile(file.c_str()) : nullptr;
}

WebServer::WebServer(const XString& folder, uint16_t port) : folder_(folder), listener_(port) {
    versions_.name = "versions";
    if (isListening()) thread_ = std::thread(&WebServer::run, this);
}

WebServer::~WebServer() {
    stop_ = true;
    bell_.ring();
    if (thread_.joinable()) thread_.join();
}

XString WebServer::url() const {
    XString url;
    url.Format("http://127.0.0.1:%d/", listener_.port());
    return url;
}

// ---- What it offers

REF<ByteArray> WebServer::readArchive(const XString& name) const {
    REF<ByteArray> archive = readBelow(folder_, name);
    if (!archive) logLine("local server: there is no %s in %s", name.c_str(), folder_.c_str());
    return archive;
}

bool WebServer::announcePack(const XString& home, const XString& name) const {
    REF<ByteArray> archive = readArchive(name);
    if (!archive) return false;
    XmlParse list;
    list.name = "assemble";
    list.AddAttrib("url") = url();
    list.AddAttribEx("ver/min").Format("%d", Tarnhold::kClientVersion);
    list.AddAttribEx("ver/max").Format("%d", Tarnhold::kClientVersion);
    list.AddAttribEx("ver/lvl/name") = name;
    list.AddAttribEx("ver/lvl/length").Format("%zuK", archive->length() / 1024 + 1);
    return SaveXmlToFile(list, home + kPackList);
}

bool WebServer::offerPatch(const XString& name) {
    REF<ByteArray> archive = readArchive(name);
    if (!archive) return false;
    std::lock_guard lock(mutex_);
    XmlNode* patch = versions_.AddNode("List");
    patch->AddAttrib("Ver").Format("%zu", versions_.children().size());
    patch->AddAttrib("DependVersion").Format("%zu", versions_.children().size() - 1);
    patch->AddAttrib("File") = name;
    patch->AddAttrib("MD5") = Md5().add({archive->data(), archive->length()}).hex();
    return true;
}

void WebServer::misbehave(const WebMischief& mischief) {
    std::lock_guard lock(mutex_);
    mischief_ = mischief;
}

// ---- Its own thread

struct WebServer::Visit {
    explicit Visit(int socket) : client(socket) {}

    const Descriptor client;
    std::atomic<bool> hasAsked = false;
    std::future<void> answered;
};

// Who asks for nothing holds up nobody, and makes way for others.
void WebServer::run() {
    using namespace std::chrono_literals;
    constexpr size_t kMostVisits = 16;
    for (std::list<Visit> visits; !stop_;) {
        Waiting waiting;
        waiting.add(listener_.descriptor(), POLLIN);
        waiting.add(bell_.descriptor(), POLLIN);
        waiting.wait();
        visits.remove_if(
            [](const Visit& visit) { return visit.answered.wait_for(0s) == std::future_status::ready; });
        const int client = listener_.accept();
        if (client < 0) continue;
        Visit& visit = visits.emplace_back(client);
        visit.answered = std::async(std::launch::async, [this, &visit] {
            answer(visit);
            shutdown(visit.client.descriptor(), SHUT_RDWR);
        });
        if (visits.size() <= kMostVisits) continue;
        auto last = std::ranges::find(visits, false, [](const Visit& one) { return one.hasAsked.load(); });
        if (last == visits.end()) last = visits.begin();
        shutdown(last->client.descriptor(), SHUT_RDWR);
        visits.erase(last);
    }
}

REF<ByteArray> WebServer::find(const XString& name) {
    if (name.view().starts_with(kPatchFolder)) return readBelow(folder_, name.Mid(int(strlen(kPatchFolder))));
    if (name != kVersionFile) return readBelow(folder_, name);
    std::lock_guard lock(mutex_);
    XString text;
    return REF(new ByteArray(std::string(versions_.ToString(text).view())));
}

void WebServer::answer(Visit& visit) {
    const Descriptor& client = visit.client;
    char request[2048] = {};
    for (int length = 0; !strstr(request, "\n\n") && !strstr(request, "\n\r\n");) {
        const int got =
            receiveSome(client.descriptor(), request + length, int(sizeof request) - 1 - length, 5000, stop_);
        if (got <= 0) return;
        length += got;
    }
    visit.hasAsked = true;
    std::vector<XString> words;
    if (_tovicSplitStringA(request, ' ', words) < 2 || words[0] != "GET") return;
    words[1].TrimLeft('/');
    const REF<ByteArray> file = find(words[1]);
    const char* range = strstr(request, kRange);
    const size_t length = file ? file->length() : 0;
    const size_t from = range ? std::min<size_t>(strtoul(range + strlen(kRange), nullptr, 10), length) : 0;

    XString status = file ? "200 OK" : "404 Not Found", head;
    if (file && range && from == length) {
        status.Format("416 Range Not Satisfiable\r\nContent-Range: bytes */%zu", length);
    } else if (file && range) {
        status.Format("206 Partial Content\r\nContent-Range: bytes %zu-%zu/%zu", from, length - 1, length);
    }
    head.Format("HTTP/1.1 %s\r\nConnection: close\r\nContent-Length: %zu\r\n\r\n", status.c_str(),
                length - from);
    sendAll(client.descriptor(), head, head.GetLength(), stop_);
    if (from < length) send(client, _tovicFileGetNameA(words[1]), {file->data() + from, length - from});
}

void WebServer::send(const Descriptor& client, const XString& name, std::string content) {
    const size_t middle = (content.size() + 1) / 2;
    const bool stalls = strikes(mischief_.stall, name);
    if (stalls || strikes(mischief_.cut, name)) {
        content.resize(middle);
    } else if (strikes(mischief_.spoil, name)) {
        content[middle] ^= 1;
    }
    sendAll(client.descriptor(), content.data(), int(content.size()), stop_);
    if (stalls) waitForSocket(client.descriptor(), POLLIN, 60000, stop_);
}

bool WebServer::strikes(std::multiset<XString>& mischief, const XString& name) {
    std::lock_guard lock(mutex_);
    return !mischief.extract(name).empty();
}

}  // namespace localserver
