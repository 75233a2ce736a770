// The offers of a hero's first days: a shop that sells each thing once, and a bowl that gives back more gold
// than he puts in.
#include "Classes/att/attribute_content.h"
#include "Classes/att/vip_tables.h"
#include "localserver/answers.h"
#include "localserver/calendar.h"
#include "localserver/goods.h"
#include "localserver/message_ids.h"

namespace localserver {

namespace {

constexpr int kDays = 7;
constexpr unsigned kPills = 20;  // for the first trainings of his spirit
constexpr uint16_t kTimeLeft = messageId("NewbieActivity_TimeLastSecs"),
                   kBowlNews = messageId("NewbieActivity_ChargeSingleRecord");

int secondsLeft(Hero& hero) {
    return secondsTo(hero.offers.newcomersEnd, kDays * kSecondsEachDay);
}

// He may have stayed until after the end.
bool tellIfOver(Session& session) {
    if (secondsLeft(session.hero()) > 0) return false;
    session.send(NetPacket_Int(kTimeLeft, 0));
    return true;
}

int returnOf(const NewbieReturnChargeAtt& tier) {
    return tier.leastReturn + int(lrand48() % std::max(tier.mostReturn - tier.leastReturn + 1, 1));
}

}  // namespace

void welcomeNewcomer(Hero& hero) {
    hero.offers.newcomersEnd = secondsFromNow(kDays * kSecondsEachDay);
    hero.stored(SingleValue_Drug) = kPills;
}

void sendNewcomersTime(Session& session) {
    if (session.hero().offers.newcomersEnd)
        session.send(NetPacket_Int(kTimeLeft, secondsLeft(session.hero())));
}

void answerNewcomersTime(Session& session, const NetPacket_Null&) {
    session.send(NetPacket_Int(kTimeLeft, secondsLeft(session.hero())));
}

void answerNewcomersOffer(Session& session, const NetPacket_Int& request) {
    if (tellIfOver(session)) return;
    const auto* offer = theAtt.table<NewbieSaleAttribute>().find(unsigned(request.value));
    if (!offer || !offer->GetItemAtt()) return;
    Hero& hero = session.hero();
    const uint32_t bit = 1u << std::min(offer->ID, 31u);
    if (uint32_t(hero.newbieGoods) & bit || hero.GetCurrency(Money_Gold) < int64_t(offer->price)) return;
    if (!giveGoods(session, offer->item, int(offer->count))) return;
    session.pay(Money_Gold, int(offer->price));
    hero.newbieGoods |= int32_t(bit);
    session.send(NetPacket_Int(request.id, hero.newbieGoods));
}

// ---- The treasure bowl

void answerTreasureBowl(Session& session, const NetPacket_Int& request) {
    if (tellIfOver(session)) return;
    Hero& hero = session.hero();
    const NewbieReturnChargeAtt* tier = rowOrNothing(vipTables().NewbieReturnCharge, request.value);
    if (tier && uint32_t(request.value) + 1 == hero.newbieCharge) {  // the answer to that was lost
        session.send(NetPacket_IntInt(request.id, int(hero.newbieCharge), hero.offers.bowlReturn));
        return session.set(Money_Gold, hero.GetCurrency(Money_Gold));
    }
    if (!tier || uint32_t(request.value) != hero.newbieCharge || !session.pay(Money_Gold, tier->gold)) return;
    const int gold = hero.offers.bowlReturn = returnOf(*tier);
    // The client tells of the gold itself, once the bowl has given it. So it must know first.
    session.send(NetPacket_IntInt(request.id, int(++hero.newbieCharge), gold));
    session.grant(Money_Gold, gold);
    session.send(NetPacket_IntString(kBowlNews, gold, hero.name));
    // Somebody else has been lucky, too.
    session.send(NetPacket_IntString(kBowlNews, returnOf(*tier), nameOfStroller(hero.newbieCharge)));
}

void answerBowlRecords(Session& session, const NetPacket_Null& request) {
    XString records;
    for (unsigned number = 11; const NewbieReturnChargeAtt& tier : vipTables().NewbieReturnCharge) {
        records += nameOfStroller(number++) + "," + std::to_string(tier.mostReturn).c_str() + ";";
    }
    session.send(NetPacket_String(request.id, records));
}

}  // namespace localserver
