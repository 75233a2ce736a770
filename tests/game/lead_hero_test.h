// A hero who logs in at the local server, through the real connection, and stands in the town.
//
//     logIn([](ServerHero& hero) { hero.level = 20; hero.stored(Money_Gold) = 50; });
//     hero().timePoolSubject->SpeedUp(kind);
//     EXPECT_EQ(takeRequests(), Ids{kSpeedUpTimer.id});
#pragma once

#include "Classes/netpkt/packets_generic.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "tests/game/game_test.h"

class LeadHeroTest : public GameTest {
protected:
    using ServerHero = localserver::Hero;
    using Change = std::function<void(ServerHero&)>;
    using Ids = std::vector<int>;

    // The first time, the server has a new hero "Lin" of profession 1, whom `prepare` may change. Afterwards
    // no request is left to take. It throws when he doesn't get into the town, which ends the test.
    void logIn(const Change& prepare = {});
    void logOut();
    static Tarnhold::QXHeroUnit& hero() { return *app().leadHero; }
    static void load(Tarnhold::QXSubject& subject, const std::string& xml);  // on the client's side only

    // ---- The server

    void quieten();  // returns when neither side has anything left to say; all that read the server do this
    ServerHero serverHero();                          // a copy
    void change(const Change& how);                   // without telling the client
    void expectSameNumbers();                         // level, currencies and values on both sides
    void receive(const Tarnhold::NetPacket& packet);  // returns when the game has handled it

    // A ping, or the question for the visits' times that the HUD's red dots ask at every change.
    static bool isRoutine(int id);
    // What the game has sent since the last time, without the routine. The answers have been handled.
    Ids takeRequests();
    // The latest of this kind that has not been taken.
    template <class Message>
    std::optional<Message> sent(const Tarnhold::Request<Message>& request) {
        quieten();
        return server.last(request);
    }

    // The one that a request has just begun. Each blow that is reported kills; then he returns to the town.
    void winBattle();

    // ---- What the player is told. Each closes what it has read, and is empty when there is nothing.

    static std::string takeToast();                   // several are one a line, the newest first
    static std::string takeBox(unsigned answer = 0);  // all its texts, one a line; 0 presses no button
    static void expectRefusal(bool result, const char* toast);
};
