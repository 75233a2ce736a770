// Amounts, combat figures, times, function buttons, red dots, buff cells and the small rows of news.
#include "Classes/UI/Controller/controls/CLabelSpriteCtl.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/game/BDValueCtl.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/MagicEquipLevCtl.h"
#include "Classes/UI/Controller/game/MainFuncBtn.h"
#include "Classes/UI/Controller/game/NotifyRedPoint.h"
#include "Classes/UI/Controller/game/descriptions/IconValueCtrlDesc.h"
#include "Classes/UI/Controller/game/icons/BuffUnitCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/game/icons/PetIconCtl.h"
#include "Classes/UI/Controller/game/rows/info_rows.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/buff_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/common/device_clock.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/qx_petunit.h"
#include "Classes/unit/qx_unit.h"
#include "foundation/translate.h"
#include "tests/ui/control_sheet.h"

using namespace Tarnhold;
using engine::Rgb;

namespace {

class ValueControls : public ControlSheetTest {
protected:
    static const BuffAttribute* buff(unsigned id) { return theAtt.table<BuffAttribute>().find(id); }

    MainFuncBtn* functionButton(int function, float x = 100, float y = 100) {
        MainFuncBtn* button = MainFuncBtn::create("ui/parts/round.png", nullptr, nullptr);
        button->setFuncClassify(OpenMainBtnClassify(function));
        button->setPosition({x, y});
        sheet->addChild(button);
        return button;
    }

    void carryPetWithElixir(int item) {
        pet_.reset(new QXPetUnit);
        pet_->internalDans = {QXPetUnit::kNoDan, item, QXPetUnit::kLocked, QXPetUnit::kLocked};
        hero().pets->carriedPet = pet_;
    }

