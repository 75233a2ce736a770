#include "Classes/UI/Dialog/contests/robsoul_unit.h"

#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/common/question.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_arena.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

const CallbackTable<RobSoulUnit> RobSoulUnit::callbacks = {
    {"btnFlush", &RobSoulUnit::btnFlush},
};

void RobSoulUnit::show(int id, const RobSoulTarget& target) {
    id_ = id;
    name_ = target.name;
    const auto* hero = theAtt.table<HeroAttribute>().find(uint32_t(target.heroId));
    changePartPicture(this, kPortraitTag,
                      pathOrDefault(hero ? hero->headIcon2 : XString(), DefaultPicture::Head));
    setPartText(this, kNameTag, name_);
    setPartText(this, kLevelTag, "Lv" + numberText(target.level));
    setPartText(this, kSoulTag, translateFormat("魂能:%d", int(target.soul)));
    if (auto* progress = find<CProgressTimer>(kProgressTag)) progress->setPercentage(float(target.percent));
}

// Somebody else takes his place.
void RobSoulUnit::btnFlush(engine::Object*) {
    constexpr int kPrice = 5;
    const auto hero = leadHero();
    if (!hero) return;
    if (hero->GetCurrency(Money_Gold) < kPrice) return toast("元宝数量不足", 5);
    askForGoldWith(translate("要花费5元宝刷新吗?"), kPrice, "Affirm/RobSoul/FlushChallenge",
                   [id = id_] { sendRequest(kChangeRobSoulTarget(id)); });
}

}  // namespace Tarnhold
