// Each step of the guide where it is shown: it frames something that is there, its words can be read, and
// they lie over no other button or text.
#include <set>
#include <sstream>

#include "Classes/UI/Controller/controls/CMenuFrame.h"
#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/descriptions/ItemDescCtl.h"
#include "Classes/UI/Controller/game/icons/FamousItemIconCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtlForSell.h"
#include "Classes/UI/Controller/game/icons/SkillIconCtl.h"
#include "Classes/UI/Controller/game/rows/info_rows.h"
#include "Classes/UI/Controller/game/rows/stage_rows.h"
#include "Classes/UI/Dialog/activities/login_reward_layer.h"
#include "Classes/UI/Dialog/arena/arena_layer.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/battle/treasure_box_layer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/famous/famous_advanced_relation_layer.h"
#include "Classes/UI/Dialog/famous/famous_info_layer.h"
#include "Classes/UI/Dialog/famous/famous_layer.h"
#include "Classes/UI/Dialog/famous/famous_skill_layer.h"
#include "Classes/UI/Dialog/forge/equipment_advanced_layer.h"
#include "Classes/UI/Dialog/forge/equipment_forge_layer.h"
#include "Classes/UI/Dialog/forge/equipment_gem_layer.h"
#include "Classes/UI/Dialog/hero/kitbag_layer.h"
#include "Classes/UI/Dialog/hero/original_spirit_layer.h"
#include "Classes/UI/Dialog/hud/ActivityAwardResultLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/UI/Dialog/pets/pet_attribute_layer.h"
#include "Classes/UI/Dialog/pets/pet_info_layer.h"
#include "Classes/UI/Dialog/pets/pet_layer.h"
#include "Classes/UI/Dialog/shops/shop_layer.h"
#include "Classes/UI/Dialog/skills/skill_pages.h"
#include "Classes/UI/Dialog/stages/battle_dlevel_choose_layer.h"
#include "Classes/UI/Dialog/stages/battle_stage_choose_layer.h"
#include "Classes/UI/Dialog/town/InteractiveLayer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/screen_tables.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/rules/populace_functions.h"
#include "Classes/unit/hero/hero_pets.h"
#include "engine/menu.h"
#include "host/screen.h"
#include "localserver/answers.h"
#include "tests/screens/quiet_battle.h"
#include "tests/ui/control_sheet.h"

using namespace Tarnhold;
using engine::Node, engine::Rect;

namespace {

struct Shape {
    int width, height;
    const char* language;
};

class GuideSteps : public ControlSheetTest, public testing::WithParamInterface<Shape> {
protected:
    enum Tag { kWords = 1, kArrows = 100, kFrame = 201, kMainMission = 7000 };
    using Lines = std::set<std::string>;

    void SetUp() override { startOn(GetParam().width, GetParam().height, GetParam().language); }
    void TearDown() override {
        if (app().leadHero) hero().battleManager.reset();
        ControlSheetTest::TearDown();
    }

    // With a friend, a pet, skills, and one of everything else.
    void enterTown() {
        logIn([](ServerHero& hero) {
            hero.level = 30;
            localserver::enrich(hero);
            hero.wallets.goods[{WalletClassify::Equipment, 1}] = {.itemId = 101, .holes = {0}};
            hero.famous.met = {{.id = 1, .relation = 40, .level = 3}};
            hero.skills.others = {6003, 6001, 6002};
        });
        hud().closeAllUI();
        pass(2);
        takeToast();
    }
    static void follow(const std::string& script) { ASSERT_TRUE(play(script)); }
    void close() {
        CLeadInfoLayer::Close(nullptr);
        hud().closeAllUI();
        pass(1);
        takeToast();
    }

    // ---- What is seen

    static Rect boxOf(const Node& node) {
        const engine::Size size = node.getContentSize();
        const engine::Point from = node.toWorld({}), to = node.toWorld({size.width, size.height});
        return {from.x, from.y, to.x - from.x, to.y - from.y};
    }
    static bool isInside(const Rect& box, const Rect& other) {
        return box.x > other.x - 1 && box.y > other.y - 1 && box.right() < other.right() + 1 &&
               box.top() < other.top() + 1;
    }
    static bool isSomethingAt(const Node& node, const Rect& frame) {
        if (!node.isVisible()) return false;
        if (const Rect box = boxOf(node); isInside(box, frame) && isInside(frame, box)) return true;
        return std::ranges::any_of(*node.getChildren(),
                                   [&](const Node* child) { return isSomethingAt(*child, frame); });
    }
    static Lines readScreen() {
        std::istringstream all(Screen().describe());
        Lines lines;
        for (std::string line; std::getline(all >> std::ws, line);)
            lines.insert(line);
        return lines;
    }
    // That a finger would find there without the guide.
    static void findButtons(Node& node, const Rect& words, std::string& found) {
        if (!node.isVisible() || dynamic_cast<CLeadInfoLayer*>(&node)) return;
        const Rect box = boxOf(node);
        const float width = std::min(box.right(), words.right()) - std::max(box.x, words.x),
                    height = std::min(box.top(), words.top()) - std::max(box.y, words.y);
        if (dynamic_cast<engine::MenuItem*>(&node) && width > 0 && height > 0 &&
            width * height > 0.15f * box.width * box.height) {
            Node* scene = engine::director().getRunningScene();
            const engine::Point middle{box.x + box.width / 2, box.y + box.height / 2};
            if (scene->qmGetChildNodeFromPoint(
                    scene->toNode(middle), engine::touch::kClick | engine::touch::kSearchChildren) == &node)
                found += " covers " + nameOf(&node);
        }
        for (Node* child : *node.getChildren())
            findButtons(*child, words, found);
    }