    void layOutAll();

private:
    stl::shared_ptr<QXPetUnit> pet_;
};

// ---- amounts

TEST_F(ValueControls, AnAmountShowsTheIconOfItsKindOrOfItsItem) {
    openSheet();
    auto* value = put<IconValueCtl>("value");
    value->initData(ValueIcon_Copper, 99999);
    EXPECT_EQ(text(value, 1), "99999");
    value->initData(ValueIcon_Copper, 123456);
    EXPECT_EQ(text(value, 1), "12万");
    EXPECT_EQ(shownOf(value, {2, 3}), Tags{2});

    value->initData(ValueIcon_None, 0);
    EXPECT_EQ(text(value, 1), "12万");
    EXPECT_EQ(shownOf(value, {2, 3}), Tags{});

    value->initData(theAtt.table<ItemAttribute>().find(611), 123456, nullptr);
    EXPECT_EQ(text(value, 1), "123456");
    EXPECT_EQ(shownOf(value, {2, 3}), Tags{3});
}

TEST_F(ValueControls, ABlinkEndsInTheRememberedColour) {
    openSheet();
    auto* value = put<IconValueCtl>("value");
    const Rgb layout = colourOf(value, 1), warning = {200, 0, 0};
    value->setStringColor(warning);
    value->setStringColorOnce({1, 2, 3});
    value->blink();
    pass(0.22f);
    EXPECT_GT(colourOf(value, 1).g, 200);
    pass(1.1f);
    EXPECT_EQ(colourOf(value, 1), warning);
    value->blink();
    pass(0.22f);
    value->ReSetColor();
    value->setColor({9, 9, 9});  // the background's
    pass(1.1f);
    EXPECT_EQ(colourOf(value, 1), layout);
}

TEST_F(ValueControls, ATouchExplainsTheValueUntilThePlayerTouchesElsewhereOrGoesBack) {
    openSheet();
    auto *copper = put<IconValueCtl>("value", 40, 300), *stamina = put<IconValueCtl>("value", 1100, 670);
    copper->initData(ValueIcon_Copper, 5);
    stamina->initData(ValueIcon_Stamina, 5);

    tap(copper);
    ASSERT_TRUE(play("expect \"强化装备\""));
    auto* popup = find<IconValueCtrlDesc>();
    EXPECT_EQ(popup->getBoundingBox().origin(), engine::Point(40 + 144 + 10, 300));

    tap(stamina);
    const engine::Rect box = popup->getBoundingBox();
    EXPECT_EQ(engine::Point(box.right(), box.top()), engine::Point(1100 - 10, 720 - 10));
    stamina->removeFromParent();
    tap(popup);
    ASSERT_TRUE(play(R"(expect "挑战关卡"
                        key back
                        gone "挑战关卡" 1)"));

    tap(copper);
    ASSERT_TRUE(play("expect \"强化装备\"\ntap 640,100\ngone \"强化装备\" 1"));

    for (ValueIconShow silent : {ValueIcon_Bag, ValueIcon_None}) {
        copper->initData(silent, 5);
        tap(copper);
        EXPECT_FALSE(popup->isVisible());
    }
    copper->initData(ValueIcon_Copper, 5);
    copper->initData(theAtt.table<ItemAttribute>().find(611), 2, nullptr);
    tap(copper);
    EXPECT_FALSE(popup->isVisible()) << "an item is no copper";
}

TEST_F(ValueControls, AClickOnAnItemsAmountReachesItsRow) {
    openSheet();
    auto* row = put<CLabelSpriteCtl>("captioned_picture");
    row->setListener(sheet, &Sheet::onClick);
    auto* amount = UIXMLMgr::createNodeFromCommonCtlName<IconValueCtl>("value", row);
    amount->initData(theAtt.table<ItemAttribute>().find(611), 2, sheet);
    tap(amount, {0.2f, 0.5f});
    EXPECT_EQ(sheet->clicked, Tags{row->getTag()});
}

TEST_F(ValueControls, InADialogEveryKindOfIconOpensItsDescription) {
    openSheet();
    sheet->removeFromParent();
    writeContent("shop.xml", R"(<dialog common_type="dialog" zorder="50000">
        <child common_type="panel" csize="700,400,0,0">
          <child common_type="value" t="501" position="5,5,-220,0,0,0" classify="10"/>
          <child common_type="value" t="502" position="5,5,-50,0,0,0"/>
          <child common_type="common_item_icon" t="503" position="5,5,100,0,0,0"/>
          <child common_type="common_pet_icon" t="504" position="5,5,200,0,0,0"/>
        </child></dialog>)");
    auto* shop = UIXMLMgr::createLayerWithXmlByPath<CommonLayer>("shop.xml", app().mainLayer.get());
    ASSERT_TRUE(shop);
    shop->setVisible(true);
    shop->find<IconValueCtl>(502)->initData(theAtt.table<ItemAttribute>().find(611), 2, shop);
    auto* iron = shop->find<ItemIconCtl>(503);
    iron->setItemAtt(theAtt.table<ItemAttribute>().find(501));
    iron->passClickToParent = true;
    auto pet = HeroPets::PetPtr::make();
    pet->Initialize(app().leadHero, theAtt.table<PetAttribute>().find(1u));
    shop->find<PetIconCtl>(504)->setBindUnit(pet);
    shop->find<PetIconCtl>(504)->setIconClassify(PetIcon_Devour);

    EXPECT_TRUE(play(R"(wait 0.6
                        tap #501
                        expect IconValueCtrlDesc"挑战关卡" 1
                        key back
                        tap #502
                        expect ItemDescCtl"狐火内丹" 1
                        shot value_of_item.png
                        key back
                        tap #503
                        expect ItemDescCtl"玄铁" 1
                        tap #504
                        expect PetDescCtl"吞噬" 1
                        gone ItemDescCtl 1
                        shot pet_in_dialog.png)"));
}

TEST_F(ValueControls, TheHudsPursesExplainThemselves) {
    openSheet();
    sheet->removeFromParent();
    EXPECT_TRUE(play(R"(wait 0.6
                        tap #9102
                        expect IconValueCtrlDesc"铜币" 1
                        tap #9101
                        expect IconValueCtrlDesc"元宝" 1
                        shot purse.png)"));
}

TEST_F(ValueControls, AChangeCountsUpInStepsAndStopsAtItsSize) {
    openSheet();
    auto* notice = put<IconValueCtl_Anime>("value_icon_nobg");
    EXPECT_EQ(notice->getDisplayTime(), 0);
    const struct {
        int value, change;
        const char *old, *first, *afterAQuarter, *last;
    } cases[] = {
        {105, 5, "100", "+1", "+3", "+5"},
        {95, -5, "100", "-1", "-3", "-5"},
        {19, 19, "0", "+1", "+3", "+19"},
        {0, -1010, "1010", "-50", "-300", "-1010"},
        {20000, 15000, "5000", "+600", "+4200", "+15000"},
        {-1, INT_MIN, "2147483647", "-85899345", "-601295415", "-2147483648"},
    };
    for (const auto& c : cases) {
        const auto shown = [&] { return text(notice, 11) + text(notice, 12); };
        notice->addValue(c.value, c.change);
        EXPECT_EQ(text(notice, 1), c.old);
        EXPECT_EQ(shown(), c.first);
        pass(0.28f);
        EXPECT_EQ(shown(), c.afterAQuarter);
        pass(2);
        EXPECT_EQ(shown(), c.last);
        EXPECT_TRUE(shows(notice, c.change > 0 ? 11 : 12));
    }
    EXPECT_EQ(notice->getDisplayTime(), 1);

    notice->addValue(9, 9);
    notice->initData(ValueIcon_Gold, 1);
    pass(0.3f);
    EXPECT_EQ(shownOf(notice, {11, 12}), Tags{});
}

// ---- figures, stars, pictures

TEST_F(ValueControls, AFigureFlashesWhenItChangesAndPrefersItsBonus) {
    openSheet();
    auto* figure = put<BDValueCtl>("figure");
    const Rgb layout = colourOf(figure, 1);
    figure->setData(BattleDataClassify::MagicDamage, 3, false);
    EXPECT_EQ(text(figure, 2) + text(figure, 1), "攻击3");
    figure->unify_atk = false;
    figure->mark = true;

    const struct {
        int value;
        const char* shown;
        int flash;  // green 1, red -1
    } changes[] = {{5, "法攻+5", 1}, {5, "法攻+5", 0}, {-2, "法攻-2", -1}};
    for (const auto& change : changes) {
        figure->setData(BattleDataClassify::MagicDamage, change.value, true);
        pass(0.32f);
        EXPECT_EQ(text(figure, 2) + text(figure, 1), change.shown);
        EXPECT_EQ((colourOf(figure, 1).g - colourOf(figure, 1).r) / 150, change.flash);
        pass(1);
        EXPECT_EQ(colourOf(figure, 1), layout);
    }

    BattleData stats;
    stats[BattleDataClassify::MagicDamage] = {7, 125};
    figure->setData(stats, false);
    EXPECT_EQ(text(figure, 1), "+12%");
    figure->setTitle(BattleDataClassify(15));
    figure->setData(stats, false);
    EXPECT_EQ(text(figure, 2) + text(figure, 1), "无+0");
}

TEST_F(ValueControls, SixLevelsMakeAStage) {
    openSheet();
    auto* level = put<MagicEquipLevCtl>("magic_level");
    for (const auto& [value, stage, stars] : {std::tuple{5u, "1阶", 5}, {6u, "2阶", 0}, {13u, "3阶", 1}}) {
        level->setData(value);
        EXPECT_EQ(text(level, 1), stage);
        for (int i = 0; i < 5; ++i) {
            EXPECT_EQ(level->find<engine::Sprite>(5 + i)->getTexture(),
                      level->find<engine::Sprite>(i < stars ? 3 : 2)->getTexture());
        }
    }
}

TEST_F(ValueControls, TheirLayoutsSetThemUp) {
    openSheet();
    writeContent("controls.xml", R"(<page csize="0,0,1,1" zorder="1">
        <child common_type="captioned_picture" t="21" tfile="ui/icon/fox.png" str="@宠物" position="5,5,0,0,0,0"/>
        <child common_type="figure" t="22" classify="4" unify_atk="0"/>
        <child common_type="price" t="23" classify="23"/>
        <child ctype="main_func_btn" t="24" img_normal="ui/icon/fox.png" csize="128,32,0,0" classify="3"/>
        <child ctype="main_func_btn" t="25" img_normal="ui/icon/none.png"/>
        <child ctype="time_count_ctl" t="26"/>
      </page>)");
    auto* page = UIXMLMgr::createLayerWithXmlByPath<CommonLayer>("controls.xml", sheet);
    ASSERT_TRUE(page);
    EXPECT_EQ(text(page->find(22), 2) + text(page->find(22), 1), "物攻0");
    EXPECT_FALSE(shows(page->find(23), 2));
    auto* button = page->find<MainFuncBtn>(24);
    EXPECT_EQ(button->getFuncClassify(), OpenMainBtn_Pet);
    EXPECT_EQ(button->getSelectedPicture()->getBoundingBox(), engine::Rect(0, 0, 128, 32));
    EXPECT_FALSE(page->find(25));
    auto* bare = page->find<TimeCountCtl>(26);
    ASSERT_TRUE(bare) << "it counts without a label, too";
    bare->setSecs(50, TimeCountCtl::kCountDown, TimeCountCtl::kClock);
    EXPECT_GT(bare->getLastSecs(), 40u);

    auto* picture = page->find<CLabelSpriteCtl>(21);
    picture->setListener(sheet, &Sheet::onClick);
    ASSERT_TRUE(play("tap #21\"宠物\" 5"));
    picture->setEnable(false);
    tap(picture);
    EXPECT_EQ(sheet->clicked, Tags{21});
    EXPECT_EQ(colourOf(picture, 2), Rgb(150, 150, 150));
}

// ---- times

struct Watcher : engine::Node {
    void ended() {
        heard += "end ";
        if (next)
            std::exchange(next, nullptr)->setSecs(100, TimeCountCtl::kCountDown, TimeCountCtl::kSeconds);
    }
    void passed() { heard += "pass "; }
    void endedAsTimer(float) { heard += "timer "; }

    std::string heard;
    TimeCountCtl* next = nullptr;
};

TEST_F(ValueControls, TimesAreWordedInFiveWays) {
    openSheet();
    auto* time = put<TimeCountCtl>("countdown");
    const struct {
        unsigned secs;
        const char* texts[5];
    } cases[] = {
        {0, {"00:00:00", "", "", "0秒", " 0: 0"}},
        {65, {"00:01:05", "1分5秒", "1分5秒", "65秒", " 1: 5"}},
        {3725, {"01:02:05", "1小时2分", "1时2分5秒", "3725秒", "1时2分"}},
        {183845, {"51:04:05", "51小时4分", "2天3时4分", "183845秒", "2天3时"}},
    };
    for (const auto& c : cases) {
        for (int format = 0; format < 5; ++format) {
            time->setSecs(c.secs, TimeCountCtl::kStill, format);
            EXPECT_EQ(text(time, 1), c.texts[format]);
        }
    }
}

TEST_F(ValueControls, ACountdownEndsOnceAndItsListenerMayStartTheNext) {
    openSheet();
    auto* watcher = engine::make<Watcher>();
    sheet->addChild(watcher);
    auto *time = put<TimeCountCtl>("countdown"), *idle = put<TimeCountCtl>("countdown"),
         *rising = put<TimeCountCtl>("countdown");
    for (TimeCountCtl* each : {time, idle})
        each->setListener(watcher, &Watcher::ended);
    time->setListener(watcher, &Watcher::endedAsTimer);
    idle->setSecs(0, TimeCountCtl::kCountDown, TimeCountCtl::kClock);
    rising->setSecs(0, TimeCountCtl::kCountUp, TimeCountCtl::kSeconds);
    time->setSecs(1, TimeCountCtl::kCountDown, TimeCountCtl::kWords);
    time->setSecsPassListenerEx(watcher, &Watcher::passed, 60);
    EXPECT_EQ(text(time, 1), "1秒");
    watcher->next = time;

    pass(4);
    EXPECT_EQ(watcher->heard, "end pass timer ");
    EXPECT_GT(time->getLastSecs(), 50u);
    EXPECT_GT(std::stoi(text(time, 1)), 50);
    EXPECT_GE(std::stoi(text(rising, 1)), 1);
}

TEST_F(ValueControls, ThePeriodicListenerIsCalledOnceOrAgainAndAgain) {
    openSheet();
    auto* watcher = engine::make<Watcher>();
    sheet->addChild(watcher);
    auto* time = put<TimeCountCtl>("countdown");
    const auto heardIn = [&](int seconds) {
        frame(0.2f, seconds * 5);
        return std::exchange(watcher->heard, {});
    };

    time->setSecs(1020, TimeCountCtl::kCountDown, TimeCountCtl::kClock);
    time->setSecsPassListener(watcher, &Watcher::passed, 25);
    EXPECT_EQ(heardIn(10), "");
    EXPECT_EQ(heardIn(12), "pass ");
    EXPECT_EQ(heardIn(30), "");

    time->setSecsPassListenerEx(watcher, &Watcher::passed, 3);
    EXPECT_EQ(heardIn(7), "pass pass ");
    time->setSecs(0, TimeCountCtl::kStill, TimeCountCtl::kClock);
    time->setSecsPassListener(watcher, &Watcher::passed, 0);
    time->setSecsPassListener(watcher, &Watcher::passed, 2);  // of a time that has passed
    EXPECT_EQ(heardIn(7), "");
    EXPECT_EQ(time->getLastSecs(), 0u);
}

// ---- function buttons

TEST_F(ValueControls, AFunctionOpensByLevelOrByMission) {
    openSheet();
    QXMissionSubject& missions = *hero().missionSubject;
    const auto opens = [&](int function, unsigned level) {
        MainFuncBtn* button = functionButton(function);
        button->initValid(&missions, level);
        EXPECT_EQ(button->isVisible(), button->getValid());
        return button->getValid();
    };
    EXPECT_FALSE(opens(0, 99)) << "no condition at all";
    EXPECT_FALSE(opens(OpenMainBtn_Pet, 13));
    EXPECT_TRUE(opens(OpenMainBtn_Pet, 14));

    // Mission 1 opens the skills when it is completed, mission 12 the forge when it is accepted.
    ASSERT_TRUE(missions.AcceptMission(1));
    EXPECT_FALSE(opens(OpenMainBtn_Skill, 1));
    ASSERT_TRUE(missions.CompleteMission(1));
    EXPECT_TRUE(opens(OpenMainBtn_Skill, 1));
    EXPECT_FALSE(opens(OpenMainBtn_Forge, 1));
    ASSERT_TRUE(missions.AcceptMission(12, true));
    EXPECT_TRUE(opens(OpenMainBtn_Forge, 1));

    MainFuncBtn *pets = functionButton(OpenMainBtn_Pet), *twin = functionButton(OpenMainBtn_Pet);
    pets->linkedBtn = twin;
    pets->skipValidCheck = true;
    pets->initValid(&missions, 14);
    EXPECT_FALSE(pets->getValid());
    pets->skipValidCheck = false;
    pets->initValid(&missions, 14);
    EXPECT_TRUE(twin->getValid());

    MainFuncBtn *forge = functionButton(OpenMainBtn_Forge), *skills = functionButton(OpenMainBtn_Skill);
    EXPECT_TRUE(forge->onEvent(MissionEvent::Accepted, 12, 1));
    EXPECT_FALSE(forge->onEvent(MissionEvent::Accepted, 11, 3));
    EXPECT_FALSE(forge->onEvent(MissionEvent::Completed, 12, 1));
    EXPECT_FALSE(forge->onEvent(MissionEvent::Completed, 0, 1));
    EXPECT_TRUE(forge->onEvent(MissionEvent::LevelChanged, 0, 8));
    EXPECT_TRUE(skills->onEvent(MissionEvent::Completed, 1, 1));
    EXPECT_FALSE(pets->onEvent(MissionEvent::LevelChanged, 0, 99));
}

TEST_F(ValueControls, TheGlowIsBuiltOnceAndGoesOnTurningAfterAMove) {
    openSheet();
    const engine::Held<MainFuncBtn> button = functionButton(1);
    const int children = button->getChildCount();
    button->setRunAction(true);
    button->setRunAction(true);
    EXPECT_EQ(button->getChildCount(), children + 1);

    button->removeFromParent();
    sheet->addChild(button);
    pass(0.5f);
    ASSERT_TRUE(shows(button, MainFuncBtn::kEffectTag));
    EXPECT_GT(button->getChildByTag(MainFuncBtn::kEffectTag)->getRotation(), 10);
    button->setRunAction(false);
    EXPECT_FALSE(shows(button, MainFuncBtn::kEffectTag));
}

TEST_F(ValueControls, ARedDotSitsNearItsHostsCorner) {
    openSheet();
    engine::Node* host = engine::Node::create();
    host->setContentSize({100, 60});
    auto* dot = UIXMLMgr::createNodeFromCommonCtlName<NotifyRedPoint>("notify_red_point");
    EXPECT_FALSE(dot->initialization(host, CtrlShape(3)));
    EXPECT_FALSE(dot->initialization(nullptr, CtrlShape_Round));
    EXPECT_EQ(host->getChildCount(), 0);
    for (const auto& [shape, at] :
         {std::pair{CtrlShape_Round, engine::Point{65, 32}}, {CtrlShape_Square, {95, 55}}}) {
        EXPECT_TRUE(dot->initialization(host, shape));
        EXPECT_EQ(host->getChildByTag(NotifyRedPoint::kTag)->getPosition(), at);
    }
}

// ---- buffs and rows of news

TEST_F(ValueControls, ABuffCellShowsCountAndTimeOnlyWhereTheySayAnythingAndTellsWhatItDoes) {
    openSheet();
    auto* cell = put<BuffUnitCtl>("common_buff_unit");
    cell->SetData(buff(1), 3, secondsFromNow(7290));
    EXPECT_EQ(text(cell, 1001), "3次");
    EXPECT_EQ(text(cell->find(1002), 1), "2时1分");
    tap(cell);
    EXPECT_EQ(takeToast(), buff(1)->GetDescription().c_str());

    for (int64_t end : {int64_t(0), int64_t(-5), secondsFromNow(-5)}) {
        cell->SetData("ui/icon/tea.png", 1, end, "双倍经验");
        EXPECT_EQ(shownOf(cell, {1001, 1002}), Tags{});
    }
    pass(0.5f);
    tap(cell);
    EXPECT_EQ(takeToast(), "双倍经验");
}

TEST_F(ValueControls, TheBattleLineNamesTheElixirThatGaveTheBuff) {
    openSheet();
    auto* line = put<BuffInfoUnitCtl>("common_buff_info_unit");
    carryPetWithElixir(612);
    line->SetData(buff(2));
    const std::string named =
        std::string("成功触发内丹：玄甲内丹 获得属性：") + buff(2)->GetDescriptionEx().c_str();
    EXPECT_EQ(text(line, 1), named);
    line->SetData(buff(1));
    EXPECT_EQ(text(line, 1), "");
}

TEST_F(ValueControls, RowsOfNewsShowTheirDataAndReportTheirButtons) {
    openSheet();
    auto* rank = put<GlobalBossInfoCtl>("global_boss_label", 100, 400);
    rank->setData(0, "林", 5'000'000'000, 20'000'000'000);
    EXPECT_EQ(textsIn(rank), "1\n林\n5000000000\n25.00%\n");
    rank->setData(1, "林", 0, 0);
    EXPECT_EQ(text(rank, 103), "0");

    std::string heard;
    const auto hear = [&](long id, long choice) {
        heard += std::to_string(id) + ":" + std::to_string(choice) + " ";
    };
    auto* visit = put<VistFamousInfoCtl>("VisitFamousInfo", 100, 200);
    visit->personId = 7;
    visit->clickEvent += hear;
    tap(visit->find(3));
    visit->find(4)->setVisible(true);
    tap(visit->find(4));

    auto* voice = put<VoiceChatInfoCtl>("VoiceChatCtrl");
    voice->clipId = 9;
    voice->clickEvent += hear;
    voice->updateState(VoiceChatInfoCtl::kPlaying);
    EXPECT_EQ(shownOf(voice, {60, 61, 63, 64}), (Tags{61, 63}));
    voice->setVoiceChatTime(12);
    voice->updateState(VoiceChatInfoCtl::kPlaying);
    EXPECT_EQ(shownOf(voice, {60, 61, 63, 64}), (Tags{60, 64}));
    ASSERT_TRUE(play("tap VoiceChatInfoCtl\"12\""));
    EXPECT_EQ(heard, "7:0 7:1 9:0 ");
}

// ---- all of them, to be looked at

void ValueControls::layOutAll() {
    for (unsigned kind = 0; kind <= ValueIcon_None; ++kind) {
        put<IconValueCtl>("value", 48 + float(kind % 8) * 148, 644 - float(kind / 8) * 42)
            ->initData(ValueIconShow(kind), int(kind * kind * kind * kind * 7 + 5));
    }
    for (int i = 0; i < 5; ++i) {
        const float y = 500 - 32 * float(i);
        put<BDValueCtl>("figure", 48, y)->setData(BattleDataClassify(1 + 2 * i), 12800 >> 2 * i, false);
        put<TimeCountCtl>("countdown", 348, y)->setSecs(3725, TimeCountCtl::kStill, i);
        put<MagicEquipLevCtl>("magic_level", 520, y)->setData(unsigned(i * 4 + 1));
        put<GlobalBossInfoCtl>("global_boss_label", 790, y)
            ->setData(unsigned(i), "林小满", 5'000'000'000 >> 3 * i, 6'000'000'000);
    }
    for (int change : {1280, -35}) {
        auto* notice = put<IconValueCtl_Anime>("value_icon_nobg", 48, change > 0 ? 300 : 252);
        notice->initData(change > 0 ? ValueIcon_Copper : ValueIcon_Stamina, 0);
        notice->addValue(change > 0 ? 1'284'560 : 85, change);
    }
    put<IconValueCtl>("value_icon_nobg2", 348, 300)
        ->initData(theAtt.table<ItemAttribute>().find(611), 3, nullptr);
    put<IconValueCtl>("price", 348, 256)->initData(ValueIcon_Gold, 188);
    put<CLabelSpriteCtl>("captioned_picture", 480, 248)->setString(translate("生命"));
    functionButton(1, 650, 296)->setRunAction(true);
    UIXMLMgr::createNodeFromCommonCtlName<NotifyRedPoint>("notify_red_point")
        ->initialization(functionButton(1, 750, 296), CtrlShape_Round);
    put<BuffUnitCtl>("common_buff_unit", 820, 260)->SetData(buff(1), 3, secondsFromNow(7290));
    put<BuffUnitCtl>("common_buff_unit", 904, 260)->SetData(buff(2), 1, secondsFromNow(1245));
    for (int state : {0, 1}) {
        auto* voice = put<VoiceChatInfoCtl>("VoiceChatCtrl", 1000, 300 - 36 * float(state));
        voice->setVoiceChatTime(8 + 30 * unsigned(state));
        voice->updateState(state);
    }
    auto* visit = put<VistFamousInfoCtl>("VisitFamousInfo", 48, 140);
    visit->find<engine::Texted>(1)->setString("李太白");
    visit->find<engine::Texted>(2)->setString("常在云州酒楼");
    visit->find<TimeCountCtl>(5)->setSecs(95, TimeCountCtl::kStill, TimeCountCtl::kClock);
    carryPetWithElixir(611);
    put<BuffInfoUnitCtl>("common_buff_info_unit", 8, 72)->SetData(buff(1));

    const UIDataList& rings = uiXml().VipRingImgPath;
    float x = 720;
    for (const XString& file : {rings[0], rings[4], rings[11]}) {
        engine::Sprite* ring = QXUnit::CreateFromTpxml(file);
        ASSERT_TRUE(ring) << file.c_str();
        ring->setPosition({std::exchange(x, x + 200), 196});
        sheet->addChild(ring);
    }
    for (int entry : {7, 8}) {
        engine::Sprite* banner = QXUnit::CreateFromTpxml(uiXml().ImgPath[entry]);
        ASSERT_TRUE(banner);
        banner->setPosition({entry == 7 ? 780.f : 1090.f, 90});
        sheet->addChild(banner);
    }
}

TEST_F(ValueControls, AllOfThemCanBeReadInBothLanguages) {
    openSheet();
    layOutAll();
    ASSERT_TRUE(play(R"(wait 0.5
                        expect "1小时2分"
                        shot values.png)"));
    ASSERT_TRUE(__language_initialize("en"));
    EXPECT_STREQ(TimeConvert_WordEx2(65), "1:05");
    newSheet();
    layOutAll();
    ASSERT_TRUE(play(R"(tap 700,620
                        wait 0.4
                        expect "1h 2m"
                        expect "Contribution is earned"
                        shot values_en.png)"));
}

}  // namespace
