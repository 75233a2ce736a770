// What an answer works with: the world, what is known of the one who asks, and the way back to him.
#pragma once

#include "Classes/netpkt/packets_generic.h"
#include "foundation/log.h"
#include "foundation/translate.h"
#include "localserver/world.h"

namespace Tarnhold {
enum DailyCounter : int;
enum OpenMainBtnClassify : int;
}  // namespace Tarnhold

namespace localserver {

enum class Port { list, game };

// What a result is about. The client acts on it: a refused login makes it forget the account.
enum class Topic : uint32_t {
    other = 0,
    login = 2,
    newAccount = 3,
    password = 5,
    newHero = 7,
    partnerOffline = 14,
    backToLogin = 16,
};

// A length that wraps round would make garbage of everything behind it.
inline std::optional<Bytes> frameIfItFits(const NetPacket& packet) {
    Bytes frame = packet.frame();
    if (frame.size() <= UINT16_MAX) return frame;
    logLine("local server: message %d is too long for a frame", packet.id);
    return {};
}

struct Session {
    Session(World& world, Port port) : world(world), port(port) {}

    World& world;
    const Port port;
    bool loggedIn = false;
    int wrongPasswords = 0;     // since he was last let in
    bool hasArrived = false;    // in the world, where he can hear what happens
    int toldThief = 0, toldWar = -1;  // what he has heard of them: each word is announced to him anew
    bool takesBatches = false;  // only the game's own connection, which begins with the version check
    std::vector<Bytes> answers;

    Hero& hero() { return *world.player.hero; }  // for the answers that need one

    void send(const NetPacket& packet) {
        if (auto frame = frameIfItFits(packet)) answers.push_back(std::move(*frame));
    }
    // The client adds the lists that it gets after a lost line to its own, so it has to hear of this again.
    void sendRemoval(const NetPacket& packet) {
        constexpr size_t kMostMissed = 16;
        send(packet);
        world.removals.push_back(packet.frame());
        if (world.removals.size() > kMostMissed) world.removals.pop_front();
    }
    // The player reads the text in a toast, a refusal's in a box.
    void confirm(Topic topic, const char* text = "") { sendResult(uint32_t(topic), translate(text)); }
    void refuse(Topic topic, const char* text) { sendResult(uint32_t(topic) | 0x80000000, translate(text)); }

    // ---- The hero's numbers: session.cpp. The client is told of each change.

    void set(MoneyClassify kind, int amount);
    void set(SingleValueClassify kind, unsigned value);
    void grant(MoneyClassify kind, int amount);
    void grant(SingleValueClassify kind, unsigned amount);
    void grantExp(unsigned amount);  // with the levels that it brings
    // When he has too little: false, and the player is told so.
    bool testPay(MoneyClassify kind, int price);  // to ask before he pays with anything else
    bool testPay(SingleValueClassify kind, unsigned price);
    bool pay(MoneyClassify kind, int price);
    bool pay(SingleValueClassify kind, unsigned price);
    bool payEither(int price);           // in gold, or one below 0 in copper
    bool payBoth(int copper, int gold);  // or neither

    void set(Feat feat, int value);
    // One deed may count for several of these: each has its own name for it.
    void count(Feat feat);                   // achievements
    void count(DailyCounter counter);        // the daily missions
    void count(ActiveKind task);             // activeness
    void count(OpenMainBtnClassify dialog);  // missions that ask for that dialog

    void setTimer(int kind, int seconds);  // a TimePoolClassify; 0 seconds take it away

private:
    void sendResult(uint32_t code, const XString& text) { send(NetPacket_IntString(9, int32_t(code), text)); }
};

}  // namespace localserver
