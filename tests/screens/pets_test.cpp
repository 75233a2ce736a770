// The pet dialog: the list, the page of the chosen pet, and the card that a new one comes with.
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/PetIconCtl.h"
#include "Classes/UI/Dialog/pets/pet_info_layer.h"
#include "Classes/UI/Dialog/pets/pet_layer.h"
#include "Classes/unit/qx_petunit.h"
#include "foundation/translate.h"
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
        logIn([&](ServerHero& hero) {
            hero.level = level;
            hero.companions.pets = pets;
        });
        ASSERT_TRUE(playUntil([] { return !find<LoadingLayer>(); }));
        hud().closeAllUI();
        takeToast();
    }
    void open(const List& pets, int slot = 0) {
        enterTown(pets);
        hud().openPetDialog(slot);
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
            slots.push_back(hero().FindFirstPetSlot(icon(i)->getBindUnit()));
        return slots;
    }
    static int selected() { return hero().FindFirstPetSlot(dialog().getSelectedPet()); }
};

TEST_F(Pets, TheBestComeFirstAndTheCarriedOneBeforeThem) {
    open({pet(kFox, 1, 0, 400), pet(kTurtle, 3, 0, 200), pet(kFox, 1, 0, 500)}, 1);
    EXPECT_EQ(listed(), (std::vector{2, 3, 1}));
    EXPECT_EQ(selected(), 1);

    ASSERT_TRUE(play("tap \"出战\""));
    EXPECT_TRUE(shows(&dialog(), 22002)) << "it doesn't wait for the answer";
    EXPECT_EQ(takeRequests(), Ids{309});
    EXPECT_EQ(listed(), (std::vector{1, 2, 3}));
    EXPECT_EQ(selected(), 1);

    ASSERT_TRUE(play("tap PetIconCtl#1\nwait 0.1\ntap PetIconCtl#0\nwait 0.1\ntap \"休息\""));
    EXPECT_EQ(takeRequests(), Ids{310});
    EXPECT_EQ(listed(), (std::vector{2, 3, 1}));
    EXPECT_EQ(selected(), 2);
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
    EXPECT_EQ(takeRequests(), Ids{});
}

TEST_F(Pets, ADialogWhoseFunctionIsClosedSaysWhenItOpens) {
    enterTown({pet(kFox, 1, 0, 400)}, 5);
    hud().openPetDialog(0);
    EXPECT_EQ(takeToast(), "14级开放");
    ASSERT_TRUE(play("wait CPetLayer 2"));
    EXPECT_FALSE(dialog().getPage(CPetLayer::kAttributeTab));
}

TEST_F(Pets, AnotherPlayersPetsAreOnlyLookedAt) {
    enterTown({pet(kFox, 1, 0, 400)});
    const auto other = stl::shared_ptr<QXHeroUnit>::make();
    const auto theirs = stl::shared_ptr<QXPetUnit>::make();
    theirs->Initialize(other, [] {
        NetPacketSynchPet message;
        static_cast<PetNetDefine&>(message) = pet(kTurtle, 4, 2, 700);
        return message;
    }());
    other->Pet_Add(theirs, false);
    CPetLayer::open(other, 0);
    ASSERT_TRUE(play("wait CPetLayer\"玄龟\" 2\nwait 0.5\ntap \"出战\"\ntap \"升星\""));
    EXPECT_EQ(takeToast(), "其他人的升星不能开放,无法查看");
    EXPECT_EQ(takeRequests(), Ids{});
    EXPECT_EQ(dialog().getSelectedPet(), theirs);
}

TEST_F(Pets, ANewOneComesWithACardThatLeadsToIt) {
    enterTown({pet(kTurtle, 3, 0, 500), pet(kFox, 1, 0, 150), pet(kFox, 2, 0, 250)});
    hud().openPetInfoDialog(hero().get_PetUnit(3));
    hud().openPetInfoDialog(hero().get_PetUnit(2));
    ASSERT_TRUE(play("wait CPetInfoLayer 2\nwait 0.5\nshot pet_card.png"));
    const auto* card = find<CPetInfoLayer>();
    EXPECT_EQ(text(card, 2001) + " " + text(card, 2002), "4 1")
        << "the total is not the sum of what is shown";
    EXPECT_EQ(card->find(1002)->getChildCount(), 1);
    ASSERT_TRUE(play("tap \"去看看它\"\nwait CPetLayer 2"));
    EXPECT_FALSE(find<CPetInfoLayer>());
    EXPECT_EQ(selected(), 2);
}

// On a small screen in English, where the texts need the most room, and on a large one in Chinese.
class PetLooks : public Pets, public testing::WithParamInterface<bool> {
protected:
    void SetUp() override {
        GetParam() ? startOn(800, 480) : startOn(1280, 720);
        ASSERT_TRUE(__language_initialize(GetParam() ? "en" : "chs"));
    }
    static std::string shot(const std::string& name) {
        return "wait 0.5\nshot " + name + (GetParam() ? "_en.png\n" : ".png\n");
    }
    static std::string quoted(const char* chinese) { return '"' + std::string(translate(chinese)) + "\"\n"; }
};

TEST_P(PetLooks, EveryTextCanBeRead) {
    List many;
    for (uint32_t i = 0; i < 32; ++i)
        many.push_back(pet(1 + i % 2, i % 6, i % 6, 200 + 30 * i, 30));
    many[3].carried = 1;
    open(many);
    EXPECT_TRUE(play(shot("pets")));
}

INSTANTIATE_TEST_SUITE_P(SmallAndEnglish, PetLooks, testing::Bool());

}  // namespace
