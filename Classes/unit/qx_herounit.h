// The player's hero, and the mirror of all that the server keeps for him.
#pragma once

#include <array>
#include <atomic>
#include <map>

#include "Classes/unit/qx_battleunit.h"
#include "foundation/delegate.h"
#include "foundation/text.h"
#include "foundation/xml.h"

namespace Tarnhold {

class HeroAttribute;
class QXGuildSubject;

enum MoneyClassify : int { Money_Copper = 0, Money_Gold = 1, Money_Count = 8 };

enum SingleValueClassify : int {
    SingleValue_Level = 19,  // only in events: the level itself is in the hero's record
    SingleValue_Stamina = 20,
    SingleValue_VipLevel = 22,
    SingleValue_TotalGold = 27,
    SingleValue_BuyStaNum = 31,  // purchases of stamina today
    SingleValue_MoJin = 40,
    SingleValue_First = SingleValue_Stamina,
    SingleValue_Last = SingleValue_MoJin,
};

class QXHeroUnit : public QXBattleUnit {
public:
    static stl::shared_ptr<QXHeroUnit> make() { return stl::shared_ptr<QXHeroUnit>::make(); }
    static const HeroAttribute* FindProfession(int profession);  // its first record, or null

    // Loading, in this order: his own copy of the profession's record (false when there is none), the
    // server's profile, and what follows from all that has come.
    bool PrepareLoad(int profession);
    int SerializeXml(XmlNode& profile, int load, int flags);
    void FinishLoad();

    // A change names the new amount, as the server does.
    int GetCurrency(MoneyClassify kind) const { return currencies[kind]; }
    bool ChgCurrency(MoneyClassify kind, int amount);
    unsigned GetSingleValue(SingleValueClassify kind) const { return singleValues[kind - SingleValue_First]; }
    bool ModifySingleValue(SingleValueClassify kind, unsigned value, bool fire = true);
    int get_MaxStamina() const { return 150; }
    void OnLevelChanged(unsigned unitIndex, int level);  // after the level was stored

    // Walks there, tells the server, and runs the action (may be null) on arrival.
    virtual void MoveAndSend(engine::Point target, engine::Action* then);
    virtual void OnStickKeyChange(int state, int keyCode);  // any thread
    virtual void EndGuildHelp() { guildHelp = false; }

    _GUID guid;
    std::array<int, Money_Count> currencies{};
    std::array<unsigned, SingleValue_Last - SingleValue_First + 1> singleValues{};
    std::map<XString, std::map<int, int>> chargeRecords;  // the goods bought, by payment channel
    stl::shared_ptr<QXGuildSubject> guildSubject;
    bool guildHelp = false;  // he fights a battle for a member of his guild
    // The last change of the game pad's stick and of its buttons: state * 10000 + the game's code of the key.
    std::atomic<int> stickSlot = 0, buttonSlot = 0;

    Tovic::MultDelegate<void(MoneyClassify, int amount, int change)> moneyEvent;
    Tovic::MultDelegate<void(SingleValueClassify, int value, int change)> singleValueEvent;

    // ---- Skills in battle: qx_herounit_skill.cpp

    // (to come: Skills in battle)

    // ---- Purchases, and who wears what: qx_herounit_purchase.cpp

    // (to come: Purchases, and who wears what)

    // ---- Stages: qx_herounit_stage.cpp

    // (to come: Stages)

    // ---- Gifts, awards and offers: qx_herounit_gift.cpp

    // (to come: Gifts, awards and offers)

    // ---- Pets: qx_herounit_pet.cpp, qx_herounit_pet_training.cpp

    // (to come: Pets)

    // ---- Buddies: qx_herounit_buddy.cpp

    // (to come: Buddies)

    // ---- Chat, mail and notices: qx_herounit_chat.cpp

    // (to come: Chat, mail and notices)
};

}  // namespace Tarnhold
