// The HUD of battles in its real layout, under real fingers. The hero's controller only notes what it is
// told.
#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScene.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/icons/BuffUnitCtl.h"
#include "Classes/UI/Controller/game/icons/SkillKeyCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/battle_tables.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/battle_screens.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/common/device_clock.h"
#include "Classes/map/scene_with_battle.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "engine/menu.h"
#include "foundation/translate.h"
#include "tests/ui/finger.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;
using engine::Node, engine::Point, engine::Rect;

namespace {

enum Tag {
    kStick = 1000,
    kCombo = 1017,
    kBlow = 1020,
    kSkill = 1021,
    kHelper = 1025,
    kSpecial = 1027,
    kPotion = 1029,
    kBurst = 1046,
    kBurstFull = 1048,
    kHead = 1050,
    kLife = 1051,
    kKnob = 1106,
    kStickHint = 1107,
    kMoveTarget = 1110,
    kDanger = 1111,
    kPotionHint = 3333,
};

constexpr char kBackdrop[] = "scene/field.xml";

class NotingController : public BattleManager {
public:
    explicit NotingController(QXBattleUnit& hero) {
        owner_ = &hero;
        autoFight = false;
        events_.listen(event, [this](BattleEvent what, int value) {
            if (what == BattleEvent::autoFight) note(value ? "auto" : "manual");
        });
    }
    std::string take() { return std::exchange(notes_, {}); }
    int castResult = Cast_Started;

    using BattleManager::CastSkill, BattleManager::HeroMove;
    bool HeroMove(float angle, bool) override {
        const std::string note = "walk " + std::to_string(int(std::round(angle * 180 / M_PI))) + ";";
        if (!notes_.ends_with(note)) notes_ += note;
        return true;
    }
    bool HeroStopMove() override {
        event(BattleEvent::stopped, 0);
        return note("stop");
    }
    // "key 1", or "cast 1101" for what is on no key.
    int CastSkill(const stl::shared_ptr<QXSkillUnit>& skill) override {
        const auto first = std::exchange(continuedSkill_, {}).lock();  // of a combo
        for (unsigned key = 0; first && key < 5; ++key) {
            if (GetConfigSkill(key) == first->skill) return note("key " + std::to_string(key)), castResult;
        }
        note("cast " + std::to_string(skill->skill->ID));
        return castResult;
    }
    bool UseItemSkill(const SkillAttribute*) override { return note("use"); }
    bool CastXPSkill(bool, bool) override { return note("burst"); }
    bool XPSkillAttack() override { return note("stroke"); }
    void Revive() override { note("rise"); }

private:
    bool note(const std::string& what) {
        notes_ += what + ";";
        return true;
    }

    std::string notes_;
    Tovic::Subscriptions events_;
};

class BattleHudTest : public TownScreenTest {
protected:
    void fight(const Change& prepare = {}) {
        logIn([&](ServerHero& hero) {
            hero.level = 20;
            if (prepare) prepare(hero);
        });
        controller = stl::shared_ptr<NotingController>::make(hero());
        hero().battleManager = controller;
        hero().resetAtt();
        scene = engine::make<CommonScene>();
        if (picturesFolder()) {
            scene->mapScene = REF(new SceneWithBattle);
            scene->mapScene->AttachScene(scene);
            scene->mapScene->LoadScene(kBackdrop);
        }
        engine::director().pushScene(scene);
        frame();
        layer = UIXMLMgr::createLayerWithXmlByPath<CBattleMainLayer>(CBattleMainLayer::kLayout, scene);
        ASSERT_TRUE(layer);
        layer->updateHeroHp();
        layer->updateHeroMp();
        engine::input().setDispatcher(nullptr);
        engine::input().addDelegate(layer, 10, true);
        frame();
    }
    void TearDown() override {
        if (scene) hero().battleManager.reset();
        TownScreenTest::TearDown();
    }

    Node& part(int tag) const { return *layer->find(tag); }
    static Point middleOf(const Node& node) {
        const engine::Size size = node.getContentSize();
        return node.toWorld({size.width / 2, size.height / 2});
    }
    void press(int tag, int id = 0) {
        finger::down(middleOf(part(tag)), id);
        frame();
    }
    void release(Point at, int id = 0) {
        finger::up(at, id);
        frame();
    }
    void tap(int tag) {
        press(tag);
        release(middleOf(part(tag)));
    }
    static void moveTo(Point at, int id = 0) {
        finger::move(at, id);
        frame(0.05f);
    }

