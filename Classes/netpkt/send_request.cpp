#include "Classes/netpkt/send_request.h"

#include <algorithm>
#include <optional>

#include "Classes/att/wallet_classify.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/requests.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/world/game.h"

namespace Tarnhold {

using enum UnansweredRequests::Kind;

namespace {

uint16_t idOf(const Bytes& frame) {
    return Iocp::NetHeader::of(frame.data()).id;
}

// What is put on changes places with what was worn.
bool putsOn(const Bytes& frame) {
    const auto use = readAs(kUseGoods, frame);
    return use && WalletOperation(use->operation) == WalletOperation::Equip;
}

// These name goods by their slots, where others may lie than the player sees until the wallet is sorted, the
// shop renewed, or a piece put on.
bool namesGoods(const NetPacket& request) {
    constexpr uint16_t kNamingSlots[] = {
        kUseGoods.id,   kInlayGem.id, kHatchPet.id,      kBuyFromShop.id,      kFeedPet.id,
        kChangeName.id, kDigHole.id,  kComposeInHole.id, kAdvanceEquipment.id, kForgeMagicEquip.id};
    return std::ranges::count(kNamingSlots, request.id) > 0;
}

// No sorting moves it.
bool namesWornPiece(const NetPacket& request) {
    constexpr uint16_t kForWornOnes[] = {kDigHole.id, kComposeInHole.id, kForgeMagicEquip.id};
    const auto use = readAs(kUseGoods, request.frame());
    return std::ranges::count(kForWornOnes, request.id) ||
           (use && WalletClassify(use->wallet) == WalletClassify::Equipment);
}

bool namesMovingGoods(const NetPacket& request) {
    const UnansweredRequests& earlier = unansweredRequests();
    const bool areSorted = earlier.awaits(kSortWallet.id) || earlier.awaits(kRenewTreasures.id);
    return namesGoods(request) &&
           ((areSorted && !namesWornPiece(request)) || (earlier.awaits(putsOn) && !putsOn(request.frame())));
}

bool leadsIntoFight(uint16_t request) {
    constexpr uint16_t kFights[] = {kEnterStage.id,     kChallengeArenaRival.id, kAttackNextFloor.id,
                                    kEnterBossFight.id, kEnterBattleActivity.id, kHuntThief.id,
                                    kAttackDungeon.id,  kStartFriendBattle.id,   kRobSoul.id};
    return std::ranges::count(kFights, request) > 0;
}

bool forgeOnePiece(const Bytes& earlier, const Bytes& latest) {
    auto forges = [](const auto& use) {
        const auto operation = WalletOperation(use->operation);
        return operation == WalletOperation::Forge || operation == WalletOperation::ForgeFiveTimes;
    };
    const auto first = readAs(kUseGoods, earlier), second = readAs(kUseGoods, latest);
    return first && second && forges(first) && forges(second) && first->unitIndex == second->unitIndex &&
           first->slot == second->slot;
}

// These cost nothing, and the latest one counts: he may change his mind as often as he likes. Some the game
// sends by itself, and only once: without them no fight would begin or go on.
bool isFree(uint16_t request) {
    constexpr uint16_t kFree[] = {
        kSetSkillKey.id,      kSetPassiveSkill.id,    kSetXPSkill.id,          kSetFamousSkill.id,
        kChangeFashion.id,    kCarryPet.id,           kWithdrawPet.id,         kLetPetFollow.id,
        kTalkTo.id,           kAddFriend.id,          kBlockPlayer.id,         kDropAcquaintance.id,
        kApplyToGuild.id,     kReplayMatch.id,        kWithdrawApplication.id, kSetGuildPosition.id,
        kAnnounceToGuild.id,  kForbidApplications.id, kGuildLevelSeen.id,      kReadyToFight.id,
        kBossFightEntered.id, kAskForWave.id};
    return std::ranges::count(kFree, request) > 0;
}

// Paid twice by who presses twice.
bool isOnItsWay(const NetPacket& request) {
    return unansweredRequests().awaits(
        [latest = request.frame()](const Bytes& earlier) { return earlier == latest; });
}

// A second fight would take the place of the first, with the stamina that it cost. A second level of the
// forge costs more than it says.
bool followsAnother(const NetPacket& request) {
    return unansweredRequests().awaits([&, latest = request.frame()](const Bytes& earlier) {
        if (leadsIntoFight(request.id)) return !game().battleRuns && leadsIntoFight(idOf(earlier));
        return forgeOnePiece(earlier, latest);
    });
}

// A second chest, exchange or star costs more than it says. New aptitudes come without the name of their pet,
// a second elixir would take the place of the first, and the last present of a kind can be given only once.
bool waitsForItsLike(const NetPacket& request) {
    constexpr uint16_t kOneByOne[] = {kOpenChest.id,     kExchangeCoin.id, kForgeMagicEquip.id,
                                      kRollAptitudes.id, kInlayDan.id,     kGiveToFamous.id};
    return std::ranges::count(kOneByOne, request.id) > 0 && unansweredRequests().awaits(request.id);
}

// After a lost line he may own and owe other things than he sees, until the server has told him. A fight goes
// on meanwhile.
bool missesNews() {
    return !game().battleRuns && unansweredRequests().awaits(kResumeSession.id);
}

bool testTurn(const NetPacket& request) {
    const bool waits = missesNews() || isOnItsWay(request) || namesMovingGoods(request) ||
                       followsAnother(request) || waitsForItsLike(request);
    return !waits || refuse("请稍候");
}

}  // namespace

bool sendRequest(const NetPacket& packet) {
    if (!isFree(packet.id)) return testTurn(packet) && unansweredRequests().send(packet, action);
    game().netSend(packet);
    return game().gameClient.isConnected();
}

bool sendAndLog(const NetPacket& packet, unsigned logKind, unsigned logAction, unsigned logDetail) {
    if (!sendRequest(packet)) return false;
    game().WriteOperateLog(logKind, logAction, logDetail);
    return true;
}

bool sendUntilAnswered(const NetPacket& packet) {
    return unansweredRequests().send(packet, question);
}

bool testPricesAreKnown() {
    return !unansweredRequests().hasAction() || refuse("请稍候");
}

}  // namespace Tarnhold
