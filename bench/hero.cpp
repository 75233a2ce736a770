// The hero's arrival with a full backpack and all his subjects, and a frame in which every subject has
// changed.
#include <cstdlib>
#include <pugixml.hpp>

#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/subject/qx_subject_factory.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "bench/measure.h"
#include "bench/stage.h"
#include "engine/files.h"
#include "localserver/answers.h"
#include "localserver/subjects.h"

using namespace Tarnhold;

namespace {

constexpr unsigned kGoods = QXWallet::kBackpackMostSlots, kGoodsOfAPage = 10;
constexpr char kGoodsState[] = R"(<goods Forge="3"/>)";

// What the local server would send.
class Login {
public:
    Login() {
        localserver::Hero hero = localserver::newHero("Lin", *QXHeroUnit::FindProfession(1));
        hero.backpackAdd = kGoods;
        hero.singleValues.fill(60);
        hero_.name = hero.name;
        hero_.flags = uint8_t(hero.profession);
        hero_.level = 40;
        hero_.xml = localserver::documentOf("hero", [&](XmlFields& x) { hero.profileFields(x); });

        const auto& items = theAtt.table<ItemAttribute>();
        auto item = items.begin();
        for (unsigned slot = 0; slot < kGoods; ++slot) {
            if (slot % kGoodsOfAPage == 0) pages_.emplace_back().wallet = uint8_t(WalletClassify::Backpack);
            pages_.back().items.push_back({(*item).ID, slot, 1, kGoodsState});
            if (++item == items.end()) item = items.begin();
        }
        for (const localserver::Subject& subject : localserver::subjectsOf(hero)) {
            subjects_.emplace_back().name = subject.name;
            subjects_.back().xml = subject.xml;
        }
    }

    void load() {
        ProcessPacket_LoadHero(nullptr, hero_);
        for (auto& page : pages_)
            ProcessPacket_WalletSynchClient(nullptr, page);
        for (auto& subject : subjects_)
            ProcessPacket_SynchSubject(nullptr, subject);
        leadHero()->unit().FinishLoad();
    }

    void onlyParse() const {
        pugi::xml_document document;
        document.load_string(hero_.xml);
        for (unsigned slot = 0; slot < kGoods; ++slot)
            document.load_string(kGoodsState);
        for (const auto& subject : subjects_)
            document.load_string(subject.xml);
    }

private:
    NetPacket_LoadHero hero_;
    std::vector<NetPacket_WalletSynchClient> pages_;
    std::vector<NetPacket_SynchSubject> subjects_;
};

double thousandUpdates(bool dirty) {
    auto hero = leadHero();
    return timeOf([&] {
        for (int i = 0; i < 1000; ++i) {
            if (dirty)
                hero->get_Subjects().forEach([](QXSubject& subject) { subject.StrikeDirty(&subject); });
            hero->unit().update(1 / 30.0f);
        }
    });
}

}  // namespace

void measureHero() {
    engine::files().setAssetsFolder(BUILD_FOLDER "/content");
    engine::files().setWritableFolder(BUILD_FOLDER "/home/bench");
    GameApp app;
    Stage stage;
    AttributeLoadThreadMain();
    QXSubjectFactory::RegisterAllFactory();

    Login login;
    auto [load, parse] = compare(
        10, [&] { return timeOf([&] { login.load(); }); },
        [&] { return timeOf([&] { login.onlyParse(); }); });
    if (leadHero()->get_Wallet(WalletClassify::Backpack)->get_NumItemSlot() != kGoods) abort();
    report("a hero's load with 100 goods and all subjects", load, "pugixml only parses his documents", parse);

    auto [dirty, clean] =
        compare(5, [] { return thousandUpdates(true); }, [] { return thousandUpdates(false); });
    report("his update in a frame in which every subject has changed", dirty, "in which none has", clean,
           "us");
    app.dropLeadHero();
}