    stl::shared_ptr<NotingController> controller;
    CommonScene* scene = nullptr;
    CBattleMainLayer* layer = nullptr;
};

// ---- The stick

TEST_F(BattleHudTest, AFingerOnTheStickSteersUntilItLeaves) {
    fight();
    const Point centre = middleOf(part(kStick));
    finger::down(centre + Point{0, 40});
    frame();
    EXPECT_EQ(controller->take(), "walk 90;");
    EXPECT_TRUE(part(kStick).isVisible());
    EXPECT_FALSE(part(kStickHint).isVisible());

    // He walks on while the finger rests, and the knob stays within its ring.
    frame(0.05f);
    EXPECT_EQ(controller->take(), "walk 90;");
    moveTo(centre - Point{400, 0});
    EXPECT_EQ(controller->take(), "walk 180;");
    EXPECT_NEAR(middleOf(part(kKnob)).x, centre.x - 58, 1);

    // Neither another finger nor a key under this one ends the walk.
    press(kBlow, 1);
    release({640, 400}, 1);
    EXPECT_EQ(controller->take().substr(0, 6), "key 0;");
    moveTo(middleOf(part(kSkill)));
    release(middleOf(part(kSkill)));
    EXPECT_TRUE(controller->take().ends_with("stop;"));
    frame(0.05f, 3);
    EXPECT_EQ(controller->take(), "");
    EXPECT_FALSE(part(kStick).isVisible());
    EXPECT_TRUE(part(kStickHint).isVisible());
}

// A dialog that opens takes the fingers away.
TEST_F(BattleHudTest, AnInterruptedTouchLetsGoOfTheStick) {
    fight();
    press(kStickHint);
    controller->take();
    engine::input().fingersLost();
    frame(0.05f, 3);
    EXPECT_EQ(controller->take(), "stop;");
}

// ---- The keys

TEST_F(BattleHudTest, AKeyIsHeldWhileAFingerIsOnIt) {
    fight();
    controller->autoFight = true;
    press(kBlow);
    EXPECT_EQ(controller->take(), "manual;key 0;");
    EXPECT_GT(part(kBlow).getScaleX(), 1);

    // A thumb that trembles presses again; one that slides on casts the next skill, and lets go of the first.
    moveTo(middleOf(part(kBlow)) + Point{9, 5});
    EXPECT_EQ(controller->take(), "key 0;");
    controller->castResult = Cast_CoolingDown;
    moveTo(middleOf(part(kSkill)));
    EXPECT_EQ(controller->take(), "key 1;");
    EXPECT_EQ(part(kBlow).getScaleX(), 1);
    EXPECT_EQ(part(kSkill).getScaleX(), 1) << "pressed, but refused";

    // A hidden key can't be hit.
    release({640, 400});
    part(kSkill).setVisible(false);
    tap(kSkill);
    EXPECT_EQ(controller->take(), "");
}

TEST_F(BattleHudTest, ATapInTheMiddleOfABlowIsAnsweredAfterIt) {
    fight();
    // He is in the middle of a blow while the fingers do that; then he is free.
    const auto after = [this](float seconds, const auto& fingers) {
        controller->castResult = Cast_CannotAct;
        fingers();
        frame(seconds);
        controller->take();
        controller->castResult = Cast_Started;
        controller->event(BattleEvent::canActAgain, 0);
        return controller->take();
    };
    EXPECT_EQ(after(0.3f, [&] { tap(kSkill); }), "key 1;");
    EXPECT_EQ(after(0.3f, [] {}), "") << "once";
    EXPECT_EQ(after(0.6f, [&] { tap(kSkill); }), "") << "by now he has forgotten it";
    EXPECT_EQ(after(0.3f, [&] { tap(kBlow), tap(kSkill); }), "key 1;");
    EXPECT_EQ(after(0.3f, [&] { tap(kSkill), press(kBlow); }), "key 1;key 0;") << "the thumb is back already";
    const Point trembles = middleOf(part(kBlow)) + Point{9, 5};
    EXPECT_EQ(after(0.3f, [&] { moveTo(trembles), release(trembles); }), "") << "he strikes once for a tap";
}

// Or until the fight begins.
TEST_F(BattleHudTest, AFingerOnAKeyHoldsItWhateverAnotherOneDoes) {
    fight();
    press(kBlow);
    press(kSkill, 1);
    EXPECT_EQ(controller->take(), "key 0;key 1;");
    release(middleOf(part(kSkill)), 1);
    EXPECT_EQ(controller->take(), "key 0;");
    layer->keys->pressHeldKeys();
    EXPECT_EQ(controller->take(), "key 0;");
    release(middleOf(part(kBlow)));
    layer->keys->pressHeldKeys();
    EXPECT_EQ(controller->take(), "");
}

TEST_F(BattleHudTest, ASkillThatWasCastCoolsDown) {
    fight();
    auto& skills = *hero().skillSubject;
    auto coolingDown = [&](int tag) { return dynamic_cast<SkillKeyCtl&>(part(tag)).getRemainingSecs() > 0; };
    for (unsigned key : {0, 1})
        skills.AfterAttack(skills.GetConfigSkill(key)->skill->ID, 2000);
    EXPECT_FALSE(coolingDown(kBlow)) << "blows follow each other";
    EXPECT_TRUE(coolingDown(kSkill));
    frame(0.1f, 22);
    EXPECT_FALSE(coolingDown(kSkill));
}

TEST_F(BattleHudTest, ThePotionIsDrunkByWhoNeedsItAndCanPay) {
    fight([](ServerHero& hero) {
        hero.stored(Money_Gold) = 10;
        hero.stored(Money_Copper) = 10;
    });
    layer->keys->updateHpRegain(true);
    auto& prices = const_cast<std::vector<int>&>(battleTables().HpRegainList);
    const auto before = std::exchange(prices, {0, 10, 11, -10, -11});
    const int life = hero().life;
    const struct {
        int drunk, life;
        const char* toast;  // empty: it is drunk
    } cases[] = {
        {0, life, "你的血量和魔法都是满的，不需要使用血瓶！"},
        {0, 1, ""},
        {1, 1, ""},
        {2, 1, "元宝不足，不能使用血瓶！"},
        {3, 1, ""},
        {4, 1, "铜币不足，不能使用血瓶！"},
    };
    for (const auto& [drunk, now, toast] : cases) {
        SCOPED_TRACE(drunk);
        hero().regainCount = drunk;
        hero().life = now;
        tap(kPotion);
        EXPECT_EQ(takeToast(), toast);
        EXPECT_EQ(takeRequests(), *toast ? Ids{} : Ids{kDrinkPotion.id});
        if (*toast) continue;
        tap(kPotion);
        EXPECT_EQ(takeRequests(), Ids{}) << "while the last one works";
        dynamic_cast<SkillKeyCtl&>(part(kPotion)).setCDMSecs(0);
    }
    for (const auto& [drunk, now] : {std::pair(5, 1), std::pair(0, 0)}) {
        hero().regainCount = drunk;
        hero().life = now;
        tap(kPotion);
        EXPECT_EQ(takeToast(), "") << "none is left, or he is dead";
        EXPECT_EQ(takeRequests(), Ids{});
    }
    prices = before;

    // The hero's controller names the next price, or that there is none.
    screens<BattleHudScreens>().updateHpRegainGold(ValueIcon_Copper, 0);
    EXPECT_EQ(text(part(kPotion).getChildByTag(101), 1), "免费");
    EXPECT_FALSE(shows(&part(kPotion), 100));
    screens<BattleHudScreens>().updateHpRegain(false);
    EXPECT_FALSE(part(kPotion).isVisible());
}

TEST_F(BattleHudTest, ATonicFromTheBagCostsNothing) {
    fight([](ServerHero& hero) {
        hero.stored(Money_Copper) = 0;
        hero.wallets.add(tonic());
    });
    layer->keys->updateHpRegain(true);
    EXPECT_EQ(text(part(kPotion).getChildByTag(101), 1), "免费");
    hero().life = 1;
    tap(kPotion);
    EXPECT_EQ(takeToast(), "");
    EXPECT_EQ(takeRequests(), Ids{kDrinkPotion.id});
}

TEST_F(BattleHudTest, KeysThatHeCantPayForAreGrey) {
    fight([](ServerHero& hero) { hero.stored(Money_Gold) = 10; });
    auto& prices = const_cast<std::vector<int>&>(battleTables().HpRegainList);
    const auto before = std::exchange(prices, {10});
    layer->keys->updateHpRegain(true);
    const auto grey = [this] {
        std::vector<int> tags;
        for (int tag : {kBlow, kSkill, kPotion}) {
            const auto* icon = dynamic_cast<engine::Sprite*>(
                NodeUtil::getBgImg(findControl(&part(tag), SkillKeyCtl::kHolderTag)));
            if (icon && icon->getUsedShader() == engine::Shader::grey) tags.push_back(tag);
        }
        return tags;
    };
    using Tags = std::vector<int>;
    EXPECT_EQ(grey(), Tags());
    hero().SetMana(0);
    EXPECT_EQ(grey(), Tags{kSkill});
    EXPECT_TRUE(part(kPotionHint).isVisible());
    auto& skill = dynamic_cast<SkillKeyCtl&>(part(kSkill));
    skill.setCDMSecs(100);
    frame(0.1f, 3);
    EXPECT_EQ(grey(), Tags{kSkill}) << "it is ready, but can't be paid";
    hero().ChgCurrency(Money_Gold, -1);
    EXPECT_EQ(grey(), (Tags{kSkill, kPotion}));
    EXPECT_FALSE(part(kPotionHint).isVisible());
    hero().SetMana(unsigned(hero().GetBattleDataWithBuff(BattleDataExClassify::MaxMana)));
    EXPECT_EQ(grey(), Tags{kPotion});
    prices = before;
}

TEST_F(BattleHudTest, AHelperComesOnceAndAnItemGoesBeforeGold) {
    fight([](ServerHero& hero) { hero.stored(Money_Gold) = 4; });
    auto& skills = *hero().skillSubject;
    const auto helper = skills.GetConfigSkill(1);
    skills.famousSkills[1] = helper;
    layer->keys->updateSkillFamousKey(true);
    EXPECT_FALSE(part(kHelper).isVisible());
    controller->castResult = Cast_CannotAct;
    tap(kHelper + 1);
    controller->castResult = Cast_Started;
    tap(kHelper + 1);
    tap(kHelper + 1);
    const std::string cast = "cast " + std::to_string(helper->skill->ID) + ";";
    EXPECT_EQ(controller->take(), cast + cast) << "one was refused, and the third finger came too late";

    SkillAttribute* special = const_cast<SkillAttribute*>(skills.GetConfigSkill(1)->skill);
    special->useItem = theAtt.table<ItemAttribute>().find(101u)->Guid;
    special->goldCost = 5;
    BattleSceneAttribute record;
    record.specialSkills[0] = special->Guid;
    layer->keys->initSpSkills(&record);
    auto& key = dynamic_cast<SkillKeyCtl&>(*part(kSpecial).getChildByTag(kSpecial));
    EXPECT_EQ(text(&key, SkillKeyCtl::kCountTag), "1");
    tap(kSpecial);
    EXPECT_EQ(controller->take(), "use;");
    EXPECT_EQ(text(&key, SkillKeyCtl::kCountTag), "0");
    tap(kSpecial);
    EXPECT_EQ(controller->take(), "") << "it cools down";

    key.setCDMSecs(0);
    hero().Wallet_DelItem(101, 1);
    tap(kSpecial);
    EXPECT_EQ(takeToast(), "元宝不足不能使用道具");
    hero().ChgCurrency(Money_Gold, 5);
    tap(kSpecial);
    EXPECT_EQ(controller->take(), "use;");
}

// ---- The burst

TEST_F(BattleHudTest, LongStrokesMakeHimStrikeWhileTheBurstRuns) {
    fight();
    auto strokeTo = [&](float x) { moveTo({x, 500}); };
    auto begin = [&] {
        finger::down({300, 500});
        frame();
    };
    begin();
    strokeTo(900);
    release({900, 500});
    EXPECT_EQ(controller->take(), "") << "no burst runs";

    const auto& key = dynamic_cast<engine::MenuItem&>(part(kBurst));
    for (const char* answer : {"got lost", "comes"}) {
        EXPECT_TRUE(key.isEnabled()) << answer;
        tap(kBurst);
        EXPECT_EQ(controller->take(), "burst;");
        EXPECT_FALSE(key.isEnabled());
        if (*answer == 'g') frame(0.1f, 105);
    }
    controller->event(BattleEvent::xpBurst, 1);
    begin();
    strokeTo(700);
    EXPECT_EQ(controller->take(), "");
    strokeTo(500);  // the way back counts anew
    strokeTo(300);
    EXPECT_EQ(controller->take(), "");
    strokeTo(820);
    EXPECT_EQ(controller->take(), "stroke;");
    release({820, 500});

    controller->event(BattleEvent::xpBurst, 0);
    EXPECT_TRUE(key.isEnabled());
}

TEST_F(BattleHudTest, TheFlamesStandForAFullRage) {
    fight();
    for (unsigned rage : {999, 1000, 1000, 400, 0, 1000, 0}) {
        hero().ModifySingleValue(SingleValue_XP, rage);
        EXPECT_EQ(part(kBurstFull).getChildCount(), rage == 1000) << rage;
    }
}

// ---- The bars

TEST_F(BattleHudTest, ACountOfBlowsWithoutAPanelDoesNotTakeTheScreenWithIt) {
    fight();
    const engine::Held<engine::Node> count = layer->find(kCombo);
    count->removeFromParent();
    layer->addChild(count, 0, kCombo);
    layer->combo->findLabel(*layer);
    layer->combo->updateContinueCount(0);
    EXPECT_TRUE(layer->isVisible());
    EXPECT_FALSE(count->isVisible());
}

TEST_F(BattleHudTest, TheScreenWarnsOfLittleLife) {
    fight();
    layer->keys->updateHpRegain(true);
    const int most = hero().GetBattleDataWithBuff(BattleDataExClassify::MaxLife);
    for (const auto& [percent, warns] : {std::pair(100, false), std::pair(31, false), std::pair(30, true),
                                         std::pair(1, true), std::pair(40, false)}) {
        hero().SetLife(unsigned(most * percent / 100));
        frame(0.05f, 25);
        EXPECT_NEAR(dynamic_cast<CProgressTimer&>(part(kLife)).getPercentage(), percent, 1);
        EXPECT_EQ(part(kPotionHint).isVisible(), warns) << percent;
        EXPECT_EQ(part(kDanger).getActionByTag(engine::kNoTag) != nullptr, warns) << percent;
    }
    hero().SetLife(1);
    hero().SetLife(0);
    EXPECT_FALSE(part(kPotionHint).isVisible()) << "the dead drink nothing";
}

// ---- The first fight

TEST_F(BattleHudTest, TheFirstFightTeachesTheStickAndThenTheKeys) {
    fight();
    layer->guide->setNewbie();
    EXPECT_FALSE(part(kBlow).isVisible() || part(kSkill).isVisible());
    layer->guide->guideStart();
    ASSERT_TRUE(play("wait 1\nshot guide_stick.png"));
    const Point goal = part(kMoveTarget).getPosition();
    hero().set_Location(goal - Point{201, 0}, false, false);
    press(kStickHint);
    moveTo(middleOf(part(kStickHint)) + Point{50, 0});
    EXPECT_EQ(layer->guide->newbieStep, 1);
    hero().set_Location(goal - Point{200, 0}, false, false);
    frame(0.1f);
    EXPECT_EQ(layer->guide->newbieStep, 2) << "the finger rests";
    release(middleOf(part(kStickHint)));
    frame(0.1f, 10);
    EXPECT_TRUE(part(kBlow).isVisible());
    EXPECT_FALSE(part(kSkill).isVisible());
    ASSERT_TRUE(play("wait 1\nshot guide_key.png"));
    tap(kBlow);
    EXPECT_EQ(layer->guide->newbieStep, 3);

    // All that came are beaten: the scene says so.
    layer->guide->newbieStep = 5;
    layer->guide->FlushNewbieMonster();
    frame(0.1f, 40);
    EXPECT_TRUE(part(kSkill).isVisible());
    EXPECT_EQ(layer->guide->newbieStep, 206);
    ASSERT_TRUE(play("wait 1\nshot guide_skill.png"));
    tap(kSkill);
    EXPECT_EQ(layer->guide->newbieStep, 210);
    EXPECT_FALSE(part(kSkill + 1).isVisible());
}

// ---- Its places

struct Screen {
    int width, height;
    bool english;
};

class BattleHudPlaces : public BattleHudTest, public testing::WithParamInterface<Screen> {
protected:
    void SetUp() override {
        startOn(GetParam().width, GetParam().height);
        if (GetParam().english) __language_initialize("en");
    }

