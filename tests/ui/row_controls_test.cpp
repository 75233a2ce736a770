// The rows and cells of the feature dialogs: stages, prizes, offers, the arena, pets and the farm.
#include <fstream>
#include <sstream>

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/descriptions/ItemDescCtl.h"
#include "Classes/UI/Controller/game/rows/TopListUnit.h"
#include "Classes/UI/Controller/game/rows/farm_rows.h"
#include "Classes/UI/Controller/game/rows/offer_rows.h"
#include "Classes/UI/Controller/game/rows/pet_rows.h"
#include "Classes/UI/Controller/game/rows/prize_rows.h"
#include "Classes/UI/Controller/game/rows/stage_rows.h"
#include "Classes/UI/Dialog/activities/activity_unit_btn.h"
#include "Classes/UI/Dialog/contests/sort_unit.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/fashion_attribute.h"
#include "Classes/att/guild_tables.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_sale_attribute.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/packets_arena.h"
#include "Classes/subject/lotteries/qx_subject_shootsun.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/subject/stages/qx_subject_battle_schedule.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/qx_petunit.h"
#include "engine/menu.h"
#include "engine/sprite.h"
#include "engine/texture_cache.h"
#include "foundation/translate.h"
#include "tests/ui/control_sheet.h"

using namespace Tarnhold;
using engine::Rgb;

namespace {

constexpr Rgb kWhite = {255, 255, 255};

template <class Record>
const Record* record(unsigned id) {
    return theAtt.table<Record>().find(id);
}

class RowControls : public ControlSheetTest {
protected:
    static stl::shared_ptr<QXPetUnit> pet(unsigned kind, unsigned quality, unsigned stars) {
        stl::shared_ptr<QXPetUnit> pet(new QXPetUnit);
        pet->record = record<PetAttribute>(kind);
        pet->quality = quality;
        pet->stars = stars;
        pet->level = 1;
        pet->strength = 100, pet->intelligence = 200, pet->physique = 300;
        return pet;
    }

    static NetPacket_AthleticsTopList ranking() {
        NetPacket_AthleticsTopList list;
        list.entries[0] = {.fashionOrNpc = 0, .combat = 48200, .name = "林小满", .profession = 2};
        list.entries[1] = {.fashionOrNpc = 3, .combat = 9100, .name = "黑风寨主"};
        list.entries[2] = {.fashionOrNpc = 9999, .name = "无名"};
        return list;
    }

    static void passLevel(unsigned level) {
        leadSubject<QXBattleSchedule>()->SetSchedule(level, BattleEvaluation(1));
    }
    // Whatever the stages of the sample content wait for.
    static void completeMissions() {
        for (unsigned id = 1; id <= 4; ++id) {
            hero().missionSubject->AcceptMission(id);
            hero().missionSubject->CompleteMission(id);
        }
    }