    static std::string troubleWith(CLeadInfoLayer& guide, const LeadInfoAttribute& step, const Node& owner,
                                   const Lines& mayHide) {
        Node* scene = engine::director().getRunningScene();
        const Rect words = boxOf(*findControl(guide.getChildByTag(kArrows + step.arrowDirection), kWords));
        const Rect frame = boxOf(*guide.getChildByTag(kFrame));
        std::string trouble;
        const Rect visible = boxOf(*app().uiRoots[0]);
        if (!isInside(words, visible) || !isInside(frame, visible)) trouble += " leaves the screen";
        if (!isSomethingAt(owner, frame)) trouble += " points at nothing";

        guide.setVisible(false);
        findButtons(*scene, words, trouble);
        // People may stand behind it.
        std::vector<Node*> map;
        for (Node* layer : *scene->getChildren()) {
            if (dynamic_cast<CMainGameLayer*>(layer) || dynamic_cast<CBattleMainLayer*>(layer)) break;
            if (layer->isVisible()) map.push_back(layer);
        }
        for (Node* layer : map)
            layer->setVisible(false);
        const Lines before = readScreen();
        guide.setVisible(true);
        const Lines after = readScreen();
        for (Node* layer : map)
            layer->setVisible(true);
        for (const std::string& line : before)
            if (!after.contains(line) &&
                std::ranges::none_of(mayHide, [&](auto& part) { return line.find(part) != line.npos; }))
                trouble += " hides " + line;
        if (std::ranges::none_of(after, [&](const std::string& line) {
                return line.find(translate(step.arrowText)) != line.npos;
            }))
            trouble += " can't be read";
        return trouble;
    }

