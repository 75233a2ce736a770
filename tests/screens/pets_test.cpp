// The pet dialog: the list, the page of the chosen pet, and the card that a new one comes with.
#include "Classes/netpkt/requests/pets.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/icons/PetIconCtl.h"
#include "Classes/UI/Controller/game/rows/pet_rows.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/pets/gather_internal_dan_layer.h"
#include "Classes/UI/Dialog/pets/pet_choose_layer.h"
#include "Classes/UI/Dialog/pets/pet_info_layer.h"
#include "Classes/UI/Dialog/pets/pet_internal_dan_layer.h"
#include "Classes/UI/Dialog/pets/pet_reset_layer.h"
#include "Classes/UI/Dialog/pets/pet_upgrade_layer.h"
#include "Classes/UI/Dialog/pets/pet_upstar_layer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/qx_petunit.h"
#include "engine/menu.h"
#include "foundation/translate.h"
#include "localserver/people.h"
#include "tests/ui/finger.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

constexpr uint32_t kFox = 1, kTurtle = 2, kCommonEgg = 1;

localserver::Pet pet(uint32_t kind, uint32_t quality, uint32_t stars, uint32_t aptitude, uint32_t level = 5) {
    localserver::Pet made;
    made.petId = int32_t(kind);
    made.eggId = kCommonEgg;
    made.level = level;
    made.experience = 20;
    made.quality = quality;
    made.stars = stars;
    made.strength = made.intelligence = made.physique = aptitude;
    made.internalDans = {0, -1, -1, -1};
    return made;
}

class Pets : public TownScreenTest {
protected:
    using List = std::vector<localserver::Pet>;

    void enterTown(const List& pets, int level = 30) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = level;
            hero.companions.pets = pets;
        });
    }
    void open(const List& pets, int slot = 0) {
        enterTown(pets);
        openPetDialog(slot);
        ASSERT_TRUE(play("wait CPetLayer 2\nwait 0.5"));
        takeRequests();
    }
    static CPetLayer& dialog() { return *find<CPetLayer>(); }
    static PetIconCtl* icon(int position) {
        return dynamic_cast<PetIconCtl*>(dialog().find<CommonPageScroll>(31002)->getUnit(position));
    }
    // By their places in the hero's list, from 1.
    static std::vector<int> listed() {
        std::vector<int> slots;
        for (int i = 0; icon(i) && icon(i)->getBindUnit(); ++i)
            slots.push_back(hero().pets->FindFirstPetSlot(icon(i)->getBindUnit()));
        return slots;
    }
    static void openTab(const char* tab) {
        ASSERT_TRUE(play("tap CTabControlButton" + quoted(tab) + "\nwait 0.2"));
    }
    // What a row of a table says now, and what it would say.
    static std::string row(int now, int then) { return text(&dialog(), now) + " > " + text(&dialog(), then); }
    static int selected() { return hero().pets->FindFirstPetSlot(dialog().getSelectedPet()); }
};

TEST_F(Pets, TheBestComeFirstAndTheCarriedOneBeforeThem) {
    open({pet(kFox, 1, 0, 400), pet(kTurtle, 3, 0, 200), pet(kFox, 1, 0, 500)}, 1);
    EXPECT_EQ(listed(), (std::vector{2, 3, 1}));
    EXPECT_EQ(selected(), 1);

    ASSERT_TRUE(play("tap \"出战\""));
    EXPECT_TRUE(shows(&dialog(), 22002)) << "it doesn't wait for the answer";
    EXPECT_EQ(takeRequests(), Ids{kCarryPet.id});
    EXPECT_EQ(listed(), (std::vector{1, 2, 3}));
    EXPECT_EQ(selected(), 1);

    ASSERT_TRUE(play("tap PetIconCtl#1\nwait 0.1\ntap PetIconCtl#0\nwait 0.1\ntap \"休息\""));
    EXPECT_EQ(takeRequests(), Ids{kWithdrawPet.id});
    EXPECT_EQ(listed(), (std::vector{2, 3, 1}));
    EXPECT_EQ(selected(), 1) << "he may be about to do more with it";
}

// On a slow line the answers about the others come only now.
TEST_F(Pets, TheChosenOneStaysWhateverBecomesOfTheOthers) {
    open({pet(kFox, 1, 0, 400), pet(kTurtle, 3, 0, 200), pet(kFox, 1, 0, 500), pet(kFox, 1, 0, 300)}, 1);
    const PetPtr chosen = dialog().getSelectedPet();
    ASSERT_TRUE(play("tap \"喂养\"\nwait 0.5\nkey back\nwait 0.5\ntap \"重塑资质\"\nwait 0.5"));
    const std::string popup = textsIn(find<PetResetLayer>());
    const std::function<void()> answers[] = {
        [] { hero().pets->Pet_Carry(2, false); },       [] { hero().pets->Pet_CancelCarry(2, false); },
        [] { hero().pets->OnPetResetAtt(3, 9, 9, 9); }, [] { hero().pets->Pet_GobbleUp(2, {4}, {}, false); },
        [] { hero().pets->OnPetUpStar(2, 3); },
    };
    for (const auto& answer : answers) {
        answer();
        EXPECT_EQ(dialog().getSelectedPet(), chosen) << &answer - answers;
        EXPECT_EQ(textsIn(find<PetResetLayer>()), popup) << &answer - answers;
    }
}

