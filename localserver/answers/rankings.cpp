// The ranking boards. The hero has his place on each by what he has of it, and none by nothing.
#include "Classes/att/attribute_content.h"
#include "Classes/att/contest_tables.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/common/UIDefine.h"
#include "Classes/netpkt/packets_arena.h"
#include "localserver/answers.h"
#include "localserver/people.h"

namespace localserver {

namespace {

constexpr unsigned kShown = 10;  // each has a prize

unsigned valueOf(const Hero& hero, Board board) {
    switch (board) {
        case Board_Combat:
            return hero.GetSingleValue(SingleValue_Combat);
        case Board_Level:
            return unsigned(hero.level);
        case Board_Gold:
            return hero.GetSingleValue(SingleValue_TotalGold);
        case Board_Pets:
            return petValueOf(hero);
        default:
            return unsigned(hero.GetCurrency(Money_Skill));
    }
}

// With the best and their values, the hero among them.
template <class List>
List boardFor(const Hero& hero, Board board, auto entryOf) {
    const unsigned day = worldsDay(hero), value = valueOf(hero, board);
    const unsigned own = placeOnBoard(board, value, day);
    List list;
    list.ownRank = value != 0 ? own : 0;
    for (unsigned place = 1; place <= kShown; ++place) {
        const bool isHis = place == list.ownRank;
        const unsigned other = list.ownRank != 0 && own < place ? place - 1 : place;
        const Person person = isHis ? personOf(hero) : personOnBoard(board, other, day);
        if (place == 1) {
            list.firstProfession = person.profession;
            list.firstFashion = person.fashion;
        }
        list.entries.push_back(entryOf(person, isHis ? value : valueOnBoard(board, other, day)));
    }
    return list;
}

}  // namespace

// The prizes that stand beside his places at midnight, in one mail.
void mailRankingAwards(Hero& hero) {
    using Row = SortListAwardAtt;
    constexpr std::pair<Board, Prize Row::*> kPrizes[] = {{Board_Combat, &Row::combat},
                                                          {Board_Level, &Row::level},
                                                          {Board_Gold, &Row::recharge},
                                                          {Board_Pets, &Row::pet}};
    XString attachments;
    for (const auto& [board, column] : kPrizes) {
        const unsigned value = valueOf(hero, board), place = placeOnBoard(board, value, worldsDay(hero));
        const Row* row = value ? rowOrNothing(contestTables().rankingAwards, place - 1) : nullptr;
        if (!row || !(row->*column).item) continue;
        attachments += (attachments.IsEmpty() ? "i=" : "&i=") + _Guid2StringA((row->*column).item) + "*" +
                       numberText((row->*column).count);
    }
    if (attachments.IsEmpty()) return;
    hero.society.keep({.type = "SystemGift",
                       .title = translate("排行榜奖励"),
                       .text = translate("子夜结算时，你榜上有名，请收下奖励。"),
                       .attachments = attachments});
}

void answerRankingBoard(Session& session, const NetPacket_Int& request) {
    if (uint32_t(request.value) >= Board_Count) return;
    auto list = boardFor<NetPacket_SoltTopList>(session.hero(), Board(request.value),
                                                [](const Person& person, unsigned value) {
                                                    return TopListEntry{person.name, value};
                                                });
    list.kind = uint32_t(request.value);
    session.send(list);
}

void answerPetBoard(Session& session, const NetPacket_Null&) {
    session.send(boardFor<NetPacket_PetSoltTopList>(
        session.hero(), Board_Pets, [](const Person& person, unsigned value) {
            const auto* pet = theAtt.table<PetAttribute>().find(person.pet);
            return NetPacket_PetSoltTopList::Entry{person.name, pet ? pet->Name : XString(),
                                                   person.petQuality, value};
        }));
}

}  // namespace localserver
