// From a request's frame to the function that answers it.
#include "localserver/answers.h"

#include <algorithm>

#include "Classes/netpkt/award_notify_service.h"
#include "Classes/netpkt/packets.h"

namespace localserver {

namespace {

enum class Who { listClient, anybody, account, hero };

bool mayAsk(const Session& session, Who who) {
    if (session.port == Port::list) return who == Who::listClient;
    if (who == Who::hero) return session.loggedIn && session.world.player.hero;
    return who == Who::anybody || (who == Who::account && session.loggedIn);
}

template <class Request, void (*function)(Session&, const Request&)>
void readAndAnswer(Session& session, NetReadStream& stream) {
    Request request;
    if (request.ReadStream(stream)) function(session, request);
}

constexpr struct Line {
    uint16_t id;
    Who who;
    void (*answer)(Session&, NetReadStream&);
} kTable[] = {
#define ANSWER(id, who, function, Request) {id, Who::who, readAndAnswer<Request, function>},
    LOCAL_SERVER_ANSWERS(ANSWER)
#undef ANSWER
};

}  // namespace

std::vector<Bytes> answer(Session& session, Bytes request) {
    NetReadStream stream(request.data(), unsigned(request.size()));
    // An award query is its connection's first message, and so scrambled with the first key.
    if (stream.id() == AwardNotifyService::kMessageId) {
        NetPacket::MixEncrypt(request.data() + sizeof(Iocp::NetHeader), stream.left(), 0);
    }
    const Line* line = std::ranges::find(kTable, stream.id(), &Line::id);
    if (line != std::end(kTable) && mayAsk(session, line->who)) {
        line->answer(session, stream);
        if (line->who == Who::hero) updateCombatValue(session);
    }
    return std::exchange(session.answers, {});
}

}  // namespace localserver