TEST_F(Pets, ACarriedOneThatCannotRestYetKeepsItsButton) {
    localserver::Pet carried = pet(kFox, 1, 0, 400);
    carried.carried = 1;
    open({carried});
    sendRequest(kRaisePetStar(1, 2));
    findControl<engine::MenuItem>(&dialog(), 22002)->activate();
    EXPECT_EQ(takeToast(), "请稍候");
    EXPECT_TRUE(shows(&dialog(), 22002));

    quieten();
    server.misbehave({.ignore = {kWithdrawPet.id}});
    ASSERT_TRUE(play("tap \"休息\"\nwait 0.5\ntap \"出战\""));
    EXPECT_TRUE(shows(&dialog(), 22002)) << "nor one that the server lets fight on";
}

TEST_F(Pets, APageTellsWhatThePetIsWorth) {
    open({pet(kFox, 9, 0, 150), pet(kTurtle, 2, 3, 550, 1000)});
    EXPECT_EQ(text(&dialog(), 20002), "LV: 5");
    EXPECT_EQ(text(&dialog(), 20008), "(角色获得加成 40%)") << "the last share serves all higher qualities";
    EXPECT_EQ(text(&dialog(), 20017) + " " + text(&dialog(), 20018), "3 1");
    EXPECT_EQ(text(&dialog(), 20009) + " " + text(&dialog(), 20013), "24 9");
    EXPECT_FALSE(shows(&dialog(), 20007));

    ASSERT_TRUE(play("tap PetIconCtl#1\nwait 2.2"));
    EXPECT_EQ(text(&dialog(), 20009) + " " + text(&dialog(), 20013), "5095 1019");
    EXPECT_EQ(colourOf(&dialog(), 20003), (engine::Rgb{100, 127, 208}));
}

TEST_F(Pets, WithoutPetsThePageSaysWhereTheyComeFrom) {
    open({});
    EXPECT_EQ(listed(), std::vector<int>());
    ASSERT_TRUE(play("expect \"还没有宠物。孵化一枚宠物蛋，就有伙伴了。\"\ntap \"出战\""));
    EXPECT_EQ(takeToast(), "请选择要出战的宠物");
    openTab("内丹");
    ASSERT_TRUE(play("tap \"凝聚内丹\""));
    EXPECT_EQ(takeToast(), "未选中宠物");
    EXPECT_EQ(takeRequests(), Ids{});
}

TEST_F(Pets, ADialogWhoseFunctionIsClosedSaysWhenItOpens) {
    enterTown({pet(kFox, 1, 0, 400)}, 5);
    openPetDialog(0);
    EXPECT_EQ(takeToast(), "14级完成[夜里会响的刀]任务后开放");
    ASSERT_TRUE(play("wait CPetLayer 2"));
    EXPECT_FALSE(dialog().getPage(CPetLayer::kAttributeTab));
}

TEST_F(Pets, AnotherPlayersPetsAreOnlyLookedAt) {
    open({pet(kTurtle, 1, 0, 400)});  // his own lie below
    app().netSend(kViewPlayer(localserver::nameOfRival(2)));
    ASSERT_TRUE(play("tap CTargetEquipLayer\"宠物\" 5\nwait CPetLayer\"火狐\" 5\nwait 0.5"));
    takeRequests();
    ASSERT_TRUE(play("tap \"休息\"\ntap \"重塑资质\"\ntap \"升星\""));
    EXPECT_EQ(takeToast(), "其他人的升星不能开放,无法查看");
    openTab("随从");
    ASSERT_TRUE(play("expect PetFollowCtl#0\ntap PetFollowCtl#0#102\nwait 0.5"));
    EXPECT_FALSE(find<PetChooseLayer>() || find<PetResetLayer>());
    EXPECT_EQ(takeRequests(), Ids{});

    openPetDialog(1);
    ASSERT_TRUE(play("wait 0.5\ntap \"出战\""));
    EXPECT_EQ(takeRequests(), Ids{kCarryPet.id}) << "his own obey him again";
}

TEST_F(Pets, AGiftFindsItsPlaceWhileTheDialogIsOpen) {
    open({pet(kFox, 2, 0, 400)});
    NetPacket_AddPet gift;
    static_cast<PetNetDefine&>(gift) = pet(kTurtle, 4, 0, 700);
    receive(gift);
    EXPECT_EQ(listed(), (std::vector{2, 1}));
    EXPECT_EQ(selected(), 1);
}

TEST_F(Pets, ANewOneComesWithACardThatLeadsToIt) {
    enterTown({pet(kTurtle, 3, 0, 500), pet(kFox, 1, 0, 150), pet(kFox, 2, 0, 250)});
    openPetInfoDialog(hero().pets->get_PetUnit(3));
    openPetInfoDialog(hero().pets->get_PetUnit(2));
    ASSERT_TRUE(play("wait CPetInfoLayer 2\nwait 0.5\nshot pet_card.png"));
    const auto* card = find<CPetInfoLayer>();
    EXPECT_EQ(text(card, 2001) + " " + text(card, 2002), "4 1")
        << "the total is not the sum of what is shown";
    EXPECT_EQ(card->find(1002)->getChildCount(), 1);
    ASSERT_TRUE(play("tap \"去看看它\"\nwait CPetLayer 2"));
    EXPECT_FALSE(find<CPetInfoLayer>());
    EXPECT_EQ(selected(), 2);
}

// ---- Stars

class PetStars : public Pets {
protected:
    enum { kMain = 30003, kSecond = 31003 };

