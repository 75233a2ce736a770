// The hero arrives in steps, each of which asks for the next: himself, his wallets, his subjects. Afterwards
// the server keeps his numbers up to date.
#include <map>

#include "Classes/att/role_attribute.h"
#include "Classes/common/login_progress.h"
#include "Classes/common/screen_events.h"
#include "Classes/common/toast.h"
#include "Classes/handlers/handlers.h"
#include "Classes/handlers/save_data.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/unit/hero/kept_payments.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/world/game.h"
#include "engine/scheduler.h"

namespace Tarnhold {

namespace {

constexpr int kLastSentCurrency = 6;  // the one after it comes only with the profile

unsigned newsOfGold = 0;  // counts them

// What isn't announced as a gain is shown all the same.
void storeValue(QXHeroUnit& hero, SingleValueClassify kind, int value, bool announced) {
    if (hero.ModifySingleValue(kind, unsigned(value), announced) && !announced)
        hero.singleValueEvent(kind, value, 0);
}

// The VIP level and the gold travel in one number. What he has spent of it by now stays spent.
void storeRecharge(SingleValueClassify kind, int value, bool fire, unsigned news) {
    constexpr int kVipStep = 100'000'000;
    auto hero = leadUnit();
    if (!hero) return;
    if (kind == SingleValue_VipLevel) {
        if (news == newsOfGold) hero->ChgCurrency(Money_Gold, value % kVipStep);
        value /= kVipStep;
    }
    storeValue(*hero, kind, value, fire);
}

// In the town a lottery's wheel comes to rest first, also if he sets out to fight meanwhile. Only the newest
// news of a kind counts, and only for the hero whom it is about. Who has just logged in again doesn't stand
// in the town that is shown.
void storeLate(SingleValueClassify kind, const Tovic::Delegate<void()>& store) {
    static std::map<SingleValueClassify, unsigned> newest;
    const unsigned news = ++newest[kind];
    const engine::Node* town = game().getTownNode();
    if (!town || !town->isOnStage() || !leadUnit()->scene) return store();
    const stl::weak_ptr<QXHeroUnit> hero = leadUnit();
    engine::scheduler().runFreeAction(engine::Node::create(), callAfter(5, [=] {
                                          if (news == newest[kind] && hero.lock() == leadUnit()) store();
                                      }));
}

// Who doesn't want to be asked before he pays speaks for himself alone. All questions look in one place: what
// another one has answered makes room there.
void takeUpAnswers(const XString& step) {
    constexpr char kAnswers[] = "Affirm", kWhose[] = "Answered";
    XmlNode& profile = game().profileDoc;
    const XString before = std::exchange(profile.AddAttrib(kWhose), step);
    if (before == step) return;
    XmlNode *others = profile.FindFirstNode(kAnswers), *his = profile.FindFirstNode(kAnswers + step);
    if (others) others->name = kAnswers + before;
    if (his) his->name = kAnswers;
}

}  // namespace

void ProcessPacket_LoadHero(TcpClient*, NetPacket_LoadHero& packet) {
    const bool walletsSynched = packet.flags & NetPacket_LoadHero::kWalletsSynched;
    packet.flags = packet.profession();
    loginProgress().reach(LoginProgress::Step::loadingHero);
    loginProgress().lacksHero = false;
    if (game().CreateLeadRole(packet)) takeUpAnswers(leadUnit()->ProfileStep(SaveData::isHeroNew()));
    if (!walletsSynched) game().netSend(NetPacket_WalletSynchClient());
}

void ProcessPacket_SynchSingleData(TcpClient*, NetPacket_IntInt& packet) {
    auto hero = leadUnit();
    if (!hero || packet.value < 0) return;
    if (hero->scene) releasePayments();
    const auto kind = SingleValueClassify(packet.value & 0xFFFF);
    const bool fire = packet.value >> 16;
    const int value = packet.value2;
    if (kind == SingleValue_VipLevel || int(kind) == Money_Gold) ++newsOfGold;
    if (kind == SingleValue_Level) {
        if (!hero->role) return;
        screens<LevelScreens>().levelComes(value);
        if (std::exchange(hero->role->level, value) != value) SaveData::silentLevel = value;
        hero->OnLevelChanged(0, value);
    } else if (kind == SingleValue_VipLevel || kind == SingleValue_TotalGold) {
        storeLate(kind, [=, news = newsOfGold] { storeRecharge(kind, value, fire, news); });
    } else if (int(kind) <= kLastSentCurrency) {
        hero->ChgCurrency(MoneyClassify(kind), value);
    } else {
        storeValue(*hero, kind, value, fire);
    }
}

void ProcessPacket_SynchSingleDataUInt64(TcpClient*, NetPacket_IntInt64& packet) {
    if (auto hero = packet.value >= 0 ? leadUnit() : nullptr)
        hero->ModifySingleValueUint64(SingleValueUint64Classify(packet.value & 0xFFFF),
                                      uint64_t(packet.value2));
}

void ProcessPacket_SynchPlayerName(TcpClient*, NetPacket_String& packet) {
    auto hero = leadUnit();
    if (!hero || !hero->role) return;
    hero->OnNameChanged(packet.text);
    toast("恭喜改名成功！");
}

}  // namespace Tarnhold
