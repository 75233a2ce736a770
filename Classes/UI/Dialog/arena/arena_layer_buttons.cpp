// What the arena's buttons do.
#include "Classes/UI/Dialog/arena/arena_history_unit.h"
#include "Classes/UI/Dialog/arena/arena_layer.h"
#include "Classes/UI/Dialog/arena/arena_unit.h"
#include "Classes/UI/Dialog/contests/player_actions.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/common/device_clock.h"
#include "Classes/common/question.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/contests/qx_subject_arena.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/menu.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr const char* kClearsWithoutAsking = "Affirm/athletics/cooldown";

// Each minute that has begun costs an ingot.
unsigned priceOf(int64_t cooldown) {
    return unsigned((cooldown + 59) / 60);
}

XString nameOf(const engine::Node* card) {
    const auto* rival = dynamic_cast<const AthleticsUnit*>(card);
    return rival ? rival->getName() : XString();
}

}  // namespace

const CallbackTable<AthleticsLayer> AthleticsLayer::callbacks = {
    {"btnBuyChallengeNum", &AthleticsLayer::btnBuyChallengeNum},
    {"btnInfo", &AthleticsLayer::btnInfo},
    {"btnChat", &AthleticsLayer::btnChat},
    {"btnAddFriend", &AthleticsLayer::btnAddFriend},
    {"btnChallenge", &AthleticsLayer::btnChallenge},
    {"btnCooldown", &AthleticsLayer::btnCooldown},
    {"btnTopList", &AthleticsLayer::btnTopList},
    {"btnFight", &AthleticsLayer::btnHistory},
};

// The last card is the rival right ahead of the hero: rival 1 for the server.
void AthleticsLayer::btnChallenge(engine::Object* sender) {
    const auto arena = leadSubject<QXAthleticsSubject>();
    if (!chosen_ || !arena) return;
    if (isHeroToTheLetter(nameOf(chosen_))) return toast("不能挑战自己");

    const int place = chosen_->getTag(), rival = int(NetPacket_AthleticsForward::kMostRivals) - place;
    const int64_t cooldown = secondsUntil(arena->cooldownEnd);
    letGo();
    if (!arena->TestChallengesLeft()) return;  // he would pay for nothing
    if (cooldown > 0) {
        const unsigned price = priceOf(cooldown);
        const XString question = translateFormat("要花费%d元宝冷却并挑战吗?", int(price));
        const auto chosen = arena->rivals[size_t(place)];
        return askForGoldWith(question, price, kClearsWithoutAsking, [=, rank = arena->rank] {
            const auto subject = leadSubject<QXAthleticsSubject>();
            if (!subject) return;
            if (subject->rank != rank || !subject->rivals[size_t(place)].isSameAs(chosen))
                return toast("名次有变，请重新选择对手");
            subject->ResetCoolDown();
            sendRequest(kChallengeArenaRival(rival));
        });
    }
    arena->Challenge(rival);
    // One fight at a time: the next choice of a rival frees the button.
    if (auto* button = dynamic_cast<engine::MenuItem*>(sender)) button->setEnabled(false);
}

void AthleticsLayer::btnCooldown(engine::Object*) {
    const auto arena = leadSubject<QXAthleticsSubject>();
    const int64_t cooldown = arena ? secondsUntil(arena->cooldownEnd) : 0;
    if (cooldown <= 0 || !arena->TestChallengesLeft()) return;
    const unsigned price = priceOf(cooldown);
    askForGoldWith(translateFormat("要花费%d元宝冷却?", int(price)), price, kClearsWithoutAsking, [] {
        if (const auto subject = leadSubject<QXAthleticsSubject>()) subject->ResetCoolDown();
    });
}

void AthleticsLayer::btnBuyChallengeNum(engine::Object*) {
    if (const auto arena = leadSubject<QXAthleticsSubject>()) arena->AddChallengeCount();
}

void AthleticsLayer::btnTopList(engine::Object*) {
    if (const auto arena = leadSubject<QXAthleticsSubject>()) arena->QueryTopList();
    openTopListDialog();
}

void AthleticsLayer::btnHistory(engine::Object*) {
    const auto arena = leadSubject<QXAthleticsSubject>();
    auto* history = getDialog<AthleticsHistoryUnit>();
    if (!arena || !history) return;
    history->opensOnAnswer = true;
    arena->QueryHistory();
    WaitingNote::awaitDialog();
}

// ---- The chosen rival

void AthleticsLayer::btnInfo(engine::Object*) {
    viewPlayer(nameOf(chosen_));
    letGo();
}

void AthleticsLayer::btnChat(engine::Object*) {
    const XString name = nameOf(chosen_);
    if (isHeroToTheLetter(name)) return toast("不能与自己私聊");
    openPrivateChatDialog(name);
    letGo();
}

void AthleticsLayer::btnAddFriend(engine::Object*) {
    befriendPlayer(nameOf(chosen_));
    letGo();
}

}  // namespace Tarnhold
