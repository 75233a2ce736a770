// One query is one connection, one scrambled request and one answer.
#include "Classes/netpkt/award_notify_service.h"

#include <cstdlib>

#include "Classes/netpkt/requests/connection.h"
#include "foundation/content.h"
#include "foundation/xml.h"

namespace Tarnhold {

namespace {

XString escapeJsonText(const char* text) {
    constexpr std::string_view special = "\b\t\n\f\r\"/\\", letters = "btnfr\"/\\";
    XString escaped;
    for (; *text; ++text) {
        size_t index = special.find(*text);
        if (index != special.npos) escaped += '\\';
        escaped += index != special.npos ? letters[index] : *text;
    }
    return escaped;
}

}  // namespace

std::unique_ptr<engine::AwardQuery> AwardNotifyService::create(const XString& firstToken,
                                                               const XString& secondToken,
                                                               const XString& profilePath) {
    auto query = std::make_unique<AwardNotifyService>();
    if (!query->Initialize(firstToken, secondToken, profilePath)) return nullptr;
    return query;
}

bool AwardNotifyService::Initialize(const XString& firstToken, const XString& secondToken,
                                    const XString& profilePath) {
    REF<ByteArray> file = readDiskFile(profilePath);
    XmlParse profile;
    if (!file || !profile.Parse(file->data(), unsigned(file->length()))) return false;
    XString host = profile.FindAttribValueEx("lastloginserver/host");
    int port = atoi(profile.FindAttribValueEx("lastloginserver/port"));
    if (host.IsEmpty() || port == 0) return false;

    firstToken_ = firstToken;
    secondToken_ = secondToken;
    client_.connectDelegate = {this, &AwardNotifyService::onNewClientConnect};
    client_.closeDelegate = {this, &AwardNotifyService::onCloseClientConnect};
    client_.receiveDelegate = {this, &AwardNotifyService::onReceiveClientData};
    return client_.Connect(host, uint16_t(port));
}

bool AwardNotifyService::update() {
    client_.Update();
    return !finished_;
}

void AwardNotifyService::netSend(const NetPacket& packet) {
    constexpr size_t kBody = sizeof(Iocp::NetHeader);
    Bytes frame = packet.frame();
    NetPacket::MixEncrypt(frame.data() + kBody, unsigned(frame.size() - kBody), client_.sendCounter++);
    client_.SendBuffer(frame.data(), int(frame.size()));
}

void AwardNotifyService::onNewClientConnect(TcpClient*, void*, int connected) {
    finished_ = !connected;
    if (connected) netSend(kAskForAwards(firstToken_, secondToken_));
}

void AwardNotifyService::onCloseClientConnect(TcpClient*, void*, int) {
    finished_ = true;
}

void AwardNotifyService::onReceiveClientData(TcpClient*, void* frame, int length) {
    NetReadStream stream(frame, unsigned(length));
    NetPacket_IntStringString answer;
    if (stream.id() == kAskForAwards.id && answer.ReadStream(stream)) ProcessPacket_AwardNotifyToken(answer);
}

void AwardNotifyService::ProcessPacket_AwardNotifyToken(const NetPacket_IntStringString& answer) {
    finished_ = true;
    resultText_.Empty();
    if (answer.value == 0) return;
    resultText_.Format(R"({title:"%s",content:"%s",id:%d})", escapeJsonText(answer.text).c_str(),
                       escapeJsonText(answer.text2).c_str(), answer.value);
}

}  // namespace Tarnhold
