// Just enough HTTP for the game's downloads.
#include "localserver/web_server.h"

#include <filesystem>

#include "Classes/netpkt/packet.h"
#include "foundation/log.h"
#include "foundation/socket.h"
#include "foundation/text.h"
#include "foundation/xml.h"

namespace localserver {

REF<ByteArray> readBelow(const XString& folder, const XString& name) {
    namespace fs = std::filesystem;
    std::error_code error;
    fs::path root = fs::canonical(folder.c_str(), error);
    if (error) return nullptr;
    fs::path file = fs::canonical(root / name.c_str(), error);
    if (error || !file.native().starts_with((root / "").native())) return nullptr;
    return fs::is_regular_file(file, error) ? readDiskFile(file.c_str()) : nullptr;
}

WebServer::~WebServer() {
    stop_ = true;
    thread_.join();
}

bool WebServer::announcePack(const XString& home, const XString& name) const {
    REF<ByteArray> archive = readBelow(folder_, name);
    if (!archive) {
        logLine("local server: there is no pack %s in %s", name.c_str(), folder_.c_str());
        return false;
    }
    XmlParse list;
    list.name = "assemble";
    list.AddAttrib("url").Format("http://127.0.0.1:%d/", listener_.port());
    list.AddAttribEx("ver/min").Format("%d", Tarnhold::kClientVersion);
    list.AddAttribEx("ver/max").Format("%d", Tarnhold::kClientVersion);
    list.AddAttribEx("ver/lvl/name") = name;
    list.AddAttribEx("ver/lvl/length").Format("%zuK", archive->length() / 1024 + 1);
    return SaveXmlToFile(list, home + "/config/qm_assemble.xml");
}

void WebServer::run() {
    while (!stop_) {
        if (waitForSocket(listener_.descriptor(), POLLIN, 1000, stop_))
            answer(Descriptor(listener_.accept()));
    }
}

void WebServer::answer(const Descriptor& client) {
    char request[2048] = {};
    for (int length = 0; !strstr(request, "\n\n") && !strstr(request, "\n\r\n");) {
        const int got =
            receiveSome(client.descriptor(), request + length, int(sizeof request) - 1 - length, 5000, stop_);
        if (got <= 0) return;
        length += got;
    }
    std::vector<XString> words;
    if (_tovicSplitStringA(request, ' ', words) < 2 || words[0] != "GET") return;
    words[1].TrimLeft('/');
    REF<ByteArray> file = readBelow(folder_, words[1]);
    XString head;
    head.Format("HTTP/1.1 %s\r\nConnection: close\r\nContent-Length: %zu\r\n\r\n",
                file ? "200 OK" : "404 Not Found", file ? file->length() : 0);
    sendAll(client.descriptor(), head, head.GetLength(), stop_);
    if (file) sendAll(client.descriptor(), file->data(), int(file->length()), stop_);
}

}  // namespace localserver