    void open(const List& pets) {
        Pets::open(pets);
        openTab("升星");
    }
    // The best of those that are offered.
    static std::string choose(int slot) {
        EXPECT_TRUE(play("tap #" + std::to_string(slot) + "\nwait 0.4\ntap \"就选它\"\nwait 0.4"));
        return takeToast();
    }
    static bool isChoosing() { return find<PetChooseLayer>()->isVisible(); }
};

TEST_F(PetStars, APreviewIsWhatTheServerMakesOfBoth) {
    open({pet(kFox, 2, 0, 420), pet(kTurtle, 2, 0, 300)});
    EXPECT_EQ(choose(kSecond), "请先选择主宠");
    EXPECT_FALSE(isChoosing());
    ASSERT_TRUE(play("tap \"升星\"\ntap PetUpStarLayer\"升星\""));
    EXPECT_EQ(takeToast(), "未选择宠物");

    EXPECT_EQ(choose(kMain), "");
    EXPECT_EQ(row(32001, 32003), "12(6-15) > ");
    EXPECT_EQ(choose(kSecond), "");
    EXPECT_EQ(row(32001, 32003), "12(6-15) > 12(6-15)");
    EXPECT_EQ(row(32004, 32006), "4(2-5) > 4(2-5)");
    const std::string promised = text(&dialog(), 32003);
    takeRequests();

    server.misbehave({.ignore = {kRaisePetStar.id}});
    auto* page = find<PetUpStarLayer>();
    for (int tap = 0; tap < 2; ++tap)
        (page->*page->getMenuSelectorFunc("btnPetUpStar"))(nullptr);
    EXPECT_EQ(takeRequests(), Ids{kRaisePetStar.id})
        << "a second tap before the answer could cost another pet";
    EXPECT_EQ(takeToast(), "请稍候");
    EXPECT_EQ(text(&dialog(), 32003), promised) << "nothing has happened yet";
    server.misbehave({});

    ASSERT_TRUE(play("tap PetUpStarLayer\"升星\""));
    EXPECT_EQ(takeRequests(), Ids{kRaisePetStar.id});
    ASSERT_EQ(hero().pets->all.size(), 1u);
    EXPECT_EQ(hero().pets->all[0]->stars, 1u);
    EXPECT_EQ(row(32001, 32003), promised + " > ");
    EXPECT_EQ(serverHero().companions.pets.at(0).strength, hero().pets->all[0]->strength);

    openTab("随从");
    openTab("升星");
    EXPECT_EQ(row(32001, 32003), " > ") << "every visit starts anew";
}

TEST_F(PetStars, NotEveryPetCanGoForAnother) {
    const localserver::Pet main = pet(kFox, 2, 3, 900), twin = pet(kFox, 2, 3, 400);
    localserver::Pet carried = twin, follower = twin, loaded = twin;
    carried.carried = 1;
    follower.followSlot = 2;
    loaded.internalDans = {611, 612, -1, -1};
    const std::pair<localserver::Pet, const char*> cases[] = {
        {pet(kFox, 2, 2, 400), "副宠不符合条件，请重新选择"},
        {pet(kFox, 1, 3, 400), "副宠不符合条件，请重新选择"},
        {pet(kTurtle, 2, 3, 400), "4-5星需要同品质同星级同名副宠，请重新选择"},
        {carried, "出战状态的宠物不能成为副宠，请取消出战"},
        {follower, "当前宠物被设为随从，不能成为副宠"},
        {loaded, "当前宠物身上镶嵌有内丹，不能成为副宠，请摘除内丹"},
        {twin, ""},
    };
    List all = {main};
    for (const auto& [second, refusal] : cases)
        all.push_back(second);
    open(all);
    ASSERT_EQ(choose(kMain), "");
    for (size_t i = 0; i < std::size(cases); ++i) {
        // Only this one is left to be offered.
        const auto kept = hero().pets->all;
        hero().pets->all = {kept[0], kept[i + 1]};
        EXPECT_EQ(choose(kSecond), cases[i].second);
        EXPECT_EQ(isChoosing(), *cases[i].second != 0) << cases[i].second;
        ASSERT_TRUE(play(isChoosing() ? "key back\nwait 0.4" : "wait 0"));
        hero().pets->all = kept;
    }

    // The server knows the rules too: of all these it takes only the last.
    for (size_t i = 0; i < std::size(cases); ++i)
        app().netSend(kRaisePetStar(1, int(i) + 2));
    ASSERT_TRUE(playUntil([] { return hero().pets->all[0]->stars == 4; }));
    const List& left = serverHero().companions.pets;
    EXPECT_EQ(left.size(), all.size() - 1);
    EXPECT_EQ(left.back().internalDans, loaded.internalDans);
}

TEST_F(PetStars, APetWithAllStarsGainsNoMore) {
    open({pet(kFox, 2, 5, 420)});
    EXPECT_EQ(choose(kMain), "主宠星级已满，请选择其他宠物");
    EXPECT_TRUE(isChoosing());
}

// ---- Followers

