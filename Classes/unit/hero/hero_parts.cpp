#include "Classes/unit/hero/hero_parts.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/common/screen_events.h"
#include "Classes/subject/qx_subject.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/hero_functions.h"
#include "Classes/unit/hero/hero_gifts.h"
#include "Classes/unit/hero/hero_mail.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/hero_purchases.h"
#include "Classes/unit/hero/hero_stages.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

HeroParts::HeroParts(QXHeroUnit& hero)
    : figures(std::make_unique<HeroFigures>(hero)),
      functions(std::make_unique<HeroFunctions>(hero)),
      pets(std::make_unique<HeroPets>(hero)),
      buddies(std::make_unique<HeroBuddies>(hero)),
      stages(std::make_unique<HeroStages>(hero)),
      gifts(std::make_unique<HeroGifts>(hero)),
      purchases(std::make_unique<HeroPurchases>(hero)),
      chat(std::make_unique<HeroChat>()),
      mail(std::make_unique<HeroMail>()) {}

HeroParts::~HeroParts() = default;

QXHeroUnit& HeroParts::unit() const {
    return const_cast<QXHeroUnit&>(static_cast<const QXHeroUnit&>(*this));
}

const HeroAttribute* HeroParts::FindProfession(int profession) {
    for (const HeroAttribute& record : theAtt.table<HeroAttribute>()) {
        if (record.profession == profession) return &record;
    }
    return nullptr;
}

QXWallet* HeroParts::get_Wallet(WalletClassify kind) const {
    return unit().get_Wallet(kind);
}

void HeroParts::OnLevelChanged(unsigned unitIndex, int level) {
    if (unitIndex == 0) {
        figures->FlushBD();
        enableSubjectsOfLevel(true);
        get_Subjects().forEach([this](QXSubject& subject) { subject.OnOwnerLevelChanged(get_Level()); });
    }
    StrikeDirty(1);
    singleValueEvent(SingleValue_Level, level, int(unitIndex));
    if (unitIndex != 0) return;
    screens<RedDotScreens>().refreshAll();  // he may do more
}

}  // namespace Tarnhold