    void layOutBattlesAndPrizes();
    void layOutPetsAndFarm();
};

// ---- around a battle

TEST_F(RowControls, AStageShowsTheHerosProgressAndIsDeadUntilHeMaySeeIt) {
    openSheet();
    auto* stage = put<StageUnitCtl>("stage_unit");
    stage->setListener(sheet, &Sheet::onClick);
    stage->SetStageId(3);
    EXPECT_EQ(text(stage, 3), "寨主的宝箱");
    EXPECT_EQ(colourOf(stage, 2), Rgb(50, 50, 50));
    EXPECT_EQ(shownOf(stage, {101, 102, 103, 201}), Tags{101});
    tap(stage);
    EXPECT_EQ(sheet->clicked, Tags{});

    completeMissions();
    for (unsigned level : {11, 21})
        passLevel(level);
    stage->SetStageId(3);
    EXPECT_EQ(shownOf(stage, {101, 102, 103, 201}), (Tags{101, 201}));
    tap(stage);
    EXPECT_EQ(sheet->clicked, Tags{stage->getTag()});
    passLevel(31);
    stage->SetTreasureBoxEffect();
    EXPECT_FALSE(shows(stage, 201));

    stage->SetStageId(1);
    EXPECT_EQ(shownOf(stage, {101, 102, 103, 201}), (Tags{101, 102, 103}));
    EXPECT_EQ(colourOf(stage, 101), kWhite);
    EXPECT_EQ(colourOf(stage, 102), Rgb(120, 120, 120));
    stage->ShowMissionSign(true, false);
    EXPECT_EQ(shownOf(stage, {9, 10}), Tags{10});

    const auto lights = [&] {
        std::vector<float> places;
        for (const int tag : {101, 102, 103})
            places.push_back(findControl(stage, tag)->getPosition().x);
        return places;
    };
    const auto before = lights();
    auto& levels = const_cast<BattleStageAttribute*>(stage->getStage())->levels;
    const auto three = std::exchange(levels, {});
    stage->SetStageId(1);
    EXPECT_EQ(shownOf(stage, {101, 102, 103, 201}), Tags{});
    levels = three;
    stage->SetStageId(1);
    EXPECT_EQ(lights(), before);
    stage->SetStageId(0);
    EXPECT_FALSE(stage->isVisible());
}

TEST_F(RowControls, ALevelIsChosenUnlessItIsGreyAndAChestOpens) {
    openSheet();
    auto* level = put<BattleDlevChooseCtl>("common_battle_dlev_choose_unit");
    const auto pictureOf = [&](int index) {
        level->initData(index);
        return dynamic_cast<engine::Sprite*>(NodeUtil::getBgImg(level->find(1)))->getTexture();
    };
    EXPECT_NE(pictureOf(1), pictureOf(0));
    EXPECT_EQ(pictureOf(7), pictureOf(0));
    level->setListener(sheet, &Sheet::onClick);
    level->setStarsLight(2);
    level->setChoose(true);
    tap(level);
    EXPECT_EQ(shownOf(level, {7, 8, 9, 12, 17}), (Tags{7, 8, 17}));
    level->setStarsLight(99);
    level->setChoose(false);
    EXPECT_EQ(shownOf(level, {11, 12, 13, 17}), Tags{11});
    level->setGray(true);
    tap(level);
    EXPECT_TRUE(shows(level, 12));
    EXPECT_EQ(sheet->clicked, Tags{level->getTag()});

    auto* chest = put<BattleChestCtl>("battle_chest_gold", 400);
    chest->setCost(20, 0);
    EXPECT_EQ(chest->getGoldCost(), 20);
    chest->setCost(0, 5);
    EXPECT_EQ(textsIn(chest), "x5\n");
    EXPECT_EQ(chest->getGoldCost(), 0);
    chest->setFadeOut();
    pass(0.4f);
    EXPECT_EQ(chest->find<engine::Sprite>(1)->getOpacity(), 0);
    chest->setFadeIn();
    pass(1);
    EXPECT_EQ(chest->find<engine::Sprite>(1)->getOpacity(), 255);
    chest->setChestAward(nullptr, 0);
    EXPECT_EQ(shownOf(chest, {1, 3, 4}), (Tags{3, 4}));
}

// ---- rankings, prizes, offers

TEST_F(RowControls, ARankingRowHasOneFigureOfAHeroOrOfAComputerOpponent) {
    openSheet();
    auto* row = put<TopListUnit>("jjc_list_unit");
    const int parts = row->getChildCount();
    row->SetUnit(0);
    row->SetUnit(0, ranking());
    EXPECT_EQ(textsIn(row), "第1名\n林小满\n战力:48200\n");
    EXPECT_EQ(row->getFigure()->get_SpriteFile(), FashionAttribute::find(2, 0)->actFile);
    EXPECT_FLOAT_EQ(row->getFigure()->get_Scale(), 1.2f);
    EXPECT_EQ(row->getProfession(), 2u);

    row->SetUnit(1, ranking());
    EXPECT_EQ(row->getFigure()->get_SpriteFile(), record<BattleNpcAttribute>(3)->action);
    EXPECT_FLOAT_EQ(row->getFigure()->get_Scale(), 0.8f);
    EXPECT_EQ(row->getProfession(), 0u);
    EXPECT_EQ(row->getChildCount(), parts + 1);

    row->SetUnit(2, ranking());
    row->SetUnit(10, ranking());
    row->SetUnit(10);
    EXPECT_EQ(text(row, 5), "无名");
    EXPECT_EQ(row->getChildCount(), parts);
    loadPictures();
}

TEST_F(RowControls, ARankingsPrizeMayBeAButtonAndItsBadgeASprite) {
    openSheet();
    std::ostringstream sample;
    sample << std::ifstream(contentFolder / "ui/config/ui_config_common.xml").rdbuf();
    std::string common = sample.str();
    common.insert(common.rfind("</"), R"(<child name="sort_normal_unit" ctype="node" csize="400,60,0,0">
        <child ctype="sprite" t="103" tfile="ui/icon/book.png"/>
        <child ctype="lbbtn" t="105" csize="48,48,0,0" position="4,4,300,0,0,0" callback="btnAward1"/></child>)");
    writeContent("ui/config/ui_config_common.xml", common);
    uiXml().loadCommonXmlData();

    auto* row = put<SortUnitCtl>("sort_normal_unit", 600, 100);
    row->SetIndex(0, Board_Combat, sheet);
    loadPictures();
    EXPECT_EQ(findControl<engine::Sprite>(row, 103)->getTexture(),
              engine::textures().load("ui/image/function/athletics/combat1.png"));
    const engine::Node* prize = findControl(row, 105);
    EXPECT_TRUE(NodeUtil::getBgImg(prize));
    tap(prize);
    const auto* description = find<ItemDescCtl>(sheet);
    EXPECT_TRUE(description && description->isVisible());
}

TEST_F(RowControls, PrizesShowTheirQualityAndItemsTheirCountFromTwo) {
    openSheet();
    auto* prize = put<ShootDayItemsUnitCtrl>("prize_unit");
    for (const auto& [id, name, top] : {std::tuple{8u, "鬼器", true}, {2u, "稀有收获", false}}) {
        prize->SetUnit(record<ShootDayItemAttribute>(id));
        EXPECT_EQ(text(prize, 102), name);
        EXPECT_EQ(shows(prize, 203), top);
        EXPECT_TRUE(NodeUtil::getBgImg(prize->find(202)));
    }

    auto* cell = put<ShootSunSingleItemCtl>("common_shootday_single_item_unit");
    const _GUID elixir = record<ItemAttribute>(611)->Guid;
    for (const auto& [entry, count, name] : {std::tuple{std::pair{elixir, 2}, "2", "狐火内丹"},
                                             {{elixir, 1}, "", "狐火内丹"},
                                             {{_GUID(), 1}, "", "无效物品"}}) {
        cell->SetUnit(entry, nullptr);
        EXPECT_EQ(text(cell->find(1), 1), count);
        EXPECT_EQ(text(cell, 2), name);
    }
}

TEST_F(RowControls, AnOfferIsRedeemedWithEnoughPointsAndOnlyOnce) {
    openSheet();
    const auto shooting = leadSubject<QXShootSunSubject>();
    auto* row = put<RedeemItemUnitCtl>("redeem_item");
    row->setTag(2);
    row->SetUnit(record<RedeemItemAttribute>(2), nullptr);
    EXPECT_EQ(text(row, 102), "10积分");
    const auto asksWith = [&](unsigned points, int claimed) {
        shooting->points = points;
        shooting->itemsRedeemed = claimed;
        row->setBtnState();
        takeRequests();
        const auto press = [&] {
            tap(row->find(103));
            return !takeRequests().empty();
        };
        const bool asked = press();
        EXPECT_FALSE(press()) << "it has not been answered yet";
        EXPECT_EQ(takeToast(), "");
        return asked;
    };
    EXPECT_FALSE(asksWith(9, 0));
    EXPECT_TRUE(asksWith(10, 1 << 1));
    EXPECT_FALSE(asksWith(10, 1 << 2));
    EXPECT_EQ(text(row, 103), "已领取");
    row->SetUnit(nullptr, nullptr);
    EXPECT_FALSE(row->isVisible());
}

TEST_F(RowControls, OffersReportWhatThePlayerWants) {
    openSheet();
    auto* goods = put<NewbicActivityShopGoodsCtl>("common_newbic_activity_shop_goods_unit");
    goods->setListener(sheet, &Sheet::onClick);
    goods->SetGoods(record<NewbieSaleAttribute>(1));
    EXPECT_EQ(text(goods, 1), record<ItemAttribute>(501)->Name.c_str());
    EXPECT_EQ(text(goods->find(4), 1), std::to_string(record<NewbieSaleAttribute>(1)->price));
    tap(goods);
    goods->SetGoodsState(false);
    tap(goods);
    EXPECT_EQ(sheet->clicked, Tags{goods->getTag()});

    auto* activity = put<GameActivityCtl>("gameactivity", 600);
    Tags heard;
    activity->clickEvent += [&](int id, unsigned choice) { heard.insert(heard.end(), {id, int(choice)}); };
    activity->SetActivityUnit(9);
    EXPECT_TRUE(NodeUtil::getBgImg(activity->find(1)));
    ASSERT_TRUE(play("tap GameActivityCtl\"进入\"\ntap GameActivityCtl\"+\""));
    EXPECT_EQ(heard, (Tags{9, 6, 9, 9}));
}

TEST_F(RowControls, ADonationCanBeFilledAgain) {
    openSheet();
    auto* row = put<ContributionCtl>("guild_contribution_unit");
    const auto texts = [&] {
        return text(row, 2) + "|" + text(row, 3) + "|" + text(row->find(5), 1) + "|" + text(row, 4);
    };
    const auto costsIn = [&](ValueIconShow kind) {
        const engine::Node* coin = row->find(5)->getChildByTag(IconValueCtl::kKindIconTag);
        return dynamic_cast<engine::Sprite*>(NodeUtil::getBgImg(coin))->getTexture() ==
               engine::textures().load(uiXml().IconPath[kind]);
    };
    row->initData({.contribution = 50, .prestige = 60, .price = 20}, 1);
    EXPECT_EQ(texts(), "贡献 +50|声望 +60|20|倾囊相助");
    EXPECT_TRUE(costsIn(ValueIcon_Gold));
    row->setEnable(false);
    row->initData({.contribution = 5, .prestige = 6, .price = -500}, 0);
    EXPECT_EQ(texts(), "贡献 +5|声望 +6|500|小助宗门");
    EXPECT_TRUE(costsIn(ValueIcon_Copper));
    EXPECT_EQ(colourOf(row, 1), kWhite);
    row->setListener({sheet, &Sheet::onButton});
    tap(row->find(4));
    EXPECT_EQ(sheet->clicked, Tags{4});
}

TEST_F(RowControls, APageButtonShowsWhetherItIsChosen) {
    openSheet();
    auto* button = put<ActivityUnitBtn>("activity_btn1");
    button->setData(1, "角色", "", "");
    EXPECT_EQ(shownOf(button->find(10), {1, 11}), Tags{1}) << "no picture";
    button->setData(1, "副本", "ui/icon/tower.png", "");
    EXPECT_EQ(shownOf(button->find(10), {1, 11}), (Tags{1, 11}));
    const auto look = [&](bool chosen) {
        button->onSelect(chosen);
        loadPictures();
        return dynamic_cast<engine::Sprite*>(NodeUtil::getBgImg(button->find(10), -2))->getTexture();
    };
    const engine::Texture* chosen = look(true);
    EXPECT_EQ(colourOf(button, 1), Rgb(255, 246, 0));
    EXPECT_NE(look(false), chosen);
    EXPECT_EQ(colourOf(button, 1), Rgb(207, 207, 207));
    button->setListener({sheet, &Sheet::onButton});
    tap(button);
    EXPECT_EQ(sheet->clicked, Tags{10});
}

// ---- pets

TEST_F(RowControls, AFollowerShowsWhatItLendsAndNothingOfThePetBeforeIt) {
    openSheet();
    auto* slot = put<PetFollowCtl>("pet_follow");
    auto* cell = slot->find<PetChooseCtl>(102);
    for (const auto& [tag, bonus] : {std::pair{0, "力量：20"}, {1, "智慧：40"}, {2, "体质：60"}, {5, "无"}}) {
        slot->setTag(tag);
        slot->setBindUnit(pet(1, 2, 1));
        EXPECT_EQ(text(slot, 104), bonus);
    }
    slot->setBindUnit({});
    EXPECT_EQ(shownOf(cell, {1, 2, 11}), (Tags{1, 2, 11}));
    slot->setBindUnit(pet(2, 0, 0));
    EXPECT_EQ(shownOf(cell, {1, 2, 11}), Tags{1});

    cell->setListener(sheet, &Sheet::onClick);
    tap(cell);
    EXPECT_EQ(sheet->clicked, Tags{102});
    cell->setBindUnit({});
    EXPECT_EQ(shownOf(cell, {1, 2, 11}), Tags{});
}

TEST_F(RowControls, AnElixirSlotIsLockedEmptyOrFilled) {
    openSheet();
    auto* slot = put<PetInternalDanUnitCtl>("common_pet_internaldan_ctl");
    slot->setListener(sheet, &Sheet::onClick);
    for (const auto& [value, shown] : {std::pair{611, Tags{1, 4, 5, 10}}, {0, {}}, {-1, {2}}}) {
        slot->SetUnit(value);
        slot->setChoose(true);
        EXPECT_EQ(shownOf(slot, {1, 2, 4, 5, 10}), shown) << value;
        tap(slot);
    }
    EXPECT_EQ(sheet->clicked, Tags(3, slot->getTag()));

    slot->SetUnit(-1);
    pass(1.58f);
    EXPECT_GT(slot->find(2)->getRotation(), 5);
    slot->SetUnit(0);
    EXPECT_EQ(slot->find(2)->getRotation(), 0);

    slot->SetUnit(record<ItemAttribute>(612), 3);
    EXPECT_EQ(slot->getValue(), 612);
    EXPECT_EQ(text(slot, 3), "3");
    slot->SetUnit(record<ItemAttribute>(612), 1);
    EXPECT_EQ(text(slot, 3), "");
}

// ---- the farm

TEST_F(RowControls, AFieldGrowsAndIsClickedOnlyOnItsSoil) {
    openSheet(20);
    auto* field = put<CFarmlandUnitCtl>("farmland");
    const Tags parts = {3, 4, 5, 7, 8};
    field->setLastSecs(3600);
    EXPECT_EQ(shownOf(field, parts), (Tags{3, 4, 5}));
    EXPECT_EQ(text(field->find(4), 1), "01:00:00");
    field->setLastSecs(CFarmlandUnitCtl::kGrown);
    EXPECT_EQ(shownOf(field, parts), (Tags{7, 8}));
    EXPECT_EQ(field->find<TimeCountCtl>(4)->getLastSecs(), 0u);
    field->setLastSecs(CFarmlandUnitCtl::kEmpty);
    EXPECT_EQ(shownOf(field, parts), Tags{});

    struct Farmer : engine::Node {
        void onGrown() { ++grown; }
        int grown = 0;
    };
    const engine::Held<Farmer> farmer = engine::make<Farmer>();
    field->setTimerCallback(farmer.get(), &Farmer::onGrown);
    field->setLastSecs(1);
    pass(1.1f);
    EXPECT_EQ(farmer->grown, 1);
    field->setLastSecs(CFarmlandUnitCtl::kEmpty);
    pass(1.1f);
    EXPECT_EQ(farmer->grown, 1);

    field->setListener(sheet, &Sheet::onClick);
    tap(field, {0.02f, 0.95f});
    EXPECT_EQ(sheet->clicked, Tags{});
    tap(field);
    EXPECT_EQ(sheet->clicked, Tags{field->getTag()});

    field->setExpandAvailable(true);
    field->setFieldIndex(2);
    EXPECT_EQ(textsIn(field), "24级开放\n");
    field->setFieldIndex(1);
    field->setFieldIndex(99);
    EXPECT_EQ(textsIn(field), "20000\n");
}

TEST_F(RowControls, AHuntCanBeFilledAgain) {
    openSheet();
    auto* hunt = put<CFarmHuntCtl>("farm_hunt");
    const engine::Node* button = hunt->find(6);
    hunt->setData(4, "山鸡", 3, 7300, false, 150000);
    EXPECT_TRUE(textsIn(hunt).starts_with("山鸡\n数量 3\n2小时\n15万\n"));
    hunt->setData(1, "", 8, 3600, true, 20);
    EXPECT_TRUE(textsIn(hunt).starts_with("山鸡\n数量 8\n1小时\n20\n"));
    EXPECT_EQ(shownOf(hunt, {4, 5}), Tags{5});
    EXPECT_EQ(colourOf(hunt, 3), Rgb(20, 255, 20));
    EXPECT_EQ(button->getTag(), 1);
}

// ---- all of them, to be looked at

void RowControls::layOutBattlesAndPrizes() {
    for (unsigned i = 0; i < 3; ++i) {
        const float step = float(i);
        auto* stage = put<StageUnitCtl>("stage_unit", 32 + 136 * step, 556);
        stage->SetStageId(i + 1);
        stage->ShowOrHideHightlight(i == 0);
        stage->ShowMissionSign(i < 2, i == 0);
        stage->ShowMaterialSign(i == 1);
        stage->ShowQiannengSign(i == 1);

        auto* level = put<BattleDlevChooseCtl>("common_battle_dlev_choose_unit", 460 + 160 * step, 536);
        level->initData(int(i));
        level->setStarsLight(4 - 2 * int(i));
        level->setChoose(i == 0);
        level->setMissionHighlight(i < 2, i == 0);
        level->setMaterialHighlight(i == 1);
        level->setQiannengHighlight(i == 1);
        level->setGray(i == 2);

        auto* donation = put<ContributionCtl>("guild_contribution_unit", 448 + 198 * step, 240);
        donation->initData(
            {.contribution = 10 << 2 * i, .prestige = 20 << 2 * i, .price = i ? 20 << i : -5000}, i);
        donation->setEnable(i < 2);
        put<ShootDayItemsUnitCtrl>("prize_unit", 480 + 120 * step, 120)
            ->SetUnit(record<ShootDayItemAttribute>(i + 1));
    }
    put<BattleChestCtl>("battle_chest_gold", 960, 592)->setCost(20, 5000);
    put<BattleChestCtl>("battle_chest", 1100, 540)->setChestAward(nullptr, 0);
    leadSubject<QXShootSunSubject>()->points = 60;
    for (unsigned i = 0; i < 2; ++i) {
        auto* row = put<TopListUnit>("jjc_list_unit", 36 + 204 * float(i), 228);
        row->SetUnit(i);
        row->SetUnit(i, ranking());
        auto* goods = put<NewbicActivityShopGoodsCtl>("common_newbic_activity_shop_goods_unit", 36,
                                                      128 - 100 * float(i));
        goods->SetGoods(record<NewbieSaleAttribute>(i + 2));
        goods->SetGoodsState(i == 0);
        auto* offer = put<RedeemItemUnitCtl>("redeem_item", 950 + 152 * float(i), 40);
        offer->SetUnit(record<RedeemItemAttribute>(i + 1), nullptr);
        offer->setBtnState();
    }
    put<ShootSunSingleItemCtl>("common_shootday_single_item_unit", 828, 120)
        ->SetItemAtt(record<ItemAttribute>(611), 12, nullptr);
    auto* activity = put<GameActivityCtl>("gameactivity", 1052, 280);
    activity->SetActivityUnit(9);
    activity->SetSign(true);
}

void RowControls::layOutPetsAndFarm() {
    for (unsigned i = 0; i < 3; ++i) {
        auto* follower = put<PetFollowCtl>("pet_follow", 48 + 170 * float(i), 560);
        follower->setTag(int(i));
        follower->setBindUnit(pet(i % 2 + 1, i * 2, i * 2));
        put<CFarmHuntCtl>("farm_hunt", 48, 240 - 80 * float(i))
            ->setData(i + 1, "后山野猪", 3, 7200 << i, i == 1, 88 << 4 * i);
    }
    float x = 640;
    for (int value : {-1, -2, 0, 611, 612}) {
        auto* slot = put<PetInternalDanUnitCtl>("common_pet_internaldan_ctl", std::exchange(x, x + 112), 580);
        value == 612 ? slot->SetUnit(record<ItemAttribute>(612), 12) : slot->SetUnit(value);
        slot->setOpenState(value == -2);
        slot->setChoose(value == 611);
    }
    for (unsigned i = 0; i < 6; ++i) {
        auto* field = put<CFarmlandUnitCtl>("farmland", 48 + 196 * float(i), 372);
        field->setOpend(i < 3);
        field->setSeedling("ui/icon/herb.png", "ui/values/star_lit.png");
        field->setPlant("ui/icon/ginseng.png", "ui/values/star_lit.png");
        field->setLastSecs(i == 1 ? 5400 : i == 2 ? CFarmlandUnitCtl::kGrown : CFarmlandUnitCtl::kEmpty);
        field->setExpandAvailable(i == 3 || i == 4);
        if (i == 3 || i == 4) field->setFieldIndex(i - 2);
    }
}

TEST_F(RowControls, AllOfThemCanBeReadInBothLanguages) {
    openSheet();
    completeMissions();
    passLevel(11);
    passLevel(21);
    for (const auto& [language, donate, opens] :
         {std::tuple<std::string, std::string, std::string>{"zh", "宗门财主", "24级开放"},
          {"en", "Be a patron", "Opens at Lv24"}}) {
        if (language == "en") __language_initialize("en");
        newSheet();
        layOutBattlesAndPrizes();
        loadPictures();
        ASSERT_TRUE(play("wait 3\nexpect \"" + donate + "\"\nshot rows_" + language + ".png"));
        newSheet();
        layOutPetsAndFarm();
        ASSERT_TRUE(play("wait 0.1\nexpect \"" + opens + "\"\nshot rows_home_" + language + ".png"));
    }
}

}  // namespace