TEST_F(Pets, AFollowerIsChosenFromThoseThatDoNotFollowYet) {
    open({pet(kFox, 2, 5, 400), pet(kTurtle, 2, 5, 300), pet(kFox, 1, 0, 300)});
    openTab("随从");
    auto reached = [] {
        int labels = 0;
        for (int tag = 32002; tag <= 32006; ++tag)
            labels += colourOf(&dialog(), tag) == engine::Rgb{0, 255, 0};
        return labels;
    };
    EXPECT_EQ(reached(), 0);
    for (const int slot : {0, 1}) {
        ASSERT_TRUE(
            play("tap PetFollowCtl#" + std::to_string(slot) + "#102\nwait 0.4\ntap \"就选它\"\nwait 0.4"));
        EXPECT_EQ(takeRequests(), Ids{kLetPetFollow.id});
    }
    EXPECT_EQ(hero().pets->followers[0].lock(), hero().pets->all[0]);
    EXPECT_EQ(hero().pets->followers[1].lock(), hero().pets->all[1]);
    ASSERT_TRUE(play("expect PetFollowCtl#1\"智慧：72\""));
    EXPECT_EQ(reached(), 3);

    change([](ServerHero& hero) { hero.companions.pets[2].carried = 1; });
    hero().pets->Pet_Carry(3, false);
    ASSERT_TRUE(play("tap PetFollowCtl#2#102\nwait 0.4\ntap \"就选它\""));
    EXPECT_EQ(takeToast(), "出战状态的宠物不能成为随从，请取消出战");
}

// ---- New aptitudes

class PetTraining : public Pets {
protected:
    enum { kRoll = 4001, kTake, kLeave };

    void open(int rolls) {
        logIn([&](ServerHero& hero) {
            hero.level = 30;
            hero.companions.pets = {pet(kFox, 2, 0, 450)};
            if (rolls) hero.wallets.add(theAtt.table<ItemAttribute>().find(503), rolls);
        });
        ASSERT_TRUE(playUntil([] { return !find<LoadingLayer>(); }));
        hud().closeAllUI();
        openPetDialog(0);
        ASSERT_TRUE(play("wait CPetLayer 2\nwait 0.5\ntap \"重塑资质\"\nwait 0.5"));
        takeToast();
        takeRequests();
    }
    static const engine::Node* popup() { return find<PetResetLayer>(); }
    static Tags buttons() {
        Tags enabled = {kRoll, kTake, kLeave};
        std::erase_if(enabled,
                      [](int tag) { return !findControl<engine::MenuItem>(popup(), tag)->isEnabled(); });
        return enabled;
    }
    // The game's log of what the player does is no request of its own.
    Ids press(int button) {
        EXPECT_TRUE(play("tap #" + std::to_string(button)));
        Ids ids = takeRequests();
        std::erase(ids, kLogAction.id);
        return ids;
    }
};

TEST_F(PetTraining, AnOfferIsTakenAsItIsShownOrLeft) {
    open(2);
    EXPECT_EQ(text(popup(), 3003), "2/1");
    EXPECT_EQ(text(popup(), 2001) + text(popup(), 2003), "12");
    EXPECT_EQ(buttons(), Tags{kRoll});

    EXPECT_EQ(press(kRoll), Ids{kRollAptitudes.id});
    EXPECT_EQ(buttons(), (Tags{kTake, kLeave}));
    EXPECT_EQ(text(popup(), 3003), "1/1");
    EXPECT_EQ(text(popup(), 2100) + text(popup(), 2101), "(6-15)(2-5)");
    EXPECT_EQ(press(kLeave), Ids{});
    EXPECT_EQ(buttons(), Tags{kRoll});
    EXPECT_EQ(hero().pets->all[0]->strength, 450u);

    server.misbehave({.ignore = {kRollAptitudes.id}});
    press(kRoll);
    EXPECT_EQ(press(kTake), Ids{}) << "the former offer is gone, and no other has come";
    press(kLeave);
    const NetPacket_IntIntInt lateOffer(313, 1300, 500, 600);
    receive(lateOffer);
    EXPECT_EQ(buttons(), Tags{kRoll}) << "he has left it";
    server.misbehave({.ignore = {kRollAptitudes.id}});
    press(kRoll);
    ASSERT_TRUE(play("key back\nwait 0.5\ntap \"重塑资质\"\nwait 0.5"));
    EXPECT_EQ(buttons(), Tags{kRoll});
    receive(lateOffer);
    EXPECT_EQ(buttons(), (Tags{kTake, kLeave})) << "he has paid for it";
    press(kLeave);
    server.misbehave({});

    EXPECT_EQ(press(kRoll), Ids{kRollAptitudes.id});
    receive(NetPacket_IntIntInt(313, 1234, 500, 600));
    EXPECT_EQ(text(popup(), 2003) + " " + text(popup(), 2006), "23 12");
    ASSERT_TRUE(play("tap #4002"));
    const auto taken = sent(kTakeAptitudes);
    ASSERT_TRUE(taken);
    EXPECT_EQ(taken->strength, 1200u);
    EXPECT_EQ(taken->intelligence, 500u);
    EXPECT_EQ(buttons(), Tags{kRoll});
    EXPECT_NE(hero().pets->all[0]->strength, 450u);
    EXPECT_EQ(text(popup(), 2004), std::to_string(hero().pets->all[0]->strength / 100));
    EXPECT_EQ(text(popup(), 2003), "");

    press(kRoll);
    EXPECT_EQ(takeToast(), "材料不足！");
    EXPECT_EQ(buttons(), Tags{kRoll});
}

// ---- Feeding

class PetFood : public Pets {
protected:
    enum Item { kFruit = 603, kEgg = 601, kRareEgg = 602, kElixir = 611 };
    static constexpr char kNoDoubleClick[] = "\nwait 0.4";

