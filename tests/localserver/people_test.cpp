// The other players make an ordered world, and are the same wherever the hero meets them.
#include "localserver/people.h"

#include <set>

#include "Classes/att/rule_families.h"
#include "Classes/att/screen_tables.h"
#include "Classes/netpkt/packets_arena.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/netpkt/packets_world.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/unit/hero/hero_parts.h"
#include "localserver/answer_table.h"
#include "localserver/answers.h"
#include "localserver/arena.h"
#include "tests/localserver/client.h"
#include "tests/localserver/sample_content.h"

using namespace localserver;

namespace {

// Tests the generated people first directly, through personAt, heroOf and nameOfRival, and then as
// a player meets them: a handler such as answerRankingBoard puts its answer into the session, and
// latest() decodes it. Place 1 is the strongest and kPeople the weakest, and a person is fixed by
// his place and the day. The world holds a single hero, of profession 2 at level 20. A test
// changes one of his stored values and asks again to see his rank move. These days sample the
// growth of the world from its start to far on.
constexpr unsigned kDays[] = {1, 2, 30, 1000};

class People : public SampleContent {
protected:
    // The base class has loaded the sample tables before this body runs, so the hero is made from
    // loaded data.
    People() {
        registerRuleFamilies();
        Hero& hero = world.player.hero.emplace(newHero("林小满", *HeroParts::FindProfession(2), 20));
        hero.stored(SingleValue_LoginDays) = 3;
        hero.stored(SingleValue_Combat) = 1000;
    }

    // Reads only the last frame, so it must be called right after the answer in question, and at
    // least one answer must be there. A frame that can't be read fails the test but still returns
    // the message as far as it got.
    template <class Message>
    Message latest() {
        Message message;
        EXPECT_TRUE(readFrame(message, session.answers.back()));
        return message;
    }

