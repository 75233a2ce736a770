// Units on a map: what stands above them, their effects and pets, and the residents of a town.
#include "Classes/UI/Dialog/town/InteractiveLayer.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/files/qx_cache_file_utils.h"
#include "Classes/map/image_shape.h"
#include "Classes/map/populace_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/requests/town.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/qx_petunit.h"
#include "Classes/unit/qx_playerunit.h"
#include "Classes/unit/qx_populace_unit.h"
#include "engine/label.h"
#include "engine/progress_timer.h"
#include "foundation/content.h"
#include "tests/game/town_test.h"

namespace Tarnhold {
namespace {

using engine::Node;
using engine::Point;

#define EXPECT_AT(point, expectedX, expectedY) \
    EXPECT_LT(((point) - Point{expectedX, expectedY}).length(), 0.01f) << (point).x << ", " << (point).y

// Every figure, badge and effect is a square of 64 points that stands on the middle of its lower edge.
class SceneUnitTest : public TownTest {
protected:
    static constexpr char kFigure[] = "square.act", kSquare[] = "square.tpxml",
                          kPicture[] = "ui/icon/coin.png";

    void SetUp() override {
        TownTest::SetUp();
        writeContent("scene/yard.xml", R"(<Scene Size="2000; 720"><Layer Index="5" Flags="1"/>
            <Layer Index="4" Flags="1"><walktile Width="62" Height="22"/></Layer></Scene>)");
        ASSERT_TRUE(app().mainScene->SwithScene(townMessage("yard.xml")));
        takeRequests();
        writeSquare(kSquare);
        for (const char* file : {kFigure, "other.act"}) {
            writeContent(file,
                         R"(<acts><act Name="待机" File="square.tpxml"/><act Name="跑" File="square.tpxml"/>
                                        <act Name="死亡" File="square.tpxml"/></acts>)");
        }
        ASSERT_TRUE(QXUnit::CreateFromTpxml(kSquare));  // from here on its texture is there at once
        ASSERT_TRUE(player->Initialize(5, "Wu", 2, 10));
        player->set_ShowName("");
        town().PlaceUnit(player, kFigure, {400, 200});
    }
    void TearDown() override {
        player = nullptr;
        TownTest::TearDown();
    }

    void writeSquare(const std::string& file) const {
        std::string up;
        for (char letter : file) {
            if (letter == '/') up += "../";
        }
        writeContent(file,
                     "<a File=\"" + up + kPicture + R"("><RelativeParams Footstep="0.5,1" Headtop="0.5,0"
            Hitpoint="0.5,0.5" Box="64,64" Step="0.5" Duration="500"><f Size="1,1"/></RelativeParams></a>)");
    }
    static SceneWithRole& town() { return *hero().scene; }
    static void pass(float seconds) { frame(0.05f, int(std::lround(seconds / 0.05f))); }

    ActionShape& figure() const { return *player->GetActionShape(); }
    Node& sprite() const { return *figure().get_Sprite(); }
    Node& overhead() const { return *player->get_NameRoot(); }
    engine::TextLabel* label(const char* text) const {
        for (Node* child : *overhead().getChildren()) {
            auto* label = dynamic_cast<engine::TextLabel*>(child);
            if (label && label->getString() == text) return label;
        }
        return nullptr;
    }