    void open(const List& pets, const std::vector<int>& goods, int level = 30) {
        logIn([&](ServerHero& hero) {
            hero.level = level;
            hero.companions.pets = pets;
            hero.wallets.boughtSlots = 80;
            for (const int item : goods)
                hero.wallets.add(theAtt.table<ItemAttribute>().find(unsigned(item)), 1);
        });
        ASSERT_TRUE(playUntil([] { return !find<LoadingLayer>(); }));
        hud().closeAllUI();
        openPetDialog(1);
        ASSERT_TRUE(play("wait CPetLayer 2\nwait 0.5\ntap \"喂养\"\nwait 0.5"));
        takeToast();
        takeRequests();
    }
    static const PetUpgradeLayer* page() { return find<PetUpgradeLayer>(); }
    static PetGobbleUpCtl* cell(int position) {
        return dynamic_cast<PetGobbleUpCtl*>(page()->find<CommonPageScroll>(1007)->getUnit(position));
    }
    static std::string tap(int position) {
        const engine::Point centre = cell(position)->toWorld({36, 36});
        finger::down(centre);
        frame();
        finger::up(centre);
        EXPECT_TRUE(play(kNoDoubleClick));
        return takeToast();
    }
    static int chosen() {
        int cells = 0;
        for (int i = 0; cell(i); ++i)
            cells += shows(cell(i), 4);
        return cells;
    }
    // What the list offers: a pet by its place with the hero, an item by its id.
    static std::vector<int> offered() {
        std::vector<int> food;
        for (int i = 0; cell(i) && cell(i)->getBindUnit(); ++i) {
            const PetGobbleUpUnit& one = *cell(i)->getBindUnit();
            food.push_back(one.pet ? hero().pets->FindFirstPetSlot(one.pet) : int(one.item->ID));
        }
        return food;
    }
    static std::string level() { return text(page(), 1004) + " " + text(page(), 1006); }
    // The game's log of what the player does is no request of its own.
    Ids takeFeeding() {
        Ids ids = takeRequests();
        std::erase(ids, kLogAction.id);
        return ids;
    }
    Ids feed() {
        EXPECT_TRUE(play(std::string("tap #3001") + kNoDoubleClick));
        return takeFeeding();
    }
    Ids feedAfter(unsigned answer, const std::string& question) {
        EXPECT_EQ(feed(), Ids{});
        EXPECT_NE(takeBox(answer).find(question), std::string::npos);
        EXPECT_TRUE(play("gone MessageLayer 2\nwait 0.5"));
        return takeFeeding();
    }
};

// The list was made before the server had agreed.
TEST_F(PetFood, ThePetThatHeHasJustSentIntoTheFightIsNotEaten) {
    open({pet(kTurtle, 2, 0, 500), pet(kFox, 1, 0, 300)}, {});
    ASSERT_TRUE(play("key back\nwait 0.5"));
    server.misbehave({.ignore = {kCarryPet.id}});
    ASSERT_TRUE(play("tap PetIconCtl#1\nwait 0.4\ntap \"出战\"\nwait 0.4\ntap PetIconCtl#0\nwait 0.4"));
    ASSERT_TRUE(play("tap \"喂养\"\nwait 0.5\ntap \"自动挑选\"\nwait 0.4"));
    takeFeeding();
    EXPECT_EQ(feed(), Ids{});
    EXPECT_EQ(takeToast(), "请稍候");
    receive(NetPacket_Int(kCarryPet.id, 2));
    EXPECT_EQ(feed(), Ids{});
    EXPECT_EQ(takeToast(), "请选择要吞噬的宠物或宠物蛋");
}

TEST_F(PetFood, TheCheapestComesFirstAndNobodyWhoFightsBesideHim) {
    localserver::Pet carried = pet(kFox, 1, 0, 400), follower = carried;
    carried.carried = 1;
    follower.followSlot = 2;
    open({pet(kFox, 1, 0, 400), pet(kTurtle, 2, 0, 400), carried, follower, pet(kFox, 1, 0, 300)},
         {kElixir, kRareEgg, kEgg, kFruit});
    EXPECT_EQ(offered(), (std::vector{5, int(kFruit), 2, int(kEgg), int(kElixir), int(kRareEgg)}));
    const QXWallet& bag = *hero().get_Wallet(WalletClassify::Backpack);
    for (const unsigned item : {kFruit, kEgg, kRareEgg, kElixir})
        EXPECT_GT(hero().pets->get_GobbleUp_Exp({}, {unsigned(bag.FindFirstSlot(item))}), 0u) << item;
}

TEST_F(PetFood, APreviewIsWhatTheMealMakesOfThePet) {
    open({pet(kFox, 1, 0, 450), pet(kTurtle, 1, 0, 400)}, {kFruit});
    const std::string before = level();
    EXPECT_EQ(feed(), Ids{});
    EXPECT_EQ(takeToast(), "请选择要吞噬的宠物或宠物蛋");
    EXPECT_EQ(tap(0) + tap(1), "");
    EXPECT_NE(level(), before);
    EXPECT_TRUE(shows(page(), 2002));
    EXPECT_EQ(tap(0) + tap(1), "");
    EXPECT_EQ(level(), before) << "he has changed his mind";
    EXPECT_EQ(shownOf(page(), {2002, 2003, 2005, 2006, 2008, 2009, 2011, 2012}), Tags{});

    tap(0), tap(1);
    const std::string promised = level(), strength = text(page(), 2003), power = text(page(), 2012);
    EXPECT_EQ(feed(), Ids{kFeedPet.id});
    EXPECT_EQ(level(), promised);
    EXPECT_EQ(text(page(), 2001) + " " + text(page(), 2010), strength + " " + power);
    EXPECT_EQ(offered(), std::vector<int>());
    ASSERT_EQ(serverHero().companions.pets.size(), 1u);
    EXPECT_EQ(serverHero().companions.pets[0].level, hero().pets->all[0]->level);
    EXPECT_EQ(serverHero().companions.pets[0].experience, hero().pets->all[0]->experience);
    EXPECT_EQ(feed(), Ids{});
    EXPECT_EQ(takeToast(), "请选择要吞噬的宠物或宠物蛋") << "the choice is gone with the meal";
}