    // The session is built from the world, so the world is declared first: it is made earlier and
    // destroyed later.
    World world;
    Session session{world, Port::game};
};

TEST_F(People, WhoStandsFurtherUpIsStrongerAndTheWorldGrows) {
    for (const unsigned day : kDays) {
        // Stops one short of kPeople because the comparison looks at place + 1. Levels may tie
        // between neighbours, combat values may not.
        for (unsigned place = 1; place < kPeople; ++place) {
            EXPECT_GT(personAt(place, day).combat, personAt(place + 1, day).combat) << place;
            EXPECT_GE(personAt(place, day).level, personAt(place + 1, day).level) << place;
        }
        EXPECT_EQ(personAt(kPeople, day).level, Arena::kOpeningLevel) << "newcomers are the last";
    }
    for (const unsigned place : {1u, 100u, 400u}) {
        EXPECT_LT(personAt(place, 1).combat, personAt(place, 2).combat);
        EXPECT_LT(personAt(place, 2).combat, personAt(place, 30).combat);
    }
}

TEST_F(People, EachIsAsStrongAsHeIsSaidToBe) {
    for (const unsigned day : kDays) {
        for (unsigned place = 1; place <= kPeople; place += 23) {
            const Person person = personAt(place, day);
            // heroOf builds a whole hero from the few figures of a person, and the value computed
            // back from him must match exactly, not roughly.
            EXPECT_EQ(combatValueOf(heroOf(person)), person.combat) << place;
        }
    }
}

TEST_F(People, WhoeverMeetInTheWarHaveNamesOfTheirOwn) {
    constexpr unsigned kFighters = 22;
    for (unsigned first = 1; first + kFighters <= kPeople; first += 7) {
        std::set<std::string> given;
        // Cuts the bytes of one such character, 3 in UTF-8, off the front, so the set compares
        // only what follows the first character.
        for (unsigned place = first; place < first + kFighters; ++place)
            given.insert(std::string(nameOfRival(place).view()).substr(strlen("林")));
        EXPECT_GE(given.size(), 18u) << first;
    }
}

TEST_F(People, NamesBelongToOnePersonEach) {
    std::set<std::string> names;
    for (unsigned place = 1; place <= kPeople; ++place) {
        const Person person = personAt(place, 3);
        EXPECT_TRUE(names.insert(person.name.c_str()).second) << person.name;
        if (place % 50 == 0) EXPECT_EQ(findPerson(person.name, 3)->combat, person.combat);
    }
    // The hero's own name must not be among the people, or a search for him would find somebody
    // else.
    EXPECT_FALSE(findPerson("林小满", 3));
}

TEST_F(People, TheGuideLeadsToTheWeakestRival) {
    constexpr int kChooseRival = 600;
    const auto& steps = screenTables().guideSteps;
    const auto step = std::ranges::find(steps, kChooseRival, &LeadInfoAttribute::step);
    ASSERT_NE(step, steps.end());
    answerArenaRivals(session, {});
    const auto rivals = latest<NetPacket_AthleticsForward>().rivals;
    ASSERT_EQ(rivals.size(), 6u);
    // The position in the list counts from 0, as unitIndex does. With equal combat values
    // min_element takes the first.
    EXPECT_EQ(std::ranges::min_element(rivals, {}, &NetPacket_AthleticsForward::AthleticsUnit::combat) -
                  rivals.begin(),
              step->unitIndex);
}

// His own place follows from what he has.
TEST_F(People, TheHeroStandsOnEachBoardByHisOwnValue) {
    Hero& hero = *world.player.hero;
    // Asks for one board, checks its ten entries and returns the hero's rank, where 0 means that
    // he has none.
    const auto placeOn = [&](int board) {
        answerRankingBoard(session, kAskForRanking(board));
        const auto list = latest<NetPacket_SoltTopList>();
        EXPECT_EQ(list.entries.size(), 10u);
        EXPECT_TRUE(std::ranges::is_sorted(list.entries, std::greater(), &TopListEntry::value)) << board;
        // Both sides become 0 when he is not among the ten shown: with rank 57 the search finds
        // nothing and 57 is folded to 0, while with rank 4 he must be the fourth entry.
        const auto own = std::ranges::find(list.entries, hero.name, &TopListEntry::name);
        EXPECT_EQ(own != list.entries.end() ? own - list.entries.begin() + 1 : 0,
                  list.ownRank <= 10 ? list.ownRank : 0);
        return list.ownRank;
    };
    const auto before = placeOn(Board_Combat);
    hero.stored(SingleValue_Combat) += 900;
    // The 900 points must lift him by more than 50 places, not just by one.
    EXPECT_LT(placeOn(Board_Combat) + 50, before) << "he feels it";
    EXPECT_EQ(placeOn(Board_Gold), 0u) << "he has bought none";
    hero.stored(SingleValue_TotalGold) = 10'000'000;
    EXPECT_EQ(placeOn(Board_Gold), 1u);
    hero.level = 60;
    EXPECT_EQ(placeOn(Board_Level), 1u);
    hero.stored(Money_Skill) = 400;
    EXPECT_EQ(placeOn(Board_Duels), 4u);
    answerPetBoard(session, {});
    EXPECT_EQ(latest<NetPacket_PetSoltTopList>().ownRank, 0u) << "his fox has stayed at home";
}

TEST_F(People, InADuelComesWhomHeHasLookedAt) {
    for (const XString& name : {nameOfRival(480), nameOfStroller(3), nameOf(kTownsmen[1])}) {
        // The view must be read before the duel begins, as latest() would then return the duel's
        // frame. The two answers are made separately and must agree on looks and stats.
        answerViewPlayer(session, kViewPlayer(name));
        const auto seen = latest<NetPacket_SynchPlayer>();
        enterDuel(session, name);
        const auto duel = latest<NetPacket_EnterPK_HeroRival>();
        EXPECT_EQ(std::tuple(duel.rivalName, duel.rivalProfession, duel.rivalFashion),
                  std::tuple(name, uint32_t(seen.profession), seen.displayValues[1]));
        EXPECT_EQ(duel.rivalStats, seen.stats);
    }
}

}  // namespace
