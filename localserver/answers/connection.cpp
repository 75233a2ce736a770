// What anybody may ask: the servers, the version, a sign of life, and whether an award waits.
#include "localserver/answers.h"

namespace localserver {

void answerServerList(Session& session, const NetPacket_IntIntString&) {
    NetPacket_ListGameServer list;
    list.servers = session.world.servers;
    session.send(list);
}

void answerVersionCheck(Session& session, const NetPacket_IntIntString& request) {
    session.takesBatches = true;
    session.send(NetPacket_IntInt(request.id, session.world.version, session.world.version));
}

void answerPing(Session& session, const NetPacket_Ping& request) {
    if (session.loggedIn && session.world.player.hero) {
        recoverStamina(session);
        passMidnight(session);
    }
    session.send(request);
}

void answerAwardQuery(Session& session, const NetPacket_StringString& request) {
    const Award& award = session.world.award;
    bool his = request.text == award.firstToken && request.text2 == award.secondToken;
    session.send(his ? NetPacket_IntStringString(request.id, award.number, award.title, award.content)
                     : NetPacket_IntStringString(request.id));
}

}  // namespace localserver
