// The ranking boards. The hero stands behind the best of the arena.
#include "Classes/att/attribute_content.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/netpkt/packets_arena.h"
#include "localserver/answers.h"
#include "localserver/arena.h"

namespace localserver {

namespace {

constexpr unsigned kOthers = 12;

unsigned valueOf(const Hero& hero, unsigned board) {
    switch (board) {
        case 0:
            return hero.GetSingleValue(SingleValue_Combat);
        case 1:
            return unsigned(hero.level);
        case 2:
            return hero.GetSingleValue(SingleValue_TotalGold);
        default:
            return 0;
    }
}

}  // namespace

void answerRankingBoard(Session& session, const NetPacket_Int& request) {
    const unsigned board = unsigned(request.value);
    const Hero& hero = session.hero();
    NetPacket_SoltTopList list;
    list.kind = board;
    list.ownRank = kOthers + 1;
    list.firstProfession = unsigned(rivalAt(hero, 1).hero.profession);
    for (unsigned place = 1; place <= kOthers; ++place) {
        const Hero other = rivalAt(hero, place).hero;
        list.entries.push_back({other.name, valueOf(other, board)});
    }
    list.entries.push_back({hero.name, valueOf(hero, board)});
    session.send(list);
}

void answerPetBoard(Session& session, const NetPacket_Null&) {
    NetPacket_PetSoltTopList list;
    list.firstProfession = unsigned(rivalAt(session.hero(), 1).hero.profession);
    const auto& pets = theAtt.table<PetAttribute>();
    for (unsigned place = 1; place <= kOthers && !pets.empty(); ++place) {
        const XString owner = rivalAt(session.hero(), place).hero.name;
        const unsigned quality = place < 6 ? 6 - place : 0;
        list.entries.push_back(
            {owner, pets.at(place % pets.size())->Name, quality, 100 * (kOthers + 1 - place)});
    }
    session.send(list);
}

}  // namespace localserver
