// Maps: their files, the camera, the units on them, and how those move.
#include "Classes/UI/Controller/controls/copy_layer.h"
#include "Classes/UI/Controller/controls/move_camera_action.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/map/navigate_meth.h"
#include "Classes/map/populace_shape.h"
#include "Classes/map/tower_floor.h"
#include "Classes/map/walktile.h"
#include "Classes/netpkt/requests/town.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/subject/stages/qx_subject_battle_schedule.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/qx_playerunit.h"
#include "Classes/unit/qx_populace_unit.h"
#include "engine/renderer.h"
#include "engine/texture_cache.h"
#include "tests/game/lead_hero_test.h"
#include "tests/game/town_test.h"

using namespace Tarnhold;
using engine::Point;

namespace {

constexpr unsigned kByMap = 0x80000000;

class Maps : public BeforeTownTest {
protected:
    // Enters a town with that file. "@NPC" begins the shape of a resident, "@Image" that of a picture.
    void enter(const std::string& text, int x = 400, int y = 200) {
        XString file = text.c_str();
        file.Replace("@NPC", R"(Shape ClassID="0x344be80050f68849" Flags="1" )"
                             R"(Populace="00000003-0000-0000-0000-000000000001")");
        file.Replace("@Image", R"(Shape ClassID="0xcf00a0da50b59577" m_strFile="scene/gate/well.png")");
        const std::string name = "map" + std::to_string(++maps_) + ".xml";
        writeContent("scene/" + name, file.c_str());
        enterSample(name.c_str(), x, y);
    }
    void enterField(const std::string& shapes = "") {
        enter(
            R"(<Scene Size="2000;720"><Layer Index="4" Flags="1"><walktile Width="62" Height="22"/></Layer>)"
            R"(<Layer Index="5" Flags="1">)" +
            shapes + "</Layer></Scene>");
    }
    void enterSample(const char* name, int x, int y) {
        app().SwitchTo_GameMainScene(townMessage(name, x, y), false);
        ASSERT_TRUE(app().mainScene && app().mainScene->mapScene);
        finishLoading();
        showPictures();
        takeRequests();
    }
    static void showPictures() {
        ASSERT_NO_FATAL_FAILURE(loadPictures());
        frame();
    }

