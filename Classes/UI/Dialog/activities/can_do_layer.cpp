// What the hero could do; the layout is ui_config_cando.xml.
#include "Classes/UI/Dialog/activities/can_do_layer.h"

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/config_text.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/bits.h"
#include "Classes/subject/contests/qx_subject_arena.h"
#include "Classes/subject/cooldown.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/subject/shops/qx_subject_hometown.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_functions.h"
#include "Classes/unit/hero/hero_gifts.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "foundation/checked_format.h"

namespace Tarnhold {

// The number is that of its picture and its text in the configuration. What it answers is what the hero has
// to wait for it: seconds, 0 for nothing, or kNever.
struct CanDoCheck {
    int number;
    int (*wait)(const HeroParts& hero);
    void (*open)() = [] {};
};

namespace {

using Hero = HeroParts;

constexpr int kNever = -1;

constexpr int nowIf(bool possible) {
    return possible ? 0 : kNever;
}

int homeState(const Hero& hero, HomeFuncEvent which) {
    const bool isOpen = hero.homeSubject && hero.functions->IsFuncOpened(OpenMainBtn_Home);
    return isOpen ? hero.homeSubject->CheckFuncAvailable(which) : kNever;
}

bool holdsGoods(const Hero& hero, WalletClassify kind) {
    const QXWallet* wallet = hero.get_Wallet(kind);
    return wallet && wallet->get_NumItemSlot() > 0;
}

int waitForPetHouse(const Hero& hero) {
    constexpr int kUncleaned = -3;
    const int state = homeState(hero, HomeFunc_PetHouse);
    return nowIf(state == 0 || state == kUncleaned);
}

// After a defeat he has to wait.
bool mayChallenge(const Hero& hero) {
    const auto arena = hero.QuerySubject<QXAthleticsSubject>();
    return arena && hero.functions->IsFuncOpened(OpenMainBtn_Arena) &&
           arena->challengesUsed < arena->kDailyChallenges && cooldownLeft(arena->cooldownEnd) == 0;
}

int waitForStamina(const Hero& hero) {
    const VipCapability* vip = hero.vip();
    return nowIf(vip && int(hero.GetSingleValue(SingleValue_BuyStaNum)) < vip->staminaPurchases);
}

constexpr CanDoCheck kChecks[] = {
    {2, [](const Hero& hero) { return nowIf(homeState(hero, HomeFunc_Farm) > 0); },
     openFunction<OpenMainBtn_Home>},
    {4, waitForPetHouse, openFunction<OpenMainBtn_Home>},
    {15, [](const Hero& hero) { return homeState(hero, HomeFunc_Goddess); }, openFunction<OpenMainBtn_Home>},
    {16, [](const Hero& hero) { return nowIf(holdsGoods(hero, WalletClassify::MagicEquipment)); },
     openMagicEquipDialg},
    {17,
     [](const Hero& hero) { return nowIf(hero.get_Level() >= 21 && holdsGoods(hero, WalletClassify::Gems)); },
     openFunction<OpenMainBtn_InlayGem>},
    {18,
     [](const Hero& hero) {
         return nowIf(!hasBit(hero.GetSingleValue(SingleValue_Days), 0) && hero.gifts->TestGetAwardGoods());
     },
     openTotalLoginAwardDialog},
    {19,
     [](const Hero& hero) {
         const auto exchange = hero.QuerySubject<QXYearnHometown>();
         return nowIf(exchange && exchange->IsEnableExchange());
     },
     openFunction<OpenMainBtn_ExchangeCoin>},
    {22, [](const Hero& hero) { return nowIf(hero.GetSingleValue(SingleValue_SkyLamp) != 0); }},
    {26, [](const Hero& hero) { return nowIf(mayChallenge(hero)); }, openFunction<OpenMainBtn_Arena>},
    {27, waitForStamina, [] { gameApp().notifyBuyStamina(false); }},
    {28, [](const Hero& hero) { return nowIf(hero.get_Level() >= 20); },
     [] { openTreasureShopKitbagDialog(0); }},
};

// Of each whether he can do it now, later or never.
std::vector<int> possibilities(const Hero& hero) {
    std::vector<int> all;
    for (const CanDoCheck& check : kChecks)
        all.push_back(std::clamp(check.wait(hero), kNever, 1));
    return all;
}

}  // namespace

// ---- The list

// A crop ripens, and a goddess comes back. He reads on where he is.
void CanDoLayer::update(float) {
    const auto hero = leadHero();
    if (hero && possibilities(*hero) != listed_) renewInPlace();
}

void CanDoLayer::renew() {
    constexpr int kScrollTag = 1, kGridTag = 3, kEmptyTag = 100;
    auto* scroll = find<CommonScrollLayer>(kScrollTag);
    auto* grid = find<CommonGrid>(kGridTag);
    const auto hero = leadHero();
    if (!scroll || !grid || !hero) return;
    listed_ = possibilities(*hero);
    schedule(&CanDoLayer::update, 1);
    grid->clear();
    for (const CanDoCheck& check : kChecks) {
        const int wait = check.wait(*hero);
        if (wait < 0) continue;
        auto* row =
            UIXMLMgr::createLayerWithXmlByPath<CanDoUnit>("ui/config/ui_config_cando_unit.xml", nullptr);
        if (!row) continue;
        row->setCheck(check, wait);
        grid->addUnit(row, grid->getUnitCount(), grid->getUnitCount(), false);
    }
    grid->placeUnits(true);
    scroll->resizeInPlace(grid->getContentSize());
    showPart(this, kEmptyTag, grid->getUnitCount() == 0);
}

// ---- A row

void CanDoUnit::setCheck(const CanDoCheck& check, int secondsLeft) {
    enum Tag { kTextTag = 1, kNowTag, kPictureTag, kTimeTag, kSignTag };
    check_ = &check;
    setPartText(this, kTextTag, configText(formatWithNumber("CanDo/str%d", check.number)));
    changePartPicture(this, kPictureTag, configText(formatWithNumber("CanDo/img%d", check.number)));
    showPart(this, kNowTag, secondsLeft == 0);
    showPart(this, kSignTag, secondsLeft == 0);
    showPart(this, kTimeTag, secondsLeft > 0);
    if (auto* time = find<TimeCountCtl>(kTimeTag); time && secondsLeft > 0) time->countDown(secondsLeft);
}

// The moment may have passed since the list was made.
uint32_t CanDoUnit::qmOnNativeTouchEvent(engine::Point, uint32_t event, engine::Touch*) {
    const auto hero = leadHero();
    if (event == engine::touch::kClick && check_ && hero && check_->wait(*hero) == 0) check_->open();
    return event & getTouchFlags();
}

}  // namespace Tarnhold