    // Due or not.
    void expectClear(std::initializer_list<int> steps, Node* owner, const Lines& mayHide = {}) {
        const auto& rows = screenTables().guideSteps;
        loadPictures();
        for (const int step : steps) {
            SCOPED_TRACE("step " + std::to_string(step));
            const auto row = std::ranges::find(rows, step, &LeadInfoAttribute::step);
            ASSERT_TRUE(owner && row != rows.end());
            seen_.insert(step);
            CLeadInfoLayer::Close(owner);
            CLeadInfoLayer::Close(nullptr);
            CLeadInfoLayer* guide = CLeadInfoLayer::Ref(nullptr, true);
            ASSERT_TRUE(guide->OpenDialog(int(row - rows.begin()), owner, false));
            pass(0.3f);
            EXPECT_EQ(troubleWith(*guide, *row, *owner, mayHide), "");
            EXPECT_TRUE(play("shot guide" + std::to_string(step) + ".png"));
        }
    }
    template <class Owner>
    void expectClearIn(std::initializer_list<int> steps) {
        expectClear(steps, find<Owner>());
    }
    void expectAllSeen() const {
        for (const LeadInfoAttribute& row : screenTables().guideSteps)
            EXPECT_TRUE(seen_.contains(row.step)) << "where is step " << row.step << " shown?";
    }

private:
    std::set<int> seen_;
};

TEST_P(GuideSteps, PointAtSomethingAndCoverNothing) {
    enterTown();
    for (const LeadInfoAttribute& row : screenTables().guideSteps)
        if (row.targetTag == kMainMission) expectClear({row.step}, &hud());
    expectClear({86, 1000}, &hud());
    CLeadInfoLayer::Close(nullptr);
    follow("tap #4600\nwait 1");
    expectClear({1002, 1003, 1008, 1012, 1017, 1020}, &hud());
    follow("tap #4600\nwait 1\ntap #7000\nwait InteractiveLayer 10\nwait 1");
    expectClearIn<InteractiveLayer>({6, 30, 44});
    close();

    openBattleStageChooseDialog();
    pass(1.5f);
    expectClear({8}, find<CBattleStageChooseLayer>()->find(CBattleStageChooseLayer::kFirstUnitTag));
    find<CBattleStageChooseLayer>()->openDLevChoose(1);
    pass(1);
    expectClearIn<CBattleDLevelChooseLayer>({9, 210, 211, 212});
    close();
    openAthleticsDialog();
    quieten();
    pass(1);
    expectClearIn<AthleticsLayer>({600});
    CLeadInfoLayer::Close(nullptr);
    follow("tap AthleticsLayer\"500\"\nwait 1");
    expectClear({601}, find<AthleticsLayer>(), {"CTTFLabel#7", "15"});  // how strong the one beside him is
    close();

    openEquipForgeDialg(1);
    pass(1);
    expectClearIn<CEquipmentForgeLayer>({500, 520});
    close();
    openEquipAdvancedDialg(1);
    pass(1);
    expectClearIn<CEquipmentAdvancedLayer>({521});
    close();
    openEquipGemDialg(1);
    pass(1);
    expectClearIn<CEquipmentGemLayer>({511});
    follow("tap #17003ItemIconCtl#0\nwait 1");
    expectClearIn<ItemDescCtl>({512});
    close();
    openEquipKitbagDialog();
    pass(1);
    expectClearIn<CKitbagLayer>({550});
    follow("tap #10210ItemIconCtl#0\nwait 1");
    expectClearIn<ItemDescCtl>({551});
    close();
    openSkillDialog(1, -1);
    pass(1);
    expectClearIn<PassiveSkillsLayer>({330});
    close();
    openOriginalDialog();
    pass(1);
    expectClearIn<OriginalspiritLayer>({160, 161});
    close();

    openPetInfoDialog(hero().pets->all.at(0));
    pass(1);
    expectClearIn<CPetInfoLayer>({154});
    close();
    openPetDialog(0);
    pass(1);
    expectClearIn<PetAttributeLayer>({155});
    expectClearIn<CPetLayer>({156, 157});
    close();

    openFamousDialog();
    pass(1);
    expectClearIn<FamousItemIconCtl>({400});
    expectClearIn<CFamousLayer>({404});
    find<CFamousLayer>()->OpenFamousInfoDialog(1);
    pass(1);
    expectClear({401}, find<FamousInfoLayer>()->find(994));
    expectClearIn<FamousInfoLayer>({403});
    CLeadInfoLayer::Close(nullptr);
    follow("tap #994#2\nwait 1");
    expectClearIn<CFamousAdvancedRelationLayer>({402});
    close();
    openFamousDialog();
    follow("wait 1\ntap #17007\nwait 1");
    expectClear({405}, find<SkillIconCtl>(find<CFamousSkillLayer>()));
    expectClearIn<CFamousSkillLayer>({406});
    expectClearIn<CFamousLayer>({407});
    follow("tap #17009\nwait 1");
    expectClear({408}, findControl(find<VistFamousInfoCtl>(), VistFamousInfoCtl::kVisitTag));
    close();

    constexpr unsigned kHerbalist = 2, kPlacedByMap = 0x80000000;
    for (const auto& function : theAtt.table<PopulaceAttribute>().find(kHerbalist)->functions) {
        if (const auto* shop = dynamic_cast<const PopulaceFunction_Shop_Effector*>(function.get()))
            openShopKitbagDialog(shop, kPlacedByMap | kHerbalist);
    }
    pass(1);
    const auto* goods = findControl<CommonPageScroll>(find<CShopLayer>(), 11110);
    expectClear({31}, static_cast<ItemIconCtlForSell*>(goods->getUnit(1))->getSaleButton());
    close();
    openLandReward();
    pass(2);
    expectClearIn<CLandRewardLayer>({4, 42});
    close();
    app().mainScene->m_pMainFuncLayer->awardItem("", {{101, 1}, {405, 1}});
    pass(1);
    expectClearIn<AwardResultUnitCtl>({45, 46});

    const auto controller = stl::shared_ptr<BattleManager>::make();
    controller->autoFight = false;
    hero().battleManager = controller;
    auto* battle = engine::make<QuietBattle>();
    engine::director().pushScene(battle);
    ASSERT_TRUE(runUntil([] { return running<QuietBattle>() && !find<LoadingLayer>(); }));
    battle->begin();
    auto* keys = battle->hud =
        UIXMLMgr::createLayerWithXmlByPath<CBattleMainLayer>(CBattleMainLayer::kLayout, battle);
    keys->keys->updateHpRegain(true);
    keys->find(1025)->setVisible(true);  // a friend may be called
    pass(1);
    expectClear({200, 201, 202, 203, 204, 205, 206, 220}, keys);
    expectClear({2001}, keys, {"Free"});  // what the potion costs stands on its rim
    keys->ending->setTreasureBoxLayer();
    keys->ending->showTreasureBoxLayer();
    pass(2.5f);
    expectClearIn<CTreasureBoxLayer>({10, 11, 12});
    expectAllSeen();
}

INSTANTIATE_TEST_SUITE_P(, GuideSteps,
                         testing::Values(Shape{1280, 720, nullptr}, Shape{2400, 1080, nullptr},
                                         Shape{1440, 720, nullptr}, Shape{960, 640, "en"},
                                         Shape{800, 480, "en"}),
                         [](const auto& info) { return "On" + std::to_string(info.param.width); });

}  // namespace
