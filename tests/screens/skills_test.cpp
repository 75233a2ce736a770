// The skill dialog: what it tells of a skill, the keys and slots, and the skills of somebody else.
#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/icons/SkillIconCtl.h"
#include "Classes/UI/Controller/game/icons/SkillKeyCtl.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/skills/skill_layer.h"
#include "Classes/UI/Dialog/skills/skill_pages.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/requests/hero.h"
#include "tests/ui/finger.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

constexpr int kPassiveTab = 1;
constexpr int kGrid = 12001, kTabs = 31001, kPrice = 10032, kRaise = 10713, kCopper = 10712;
constexpr engine::Rgb kTooLittle{255, 20, 20};

class SkillDialog : public TownScreenTest {
protected:
    void open(int tab = -1, int skill = -1) {
        openSkillDialog(tab, skill);
        ASSERT_TRUE(play("wait 0.6"));
        takeRequests();
    }
    static CSkillLayer* dialog() { return find<CSkillLayer>(); }
    static std::string shown(int tag) { return text(dialog(), tag); }
    static SkillIconCtl* icon(int index) {
        return dynamic_cast<SkillIconCtl*>(findControl<CommonPageScroll>(dialog(), kGrid)->getUnit(index));
    }
};

TEST_F(SkillDialog, WhatCanBePaidFollowsThePurse) {
    logInUndisturbed(30);
    hero().ChgCurrency(Money_Copper, 0);
    open();
    auto priceColour = [] { return colourOf(findControl(find<ActiveSkillsLayer>(), kPrice), 1); };
    auto canRaise = [] { return icon(0)->find<engine::Tintable>(SkillIconCtl::kCanUpLevTag)->getColor(); };
    const engine::Rgb dim = canRaise();
    EXPECT_EQ(priceColour(), kTooLittle);
    hero().ChgCurrency(Money_Copper, 100'000);
    EXPECT_EQ(text(findControl(dialog(), kCopper), 1), "10万");
    EXPECT_NE(priceColour(), kTooLittle);
    EXPECT_NE(canRaise(), dim);
}

TEST_F(SkillDialog, ThePriceIsWhatIsPaidForLearningAndThenForRaising) {
    constexpr int kPriceBlock = 104;
    logInUndisturbed(30);
    hero().ChgCurrency(Money_Copper, 100'000);
    change([](ServerHero& hero) { hero.stored(Money_Copper) = 100'000; });
    open(kPassiveTab);
    for (const char* wayToPay : {"tap SkillIconCtl#0", "tap \"升级\""}) {
        const engine::Node* price = findControl(findControl(dialog(), kPriceBlock), kPrice);
        const int asked = atoi(text(price, 1).c_str()), copper = hero().GetCurrency(Money_Copper);
        EXPECT_GT(asked, 0);
        ASSERT_TRUE(play(wayToPay + std::string("\nwait 0.6")));
        takeRequests();
        EXPECT_EQ(hero().GetCurrency(Money_Copper), copper - asked);
    }
}

// One thumb holds the button while the other one taps the next tab.
TEST_F(SkillDialog, AHeldButtonRaisesNoSkillOfTheNextPage) {
    logInUndisturbed(30);
    hero().ChgCurrency(Money_Copper, 100'000);
    change([](ServerHero& hero) { hero.stored(Money_Copper) = 100'000; });
    open(kPassiveTab);
    ASSERT_TRUE(play("tap SkillIconCtl#0\nwait 1\ntap \"主动\"\nwait 1"));  // he learns one there
    takeRequests();

    auto middleOf = [](const engine::Node* node) {
        const engine::Rect box = NodeUtil::boxOf(*node);
        return box.origin() + engine::Point{box.width, box.height} * 0.5f;
    };
    const auto* tabs = findControl<CTabControlButton>(dialog(), kTabs);
    const engine::Point raise = middleOf(findControl(dialog(), kRaise)),
                        passive = middleOf(tabs->getUnit(kPassiveTab));
    finger::down(raise);
    frame(0.1f);
    finger::down(passive, 1);
    frame(0.1f);
    finger::up(passive, 1);
    frame(0.1f, 4);
    EXPECT_EQ(tabs->getChoosedIndex(), kPassiveTab);
    finger::up(raise);
    frame(0.1f);
    EXPECT_FALSE(sent(kRaiseSkill));
}

TEST_F(SkillDialog, AnEffectBesideTheFiguresLeavesThemWhenItHasNothingToSay) {
    constexpr int kEffect = 10013, kFigure = 10011;
    logInUndisturbed(30);
    open();
    const engine::Held<engine::Node> effect = dialog()->find(kEffect);
    effect->removeFromParent();
    dialog()->find(kFigure)->getParent()->addChild(effect, 0, kEffect);
    ASSERT_TRUE(play("tap SkillIconCtl#1\nwait 0.5"));
    EXPECT_FALSE(effect->isVisible());
    EXPECT_TRUE(shows(dialog(), kFigure));
}

TEST_F(SkillDialog, NothingIsLearnedForSomebodyElse) {
    logInUndisturbed(30);
    app().netSend(kViewPlayer("铁牛"));
    ASSERT_TRUE(play("wait CTargetEquipLayer 10\nwait 0.6\ntap \"技能\" 5\nwait CSkillLayer 5\nwait 0.6"));
    takeRequests();
    EXPECT_FALSE(shows(dialog(), kCopper));
    ASSERT_TRUE(play("tap #31200\nwait 0.6\nshot skills_of_another.png"));
    ASSERT_TRUE(shows(icon(1), SkillIconCtl::kCanLearnTag)) << "he could";
    ASSERT_TRUE(play("tap SkillIconCtl#1\nwait 0.5"));
    EXPECT_FALSE(dynamic_cast<engine::MenuItem*>(dialog()->find(kRaise))->isEnabled());
    ASSERT_TRUE(play("tap #11001\nwait 0.5"));
    ASSERT_TRUE(play("tap CSkillLayer\"绝技\"\nwait 0.5\ntap \"用这一招\""));
    EXPECT_EQ(takeToast(), "");
    EXPECT_EQ(takeRequests(), Ids{});
}

TEST_F(SkillDialog, AKeyTakesTheChosenSkillAndLetsItGo) {
    logInUndisturbed(30);
    open();
    ASSERT_TRUE(play("shot skills.png\ntap #11000\nwait 0.5"));
    EXPECT_EQ(takeToast(), "普通攻击技能快捷键不能配置");
    const SkillAttribute* chosen = icon(0)->getSkillAtt();
    ASSERT_TRUE(play("tap #11004\nwait 0.5"));
    EXPECT_EQ(takeRequests(), Ids{kSetSkillKey.id});
    auto onKey = [] { return dialog()->find<SkillKeyCtl>(11004)->getBindUnit(); };
    EXPECT_EQ(onKey()->skill, chosen);
    EXPECT_EQ(text(icon(0), SkillIconCtl::kKeyTag), "4");
    dialog()->find<SkillKeyCtl>(11004)->qmOnNativeTouchEvent({}, engine::touch::kDoubleClick, nullptr);
    EXPECT_EQ(takeRequests(), Ids{kSetSkillKey.id});
    EXPECT_FALSE(onKey());
    EXPECT_EQ(text(icon(0), SkillIconCtl::kKeyTag), "");
}

TEST_F(SkillDialog, ItOpensAtTheLevelThatHeHasOfASkill) {
    constexpr int kFirstLevel = 1101, kDescription = 10002, kLevel = 10010, kNextLevel = 10020,
                  kHighest = 10029;
    logInUndisturbed(30);
    hero().ChgCurrency(Money_Copper, 1'000'000);
    open(0, kFirstLevel);
    const std::string description = shown(kDescription);
    EXPECT_EQ(shown(kLevel) + shown(kNextLevel), "12");
    change([](ServerHero& hero) { hero.stored(Money_Copper) = 1'000'000; });
    ASSERT_TRUE(play("tap \"升级\""));
    takeRequests();
    EXPECT_EQ(shown(kLevel) + shown(kNextLevel), "23");
    ASSERT_TRUE(play("wait 0.5\ntap \"升级\""));
    takeRequests();
    EXPECT_EQ(shown(kLevel) + shown(kNextLevel), "3MAX");
    EXPECT_TRUE(shows(dialog(), kHighest) && !shows(find<ActiveSkillsLayer>(), kPrice));
    ASSERT_TRUE(play("wait 0.5\ntap \"升级\""));
    EXPECT_EQ(takeToast(), "该技能已达到最高等级");
    hud().closeAllUI();
    open(0, kFirstLevel);
    EXPECT_EQ(shown(kLevel) + shown(kDescription), "3" + description);
}

using SmallEnglishSkillDialog = SmallEnglish<SkillDialog>;

TEST_F(SmallEnglishSkillDialog, ItsTextsCanBeRead) {
    logInUndisturbed(30);
    open();
    ASSERT_TRUE(play("shot skills_en.png\ntap #31200\nwait 0.6\nshot skills_passive_en.png"));
}

}  // namespace
