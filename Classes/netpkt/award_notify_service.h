// Asks the server of the last login whether an award waits for the player. A phone's background service does
// that while the game isn't running, so nothing here needs the engine or the application object.
#pragma once

#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/tcp_client.h"
#include "engine/java.h"

namespace Tarnhold {

class AwardNotifyService final : public engine::AwardQuery {
public:
    // Null when the profile names no server.
    static std::unique_ptr<engine::AwardQuery> create(const XString& firstToken, const XString& secondToken,
                                                      const XString& profilePath);

    bool update() override;
    XString getResult() const override { return resultText_; }  // empty without a notification

private:
    bool Initialize(const XString& firstToken, const XString& secondToken, const XString& profilePath);
    void netSend(const NetPacket& packet);
    void onNewClientConnect(TcpClient*, void*, int connected);
    void onCloseClientConnect(TcpClient*, void*, int);
    void onReceiveClientData(TcpClient*, void* frame, int length);
    void ProcessPacket_AwardNotifyToken(const NetPacket_IntStringString& answer);

    XString firstToken_, secondToken_;
    XString resultText_;
    TcpClient client_;
    bool finished_ = false;
};

}  // namespace Tarnhold
