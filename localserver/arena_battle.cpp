// A fight for a place in the arena. A monster holds the first of those for its level.
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/contest_attribute.h"
#include "localserver/answers.h"
#include "localserver/arena.h"

namespace localserver {

namespace {

constexpr uint32_t kScene = 71, kRival = 1;

class ArenaBattle : public Battle {
public:
    explicit ArenaBattle(const Hero& hero) : Battle(hero) { isBetweenHeroes = true; }

    void enter(Session& session, const Rival& rival) {
        const localserver::Hero figure = heroOf(rival);
        Fighter& fighter = fighters[kRival];
        fighter.own = fighter.figures = rival.monster ? rival.monster->stats : battleFiguresOf(figure);
        fighter.life = session.world.weakEnemies ? 1 : fighter.maxLife();
        if (rival.monster) {
            auto message = beginning<NetPacket_EnterJJC_NpcRival>();
            message.rivalNpcId = rival.monster->ID;
            turn(session, message);
        } else {
            auto message = beginning<NetPacket_EnterJJC_HeroRival>();
            message.rivalName = rival.name;
            message.rivalProfession = rival.profession;
            message.rivalFashion = rival.fashion;
            message.rivalStats = fighter.figures;
            message.rivalSkills = skillsForBattle(figure);
            turn(session, message);
        }
    }

    void settle(Session& session) override {
        const auto* scene = theAtt.table<BattleSceneAttribute>().find(kScene);
        const bool lost = !hero().isAlive() || (scene && isTimeOver(*scene));
        if (!isRunning || (!lost && findAlive(kRival))) return;
        isRunning = false;
        isOver = true;
        won_ = !lost;
        // The chests are those of the rank that he holds from now on.
        const unsigned own = session.hero().GetSingleValue(SingleValue_Rank);
        const unsigned rank = won_ ? std::min(session.hero().arena.stake, own) : own;
        NetPacket_JJCBattleCompleteResult result;
        result.won = won_;
        result.seconds = uint32_t(secondsPlayed());
        result.chestGold = uint32_t(chestOf(rank, true).gold);
        turn(session, result);
        endChallenge(session, won_);
    }

    ChestOffer nextChest(const Hero& hero, bool paid) const override {
        return chestOf(hero.GetSingleValue(SingleValue_Rank), paid);
    }

    std::optional<int> priceOfRevival() const override { return {}; }

private:
    ChestOffer chestOf(unsigned rank, bool paid) const {
        const auto* award = AthleticsAwardAttribute::ofRank(rank);
        if (!award) return {};
        if (paid) return {won_ ? award->goldBox : award->lGoldBox, 1, award->customCoin};
        return {won_ ? award->box : award->lBox, 1};
    }

    template <class Message>
    Message beginning() const {
        Message message;
        message.heroUnit = kHero;
        message.instance = instance;
        message.sceneId = kScene;
        return message;
    }

    bool won_ = false;
};

}  // namespace

Rival rivalAt(const Hero& hero, unsigned rank) {
    const unsigned own = hero.GetSingleValue(SingleValue_Rank), day = worldsDay(hero);
    const unsigned place = own != 0 && own < rank ? rank - 1 : rank;
    Rival rival{personAt(place, day)};
    for (const uint32_t id : {61u, 62u, 63u, 64u}) {
        const auto* monster = theAtt.table<BattleNpcAttribute>().find(id);
        if (!monster || monster->level != rival.level || personAt(place - 1, day).level == rival.level)
            continue;
        rival.monster = monster;
        rival.name = monster->Name;
    }
    return rival;
}

std::vector<uint32_t> skillsForBattle(const Hero& hero) {
    std::vector<uint32_t> skills;
    for (uint32_t key = 0; key < hero.skills.keys.size(); ++key) {
        if (hero.skills.keys[key]) skills.insert(skills.end(), {key, hero.skills.keys[key], 0});
    }
    return skills;
}

std::shared_ptr<Battle> enterArena(Session& session, unsigned rank) {
    session.hero().arena.stake = rank;
    const auto battle = std::make_shared<ArenaBattle>(session.hero());
    battle->enter(session, rivalAt(session.hero(), rank));
    return battle;
}

}  // namespace localserver
