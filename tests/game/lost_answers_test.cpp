// The server has done what the player asked, but the line breaks before he hears of it. After the reconnect
// both sides know of the same things.
#include <sstream>

#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/pets/pet_layer.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/item_effectors.h"
#include "Classes/subject/qx_subject.h"
#include "Classes/subject/society/qx_subject_society.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_mail.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/qx_tipinfo.h"
#include "Classes/unit/qx_petunit.h"
#include "localserver/answers.h"
#include "tests/game/lead_hero_test.h"

using namespace Tarnhold;
using namespace std::chrono_literals;
using enum WalletClassify;

namespace {

class LostAnswers : public LeadHeroTest {
protected:
    // The server handles it, and its answers never arrive.
    void loseAnswerTo(const NetPacket& request) {
        loseAnswer(request.id, [&] { app().netSend(request); });
    }
    void loseAnswer(uint16_t id, const std::function<void()>& ask) {
        SCOPED_TRACE(id);
        server.misbehave({.delay = 1h});
        server.forgetReceived();
        ask();
        ASSERT_TRUE(runUntil([&] { return server.count(id) > 0; }));
        server.change([](localserver::World&) {});  // by now it has been handled
        app().gameClient.Close();
        server.misbehave({});
        connectAgain();
        frame(0.1f, 60);  // his gold may come late
        quieten();
        expectSameNumbers();
        EXPECT_EQ(goodsOfThePlayer(), goodsOfTheServer());
        EXPECT_EQ(petsOfThePlayer(), petsOfTheServer());
    }
    void connectAgain() {
        ASSERT_TRUE(runUntil([] { return find<MessageLayer>() != nullptr; }));
        takeBox(MessageLayer::kButton1);
        ASSERT_TRUE(runUntil([] { return app().gameClient.isConnected(); }));
        quieten();
    }
    void handle(WalletOperation operation, WalletClassify wallet, unsigned slot, unsigned money = 0) {
        SCOPED_TRACE(int(operation));
        NetPacket_WalletUseGoods request;
        request.wallet = uint8_t(wallet);
        request.operation = uint8_t(operation);
        request.slot = slot;
        request.moneyKind = uint8_t(money);
        loseAnswerTo(request);
    }

