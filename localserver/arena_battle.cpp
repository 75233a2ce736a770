// A fight for a place in the arena. The places are held by heroes like the player's, and every tenth by a
// monster.
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/contest_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/common/bits.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "localserver/answers.h"
#include "localserver/arena.h"

namespace localserver {

namespace {

constexpr uint32_t kScene = 71, kRival = 1;

// The last of them whom the hero is old enough to meet.
const BattleNpcAttribute* monsterFor(const Hero& hero) {
    const BattleNpcAttribute* found = nullptr;
    for (const uint32_t id : {61u, 62u, 63u, 64u}) {
        const auto* monster = theAtt.table<BattleNpcAttribute>().find(id);
        if (monster && (!found || int(monster->level) <= hero.level)) found = monster;
    }
    return found;
}

// He wears what the hero wears, with a weapon for his own hands.
void dressLike(const Hero& hero, Hero& rival) {
    for (auto [place, piece] : hero.wallets.goods) {
        if (place.wallet != WalletClassify::Equipment || place.unit != 0) continue;
        const int grade = int(piece.item().level);
        const auto isHisWeapon = [&](const ItemAttribute& item) {
            return item.slot == EquipSlot_First && int(item.level) == grade &&
                   hasBit(uint32_t(item.professions), rival.profession);
        };
        const auto& items = theAtt.table<ItemAttribute>();
        const auto weapon = std::ranges::find_if(items, isHisWeapon);
        if (place.slot == EquipSlot_First && weapon != items.end()) piece.itemId = weapon->ID;
        rival.wallets.goods.emplace(place, piece);
    }
}

class ArenaBattle : public Battle {
public:
    ArenaBattle(const Hero& hero, unsigned rankAtStake) : Battle(hero), rankAtStake_(rankAtStake) {
        isBetweenHeroes = true;
    }

    void enter(Session& session, const Rival& rival) {
        Fighter& fighter = fighters[kRival];
        fighter.own = fighter.figures = rival.monster ? rival.monster->stats : battleFiguresOf(rival.hero);
        fighter.life = session.world.weakEnemies ? 1 : fighter.maxLife();
        if (rival.monster) {
            auto message = beginning<NetPacket_EnterJJC_NpcRival>();
            message.rivalNpcId = rival.monster->ID;
            turn(session, message);
        } else {
            auto message = beginning<NetPacket_EnterJJC_HeroRival>();
            message.rivalName = rival.hero.name;
            message.rivalProfession = uint32_t(rival.hero.profession);
            message.rivalStats = fighter.figures;
            message.rivalSkills = skillsForBattle(rival.hero);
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
        NetPacket_JJCBattleCompleteResult result;
        result.won = won_;
        result.seconds = uint32_t(secondsPlayed());
        result.chestGold = uint32_t(nextChest(session.hero(), true).gold);
        turn(session, result);
        endChallenge(session, rankAtStake_, won_);
    }

    ChestOffer nextChest(const Hero& hero, bool paid) const override {
        const auto* award = AthleticsAwardAttribute::ofRank(hero.GetSingleValue(SingleValue_Rank));
        if (!award) return {};
        if (paid) return {won_ ? award->goldBox : award->lGoldBox, 1, award->customCoin};
        return {won_ ? award->box : award->lBox, 1};
    }

    std::optional<int> priceOfRevival() const override { return {}; }

private:
    template <class Message>
    Message beginning() const {
        Message message;
        message.heroUnit = kHero;
        message.instance = instance;
        message.sceneId = kScene;
        return message;
    }

    const unsigned rankAtStake_;
    bool won_ = false;
};

}  // namespace

// Everybody has his own.
XString nameOfRival(unsigned rank) {
    constexpr const char* kParts[3][8] = {{"白", "江", "陆", "温", "谢", "韩", "洛", "燕"},
                                          {"云", "子", "景", "若", "思", "少", "逸", "怀"},
                                          {"风", "川", "舟", "衡", "尘", "岚", "山", "松"}};
    constexpr unsigned kMixed = 205;  // so that neighbours have nothing in common
    const unsigned number = rank * kMixed;
    return XString(translate(kParts[0][number % 8])) + translate(kParts[1][number / 8 % 8]) +
           translate(kParts[2][number / 64 % 8]);
}

// He is a little better than the hero and all behind him.
Rival rivalAt(const Hero& hero, unsigned rank) {
    Rival rival;
    rival.monster = rank % 10 == 0 ? monsterFor(hero) : nullptr;
    rival.hero.name = rival.monster ? rival.monster->Name : nameOfRival(rank);
    rival.hero.profession = int(1 + rank % 3);
    rival.hero.level = hero.level;
    dressLike(hero, rival.hero);
    for (const SingleValueClassify kind : {SingleValue_Combat, SingleValue_TotalGold})
        rival.hero.stored(kind) = hero.GetSingleValue(kind) + kLastRank - std::min(rank, kLastRank);
    if (const HeroAttribute* profession = QXHeroUnit::FindProfession(rival.hero.profession))
        addStartingSkills(rival.hero, *profession);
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
    const auto battle = std::make_shared<ArenaBattle>(session.hero(), rank);
    battle->enter(session, rivalAt(session.hero(), rank));
    return battle;
}

}  // namespace localserver
