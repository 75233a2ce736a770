// The home's document, and its farm: fields are reclaimed and raised, and crops grow on the hero's timers.
#include "Classes/att/home_tables.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/subject/home/qx_subject_timepool.h"
#include "localserver/answers.h"
#include "localserver/message_ids.h"
#include "localserver/subjects.h"

namespace localserver {

namespace {

constexpr uint16_t kRipe = messageId("FarmfieldRiped");
// Of the poorest quality, and again for each better one; the seeds of ui_config_home_farm.xml tell it, too.
constexpr int kGrowingSeconds = 600;

enum Crop { kCopper = 0, kExp = 1, kVitality = 2 };

int timerOf(unsigned field) {
    return int(TimePool_FirstField + field);
}

const PlantAttribute* findPlant(int kind, int quality) {
    return firstRow(homeTables().farmPlants,
                    [&](const PlantAttribute& row) { return row.kind == kind && row.quality == quality; });
}

}  // namespace

void grantCrop(Session& session, int kind, int quality, int percent) {
    auto plant = findPlant(kind, quality);
    const int amount = plant ? plant->product * percent / 100 : 0;
    if (kind == kCopper) session.grant(Money_Copper, amount);
    if (kind == kExp) session.grantExp(unsigned(amount));
    if (kind != kVitality) return;
    session.grant(SingleValue_Vitality, unsigned(amount));
    session.confirm(Topic::other, translateFormat("收获了%d点元气。", amount).c_str());
}

void Home::Field::fields(XmlFields& x) {
    x("State", state)("Level", level)("Classify", kind)("Quality", quality);
}

void Home::fields(XmlFields& x) {
    x("ChickenState", petHouse)("FeedCount", cleanings)("IFed", cleaned)("FedMine", cleaners);
    x("Returned", returned);
    x("MyFireLive", goddess)("GuestName", guest)("FavourDone", favourDone)("StealTimes", thefts);
    x.child("farm", [this](XmlFields& fields) { farmFields(fields); });
}

void Home::farmFields(XmlFields& x) {
    if (x.reads) farm.clear();
    x.children("field", farm);
}

void Home::beginDay() {
    thefts = returned = 0;
    cleaned.clear();
    if (petHouse != QXHomeSubject::kHouseOpen) return;
    cleanings = 0;
    cleaners.clear();
}

void Home::rename(const XString& before, const XString& now) {
    if (goddess == before) goddess = now;
    std::ranges::replace(cleaned, before, now);
    std::ranges::replace(cleaners, before, now);
}

void writeHome(Hero& hero, XmlFields& x) {
    hero.home.fields(x);
    int level = throneLevelAt(hero.level);
    x("CemeteryLev", level);
}

void tellOfHome(Session& session) {
    sendSubject(session, QXHomeSubject::kName, writeHome);
}

void ripenCrops(Session& session) {
    Hero& hero = session.hero();
    for (unsigned index = 0; Home::Field* field = hero.home.field(index); ++index) {
        if (field->state != field->kGrowing || hero.timers.secondsLeft(timerOf(index)) > 0) continue;
        field->state = field->kRipe;
        session.setTimer(timerOf(index), 0);
        session.send(NetPacket_Int(kRipe, int(index)));
        remindOfCrops(session);
    }
}

void answerPlant(Session& session, const NetPacket_Plant& request) {
    Home::Field* field = session.hero().home.field(request.field);
    auto plant = findPlant(request.plant, request.quality);
    if (!field || field->state != field->kEmpty || !plant || !session.pay(Money_Gold, plant->gold)) return;
    *field = {field->kGrowing, field->level, plant->kind, plant->quality};
    session.setTimer(timerOf(request.field), kGrowingSeconds * (1 + plant->quality));
    session.send(request);
}

void answerHarvest(Session& session, const NetPacket_IntInt& request) {
    const auto index = unsigned(request.value);
    Home::Field* field = session.hero().home.field(index);
    if (!field || field->state == field->kEmpty) return;
    if (const int seconds = session.hero().timers.secondsLeft(timerOf(index))) {
        if (!request.value2 || !session.pay(Money_Gold, QXHomeSubject::GoldToFinish(seconds))) return;
    }
    field->state = field->kEmpty;
    session.setTimer(timerOf(index), 0);
    session.send(NetPacket_Int(request.id, request.value));
    grantCrop(session, field->kind, field->quality, 50 + 50 * field->level);
}

void answerExpandFarm(Session& session, const NetPacket_Null& request) {
    auto& farm = session.hero().home.farm;
    auto needs = rowOrNothing(homeTables().FarmfieldOpen, std::ssize(farm));
    if (!needs || session.hero().level < needs->heroLevel || !session.pay(Money_Copper, needs->copper))
        return;
    farm.emplace_back();
    session.send(NetPacket_Int(request.id, int(farm.size()) - 1));
}

void answerRaiseField(Session& session, const NetPacket_Int& request) {
    Home::Field* field = session.hero().home.field(unsigned(request.value));
    auto needs = field ? rowOrNothing(homeTables().farmLevels, field->level) : nullptr;
    if (!needs) return;
    if (session.hero().level < needs->heroLevel) return session.refuse(Topic::other, "你的等级不足");
    if (!session.pay(MoneyClassify(needs->currency), needs->price)) return;
    session.send(NetPacket_IntInt(request.id, request.value, ++field->level));
    session.confirm(Topic::other, translateFormat("这块田升到了%d级，收成会更好。", field->level).c_str());
}

}  // namespace localserver
