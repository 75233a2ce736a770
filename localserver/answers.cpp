// From a request's frame to the function that answers it.
#include "localserver/answers.h"

#include <algorithm>

#include "Classes/netpkt/packets.h"
#include "localserver/answer_table.h"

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
#define ANSWER(request, who, function) \
    {request.id, Who::who, readAndAnswer<decltype(request)::Packet, function>},
    LOCAL_SERVER_ANSWERS(ANSWER)
#undef ANSWER
};

}  // namespace

std::vector<Bytes> answer(Session& session, Bytes request) {
    NetReadStream stream(request.data(), unsigned(request.size()));
    // An award query is its connection's first message, and so scrambled with the first key.
    if (stream.id() == kAskForAwards.id) {
        NetPacket::MixEncrypt(request.data() + sizeof(Iocp::NetHeader), stream.left(), 0);
    }
    const Line* line = std::ranges::find(kTable, stream.id(), &Line::id);
    if (line != std::end(kTable) && mayAsk(session, line->who)) {
        if (line->who == Who::hero) passMidnight(session);  // so no answer has to think of it
        line->answer(session, stream);
        if (line->who == Who::hero) {
            updateCombatValue(session);
            reviewMissions(session);
        }
    }
    return std::exchange(session.answers, {});
}

}  // namespace localserver