    static SceneWithRole& map() { return *app().mainScene->mapScene; }
    static Point placeOf(LayerClassify layer) { return map().get_Layer(layer)->get_Node()->getPosition(); }
    static ActionShape& figureOf(unsigned id) { return *map().FindUnit(id)->GetActionShape(); }
    static void addPlayer(unsigned id, int x, int y) {
        NetPacket_LoadPlayer message;
        message.unit = id;
        message.name = "passer-by";
        message.profession = 2;
        message.x = x;
        message.y = y;
        ASSERT_TRUE(app().mainScene->CreatePlayer(message));
    }
    template <class Message>
    static Message at(unsigned id, int x, int y) {
        Message message;
        static_cast<UnitAtPoint&>(message) = {id, x, y};
        return message;
    }

private:
    int maps_ = 0;
};

// ---- Files

TEST_F(Maps, AFileIsReadAndWrittenBack) {
    enter(R"(<Scene Size="2000, 720" BattleStages="3;;7" ps="1;2;3" MinLevel="0x10" BornLocation="5">
        <Layer Index="8" Flags="1"><@Image Name="lost"/></Layer>
        <Layer Index="1" Scale="2" Background="scene/gate/back.png"/>
        <Layer Index="4" Flags="1" Scale="2"><walktile Width="3" Height="2">IQAAAA==</walktile></Layer>
        <Layer Index="2" Distance="50"/>
        <Layer Index="6" Flags="3" Distance="50"><@Image Name="first"/><Shape ClassID="12"/></Layer>
        <Layer Index="6" Flags="3"><@Image Name="second" Location="3;4"/></Layer></Scene>)");
    auto check = [](const Scene& scene) {
        EXPECT_EQ(scene.SceneSize, (engine::Size{2000, 720}));
        EXPECT_EQ(scene.BattleStages, (std::vector{3u, 7u}));
        EXPECT_EQ(scene.MinLevel, 16);
        EXPECT_EQ(scene.BornLocation, (Point{5, 0}));
        EXPECT_FALSE(scene.get_Layer(Layer_FarHills)->get_Node()->isVisible());
        EXPECT_EQ(scene.get_Layer(Layer_FarHills)->get_Distance(), 800);
        EXPECT_EQ(find<engine::Sprite>(scene.get_Layer(Layer_FarHills)->get_Node())->getScaleX(), 2);
        EXPECT_EQ(scene.get_Layer(Layer_Clouds)->get_Distance(), 50);
        EXPECT_EQ(scene.get_Layer(Layer_Plants)->get_Distance(), 100);
        ASSERT_EQ(scene.get_Layer(Layer_Plants)->get_Shapes().size(), 2u);
        EXPECT_EQ(scene.FindShapeByName(Layer_Plants, "second")->Location, (Point{3, 4}));
        EXPECT_TRUE(scene.get_Layer(Layer_Ground)->get_WalkTile()->get_Mask(5));
        int x, y;
        scene.get_Layer(Layer_Ground)->LayerToTile({130, 63}, x, y);
        EXPECT_EQ(std::pair(x, y), std::pair(2, 0));
    };
    check(map());
    EXPECT_EQ(map().ps, (std::vector{std::pair{1, 2}}));

    XmlNode written;
    ASSERT_TRUE(map().SerializeXml(written, 0));
    EXPECT_STREQ(written.FindAttribValue("BattleStages"), "3;7;");
    const REF again(new SceneWithRole);
    again->AttachScene(engine::Node::create());
    ASSERT_TRUE(again->SerializeXml(written, 1));
    check(*again);
}

TEST_F(Maps, AnAbsurdOrMissingGridKeepsEverybodyWhereHeIs) {
    for (
        const char* file :
        {R"(<Scene Size="1e30;-5"><Layer Index="4" Flags="1"/></Scene>)", "<Scene/>",
         R"(<Scene Size="nan;inf"><Layer Index="4"><walktile Width="70000" Height="70000"/></Layer></Scene>)"}) {
        enter(file);
        hero().MoveAndSend({900, 300}, nullptr);
        frame(0.1f, 3);
        EXPECT_EQ(heroPlace(), (Point{400, 200})) << file;
    }
}

TEST_F(Maps, InTheSampleTownsEverybodyCanBeReached) {
    const auto& born = theAtt.table<HeroAttribute>().begin()->location;
    int residents = 0;
    for (const char* town : {"qingshi.xml", "yunzhou.xml", "guangyin.xml", "taoyuan.xml"}) {
        enterSample(town, born.x, born.y);
        for (const PopulaceAttribute& record : theAtt.table<PopulaceAttribute>()) {
            for (const PopulaceNavigate& place : record.places) {
                if (place.scene != town) continue;
                const Point goal{float(place.location.x), float(place.location.y)};
                hero().MoveAndSend(goal, nullptr);
                map().update(60);
                EXPECT_EQ(heroPlace(), goal) << record.Name.c_str();
                // The server sends those who ask it, and knows the others by their record's ID.
                if (!(record.flags & QXPopulaceUnit::kAsksServer)) {
                    const auto npc = map().FindUnit(kByMap | record.ID);
                    ASSERT_TRUE(npc && npc->role->Guid == record.Guid) << record.Name.c_str();
                    EXPECT_EQ(npc->GetActionShape()->get_Location(), goal) << record.Name.c_str();
                }
                ++residents;
            }
        }
    }
    EXPECT_GT(residents, 10);
}

TEST_F(Maps, AShapeLivesUntilItsPictureHasCome) {
    enterField();
    Layer& plants = *map().get_Layer(Layer_Plants);
    const REF shape = Shape::makeShapeFromFile(&plants, "scene/gate/well.png");
    ASSERT_TRUE(shape);
    EXPECT_FALSE(Shape::makeShapeFromFile(&plants, "scene/qingshi.xml"));
    map().get_Layer(Layer_Sky)->RemoveShape(shape.get());
    EXPECT_EQ(shape->owner, &plants);
    plants.RemoveShape(shape.get());
    auto holders = [&] { return shape->AddRef(), shape->Release(); };
    EXPECT_EQ(holders(), 2);
    showPictures();
    EXPECT_EQ(holders(), 1);
    EXPECT_EQ(plants.get_Node()->getChildCount(), 0);
}

TEST_F(Maps, ARecordBecomesAFigureThatLiesDownOrVanishesWhenUnavailable) {
    enterField();
    Layer& plants = *map().get_Layer(Layer_Plants);
    const _GUID elder = theAtt.table<PopulaceAttribute>().find(1u)->Guid,
                bandit = theAtt.table<BattleNpcAttribute>().find(1u)->Guid;
    EXPECT_FALSE(Shape::makeShapeFromPopulace(&plants, bandit) ||
                 Shape::makeShapeFromMonster(&plants, elder));
    ASSERT_TRUE(Shape::makeShapeFromPopulace(&plants, elder) && Shape::makeShapeFromMonster(&plants, bandit));
    ASSERT_EQ(plants.get_Shapes().size(), 2u);
    showPictures();

    // Only those who fight have learnt to die.
    for (const auto& shape : plants.get_Shapes()) {
        auto& figure = dynamic_cast<ActionShape&>(*shape);
        const bool fights = figure.get_ClassID() == ShapeClassID::Monster;
        map().SetActionShapeUnavailable(&figure);
        showPictures();
        EXPECT_STREQ(figure.get_ActName(), fights ? Act::Die : Act::Idle);
        EXPECT_EQ(figure.get_Sprite()->isVisible(), fights);
        EXPECT_EQ(figure.IsGray(), !fights);
    }
}

TEST_F(Maps, AResetMapIsWalkableAndHasItsFirstSettings) {
    enter(R"(<Scene Size="96;64" MinLevel="3"><Layer Index="4" Scale="2" Distance="5"
        Background="scene/gate/well.png"><walktile Width="3" Height="2">IQAAAA==</walktile></Layer></Scene>)");
    map().set_Shake({1, 1});
    map().Reset();
    const Layer& ground = *map().get_Layer(Layer_Ground);
    EXPECT_EQ(std::tuple(ground.get_Visible(), ground.get_Scale(), ground.get_Distance()),
              std::tuple(true, 1, 100));
    EXPECT_EQ(ground.get_WalkTile()->get_Width(), 3u);
    EXPECT_FALSE(ground.get_WalkTile()->get_Mask(5));
    EXPECT_TRUE(ground.get_Background().IsEmpty());
    EXPECT_EQ(map().get_Shake(), Point{});
    EXPECT_FALSE(map().get_Host() || map().MinLevel);
}

TEST_F(Maps, ShapesLeaveTheStageWithTheirScreenAndComeBackWithIt) {
    enterField(R"(<@NPC BID="1" Location="300;100"/>)");
    engine::director().pushScene(engine::Scene::create());
    frame();
    EXPECT_FALSE(figureOf(kByMap | 1).get_Sprite());
    engine::director().popScene();
    frame();
    showPictures();
    ASSERT_TRUE(figureOf(kByMap | 1).get_Sprite());
    EXPECT_TRUE(figureOf(kByMap | 1).get_Sprite()->getTexture());
    EXPECT_TRUE(shows(map().FindUnit(kByMap | 1)->get_ShowName()));

    const engine::Held<MainGameScene> town = app().mainScene.get();
    engine::director().replaceAllScenes(engine::Scene::create());
    frame();
    EXPECT_FALSE(town->mapScene || hero().scene);
}

TEST_F(Maps, AWalkTileThatIsMadeVisibleDrawsItsGridAndItsWalls) {
    enter(
        R"(<Scene><Layer Index="4" Flags="1"><walktile Width="6" Height="6">IQAAAA==</walktile></Layer></Scene>)");
    auto lines = [] {
        engine::DrawRecord record;
        engine::renderer().setRecord(&record);
        frame();
        engine::renderer().setRecord(nullptr);
        auto in = [&](engine::Rgba colour) {
            return int(std::ranges::count_if(record.backend.quads, [&](auto& quad) {
                return !quad.texture && quad.corners[0].colour == colour;
            }));
        };
        return std::array{in({0, 255, 0, 255}), in({0, 255, 255, 255}), in({255, 0, 0, 255})};
    };
    EXPECT_EQ(lines(), (std::array{0, 0, 0}));
    map().get_Layer(Layer_Ground)->get_WalkTile()->setVisible(true);
    EXPECT_EQ(lines(), (std::array{8, 6, 4}));  // minor, major, and two crosses
}

// ---- The camera

TEST_F(Maps, TheCameraStopsAtTheEdgesAndFarLayersMoveSlowly) {
    enterField();
    for (auto [point, offset] :
         {std::pair<Point, Point>{{0, 0}, {0, 0}}, {{1000, 900}, {360, 0}}, {{2000, 0}, {720, 0}}}) {
        map().get_Camera()->point = point;
        frame();
        EXPECT_EQ(map().get_Offset(), offset);
    }
    EXPECT_EQ(placeOf(Layer_Sky).x, -7.2f);
    EXPECT_EQ(placeOf(Layer_Foreground).x, -2880);
    map().set_Shake({10, 4});
    EXPECT_EQ(placeOf(Layer_Roles), (Point{-730, -4}));
    map().SetOffsetNotCross({1000, -1000}, 1.5f);
    EXPECT_EQ(map().get_Offset(), (Point{320, -180}));

    map().get_Camera()->point = {640, 360};
    app().mainScene->runAction(MoveCameraAction::create(1, {300, 0})->copy());
    frame(0.25f, 3);
    EXPECT_EQ(map().get_Offset().x, 150);
    frame(0.25f, 3);
    EXPECT_EQ(map().get_Camera()->point, (Point{940, 360}));
}

// ---- Units

TEST_F(Maps, ResidentsOfTheFileAndOfTheServerBecomeUnits) {
    enterField(R"(<@NPC BID="5" Location="100;100"/><@NPC BID="5" Location="900;100"/>)");
    ASSERT_EQ(map().get_Populaces().size(), 2u);
    EXPECT_EQ(figureOf(kByMap | 5).Location.x, 100);
    EXPECT_EQ(figureOf(0xFFFFFFFE).Location.x, 900);
    EXPECT_EQ(map().FindPopulaceUnit(map().FindUnit(kByMap | 5)->role->Guid, 600, 0)->unitId, 0xFFFFFFFE);
    EXPECT_TRUE(map().FindNearbyPopulaceUnit({228, 228}));
    EXPECT_FALSE(map().FindNearbyPopulaceUnit({229, 100}));
    map().HideAllPopulace();
    EXPECT_FALSE(map().FindNearbyPopulaceUnit({100, 100}));

    auto drawn = [] {
        return std::pair(map().get_Layer(Layer_Roles)->get_Node()->getChildCount(),
                         map().get_Layer(Layer_Ground)->get_Node()->getChildCount());
    };
    const auto before = drawn();
    NetPacket_LoadPopulace npc;
    npc.unit = 9;
    npc.populaceId = 2;
    npc.scale = 1;
    npc.flags = 0x20;
    auto& record = const_cast<PopulaceAttribute&>(*theAtt.table<PopulaceAttribute>().find(2u));
    record.hue = 40;
    receive(npc);
    receive(npc);
    EXPECT_EQ(drawn(), std::pair(before.first + 1, before.second + 1));
    EXPECT_EQ(map().FindUnit(9)->flags, 0x20u);
    EXPECT_TRUE(shows("白芷"));
    EXPECT_EQ(figureOf(9).colourShift.hue, 40);
    record.hue = 0;
    receive(NetPacket_Int(47, 9));
    EXPECT_EQ(drawn(), before);
    npc.populaceId = 9999;
    EXPECT_FALSE(map().CreatePopulace(npc));
}

TEST_F(Maps, AMapGivesAResidentAFunctionOfHisOwn) {
    enterField(R"(<@NPC BID="1"><Effector ID="4480012596669401343" Title="gift"/></Shape>
        <@NPC BID="2"><Effector ID="12"/></Shape>)");
    const auto& function = map().get_Populaces().at(kByMap | 1)->shapeFunction;
    ASSERT_TRUE(function);
    EXPECT_STREQ(function->title, "gift");
    EXPECT_FALSE(map().get_Populaces().at(kByMap | 2)->shapeFunction);
}

TEST_F(Maps, ATapFindsAResidentBeforeAPlayerAndTheNearerOfTwoPlayers) {
    enterField(R"(<@NPC BID="1" Location="1500;204"/>)");
    addPlayer(2, 1500, 196);
    addPlayer(3, 1500, 200);
    map().get_Camera()->point = {1500, 0};
    showPictures();
    std::vector<unsigned> selections;
    auto watch = map().selectionEvent.subscribe(
        [&](stl::shared_ptr<QXUnit> unit) { selections.push_back(unit ? unit->unitId : 0); });
    auto tap = [](Point point) { return map().set_SelectedUnit(map().HitTest(point).shape.get()); };

    const Point chest{1500 - 720, 270};
    EXPECT_TRUE(tap(chest));
    EXPECT_TRUE(figureOf(kByMap | 1).IsHighlighted());
    map().HideAllPopulace();
    EXPECT_TRUE(tap(chest));
    EXPECT_FALSE(figureOf(kByMap | 1).IsHighlighted());
    EXPECT_TRUE(map().DeleteUnit(2));
    EXPECT_FALSE(map().DeleteUnit(2));
    EXPECT_FALSE(tap({100, 600}));
    EXPECT_EQ(selections, (std::vector{kByMap | 1, 2u, 0u, 0u}));
}

TEST_F(Maps, OnlySoManyOtherPlayersAreShown) {
    enterField();
    for (unsigned id = 1; id <= 5; ++id)
        addPlayer(id, 100, 100);
    EXPECT_EQ(map().GetPlayerNum(), 5);
    for (auto [limit, shown] : {std::pair{2, 2}, {0, 0}, {-1, 5}, {-2, 0}, {9, 5}}) {
        map().set_HideOrShowOtherPlayers(limit);
        int visible = 0;
        for (unsigned id = 1; id <= 5; ++id)
            visible += figureOf(id).get_Visible();
        EXPECT_EQ(visible, shown) << limit;
        EXPECT_TRUE(hero().GetActionShape()->get_Visible());
    }
}

TEST_F(Maps, ResidentsAppearAndWearMarksAsAMissionGoesOn) {
    enterField(R"(<@NPC BID="1"/>
        <@NPC BID="2"><rule Classify="1" Mission="1" Show="1"/></Shape>
        <@NPC BID="3" Show="true"><rule Classify="0"/><rule Classify="3" Mission="1" Show="1"/></Shape>
        <@NPC BID="4" Show="true"><rule Classify="4" Battle="11"/></Shape>)");
    auto shown = [](QXMissionSubject* missions, QXBattleSchedule* schedule) {
        map().FlushBattleVisible(missions, schedule);
        std::string marks;
        for (unsigned bid = 1; bid <= 4; ++bid)
            marks += figureOf(kByMap | bid).get_Visible() ? 'x' : '-';
        return marks;
    };
    auto wears = [](unsigned bid) {
        showPictures();
        std::string marks;
        for (engine::Node* child : *map().FindUnit(kByMap | bid)->get_NameRoot()->getChildren()) {
            for (const std::string mark : {"offers", "awaits", "takes"}) {
                const auto* sprite = dynamic_cast<engine::Sprite*>(child);
                if (sprite &&
                    sprite->getTexture() == engine::textures().load(("fx/mission/" + mark + ".png").c_str()))
                    marks += mark;
            }
        }
        return marks;
    };
    hero().FinishLoad();
    hero().get_Wallet(WalletClassify::Backpack)->ResizeSlot(20);  // for the award
    QXMissionSubject* missions = hero().missionSubject;
    QXBattleSchedule* schedule = hero().battleSchedule;
    EXPECT_EQ(shown(nullptr, nullptr), "x---");
    EXPECT_EQ(shown(missions, schedule), "x--x");
    EXPECT_EQ(wears(1), "offers");
    ASSERT_TRUE(missions->AcceptMission(1));
    EXPECT_EQ(shown(missions, schedule), "xx-x");
    EXPECT_EQ(wears(1), "");
    ASSERT_TRUE(missions->CompleteMission(1));
    EXPECT_EQ(shown(missions, schedule), "x-xx");

    // He takes back the next one.
    const auto next = missions->AcceptMission(2);
    ASSERT_TRUE(next);
    shown(missions, schedule);
    EXPECT_EQ(wears(1), "awaits");
    missions->ChangeRecode(next.get(), 99);
    shown(missions, schedule);
    EXPECT_EQ(wears(1), "takes");
}

TEST_F(Maps, ALayerInADialogHostsOneMapAtATime) {
    CopyLayer* host = CopyLayer::create();
    ASSERT_TRUE(host->LoadScene("scene/qingshi.xml") && host->LoadScene("scene/yunzhou.xml"));
    EXPECT_EQ(host->getChildCount(), Layer_Count);
    EXPECT_FALSE(host->LoadScene("scene/nowhere.xml"));
    EXPECT_FALSE(host->get_Scene());
    EXPECT_EQ(host->getChildCount(), 0);
}

TEST_F(Maps, ATapOnALayerInADialogSelectsTheUnitUnderIt) {
    enterField(R"(<@NPC BID="1" Location="500;200"/>)");
    CopyLayer* host = CopyLayer::create();
    app().mainScene->addChild(host);
    ASSERT_TRUE(host->LoadScene(map().fileName));
    showPictures();
    auto selects = [&](Point point, uint32_t event) {
        host->qmOnNativeTouchEvent(point, event, nullptr);
        return !host->get_Scene()->get_SelectedUnit().expired();
    };
    EXPECT_EQ(host->getTouchFlags(), 0x20000E01u);
    EXPECT_FALSE(selects({500, 270}, engine::touch::kPress));
    EXPECT_TRUE(selects({500, 270}, engine::touch::kClick));
    EXPECT_FALSE(selects({900, 270}, engine::touch::kClick));
}

// ---- Moving

TEST_F(Maps, TheHeroWalksAroundTheWellAndTheCameraGoesWithHim) {
    enterSample("qingshi.xml", 900, 128);
    const Layer& ground = *map().get_Layer(Layer_Ground);
    int arrivals = 0;
    hero().MoveAndSend({1300, 128}, callAfter(0, [&] { ++arrivals; }));
    EXPECT_STREQ(hero().GetActionShape()->get_ActName(), Act::Run);
    float farthest = 0;
    for (int i = 0; i < 90; ++i) {
        frame(1 / 60.0f);
        int x, y;
        ground.LayerToTile(heroPlace(), x, y);
        ASSERT_FALSE(ground.get_WalkTile()->get_Mask(unsigned(x + y * 64)));
        ASSERT_EQ(map().get_Offset().x, heroPlace().x - 640);
        farthest = std::max(farthest, std::abs(heroPlace().y - 128));
    }
    EXPECT_GE(farthest, 32);
    EXPECT_EQ(heroPlace(), (Point{1300, 128}));
    EXPECT_STREQ(hero().GetActionShape()->get_ActName(), Act::Idle);
    EXPECT_EQ(arrivals, 1);

    hero().MoveAndSend({900, 700}, nullptr);  // into the sky
    EXPECT_TRUE(hero().GetActionShape()->IsFlipped());
    map().update(9);
    EXPECT_LT((heroPlace() - Point{900, 288}).length(), 40);
    EXPECT_EQ(arrivals, 1);
}

TEST_F(Maps, AWalkGoesAtTheSpeedOfTheProfession) {
    enterField();
    addPlayer(2, 16, 16);
    QXUnit& player = *map().FindUnit(2);
    auto covers = [&](int speed, float dt) {
        const int usual = std::exchange(UnitMove::sn_Speed[2], speed);
        figureOf(2).set_Location({16, 16});
        player.unitMove.Init({1000, 16}, nullptr, &player, false);
        player.unitMove.update(dt);
        UnitMove::sn_Speed[2] = usual;
        return figureOf(2).Location.x - 16;
    };
    EXPECT_NEAR(covers(300, 1 / 60.0f), 5, 1e-3);
    EXPECT_NEAR(covers(300, 1), 300, 1e-2);
    EXPECT_EQ(covers(0, 1), 0);
    EXPECT_EQ(map().get_Offset(), Point{});

    player.unitMove.Init({16, 16}, nullptr, &player, false);
    player.unitMove.update(0);
    EXPECT_EQ(figureOf(2).Location, (Point{16, 16}));
    EXPECT_FALSE(player.unitMove.IsMoving());
}

TEST_F(Maps, AStraightRunShrinksWithDepthRaisesDustAndOvershoots) {
    enterField();
    ActionShape& figure = *hero().GetActionShape();
    UnitMove& move = hero().unitMove;
    move.Init(500, 200, 0, &hero(), false);
    EXPECT_FALSE(move.IsMoving());

    figure.set_Location({400, 125});
    move.Init(500, 191, 0.5f, &hero(), false);
    move.update(0.125f);
    EXPECT_EQ(figure.Location.x, 425);
    EXPECT_EQ(map().get_Layer(Layer_Plants)->get_Node()->getChildCount(), 0);
    move.update(0.375f);
    EXPECT_FLOAT_EQ(figure.get_Scale(), 0.95f);
    showPictures();
    EXPECT_EQ(map().get_Layer(Layer_Plants)->get_Node()->getChildCount(), 1);
    move.update(5);
    EXPECT_EQ(figure.Location, (Point{600, 257}));
    EXPECT_TRUE(move.IsMoving());
}

TEST_F(Maps, OthersMoveByTheServersWordAndStrangersAreAskedFor) {
    enterField();
    addPlayer(2, 100, 100);
    receive(at<NetPacket_Server_MoveTo>(2, 300, 100));
    frame(0.1f, 10);
    EXPECT_EQ(figureOf(2).Location, (Point{300, 100}));
    receive(at<NetPacket_Server_MoveTo>(2, 900, 100));
    receive(at<NetPacket_Server_TransmitTo>(2, 50, 60));
    frame(0.1f, 2);
    EXPECT_EQ(figureOf(2).Location, (Point{50, 60}));
    receive(NetPacket_IntString(236, 2, "竹林会"));
    EXPECT_STREQ(map().FindUnit(2)->GetGuildName(), "竹林会");
    receive(at<NetPacket_Server_MoveTo>(hero().unitId, 300, 100));
    EXPECT_FALSE(hero().unitMove.IsMoving()) << "he walks by himself";
    EXPECT_EQ(takeRequests(), Ids{});

    receive(at<NetPacket_Server_MoveTo>(3, 0, 0));
    receive(at<NetPacket_Server_TransmitTo>(3, 0, 0));
    receive(NetPacket_IntString(236, 3, ""));
    ASSERT_TRUE(settle());
    EXPECT_EQ(server.last(kAskForUnit).value().value, 3);
    EXPECT_EQ(takeRequests(), (Ids{kAskForUnit.id, kAskForUnit.id, kAskForUnit.id}));
}

using TownWalk = LeadHeroTest;

TEST_F(TownWalk, TheServerTakesTheMoveOfATapAndNamesUnitsAgain) {
    logIn();
    app().mainScene->qmOnNativeTouchEvent({300, 90}, engine::touch::kClick, nullptr);
    ASSERT_TRUE(playUntil([] { return !hero().unitMove.IsMoving(); }));
    EXPECT_EQ(hero().GetActionShape()->Location, (Point{300, 90}));
    EXPECT_EQ(std::pair(serverHero().x, serverHero().y), std::pair(300, 90));

    ASSERT_TRUE(hero().scene->DeleteUnit(2));
    NetPacket_Server_MoveTo move;
    move.unit = 2;
    receive(move);
    quieten();
    EXPECT_TRUE(hero().scene->FindUnit(2));
}

TEST(TowerGrid, KeepsTwoBitsARoom) {
    QXSamsaraTower tower;
    tower.StateFromString("39,4000");
    EXPECT_EQ(tower.cells[0][2].state, 3);
    EXPECT_EQ(tower.GetMoveableDirection(-1, 1), QXSamsaraTower::kUp | QXSamsaraTower::kDown);
    EXPECT_EQ(tower.GetMoveableDirection(0, 99), QXSamsaraTower::kRight);
    tower.Reset();
    EXPECT_TRUE(tower.StateToString().view().starts_with("0015,4000,0000,"));
}

}  // namespace
