// The hero as most of the game knows him: his values, his subjects, and the parts that he is made of. Each
// part has a header of its own, and owns what his profile doesn't hold. Who stands on a map and carries goods
// is a QXHeroUnit.
#pragma once

#include "Classes/unit/hero/hero_subjects.h"
#include "Classes/unit/hero/hero_values.h"
#include "Classes/unit/viewed_player.h"
#include "foundation/text.h"

namespace Tarnhold {

class HeroAttribute;
class HeroBuddies;
class HeroChat;
class HeroFigures;
class HeroFunctions;
class HeroGifts;
class HeroMail;
class HeroPets;
class HeroPurchases;
class HeroStages;
class QXWallet;
enum class WalletClassify : int32_t;

enum class PlayerEvent : int { NameChanged = 0 };

class HeroParts : public HeroValues, public HeroSubjects {
public:
    const std::unique_ptr<HeroFigures> figures;      // what he is worth in a fight
    const std::unique_ptr<HeroFunctions> functions;  // of the game, that open as he grows
    const std::unique_ptr<HeroPets> pets;
    const std::unique_ptr<HeroBuddies> buddies;
    const std::unique_ptr<HeroStages> stages;
    const std::unique_ptr<HeroGifts> gifts;  // and awards and offers
    const std::unique_ptr<HeroPurchases> purchases;
    const std::unique_ptr<HeroChat> chat;
    const std::unique_ptr<HeroMail> mail;  // and notices

    static const HeroAttribute* FindProfession(int profession);  // its first record, or null

    void OnLevelChanged(unsigned unitIndex, int level);  // his or a buddy's, after it was stored

    QXHeroUnit& unit() const;  // he himself, with his figure and his goods
    QXWallet* get_Wallet(WalletClassify kind) const;

    // ---- His name: hero_name.cpp

    const XString& get_Name() const;
    const XString& get_ShowName() const;
    bool ChangeName(unsigned slot, const XString& name);  // the backpack slot of the rename card
    XString ProfileStep(bool isNew = false) const;        // where the profile keeps what is his

    _GUID guid;
    ViewedPlayer viewedPlayer;  // whose details he looks at
    Tovic::MultDelegate<void(PlayerEvent, int)> playerEvent;

protected:
    explicit HeroParts(QXHeroUnit& hero);
    ~HeroParts();
};

}  // namespace Tarnhold