    stl::shared_ptr<QXPlayerUnit> player = QXPlayerUnit::make();
};

// ---- overhead

TEST_F(SceneUnitTest, TheNameStaysUprightAboveTheHeadWhateverTheFigureDoes) {
    player->SetNameColor(0xFF102030);
    figure().set_Scale(2);
    figure().SetFlip(true);
    player->ShowNameLabel();
    player->AddIndicatorEffect(1, kSquare, 7);

    for (const char* looks : {kFigure, "other.act"}) {
        figure().set_SpriteFile(looks, false);
        frame();
        ASSERT_TRUE(label("Wu")) << looks;
        EXPECT_EQ(label("Wu")->getColor(), (engine::Rgb{0x10, 0x20, 0x30}));
        EXPECT_EQ(overhead().getParent(), &sprite());
        const auto onMap = [&](Point point) {
            return sprite().getParent()->toNode(overhead().toWorld(point));
        };
        EXPECT_AT(onMap({10, 10}), 410, 338);
        EXPECT_TRUE(std::ranges::count(*overhead().getChildren(), 7, &Node::getZ)) << looks;
    }

    Point name;
    town().get_Layer(Layer_Ground)->get_Node()->setPosition({-150, 10});
    player->GetNameWorldPos(name);
    EXPECT_AT(name, 250, 274);

    Point damage;
    ASSERT_TRUE(player->GetDamageShowBeginPos(damage));
    EXPECT_AT(damage, 400, 200 + 2 * (64 + label("Wu")->getContentSize().height));
}

TEST_F(SceneUnitTest, BadgesPileUpOnceEachAndGoWithTheirReason) {
    for (const char* badge : {"vip2", "pvp3", "pai2", "pai5"}) {
        writeSquare("fx/vip/" + std::string(badge) + ".tpxml");
    }
    const REF<ByteArray> coin = getFileData(kPicture, "rb", false);
    writeContent("icon/vip/v6.png", {coin->data(), coin->length()});
    player->role->vipLevel = 6;
    player->guildName = "Peak";
    app().topListNames[2] = app().titleHolders[1] = app().titleHolders[4] = app().firstGuildLeader = "Wu";
    app().firstGuildName = "Peak";
    player->ShowNameLabel();
    player->ShowNameLabel();

    ASSERT_EQ(overhead().getChildCount(), 7);
    EXPECT_AT(label("Wu")->getPosition(), 32, 0);
    EXPECT_AT(overhead().getChildByTag(1001)->getPosition(), -label("Wu")->getContentSize().width / 2, 0);
    const engine::TextLabel* guild = label("<Peak>【宗主】");
    ASSERT_TRUE(guild);
    EXPECT_AT(guild->getPosition(), 0, 64);
    EXPECT_EQ(guild->getColor(), (engine::Rgb{0xF0, 0xD5, 0x90}));
    const float base = 64 + guild->getContentSize().height;
    for (auto [tag, height] : {std::pair(10001, 0.0f), {1002, 96}, {10002, 160}, {10003, 224}}) {
        EXPECT_AT(overhead().getChildByTag(tag)->getPosition(), 0, base + height) << " of " << tag;
    }

    // Who shows the hero's name is his likeness, and has his VIP level.
    player->set_ShowName("Lin");
    player->ShowNameLabel();
    EXPECT_EQ(textsIn(&overhead()).find("Peak"), std::string::npos);
    for (int tag : {10001, 1002, 10002, 10003}) {
        EXPECT_FALSE(overhead().getChildByTag(tag)) << tag;
    }
    hero().ModifySingleValue(SingleValue_VipLevel, 6);
    hero().ShowNameLabel();
    EXPECT_TRUE(hero().get_NameRoot()->getChildByTag(10001));
}

TEST_F(SceneUnitTest, TheHerosOwnGuildHasItsOwnColour) {
    player->guildName = app().firstGuildName = "Peak";
    app().firstGuildLeader = "Wu";
    const auto membership = stl::shared_ptr<QXGuildSubject>::make();
    hero().AddSubject(membership);
    hero().guildSubject = membership.get();
    const engine::Rgb own{0x8F, 0xE0, 0xA8}, other{0xF0, 0xD5, 0x90};
    for (auto [herosGuild, colour] : {std::pair("Vale", other), {"Peak", own}}) {
        NetPacket_SynchGuildInfo info;
        info.name = herosGuild;
        hero().guildSubject->UpdateGuildInfo(info);
        player->ShowNameLabel();
        const engine::TextLabel* guild = label("<Peak>【宗主】");
        ASSERT_TRUE(guild);
        EXPECT_EQ(guild->getColor(), colour) << herosGuild;
    }
}

TEST_F(SceneUnitTest, AVipTitleBeginsAtItsThreshold) {
    for (auto [level, index] : {std::pair(0u, -1), {1, 0}, {4, 0}, {5, 1}, {9, 2}, {~0u, 2}}) {
        EXPECT_EQ(QXUnit::GetVipTitleIndex(level), index) << level;
    }
}

TEST_F(SceneUnitTest, TheBloodBarSinksInHalfASecond) {
    figure().Flags |= 4;
    player->ShowNameLabel();
    player->ShowBlood();
    EXPECT_FALSE(player->get_NameRoot());

    figure().Flags &= ~4;
    player->ShowBlood();
    player->ShowBlood();
    ASSERT_EQ(overhead().getChildCount(), 1);
    auto* bar = find<engine::ProgressTimer>(&overhead());
    bar->addChild(engine::Sprite::create(kPicture), 0, 100);
    player->RefreshBlood(30, 120);
    player->RefreshBlood(5, 0);
    EXPECT_EQ(bar->getChildByTag(100)->getContentSize().width, bar->getContentSize().width / 4);
    pass(0.3f);
    EXPECT_GT(bar->getPercentage(), 40);
    pass(0.3f);
    EXPECT_EQ(bar->getPercentage(), 25);

    player->RefreshBlood(0, 120);
    pass(0.3f);
    EXPECT_TRUE(bar->isVisible() && bar->getPercentage() > 8) << "the last blow is seen, too";
    pass(0.3f);
    EXPECT_EQ(bar->getPercentage(), 0);
}

// ---- effects

TEST_F(SceneUnitTest, NamedEffectsSitOnTheirPointsAndReplaceEachOther) {
    player->ShowNameLabel();
    for (auto [where, y] :
         {std::pair(EffectPlace::Foot, 0.0f), {EffectPlace::Hit, 32}, {EffectPlace::Head, 64}}) {
        const ImageShape* aura = player->AddEffect("aura", kSquare, where, 3);
        ASSERT_TRUE(aura);
        EXPECT_AT(aura->get_Sprite()->getPosition(), 32, y);
        frame();
        EXPECT_AT(aura->get_Sprite()->getPosition(), 32, y);
        EXPECT_EQ(sprite().getChildCount(), 2);
    }
    player->DelEffect("aura");
    EXPECT_EQ(sprite().getChildCount(), 1);

    figure().set_Visible(false);
    EXPECT_FALSE(player->AddEffect("aura", kSquare, EffectPlace::Foot, 3));
    EXPECT_FALSE(player->HasEffect("aura"));
}

TEST_F(SceneUnitTest, WhatHangsOnAFigureStaysWhenItChangesItsLooks) {
    player->ShowNameLabel();
    const ImageShape* ring = player->AddEffect("ring", kSquare, EffectPlace::Foot, 3);
    const engine::Held<Node> shield = player->AddCommonEffect(Node::create(), 1000000, 1000, false);
    loadPictures();
    for (const char* looks : {"other.act", kFigure}) {
        figure().set_SpriteFile(looks, true);
        loadPictures();
        frame();
        EXPECT_TRUE(ring->get_Sprite()->getParent() == &sprite() && shield->getParent() == &sprite())
            << looks;
        EXPECT_TRUE(ring->get_Sprite()->isOnStage() && player->HasEffect("ring")) << looks;
    }
}

TEST_F(SceneUnitTest, IndicatorsAndBufferIconsNeedANameAndOutliveNone) {
    XmlNode* icons = app().configDoc.FindFirstNode("Buffer");
    icons->AddAttrib("b5-") = kPicture;
    icons->AddAttrib("b6") = kPicture;
    EXPECT_FALSE(player->AddIndicatorEffect(1, kSquare, 0));

    for (int time = 0; time < 2; ++time) {
        player->ShowNameLabel();
        const int before = overhead().getChildCount();
        for (int id : {5, 5, 0x85, 6, 0x86}) {
            player->AddBuffer(id);
        }
        player->AddIndicatorEffect(1, kSquare, 0);
        player->AddIndicatorEffect(1, kSquare, 0);
        EXPECT_EQ(overhead().getChildCount(), before + 3);
        EXPECT_TRUE(player->DelBuffer(0x86));
        player->DelIndicatorEffect(1);
        EXPECT_EQ(overhead().getChildCount(), before + 1);
        player->ClearNameLabel();
        EXPECT_FALSE(player->DelBuffer(5));
    }
}

TEST_F(SceneUnitTest, ABattleEffectGoesAfterItsTimeOrWithTheFigure) {
    writeSquare("fx/buff/shell.tpxml");
    writeSquare("fx/role/other/yuanzhu/tongyong01.tpxml");
    player->ShowEffect(0);
    player->ShowEffect(7);
    player->pauseBattleEffects();
    pass(2);
    EXPECT_TRUE(sprite().getChildByTag(1002));
    player->resumeBattleEffects();
    pass(1.2f);
    EXPECT_FALSE(sprite().getChildByTag(1002));

    const engine::Held<Node> shield = sprite().getChildByTag(1000);
    ASSERT_TRUE(shield);
    EXPECT_AT(shield->getPosition(), 32, 0);
    player->SetActionShape(REF(new ActionShape).get());
    EXPECT_FALSE(shield->getParent());
}

// ---- on the battlefield

TEST_F(SceneUnitTest, TheGridNarrowsTowardsTheBack) {
    const struct {
        int gridX, gridY;
        float x, y, scale;
    } cases[] = {{1024, 0, 640, 125, 1}, {0, 0, 140, 125, 1}, {1280, 256, 758.75f, 191, 0.95f}};
    for (const auto& [gridX, gridY, x, y, scale] : cases) {
        player->SetPosAndScale_Fight(gridX, gridY);
        EXPECT_AT(figure().get_Location(), x, y);
        EXPECT_FLOAT_EQ(figure().get_Scale(), scale);
    }
    EXPECT_FLOAT_EQ(player->MoveTo_Fight(1280 - 270, 256 + 360, true), 0.5f);
    EXPECT_FLOAT_EQ(player->MoveTo_Fight(1024, 0, false), 0.1f);
    player->update(0.1f);
    EXPECT_AT(figure().get_Location(), 640, 125);
}

TEST_F(SceneUnitTest, ABlowLandsOnTheSideThatItFaces) {
    SkillSegmentAttribute blow;
    blow.origin = 2;
    blow.originHeight = 1;
    blow.spriteDistance = 101;
    for (auto [left, trail, x] :
         {std::tuple(false, 0, 64.0f), {false, 1, 114}, {true, 1, -114}, {true, 2, -64}}) {
        figure().SetFaceLeft(left);
        blow.trail = trail;
        Point hit;
        player->GetSkillHitPos(&blow, hit);
        EXPECT_AT(hit, x, 32);
    }
}

TEST_F(SceneUnitTest, AKnockEndsWhereTheBlowBegins) {
    static Point end;
    struct Knock : Cloneable<Knock, SkillActionAtt> {
        bool IsTargeterAction() const override { return true; }
        bool knocksToPoint() const override { return true; }
        void OnDamage(QXBattleUnit*, int, int, int, float x, float y) const override { end = {x, y}; }
    };
    SkillSegmentAttribute blow;
    blow.origin = 2;
    blow.actions = {{REF(new Knock)}};
    hero().set_Location({300, 200}, false, false);
    for (auto [damageFlags, x] : {std::pair(0, 364.0f), {1, 236}, {6, 364}}) {
        player->Show_AddDamageUnit(&blow, 7, 0, &hero(), damageFlags);
        EXPECT_AT(end, x, 200);
    }
}

TEST_F(SceneUnitTest, ASkillsPicturesAreLoadedAheadAndItsOtherFilesRead) {
    const REF<ByteArray> coin = getFileData(kPicture, "rb", false);
    writeContent("spark.png", {coin->data(), coin->length()});
    writeContent("spark.txt", "crackle");
    SkillAttribute spell;
    spell.refs = {"spark.png", "spark.txt"};
    ASSERT_NO_FATAL_FAILURE(loadPictures());

    player->PreloadSkillEffect(&spell);
    EXPECT_EQ(picturesPending(), 1);
    QXCacheFileUtils& files = *app().cacheFileUtils;
    ASSERT_TRUE(runUntil([&] { return files.requestCount() == 0; }));
    writeContent("spark.txt", "");
    const REF<ByteArray> kept = files.getFileData("spark.txt", "rb");
    EXPECT_EQ(kept ? kept->length() : 0, 7u);
}

// ---- pets

TEST_F(SceneUnitTest, APetRunsToItsPlaceBehindItsUnit) {
    writeSquare("fx/role/common/2xing.tpxml");
    PetAttribute kind;
    kind.action = kFigure;
    kind.scale = 25;
    const auto pet = stl::shared_ptr<QXPetUnit>::make();
    pet->record = &kind;
    pet->stars = 2;
    figure().SetFlip(true);
    player->SetPetActionShape(pet);

    const ActionShape& follower = *player->GetPetActionShape();
    const engine::Held<Node> node = follower.get_Sprite();
    EXPECT_AT(node->getPosition(), 440, 200);
    const Node* stars = player->get_PetNameRoot()->getChildren()->at(0);
    EXPECT_AT(stars->toWorld({4, 0}) - stars->toWorld({}), 3, 0) << ": they are enlarged and not mirrored";

    figure().set_Location({700, 250});
    pass(0.55f);
    EXPECT_EQ(std::pair(follower.get_ActName(), follower.IsFlipped()), std::pair(XString(Act::Run), false));
    pass(1.5f);
    EXPECT_EQ(std::pair(follower.get_ActName(), follower.IsFlipped()), std::pair(XString(Act::Idle), true));
    EXPECT_AT(node->getPosition(), 740, 250);
    EXPECT_AT(follower.get_Shadow()->getPosition(), 740, 250);

    player->SetPetActionShape(0, 0, nullptr);
    EXPECT_FALSE(player->GetPetActionShape() || player->get_PetNameRoot() || node->getParent());
}

TEST_F(SceneUnitTest, AUnitThatIsDroppedLeavesNothingOnTheMap) {
    town().DeleteUnit(player->unitId);
    Layer& roles = *town().get_Layer(Layer_Roles);
    const auto count = [&] {
        return std::pair(roles.get_Shapes().size(), roles.get_Node()->getChildCount());
    };
    const auto before = count();
    {
        const REF<ActionShape> shape(new ActionShape);
        roles.AddShape(shape.get());
        shape->set_SpriteFile(kFigure, false);
        player->SetActionShape(shape.get());
    }
    player->SetPetActionShape(1, 0, &town());
    ASSERT_EQ(count().first, before.first + 2);
    player->ShowNameLabel();
    player->AddCommonEffect(Node::create(), 100, 1, true);
    player = nullptr;
    EXPECT_EQ(count(), before);
    pass(1);
}

// ---- residents

template <int kind>
struct Offer : Cloneable<Offer<kind>, PopulaceFunctionEffector> {
    int OnInteraction(const stl::shared_ptr<HeroParts>&,
                      const stl::shared_ptr<QXPopulaceUnit>&) const override {
        static_cast<NotingHud*>(gameApp().mainLayer.get())->note("offer " + std::to_string(kind));
        return 1;
    }
};

class ResidentTest : public SceneUnitTest {
protected:
    stl::shared_ptr<QXPopulaceUnit> settleResident(int flags, Point fromHero) {
        PopulaceAttribute record;
        record.flags = flags;
        record.functions = {REF(new Offer<1>), REF(new Offer<2>), nullptr, REF(new Offer<1>)};
        const REF<PopulaceShape> shape(new PopulaceShape);
        town().get_Layer(Layer_Roles)->AddShape(shape.get());
        shape->set_SpriteFile(kFigure, false);
        shape->set_Location(heroPlace() + fromHero);
        const auto npc = QXPopulaceUnit::make();
        EXPECT_TRUE(npc->Initialize(9, &record, shape.get()));
        town().AddUnit(npc);
        return npc;
    }
};

TEST_F(ResidentTest, HisFlagsSayWhatATapNearbyDoes) {
    const struct {
        int flags;
        bool mapsFunction;
        const char* notes;
        Ids requests;
    } cases[] = {
        {0, false, "", {}},
        {0x02, false, "offer 1;offer 2;offer 1;", {}},
        {0x02, true, "offer 3;", {}},
        {0x22, true, "", {kTalkTo.id}},
    };
    for (const auto& [flags, mapsFunction, notes, requests] : cases) {
        const auto npc = settleResident(flags, {59, 0});
        if (mapsFunction) npc->shapeFunction = REF(new Offer<3>);
        npc->OnSelect(npc);
        const InteractiveLayer* talk = hud->getTalkDialog();
        EXPECT_EQ(talk && talk->isVisible(), flags == 0);
        hud->closeAllUI();
        EXPECT_EQ(hud->takeNotes(), notes);
        ASSERT_TRUE(settle());
        if (const auto ask = server.last(kTalkTo)) {
            EXPECT_EQ(std::pair(ask->value, ask->value2), std::pair(9, -1));
        }
        EXPECT_EQ(takeRequests(), requests);
    }

    const auto dead = settleResident(0x02, {59, 0});
    dead->GetActionShape()->set_ActName(Act::Die, true, false, 0);
    dead->OnSelect(dead);
    EXPECT_EQ(hud->takeNotes(), "");
}

TEST_F(ResidentTest, FromFurtherOffTheHeroFirstWalksUpToHimAndFacesHim) {
    const auto npc = settleResident(0x02, {-300, 200});
    npc->OnSelect(npc);
    EXPECT_EQ(hud->takeNotes(), "");
    EXPECT_EQ(takeRequests(), Ids{kMoveTo.id});
    ASSERT_TRUE(playUntil([&] { return hud->takeNotes() != ""; }));
    const Point way = heroPlace() - npc->GetActionShape()->get_Location();
    EXPECT_NEAR(way.y, -50, 1);
    EXPECT_NEAR(way.x, 0, 51);
    EXPECT_EQ(hero().GetActionShape()->IsFlipped(), way.x > 0);
}

TEST_F(ResidentTest, HisFunctionsAreFoundByTheirClass) {
    const auto npc = settleResident(0, {});
    const auto& functions = npc->get_Attribute()->functions;
    unsigned cursor = 0;
    for (auto [place, after] : {std::pair(0, 2u), {3, 5}, {2, 5}}) {
        EXPECT_EQ(npc->LookupNextEffector(cursor, typeid(Offer<1>)), functions[size_t(place)].get());
        EXPECT_EQ(cursor, after);
    }
    EXPECT_FALSE(npc->LookupFirstEffector(typeid(PopulaceFunctionEffector)));
    npc->shapeFunction = REF(new Offer<2>);
    EXPECT_EQ(npc->LookupFirstEffector(typeid(Offer<2>)), npc->shapeFunction.get());
}

}  // namespace
}  // namespace Tarnhold