    // In the HUD's space. Most parts are round, so their corners count for nothing.
    Rect boxOf(const Node& node) const {
        const engine::Size size = node.getContentSize();
        const Point from = layer->toNode(node.toWorld({size.width * 0.15f, size.height * 0.15f}));
        return {from.x, from.y, size.width * 0.7f, size.height * 0.7f};
    }

    // All that a fight can show at the same time, as full as it gets.
    void fill() {
        layer->keys->updateHpRegain(true);
        layer->keys->updateHpRegainGold(ValueIcon_Copper, -20000);
        for (int tag = kBlow; tag <= kHelper + 1; ++tag) {
            auto& key = dynamic_cast<SkillKeyCtl&>(part(tag));
            key.setBindUnit(hero().skillSubject->GetConfigSkill(0));
            key.setVisible(true);
            if (tag == kSkill + 1) key.setCDMSecs(9000);
        }
        BattleSceneAttribute record;
        record.specialSkills.fill(hero().skillSubject->GetConfigSkill(1)->skill->Guid);
        const_cast<SkillAttribute*>(hero().skillSubject->GetConfigSkill(1)->skill)->goldCost = 120;
        layer->keys->initSpSkills(&record);
        auto& buffs = dynamic_cast<CommonGrid&>(part(1045));
        for (int index = 0; index < 4; ++index) {
            auto* cell = UIXMLMgr::createNodeFromCommonCtlName<BuffUnitCtl>("common_buff_unit");
            cell->SetData("icon/buffer/attack_up.png", 3, secondsFromNow(100), "");
            buffs.addUnit(cell, index, index, false);
        }
        buffs.placeUnits(false);
        hero().SetLife(hero().life / 4);
        hero().ModifySingleValue(SingleValue_XP, 1000);
        layer->setSucCondition(translate("击败%s"));
        layer->setBattleCounter(179);
        layer->combo->updateContinueCount(128);
        for (int tag : {1042, 1112, 1047, 1016, 1102, 1111})
            part(tag).setVisible(true);
        setPartText(layer, 1102, translate("战斗即将开始"));
        frame(0.1f, 12);
    }
};

TEST_P(BattleHudPlaces, NothingCoversAnythingElse) {
    fight();
    fill();
    const std::string picture = std::to_string(GetParam().width) + (GetParam().english ? "en.png" : ".png");
    ASSERT_TRUE(play("shot " + picture));

    const Node& plate = *part(kHead).getParent();
    const Node& combo = *part(kCombo).getParent();
    std::vector<std::pair<std::string, Rect>> boxes = {{"plate", boxOf(plate)}, {"combo", boxOf(combo)}};
    for (int tag : {1107, 1016, 1018, 1019, 1020, 1021, 1022, 1023, 1024, 1025, 1026,
                    1027, 1028, 1029, 1042, 1045, 1046, 1047, 1062, 1063, 1102, 1112})
        boxes.emplace_back(std::to_string(tag), boxOf(part(tag)));
    const Rect screen({}, layer->getContentSize());
    for (auto one = boxes.begin(); one != boxes.end(); ++one) {
        EXPECT_TRUE(screen.contains(one->second.origin())) << one->first;
        for (auto other = boxes.begin(); other != one; ++other)
            EXPECT_TRUE(one->second.intersection(other->second).isEmpty())
                << one->first << " lies over " << other->first;
    }
}

INSTANTIATE_TEST_SUITE_P(Screens, BattleHudPlaces,
                         testing::Values(Screen{1280, 720, false}, Screen{1280, 720, true},
                                         Screen{800, 480, false}, Screen{1024, 768, true},
                                         Screen{2400, 1080, false}));

}  // namespace