    // Each as "wallet slot item count state".
    using Things = std::vector<std::string>;
    static std::string line(auto... parts) {
        std::ostringstream text;
        ((text << parts << ' '), ...);
        return text.str();
    }
    static Things goodsOfThePlayer() {
        Things things;
        for (const auto& wallet : hero().wallets) {
            for (const GoodsPtr& goods : wallet ? wallet->get_Slots() : GoodsList()) {
                if (goods)
                    things.push_back(line(int(goods->wallet), goods->slot, goods->record->ID,
                                          goods->get_Stack(), goods->get_Xml().c_str()));
            }
        }
        return things;
    }
    Things goodsOfTheServer() {
        Things things;
        for (const auto& [place, goods] : serverHero().wallets.goods) {
            if (place.unit == 0)
                things.push_back(line(int(place.wallet), place.slot, goods.itemId, goods.count,
                                      goods.define(place.slot).xml.c_str()));
        }
        return things;
    }
    static Things petsOfThePlayer() {
        Things things;
        for (const auto& pet : hero().pets->all)
            things.push_back(line(pet->record->ID, pet->level, pet->experience, pet->stars, pet->strength,
                                  pet == hero().pets->carriedPet.lock()));
        return things;
    }
    // What his subjects and his profile would write, and his letters.
    static Things stateOfThePlayer() {
        HeroProfile figures = hero();
        figures.lastOnline = figures.totalOnline = 0;
        XmlNode profile;
        profile.name = "Profile";
        XmlFields fields(profile, 0);
        figures.profileFields(fields, 1);
        XString text;
        Things things{profile.ToString(text).c_str()};
        hero().get_Subjects().forEach([&](QXSubject& subject) {
            if (subject.get_SubjectName() == XString("OnlineAward")) return;  // it counts seconds
            XmlNode document;
            document.name = subject.get_SubjectName();
            subject.SerializeXml(document, 0, 0);
            XString text;
            things.emplace_back(document.ToString(text));
        });
        for (const auto& [id, letter] : hero().mail->tipinfo->entries)
            things.push_back(line(id, letter->title.c_str()));
        return things;
    }
    Things petsOfTheServer() {
        Things things;
        for (const auto& pet : serverHero().companions.pets)
            things.push_back(
                line(pet.petId, pet.level, pet.experience, pet.stars, pet.strength, bool(pet.carried)));
        return things;
    }
};

TEST_F(LostAnswers, ASwordIsForgedSetWithAGemSoldAndBoughtBack) {
    logIn([](ServerHero& lin) {
        lin.level = 30;
        lin.stored(Money_Copper) = lin.stored(Money_Gold) = 1'000'000;
    });
    const GoodsPtr sword = hero().get_Goods(Backpack, 0);
    ASSERT_EQ(sword->record->slot, EquipSlot_First);
    const unsigned place = unsigned(sword->record->slot), item = unsigned(sword->record->ID);
    handle(WalletOperation::Equip, Backpack, 0);
    handle(WalletOperation::Forge, Equipment, place, Money_Gold);
    NetPacket_InalyGem gem;
    gem.slot = place;
    gem.inlay = true;
    loseAnswerTo(gem);
    handle(WalletOperation::Equip, Equipment, place);

    const unsigned bagSlot = unsigned(hero().get_Wallet(Backpack)->FindFirstSlot(item));
    handle(WalletOperation::Sell, Backpack, bagSlot);
    ASSERT_TRUE(hero().get_Goods(BuyBack, 0));
    handle(WalletOperation::BuyBack, BuyBack, 0);
    EXPECT_FALSE(hero().get_Goods(BuyBack, 0));
    logOut();
    logIn();
    const GoodsPtr mine = hero().get_Goods(Backpack, bagSlot);
    ASSERT_TRUE(mine && mine->record->ID == item);
    EXPECT_EQ(mine->get_ForgeLev(), 1u);
    EXPECT_TRUE(mine->get_Gem(0));
}

TEST_F(LostAnswers, APaymentIsToldAgainAndCountsOnce) {
    logIn();
    const int gold = hero().GetCurrency(Money_Gold);
    loseAnswer(kPaymentDone.id, [] { app().PaymentSucceeded("gold60#7", 600); });
    EXPECT_TRUE(runUntil([this] { return server.count(kPaymentDone.id) == 2; })) << "once he is in town";
    quieten();
    EXPECT_EQ(hero().GetCurrency(Money_Gold), gold + 2 * 60) << "the first one counts double";
    EXPECT_FALSE(app().profileDoc.FindFirstNode("Payment"));

    app().gameClient.Close();
    app().PaymentSucceeded("gold60#8", 600);
    server.misbehave({.ignore = {kResumeSession.id}});  // as if it didn't know him any more
    connectAgain();
    NetPacket_EnterScene town;
    town.scene = "qingshi.xml";
    app().SwitchTo_GameMainScene(town, false);  // as after a fight that he gives up
    quieten();
    EXPECT_TRUE(app().profileDoc.FindFirstNode("Payment")) << "it waits for the next login";
    logOut();
    server.misbehave({});
    logIn();
    EXPECT_TRUE(runUntil([] { return !app().profileDoc.FindFirstNode("Payment"); }));
}

TEST_F(LostAnswers, APetEatsAnotherAndGoesIntoFights) {
    logIn([](ServerHero& lin) {
        lin.level = 30;
        auto& pets = lin.companions.pets;
        for (const uint32_t strength : {500, 600, 700}) {
            pets.push_back(pets.front());
            pets.back().strength = strength;
        }
    });
    NetPacketSynchPet fox;  // the list was cut short by an earlier break
    fox.petId = 1;
    receive(fox);
    NetPacket_GobbleUpArray meal;
    meal.pet = 3;
    meal.eatenPets = {1};
    loseAnswerTo(meal);
    EXPECT_EQ(hero().pets->all.size(), 3u);
    loseAnswerTo(kCarryPet(2));
    EXPECT_EQ(hero().pets->FindFirstPetSlot(hero().pets->carriedPet.lock()), 2);
}

TEST_F(LostAnswers, NoPetTakesThePlaceOfOneThatIsEaten) {
    logIn([](ServerHero& lin) {
        lin.level = 30;
        lin.companions.pets.resize(4, localserver::Pet(lin.companions.pets.front()));
        lin.companions.pets.back().strength = 700;
    });
    auto& pets = *hero().pets;
    const auto eaten = pets.get_PetUnit(2), strongest = pets.get_PetUnit(4);
    loseAnswer(kFeedPet.id, [&] { EXPECT_TRUE(pets.Pet_GobbleUp(4, {2}, {}, true)); });
    EXPECT_EQ(pets.FindFirstPetSlot(eaten), -1) << "it would be marked as food in the open pop-up";

    server.misbehave({.ignore = {kFeedPet.id}});
    const auto spared = pets.get_PetUnit(2);
    EXPECT_TRUE(pets.Pet_GobbleUp(3, {2}, {}, true));
    app().gameClient.Close();
    connectAgain();
    EXPECT_EQ(std::pair(pets.FindFirstPetSlot(spared), pets.FindFirstPetSlot(strongest)), std::pair(2, 3));
}

TEST_F(LostAnswers, AllElseIsKnownAsAfterALogin) {
    logIn([](ServerHero& lin) {
        lin.level = 40;
        localserver::enrich(lin);
        localserver::welcomeNewcomer(lin);
    });
    app().netSend(kBlockPlayer("铁牛"));
    quieten();
    const int64_t letter = hero().mail->tipinfo->entries.begin()->first;
    const Things before = stateOfThePlayer();
    loseAnswer(kWorship.id, [&] {
        app().netSend(kDropAcquaintance("铁牛"));
        app().netSend(kAcceptNotice(letter));
        app().netSend(kBuyStamina());
        app().netSend(kExpandFarm());
        app().netSend(kApplyToGuild("听雨楼"));
        app().netSend(kExchangeCoin(0));
        app().netSend(kTakeLevelGift(0));
        app().netSend(kSpinWheel(0));
        app().netSend(kBuyNewbieGoods(1));
        app().netSend(kPaymentDone(600, "gold60#8"));
        app().netSend(kWorship());
    });
    const Things after = stateOfThePlayer();
    EXPECT_NE(after, before);
    EXPECT_FALSE(hero().societySubject->FindSociety("铁牛"));
    EXPECT_FALSE(hero().mail->tipinfo->FindTipinfo(letter));
    logOut();
    logIn();
    EXPECT_EQ(after, stateOfThePlayer());
}

TEST_F(LostAnswers, AHeroWithANewNameComesBack) {
    logIn([](ServerHero& lin) { localserver::enrich(lin); });
    const QXWallet& bag = *hero().get_Wallet(Backpack);
    const auto card = std::ranges::find_if(bag.get_Slots(), [](const GoodsPtr& goods) {
        return goods && effectorOf<Item_ChangeNameCard_Effector>(goods->record);
    });
    loseAnswerTo(kChangeName((*card)->slot, "林小满"));
    EXPECT_EQ(hero().get_Name(), "林小满");
    EXPECT_EQ(serverHero().name, "林小满");
}

// No worship that he has used up is offered again, no gift that he has taken, and no sign-in that he has
// closed.
TEST_F(LostAnswers, TheOpenDialogShowsThem) {
    logIn([](ServerHero& lin) {
        lin.level = 40;
        localserver::enrich(lin);
        lin.stored(SingleValue_LoginDays) = 2;
        lin.stored(SingleValueUint64_TotalLoginAward) = 1;
        lin.progress.achievements[localserver::Feat_Level] = 10;
        lin.arena.challengesUsed = 3;
        lin.tower.today = 5;
    });
    NetPacket_AchievementAwardGift gift;
    gift.type = localserver::Feat_Level;
    NetPacket_StoreBuy tea;
    tea.goodsId = 1;
    tea.countOrResult = 1;
    const struct {
        const char* dialog;
        std::function<void()> open;
        const NetPacket& request;
    } cases[] = {
        {"GuiBaiLayer", openGuiBaiDialog, kWorship()},
        {"CAchievementsLayer", openAchievementsDialog, gift},
        {"CActiveLayer", openActiveDialog, kExchangeCoin(0)},
        {"DailyMissionLayer", openDailyMissionDialog, kBuyStamina()},
        {"CanDoLayer", openCanDODialog, kTakeTotalLoginGift(1)},
        {"StoreLayer", requestStoreDialog, tea},
        {"CGuildLayer", openGuildDialog, kApplyToGuild("听雨楼")},
        {"CFriendHomeLayer", [] { openFriendHomeDialog("柳如烟"); }, kCleanPetHouse("柳如烟")},
        {"RoleAttLayer", openRoleAttDialog, kCarryPet(1)},
        {"AthleticsLayer", openAthleticsDialog, kBuyArenaChallenge()},
        {"CTimePrisionLayer", openTimePrisionDialog, kResetTower()},
    };
    for (const auto& [dialog, open, request] : cases) {
        SCOPED_TRACE(dialog);
        const auto read = [&] {
            closeAllUI();
            open();
            quieten();
            return textsIn(findDialog(dialog));
        };
        const std::string before = read();
        loseAnswerTo(request);
        ASSERT_TRUE(findDialog(dialog) && findDialog(dialog)->isVisible());
        const std::string after = textsIn(findDialog(dialog));
        EXPECT_NE(after, before);
        EXPECT_EQ(after, read());
    }
}

// He has paid for it, and the page that shows it is still open.
TEST_F(LostAnswers, NewAptitudesAreOfferedAgainForTheSamePet) {
    logIn([](ServerHero& lin) {
        lin.level = 30;
        localserver::enrich(lin);
        lin.companions.pets.push_back(lin.companions.pets.front());
        --lin.companions.pets.back().strength;
    });
    const auto fox = hero().pets->get_PetUnit(1);
    int strength = 0;
    const auto offers =
        screens<PetScreens>().aptitudesRolled.subscribe([&](int offered, int, int) { strength = offered; });
    openPetDialog(2);
    loseAnswerTo(kRollAptitudes(1));
    const auto* dialog = dynamic_cast<const CPetLayer*>(findDialog("CPetLayer"));
    EXPECT_EQ(dialog->getSelectedPet(), hero().pets->get_PetUnit(2)) << "the one that he has chosen";
    EXPECT_EQ(hero().pets->get_PetUnit(1), fox);
    EXPECT_GT(strength, 0);
}

}  // namespace