TEST_F(PetFood, APetIsFullAtTheHerosLevel) {
    const std::vector<int> fruit(5 * 70, kFruit);  // in stacks of 5
    open({pet(kFox, 1, 0, 450, 13), pet(kTurtle, 1, 0, 400, 1)}, fruit, 14);
    ASSERT_TRUE(play("tap \"自动挑选\""));
    const int automatic = chosen();
    EXPECT_GT(automatic, 0);
    EXPECT_LT(automatic, 15);
    EXPECT_EQ(tap(automatic), "") << "the last bite may be more than it can take";
    EXPECT_EQ(level(), "LV:14 100.00%");
    EXPECT_EQ(tap(automatic + 1), "经验已满！");
    EXPECT_EQ(chosen(), automatic + 1);
    EXPECT_EQ(offered().size(), 60u);
}

TEST_F(PetFood, WhatIsDearIsEatenOnlyOnceHeHasSaidYes) {
    localserver::Pet loaded = pet(kTurtle, 4, 0, 400, 1), born = pet(kFox, 1, 0, 400, 1);
    loaded.internalDans = {611, 612, -1, -1};
    born.internalDans = {611, 0, -1, -1};
    open({pet(kFox, 1, 0, 450), loaded, pet(kTurtle, 3, 0, 400, 1), born}, {kRareEgg, kElixir});
    ASSERT_EQ(offered(), (std::vector{4, int(kElixir), 3, 2, int(kRareEgg)}));
    tap(3);
    EXPECT_EQ(feedAfter(MessageLayer::kButton2, "要吞噬的宠物有内丹，是否确认吞噬？"), Ids{});
    EXPECT_EQ(feedAfter(MessageLayer::kButton1, "要吞噬的宠物有内丹，是否确认吞噬？"), Ids{kFeedPet.id});
    tap(2);
    EXPECT_EQ(feedAfter(MessageLayer::kButton1, "要吞噬的宠物中有品质较高的，是否确认吞噬？"),
              Ids{kFeedPet.id});
    tap(2);
    EXPECT_EQ(feedAfter(MessageLayer::kButton1, "要吞噬的宠物蛋中有品质较高的，是否确认吞噬？"),
              Ids{kFeedPet.id});
    tap(0), tap(1);
    EXPECT_EQ(feed(), Ids{kFeedPet.id});
    EXPECT_EQ(hero().pets->all.size(), 1u);
}

TEST_F(PetFood, OnlyWhatWasChosenIsEaten) {
    open({pet(kFox, 1, 0, 450)}, {kFruit, kEgg});
    tap(0);
    const int slot = hero().get_Wallet(WalletClassify::Backpack)->FindFirstSlot(unsigned(kFruit));
    hero()
        .get_Wallet(WalletClassify::Backpack)
        ->SwapItem(unsigned(slot), QXGoods::make(unsigned(kRareEgg)), WalletSynchClassify::Announce);
    EXPECT_EQ(feed(), Ids{});
    EXPECT_EQ(takeToast(), "请选择要吞噬的宠物或宠物蛋");
}

TEST_F(PetFood, AMealThatIsNeverAnsweredCanBeAskedForAgain) {
    open({pet(kFox, 1, 0, 450)}, {kFruit});
    server.misbehave({.ignore = {kFeedPet.id}});
    tap(0);
    EXPECT_EQ(feed(), Ids{kFeedPet.id});
    EXPECT_EQ(feed(), Ids{});
    ASSERT_TRUE(play("key back\nwait 0.5\ntap \"喂养\"\nwait 0.5"));
    tap(0);
    EXPECT_EQ(feed(), Ids{kFeedPet.id});
}

// The server names pets by numbers, which a meal changes.
TEST_F(PetFood, WhileOneIsEatenNoOtherIsNamed) {
    open({pet(kFox, 1, 0, 450), pet(kTurtle, 1, 0, 400), pet(kFox, 1, 0, 420), pet(kTurtle, 3, 0, 800)}, {});
    server.misbehave({.ignore = {kFeedPet.id}});
    tap(0);
    findControl<engine::MenuItem>(&dialog(), 3001)->activate();
    EXPECT_FALSE(hero().pets->Pet_Carry(4, true));
    EXPECT_EQ(takeToast(), "请稍候");
    quieten();
    EXPECT_TRUE(hero().pets->Pet_Carry(4, true)) << "the server doesn't want to";
}

TEST_F(PetFood, FoodUsedInTheBagIsChosenAtOnce) {
    open({pet(kFox, 1, 0, 450)}, {kEgg, kFruit});
    hud().closeAllUI();
    const int slot = hero().get_Wallet(WalletClassify::Backpack)->FindFirstSlot(unsigned(kFruit));
    hero().Wallet_UseGoods(unsigned(slot), WalletClassify::Backpack);
    ASSERT_TRUE(play("wait PetUpgradeLayer 2\nwait 0.5\ngone \"带它出战\""));
    EXPECT_EQ(offered().at(0), kFruit);
    EXPECT_TRUE(shows(cell(0), 4));
    EXPECT_EQ(chosen(), 1);
}

