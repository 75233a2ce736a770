// A battle as the server keeps it. The client plays both sides; the server counts what their blows cost, and
// decides who dies and who has won.
#pragma once

#include <algorithm>
#include <map>
#include <memory>
#include <optional>

#include "Classes/netpkt/packets_battle.h"
#include "localserver/sockets.h"

namespace Tarnhold {
class BattleNpcAttribute;
class BattleSceneAttribute;
class BuffAttribute;
class SkillAttribute;
}  // namespace Tarnhold

namespace localserver {

using namespace Tarnhold;

struct Hero;
struct Pet;
struct Session;

struct Buff {
    uint32_t key = 0;  // by which messages name it
    const BuffAttribute* record = nullptr;
    Clock::time_point end;
};

struct Fighter {
    BattleData own = {}, figures = {};  // without and with his buffs
    int64_t life = 0;
    _GUID monster = {};  // none for a hero
    std::vector<Buff> buffs = {};
    BattleData bonus = {};  // per mille, from what no table says
    bool isInvincible = false;

    // The skill that it cast last, and the segment of it that strikes next.
    uint32_t skillId = 0;
    unsigned segment = 0;

    int maxLife() const { return std::max(figures[BattleDataExClassify::MaxLife].x, 1); }  // no curse kills
    bool isAlive() const { return life > 0; }
    void updateFigures();
};

// A chest after the battle.
struct ChestOffer {
    _GUID items = {};      // the set of which chance picks one
    unsigned allowed = 0;  // so many of its kind may be opened
    int gold = 0, copper = 0;
};

struct Spot {
    int x = 0, y = 0;
};

// What the server has to know of a battle's map.
struct BattleMap {
    static BattleMap of(const BattleSceneAttribute& scene);

    int width = 0;
    Spot origin;              // where enemies wait
    std::vector<Spot> areas;  // where they come
};

Fighter fighterOf(const Hero& hero);

class Battle {
public:
    static constexpr uint32_t kHero = 1001;  // his battle id; enemies count from 1

    explicit Battle(const Hero& hero);
    virtual ~Battle() = default;

    // ---- What each kind of battle sees to in its own way

    virtual void settle(Session& session) = 0;  // after blows, and in this rhythm while it runs
    virtual std::chrono::milliseconds rhythm() const { return std::chrono::milliseconds(100); }
    virtual void started(Session&) {}  // for the first time
    virtual void joined(Session&) {}   // the world boss is before him
    virtual void reachArea(Session&, uint32_t /*area*/) {}
    virtual void goThroughDoor(Session&) {}
    virtual void heroMoves(int /*x*/, int /*y*/) {}
    virtual void enemyIsPushed(int /*toX*/, const SkillAttribute& /*by*/) {}
    virtual std::optional<int> priceOfRevival() const;  // in gold, or below 0 in copper; none: he stays dead
    virtual ChestOffer nextChest(const Hero&, bool /*paid*/) const { return {}; }
    virtual void resume(Session& session);  // after a lost line: he may have missed any news

    // ---- What happens in all of them

    void begin(Session& session);  // the client's stage stands
    void strike(Session& session, const NetPacket_SkillAttack& report);
    void burst(Session& session, const SkillAttribute& skill);  // all enemies, wherever they are
    void kill(Session& session, uint32_t unit);
    void addBuff(Session& session, uint32_t unit, const BuffAttribute& record,
                 unsigned seconds);   // 0: to the end
    void endBuffs(Session& session);  // whose time is over
    void setHeroLife(Session& session, int64_t life);
    void tellOfChest(Session& session, const NetPacket_ResultAward& found);

    Fighter* findAlive(uint32_t unit);  // null for one who isn't there
    Fighter& hero() { return fighters.at(kHero); }
    bool hasBegun() const { return began_ != Clock::time_point(); }
    int secondsPlayed() const;
    void markSeen() { lastSeen_ = Clock::now(); }
    void goOn() { pauses_ += Clock::now() - std::exchange(lastSeen_, Clock::now()); }
    Clock::time_point now() const { return Clock::now() - pauses_; }  // its time stands still unseen

    const uint32_t instance;
    std::map<uint32_t, Fighter> fighters;  // by battle id; the dead stay until the next scene
    bool isRunning = false, isOver = false;
    bool isBetweenHeroes = false, alwaysCritical = false;  // as in duels
    bool isHelped = false;  // the hero has the figures of a member of his guild
    int revivals = 0, potions = 0;
    struct Chests {
        std::array<bool, 4> opened = {};

        unsigned count() const { return unsigned(std::ranges::count(opened, true)); }
    };
    Chests freeChests, paidChests;
    int burstBlows = 0;  // left to him
    Clock::time_point burstEnd;

protected:
    // How the battle stands from now on: he is told again after a lost line.
    void turn(Session& session, const NetPacket& news);
    void leaveMap() { left_ = now(); }  // nobody fights until the next one has loaded and told its story
    void start(Session& session);

    // Appends the monster, which gets the next battle id.
    void add(std::vector<MonsterFlash>& wave, const BattleNpcAttribute& monster, bool weak);
    void hurt(Session& session, uint32_t unit, const Fighter& attacker, const SkillAttribute& skill,
              unsigned hits);
    bool hasLasted(uint32_t seconds) const;  // by the client's clock, which runs on between two maps
    bool isTimeOver(const BattleSceneAttribute& scene) const;
    int countFallen(const _GUID& monster) const;  // without one: all

private:
    void tellOfDeath(Session& session, uint32_t unit) const;
    void useElixirs(Session& session, const Pet& pet);
    void helpByBuddies(Session& session);
    void applyEffect(Session& session, const SkillAttribute& skill, uint32_t caster, uint32_t struck);

    Clock::time_point began_, left_, lastSeen_ = Clock::now();
    Clock::duration pauses_ = {}, ways_ = {};
    Bytes lastTurn_;
    std::vector<Bytes> found_;  // in the chests
    uint32_t lastUnit_ = 0, lastBuff_ = 0;
};

}  // namespace localserver
