// Pings a quiet server once a minute. One that owes an answer is pinged every second, and given up after
// seven pings.
#include "Classes/handlers/netpkt_ping.h"

#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/world/game.h"
#include "engine/scheduler.h"
#include "foundation/log.h"

namespace Tarnhold {

namespace {

constexpr int kQuietSeconds = 60, kPatienceSeconds = 1, kMostPings = 7;

class AppPingScheduler : public engine::Object {
public:
    bool init() { return true; }
    void awaitAnswer() { wait_.isOn = true; }
    void startOver() {
        wait_ = {};
        quietSeconds_ = 0;
    }

    bool isWaiting() const { return wait_.isOn; }
    bool isUnanswered() const { return wait_.pings > 1 && isInGame(); }

    void update(float) override {
        ++quietSeconds_;
        if (!IsNeedPing() && quietSeconds_ < kQuietSeconds) return;
        game().netSend(NetPacket_Ping());
        quietSeconds_ = 0;
    }

private:
    // Before the town is entered, the server may take its time.
    static bool isInGame() {
        const Game& app = game();
        return (app.getTownNode() || app.getBattleNode()) && app.gameClient.isConnected();
    }

    bool IsNeedPing() {
        if (!isInGame()) return false;
        if (!wait_.isOn || ++wait_.seconds <= kPatienceSeconds) return false;
        if (wait_.pings == kMostPings) {
            logLine("=============cut off=================");
            startOver();
            game().gameClient.Close();
            return false;
        }
        if (++wait_.pings > 1) logLine("=============send ping %d=================", wait_.pings);
        return true;
    }

    struct Wait {
        bool isOn = false;
        int seconds = 0, pings = 0;
    } wait_;
    int quietSeconds_ = 0;  // since the last frame or ping
};

engine::Weak<AppPingScheduler> installed;  // the engine's scheduler holds it

}  // namespace

void InstallPingServerScheduler() {
    if (installed) return;
    installed = engine::make<AppPingScheduler>();
    engine::scheduler().schedule(installed.get(), &AppPingScheduler::update, 1);
}

void UninstallPingServerScheduler() {
    if (installed) engine::scheduler().unscheduleAll(installed.get());
    installed = {};
}

void Ping_ClientMsgSend() {
    if (installed) installed->awaitAnswer();
}

void Ping_ServerMsgReturn() {
    if (installed) installed->startOver();
}

bool Ping_IsWaiting() {
    return installed && installed->isWaiting();
}

bool Ping_IsUnanswered() {
    return installed && installed->isUnanswered();
}

void ProcessPacket_Ping(TcpClient*, NetPacket_Ping& packet) {
    game().lastPingReply = packet.value;
    unansweredRequests().pingAnswered();
}

}  // namespace Tarnhold