// ---- Elixirs

class PetElixirs : public Pets {
protected:
    enum Item { kHerb = 504, kTalisman = 505, kFireElixir = 611, kShellElixir = 612 };
    enum { kSlots = 2001, kName = 1002, kPick = 23000 };

    void open(localserver::Pet first, const std::vector<std::pair<int, int>>& goods) {
        first.internalDans[0] = kFireElixir;
        logIn([&](ServerHero& hero) {
            hero.level = 30;
            hero.companions.pets = {first, pet(kTurtle, 1, 0, 400)};
            for (const auto& [item, count] : goods)
                hero.wallets.add(theAtt.table<ItemAttribute>().find(unsigned(item)), count);
        });
        ASSERT_TRUE(playUntil([] { return !find<LoadingLayer>(); }));
        hud().closeAllUI();
        openPetDialog(1);
        ASSERT_TRUE(play("wait CPetLayer 2\nwait 0.5"));
        openTab("内丹");
        ASSERT_TRUE(play("wait 0.5"));
        takeToast();
        takeRequests();
    }
    static const PetInternalDanLayer* page() { return find<PetInternalDanLayer>(); }
    static const PetInternalDanUnitCtl* slot(int index) {
        return page()->find<PetInternalDanUnitCtl>(kSlots + index);
    }
    static std::vector<int> slots() {
        return {slot(0)->getValue(), slot(1)->getValue(), slot(2)->getValue(), slot(3)->getValue()};
    }
    static std::string tap(const std::string& what) {
        EXPECT_TRUE(play("tap " + what + "\nwait 0.5"));
        return takeToast();
    }
    static std::string tapSlot(int index) { return tap("#" + std::to_string(kSlots + index)); }
    Ids takeElixirRequests() {
        Ids ids = takeRequests();
        std::erase(ids, kLogAction.id);
        return ids;
    }
    int inBag(int item) { return hero().Wallet_NumOfItem(unsigned(item)); }
};

TEST_F(PetElixirs, ASlotIsOpenedFilledAndEmptied) {
    open(pet(kFox, 2, 0, 400, 25), {{kTalisman, 6}, {kShellElixir, 1}});
    EXPECT_EQ(slots(), (std::vector{int(kFireElixir), -1, -1, -1}));
    EXPECT_EQ(text(page(), kName), "狐火内丹");
    EXPECT_TRUE(shows(slot(1), PetInternalDanUnitCtl::kOpenTag));
    EXPECT_FALSE(shows(slot(3), PetInternalDanUnitCtl::kOpenTag)) << "the pet is too young";

    EXPECT_EQ(tapSlot(0), "初始内丹不能摘取！");
    EXPECT_EQ(tapSlot(1), "成功开启灵穴！");
    EXPECT_EQ(takeElixirRequests(), Ids{kOpenAcupoint.id});
    tapSlot(2);
    EXPECT_EQ(text(find<OpenPetAcupointLayer>(), 3003), "4/4");
    EXPECT_EQ(tap("OpenPetAcupointLayer\"开启\""), "成功开启灵穴！");
    EXPECT_EQ(takeElixirRequests(), Ids{kOpenAcupoint.id});
    EXPECT_EQ(slots(), (std::vector{int(kFireElixir), 0, 0, -1}));
    tapSlot(3);
    EXPECT_EQ(tap("OpenPetAcupointLayer\"开启\""), "宠物 30 级才能开启");
    tap("OpenPetAcupointLayer\"取消\"");

    const unsigned power = hero().pets->CombatValue_PetValue(hero().pets->all[0], 0, 0, 0);
    tapSlot(2);
    EXPECT_EQ(tap("\"放入\""), "请选择内丹！");
    tap("InternalDanInlayLayer#2001#0");
    EXPECT_EQ(text(find<InternalDanInlayLayer>(), kName), "玄甲内丹");
    EXPECT_EQ(tap("\"放入\""), "镶嵌内丹成功！");
    EXPECT_EQ(takeElixirRequests(), Ids{kInlayDan.id});
    EXPECT_EQ(slots(), (std::vector{int(kFireElixir), 0, int(kShellElixir), -1}));
    EXPECT_GT(hero().pets->CombatValue_PetValue(hero().pets->all[0], 0, 0, 0), power);
    EXPECT_EQ(serverHero().companions.pets[0].internalDans[2], kShellElixir);
    EXPECT_EQ(inBag(kShellElixir), 0);

    tapSlot(2);
    EXPECT_EQ(tap("#23000"), "摘取内丹成功！");
    EXPECT_EQ(takeElixirRequests(), Ids{kPickDan.id});
    EXPECT_EQ(slots(), (std::vector{int(kFireElixir), 0, 0, -1}));
    EXPECT_EQ(inBag(kShellElixir), 1);
    EXPECT_FALSE(shows(page(), kPick));
}

TEST_F(PetElixirs, AnAnswerForAnotherPetIsNotDrawnOnThisOne) {
    open(pet(kFox, 2, 0, 400, 12), {});
    hero().pets->Pet_InlayInternalDan(2, 1, kShellElixir, false);
    EXPECT_EQ(slots(), (std::vector{int(kFireElixir), -1, -1, -1}));
    ASSERT_TRUE(play("tap PetIconCtl#1\nwait 0.2"));
    EXPECT_EQ(slots(), (std::vector{0, int(kShellElixir), -1, -1}));
}

TEST_F(PetElixirs, AnElixirGoesIntoThePetThatItWasChosenFor) {
    open(pet(kFox, 2, 0, 400, 12), {{kShellElixir, 1}});
    ASSERT_TRUE(play("tap PetIconCtl#1\nwait 0.4"));
    tapSlot(0);
    hero().pets->Pet_Carry(1, false);  // the answer about another one comes late
    EXPECT_EQ(selected(), 2);
    tap("InternalDanInlayLayer#2001#0");
    EXPECT_EQ(tap("\"放入\""), "镶嵌内丹成功！");
    const auto request = sent(kInlayDan);
    ASSERT_TRUE(request);
    EXPECT_EQ(request->value, 2);
}

TEST_F(PetElixirs, WhatIsGatheredStaysInSight) {
    open(pet(kFox, 2, 0, 400, 12), {{kHerb, 3}});
    tap("\"凝聚内丹\"");
    const auto* popup = find<GatherInternalDanLayer>();
    EXPECT_EQ(text(popup, 3003), "3/2");
    EXPECT_EQ(text(popup, kName), "");
    ASSERT_TRUE(play("wait 1"));
    EXPECT_NE(text(popup, kName), "") << "one of those that may come out";

    EXPECT_EQ(tap("\"凝聚\""), "聚丹成功！");
    EXPECT_EQ(takeElixirRequests(), Ids{kGatherDan.id});
    EXPECT_EQ(inBag(kFireElixir) + inBag(kShellElixir), 1);
    const std::string gathered = inBag(kFireElixir) ? "狐火内丹" : "玄甲内丹";
    hero().Wallet_MergeItem(QXGoods::make(unsigned(kTalisman)));
    for (int second = 0; second < 6; ++second) {
        EXPECT_EQ(text(popup, kName), gathered);
        ASSERT_TRUE(play("wait 1"));
    }
    EXPECT_EQ(tap("\"凝聚\""), "材料不足！");
    tap("\"看看可能的内丹\"");
    tap("PetInternalDanUnitCtl#1#5");
    EXPECT_EQ(text(find<InternalDanListLayer>(), kName), "玄甲内丹");
}

TEST_F(PetElixirs, OfAnotherPlayersPetTheyAreOnlyRead) {
    enterTown({pet(kTurtle, 1, 0, 400)});
    for (int i = 0; i < 8; ++i)
        hero().Wallet_MergeItem(QXGoods::make(unsigned(kTalisman)));
    app().netSend(kViewPlayer(localserver::nameOfRival(2)));
    ASSERT_TRUE(play("tap CTargetEquipLayer\"宠物\" 5\nwait CPetLayer\"火狐\" 5\nwait 0.5"));
    openTab("内丹");
    EXPECT_FALSE(shows(slot(1), PetInternalDanUnitCtl::kOpenTag));
    takeRequests();
    tapSlot(1);
    tapSlot(3);
    EXPECT_FALSE(find<OpenPetAcupointLayer>() || find<InternalDanInlayLayer>());
    EXPECT_EQ(takeElixirRequests(), Ids{});
}

// On a small screen in English, where the texts need the most room, and on a large one in Chinese.
using PetLooks = Looks<Pets>;

TEST_P(PetLooks, EveryTextCanBeRead) {
    List many;
    for (uint32_t i = 0; i < 32; ++i)
        many.push_back(pet(1 + i % 2, i % 6, 5 - i % 6, 200 + 30 * i, 30));
    many[3].carried = 1;
    many[5].followSlot = 1;
    many[31].followSlot = 3;
    open(many);
    const std::string choose = "\nwait 0.5\ntap " + quoted("就选它") + "\nwait 0.4";
    EXPECT_TRUE(play("expect " + quoted("出战中") + shot("pets") + "tap " + quoted("重塑资质") +
                     shot("pet_training") + "key back\nwait 0.5"));
    EXPECT_TRUE(play("tap " + quoted("喂养") + "\nwait 0.4\ntap #1007#3\nwait 2" + shot("pet_food") +
                     "key back\nwait 0.5"));
    dialog().getSelectedPet()->internalDans = {611, 612, 0, -1};
    hero().Wallet_MergeItem(QXGoods::make(612u));
    openTab("内丹");
    EXPECT_TRUE(play("wait 0.5\ntap #2002" + shot("pet_elixirs") + "tap #2003\nwait 0.5\ntap #2001#0" +
                     shot("pet_elixir_choice") + "key back\nwait 0.5\ntap #2004" + shot("pet_elixir_slot") +
                     "key back\nwait 0.5\ntap #22000\nwait 1" + shot("pet_gathering") + "tap " +
                     quoted("看看可能的内丹") + "\nwait 0.5\ntap #1001#1" + shot("pet_elixir_list") +
                     "key back\nwait 0.5\nkey back\nwait 0.5"));
    openTab("升星");
    EXPECT_TRUE(play(shot("pet_stars_empty") + "tap #30003" + shot("pet_choose") + choose + "\ntap #31003" +
                     choose + shot("pet_stars")));
    openTab("随从");
    EXPECT_TRUE(play(shot("pet_followers") + "expect " + quoted("共3星")));
}

INSTANTIATE_TEST_SUITE_P(SmallAndEnglish, PetLooks, testing::Bool());

}  // namespace
