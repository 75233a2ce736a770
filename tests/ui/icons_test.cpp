// The icons of goods, pets, buddies and skills, built from the sample's common controls and bound to real
// things.
#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScene.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/descriptions/desc_popup.h"
#include "Classes/UI/Controller/game/icons/BuddyIconCtl.h"
#include "Classes/UI/Controller/game/icons/CeremonyIconCtl.h"
#include "Classes/UI/Controller/game/icons/FamousItemIconCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtlForSell.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtlWithCount.h"
#include "Classes/UI/Controller/game/icons/PetIconCtl.h"
#include "Classes/UI/Controller/game/icons/SkillIconCtl.h"
#include "Classes/UI/Controller/game/icons/SkillKeyCtl.h"
#include "Classes/UI/Controller/game/rows/AwardItemsUnit.h"
#include "Classes/UI/Controller/game/rows/GlobalBossAwardCtl.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/att/activity_tables.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_sale_attribute.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/qx_buddyunit.h"
#include "Classes/unit/qx_petunit.h"
#include "engine/progress_timer.h"
#include "engine/texture_cache.h"
#include "foundation/translate.h"
#include "tests/game/witness.h"
#include "tests/ui/finger.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;
using engine::Node;

namespace {

enum : unsigned { kSword = 104, kBell = 211, kGourd = 201, kGem = 302, kPotion = 401, kIron = 501 };

template <class T>
const T* record(unsigned id) {
    return theAtt.table<T>().find(id);
}

const ItemAttribute* item(unsigned id) {
    return record<ItemAttribute>(id);
}

GoodsPtr goods(unsigned id, int stack = 1, unsigned forged = 0) {
    GoodsPtr made = QXGoods::make(id);
    made->stackOrDurability = stack;
    made->set_ForgeLev(forged);
    return made;
}

// The dialog around the icons. It notes what they tell it.
struct Board : CommonLayer {
    LAYOUT_CALLBACKS(Board, CommonLayer);

    void noteTag(engine::Object* sender) { heard += "#" + std::to_string(sender->asNode()->getTag()); }
    void cast(Node*) { heard += "cast "; }
    void letGo(Node*) { heard += "release "; }
    std::string take() { return std::exchange(heard, {}); }

    std::string heard;
};

const CallbackTable<Board> Board::callbacks = {{"itemcallback_Inlay", &Board::noteTag}};

class IconsTest : public TownScreenTest {
protected:
    void open(const std::string& children = "") {
        writeContent("board.xml", R"(<board t="77" zorder="2000000000" csize="0,0,1,1" touch="child;click">
            <child common_type="panel" t="-1" csize="1200,680,0,0"/>)" +
                                      children + "</board>");
        board = UIXMLMgr::createLayerWithXmlByPath<Board>("board.xml", engine::director().getRunningScene());
        ASSERT_TRUE(board);
        frame(0.01f, 2);  // what nobody has seen takes no tap
    }

    // In a cell of the board, from its top left. The icon's tag is 500 + 10 * row + column.
    template <class T>
    T* put(const char* look, int column = 0, int row = 0) {
        T* control = UIXMLMgr::createNodeFromCommonCtlName<T>(look, board);
        if (!control) throw std::runtime_error(look);
        control->setTag(500 + 10 * row + column);
        NodeUtil::setPosWithRefNode(control, board, board, 7, 7, 80 + 112 * column, -60 - 122 * row);
        return control;
    }
    ItemIconCtl* putItem(int column = 0, int row = 0) {
        return put<ItemIconCtl>("common_item_icon", column, row);
    }

    // The part itself or its background, once all pictures are loaded.
    static bool showsPicture(const Node* control, int tag, const char* path) {
        loadPictures();
        if (!shows(control, tag)) return false;
        auto* sprite = findControl<engine::Sprite>(control, tag);
        if (!sprite) sprite = dynamic_cast<engine::Sprite*>(NodeUtil::getBgImg(findControl(control, tag)));
        return sprite && sprite->getTexture() == engine::textures().load(path);
    }

    // Faster than the scripted player ever does.
    static void tapTwice(const Node* control) {
        const engine::Point at = control->toWorld({30, 30});
        for (int tap = 0; tap < 2; ++tap) {
            finger::down(at);
            frame();
            finger::up(at);
            frame();
        }
        frame(0.1f, 5);
    }

    static HeroPets::PetPtr addPet(unsigned kind, unsigned level, unsigned quality, unsigned stars) {
        auto pet = HeroPets::PetPtr::make();
        pet->Initialize(app().leadHero, record<PetAttribute>(kind));
        pet->level = level;
        pet->quality = quality;
        pet->stars = stars;
        hero().pets->Pet_Add(pet, false);
        return pet;
    }
    static HeroBuddies::BuddyPtr addBuddy(unsigned kind) {
        auto buddy = QXBuddyUnit::make();
        buddy->Initialize(app().leadHero, record<BuddyAttribute>(kind));
        hero().buddies->Buddy_Add__(buddy, false, false);
        return buddy;
    }
    static stl::shared_ptr<QXSkillUnit> skill(unsigned id) { return QXSkillUnit::make(id, app().leadHero); }

    Board* board = nullptr;
};

// ---- Items

TEST_F(IconsTest, TheLayoutMustGiveAKindThatExists) {
    open(R"(<child ctype="item_icon" t="1"/>
            <child ctype="item_icon" t="2" icon_type="0"/>
            <child ctype="item_icon" t="3" icon_type="16"/>
            <child ctype="buddy_icon" t="4" icon_type="3"/>
            <child ctype="item_icon" t="5" icon_type="15"/>
            <child common_type="common_item_icon" t="6"/>
            <child ctype="pet_icon" t="7" icon_type="99" rotate="10"/>
            <child ctype="skill_key_unit" t="8" rotate="10"/>)");
    for (int tag = 1; tag <= 8; ++tag) {
        ASSERT_EQ(board->getChildByTag(tag) != nullptr, tag > 4) << tag;
    }
    EXPECT_EQ(board->find<ItemIconCtl>(6)->getIconClassify(), ItemIcon_Display);
    EXPECT_EQ(board->find(7)->getRotation(), 10);
    EXPECT_EQ(board->find(8)->getRotation(), 0);
}

TEST_F(IconsTest, OneIconShowsOneThingAfterAnother) {
    open(R"(<child common_type="common_item_icon" t="20"><child common_type="icon_forge"/></child>)");
    auto* icon = board->find<ItemIconCtl>(20);
    auto labels = [&] { return text(icon, 1) + "|" + text(icon, 6) + "|" + text(icon, 10); };

    const GoodsPtr potions = goods(kPotion, 12);
    icon->setItem(potions);
    EXPECT_EQ(labels(), "12||0");
    EXPECT_TRUE(showsPicture(icon, 8, "ui/quality/frame1.png"));
    EXPECT_EQ(icon->find(3)->getBoundingBox(), engine::Rect(5, 5, 62, 62));
    potions->stackOrDurability = 1;
    icon->setItem(potions);
    EXPECT_EQ(labels(), "||0");
    icon->setItem(goods(kBell, 1, 13));
    EXPECT_EQ(labels(), "|3阶1星|13");
    icon->setItem(goods(kSword, 1, 7));
    EXPECT_EQ(labels(), "||7");

    icon->setItemAtt(item(kGem), 2'000'000'000);
    EXPECT_EQ(labels().substr(0, 11), "2000000000|");
    const engine::Rect count = icon->find(1)->getBoundingBox();
    EXPECT_TRUE(count.x >= 5 && count.right() <= 67) << "it keeps to its icon";
    icon->setItemAtt(item(kGem), 1);
    EXPECT_EQ(labels(), "1|2级|");
    EXPECT_EQ(icon->find(1)->getScaleX(), 1);
    EXPECT_FALSE(icon->getItem()) << "the sword would be sold in the gem's name";
    icon->setItemAtt(item(kGourd));
    EXPECT_EQ(labels(), "||");
    icon->setItemAtt(item(kGourd + 1));
    EXPECT_EQ(labels(), "|2阶0星|");

    ItemAttribute faceless = *item(kSword);
    faceless.icon = "missing.png";
    faceless.quality = 99;
    ASSERT_TRUE(NodeUtil::getBgImg(icon->find(8)));
    icon->setItemAtt(&faceless);
    loadPictures();
    EXPECT_FALSE(shows(icon, 3) || NodeUtil::getBgImg(icon->find(8))) << "it looks like the item before it";
    icon->setItemAtt(nullptr);

    icon->setItemIcon("");
    EXPECT_TRUE(showsPicture(icon, 3, "ui/icon/unknown_item.png"));
    EXPECT_FALSE(shows(icon, 8));
    icon->setItem(nullptr);
    EXPECT_FALSE(shows(icon, 3));
}

TEST_F(IconsTest, APictureThatComesLateIsDropped) {
    open();
    ItemIconCtl *reused = putItem(0), *cleared = putItem(1), *grey = putItem(2), *gone = putItem(3);
    engine::textures().load(item(kIron)->icon);
    for (ItemIconCtl* icon : {reused, cleared, grey, gone}) {
        icon->setItemAtt(item(kSword));
    }
    ASSERT_FALSE(shows(grey, 3));
    reused->setItemAtt(item(kIron));
    cleared->setItemAtt(nullptr);
    grey->setGray(true);
    gone->removeFromParent();
    engine::emptyAutoreleasePool();

    EXPECT_TRUE(showsPicture(reused, 3, item(kIron)->icon));
    EXPECT_FALSE(shows(cleared, 3));
    EXPECT_TRUE(showsPicture(grey, 3, item(kSword)->icon));
    EXPECT_EQ(grey->find<engine::Sprite>(3)->getColor(), engine::Rgb(120, 120, 120));
}

TEST_F(IconsTest, AnotherIconMayShowTheGoods) {
    open();
    ItemIconCtl *socket = putItem(0), *inner = putItem(1);
    const GoodsPtr gem = goods(kGem);
    socket->setItem1(gem, inner);
    EXPECT_TRUE(showsPicture(inner, 3, gem->record->icon));
    EXPECT_FALSE(shows(socket, 3));
    EXPECT_EQ(socket->getItem(), gem);
    socket->setItem1(nullptr, inner);
    EXPECT_FALSE(shows(inner, 3) || socket->getItemAtt());
}

TEST_F(IconsTest, ValuesStandForItems) {
    open();
    ItemIconCtl* icon = putItem();
    const std::pair<ValueIconShow, const char*> cases[] = {
        {ValueIcon_Gold, "元宝"},       {ValueIcon_GhostCrystal, "鬼灵晶"},  {ValueIcon_Stamina, "体力"},
        {ValueIcon_Experience, "经验"}, {ValueIcon_TrainingPills, "培养丹"}, {ValueIcon_Thefts, "铜币"}};
    for (auto [kind, name] : cases) {
        icon->setValueItem(kind);
        ASSERT_TRUE(icon->getItemAtt()) << name;
        EXPECT_STREQ(icon->getItemAtt()->Name, name);
    }
    icon->setItemAttGuid({});
    EXPECT_EQ(icon->getItemAtt(), item(1));
}

TEST_F(IconsTest, PathFormatsFromFilesAreChecked) {
    XString& entry = uiXml().PathFormat.at(int(PathFormat::QualityFrame));
    for (const char* bad : {"%s", "%d%d", "%n", "%*d", "%ld", "%1$d", "no", "50%"}) {
        entry = bad;
        EXPECT_STREQ(formatPath(PathFormat::QualityFrame, 3), "") << bad;
    }
    entry = "%%/%02u.png";
    EXPECT_STREQ(formatPath(PathFormat::QualityFrame, 3), "%/03.png");
}

TEST_F(IconsTest, ButtonsOfADescription) {
    using enum ItemDescFuncClassify;
    using Buttons = ItemDescButtons;
    ItemAttribute usableGem(*item(kGem)), keepsake(*item(kIron)), falseEgg(*item(402)),
        book(*item(kIron));
    usableGem.effector = falseEgg.effector;
    keepsake.disableSale = keepsake.disableAbandon = true;
    falseEgg.classify = ItemClassify_PetEgg;
    book.classify = 12;

    const struct {
        int place, screen;
        const ItemAttribute* item;
        std::optional<Buttons> buttons;
        bool hasGoods = true;
    } cases[] = {
        {1, 0, item(kSword), Buttons{Equip, Discard}},
        {1, 0, item(kPotion), Buttons{Discard, GoTo}},
        {1, 0, item(601), Buttons{Hatch, Discard}},
        {1, 0, item(603), Buttons{Use, Discard}},
        {1, 0, item(611), Buttons{Discard}},
        {1, 0, item(411), Buttons{UseAndClose, Discard}},
        {1, 0, item(412), Buttons{ComposeFragments, Discard}},
        {1, 0, &book, Buttons{OpenSkill, Discard}},
        {1, 0, &keepsake, Buttons{}},
        {1, 0, &falseEgg, {}},
        {1, 0, item(kSword), {}, false},
        {1, 1, item(kSword), Buttons{Sell}},
        {1, 1, &keepsake, Buttons{}},
        {1, 4, item(kSword), Buttons{}},
        {2, 0, item(kSword), Buttons{TakeOff}},
        {2, 3, item(kSword), Buttons{}},
        {5, 0, &usableGem, Buttons{Inlay, Compose, Use, Discard, ComposeAll}},
        {5, 0, item(kIron), Buttons{Discard}},
        {6, 0, item(kGem), Buttons{DismountGem, ComposeInlaid}, false},
        {7, 0, item(kBell), Buttons{EquipMagic, Discard}},
        {7, 0, item(kSword), Buttons{Discard}},
        {8, 0, item(kBell), Buttons{StarUpMagic, AdvanceMagic, TakeOffMagic}},
        {8, 0, item(kBell), {}, false},
        {12, 0, item(kIron), Buttons{Receive}, false},
        {4, 0, item(kPotion), Buttons{}, false},
    };
    for (const auto& one : cases) {
        EXPECT_EQ(itemDescButtons(ItemIconClassify(one.place), *one.item, one.hasGoods,
                                  InventoryScreenMode(one.screen)),
                  one.buttons)
            << "case " << &one - cases;
    }
}

TEST_F(IconsTest, ATapIsToldAndMayGoOnToTheRow) {
    open();
    auto* row = engine::make<Clickable<CommonNode>>();
    row->setContentSize(board->getContentSize());
    row->setListener(board, &Board::cast);
    board->addChild(row);
    auto* icon = UIXMLMgr::createNodeFromCommonCtlName<ItemIconCtl>("common_item_icon");
    row->addChild(icon, 0, 42);
    icon->setPosition({600, 300});
    Witness clicks(icon->clickEvent);
    auto tap = [&] { return play("tap 630,330\nwait 0.5") ? clicks.take() + board->take() : "no tap"; };

    EXPECT_EQ(tap(), "(42 1)");
    icon->passClickToParent = true;
    EXPECT_EQ(tap(), "(42 1)cast ");
    icon->setEnable(false);
    EXPECT_EQ(tap(), "cast ");
    row->setEnable(false);
    EXPECT_EQ(tap(), "");

    icon->CallBackDescLayer("nobody answers this");
    icon->CallBackDescLayer("itemcallback_Inlay");
    EXPECT_EQ(board->take(), "#42");
}

TEST_F(IconsTest, AParentHasOnePopupOfEachKind) {
    struct OfItems : CommonLayer {};
    struct OfPets : CommonLayer {};
    open();
    writeContent("popup.xml", R"(<popup t="3" zorder="9"/>)");
    auto* ofItems = sharedDescPopup<OfItems>(board, "popup.xml", "Test");
    auto* ofPets = sharedDescPopup<OfPets>(board, "popup.xml", "Test");
    ASSERT_TRUE(ofItems && ofPets);
    EXPECT_EQ(std::tuple(ofPets->getTag(), ofPets->getZ(), ofPets->isVisible()), std::tuple(9250, 9, false));
    EXPECT_EQ(sharedDescPopup<OfItems>(board, "popup.xml", "Test"), ofItems);
    EXPECT_EQ(sharedDescPopup<OfPets>(board, "popup.xml", "Test"), ofPets);
    EXPECT_FALSE(sharedDescPopup<Board>(board, "missing.xml", "Test"));

    EXPECT_FALSE(descParentOrScene(nullptr));
    auto* scene = engine::make<CommonScene>();
    scene->addChild(Node::create(), 0, 1);
    scene->setLayer(SceneLayer_Function, scene->getChildByTag(1));
    engine::director().replaceAllScenes(scene);
    frame();
    EXPECT_EQ(descParentOrScene(nullptr), scene->getChildByTag(1));
}

TEST_F(IconsTest, AShopRowShowsEachKindOfOffer) {
    open();
    auto* row = put<ItemIconCtlForSell>("shop_item_icon", 3);
    auto says = [&] {
        const Node* price = row->find(203);
        return text(row, 202) + "|" + text(row->find(201), 1) + "|" +
               (price->isVisible() ? text(price, 1) : "");
    };
    EXPECT_FALSE(row->setShopGoods(ItemSaleAttribute(), board));
    row->setShopGoods({.item = item(kPotion)->Guid, .count = 5, .moneyKind = 1, .price = 30, .swapItem = {}},
                      board);
    EXPECT_EQ(says(), "红花药水|5|30");
    row->setSaleButtonData(board, static_cast<MenuSelector>(&Board::noteTag));
    ASSERT_TRUE(play("tap \"购买\""));
    EXPECT_EQ(board->take(), "#503");

    row->setBuyBackItem(nullptr, board);
    EXPECT_EQ(says(), "||");
    row->setBuyBackItem(goods(402, 3), board);
    EXPECT_EQ(says(), "苦荞热茶|3|360");
    row->setShopGoods(
        {.item = item(kSword)->Guid, .count = 1, .price = 9, .swapItem = item(kIron)->Guid, .swapCount = 4},
        board);
    EXPECT_EQ(says(), "流云剑||4");
    EXPECT_TRUE(showsPicture(row->find(203), 3, item(kIron)->icon));
    row->setTreasureGoods(goods(kGem), board);
    EXPECT_EQ(says(), "二级赤焰石||0");
    IAPSaleAttribute offer;
    offer.title = "元宝";
    offer.price = "¥6";
    row->setShopGoods(offer, board);
    EXPECT_EQ(says(), "元宝||¥6");
    EXPECT_TRUE(row->getSaleButton());
}

TEST_F(IconsTest, AGiftListsItsContentsAndValuesInFull) {
    writeContent("db/itemattribute.xml", R"(<table>
        <item ID="6" Guid="00000006-0000-0000-0000-000000000006"/>
        <item ID="7" Guid="00000006-0000-0000-0000-000000000007"><Effector ID="2287744675520193663" Classify="20" Value="500; 0"/></item>
        <item ID="8" Guid="00000006-0000-0000-0000-000000000008"><Effector ID="11613241302283760305">
          <item GuidItem="00000006-0000-0000-0000-000000000007" ItemCount="2" DropRate="1000"/>
          <item GuidItem="00000006-0000-0000-0000-000000000999" ItemCount="1" DropRate="1000"/>
          <item GuidItem="00000006-0000-0000-0000-000000000008" ItemCount="120000" DropRate="1000"/>
        </Effector></item></table>)");
    theAtt.unload();
    open();
    auto* row = engine::make<AwardItemsUnit>();
    auto* grid = CommonGrid::createWithData({.columns = 4});
    row->addChild(grid, 0, AwardItemsUnit::kGridTag);

    row->initData({1, item(8)->Guid}, board);
    row->initData({1, item(8)->Guid}, board);
    std::string cells;
    for (Node* cell : grid->getUnits()) {
        cells +=
            std::to_string(findControl<ItemIconCtl>(cell, 101)->getItemAtt()->ID) + text(cell, 102) + " ";
    }
    EXPECT_EQ(cells, "6x1000 8x12万 ");
    row->initData({1, item(7)->Guid}, board);
    EXPECT_EQ(grid->getUnitCount(), 0);
    theAtt.unload();
}

TEST_F(IconsTest, ABossAwardPulsesWhenItRisesAndBrightensWhenClaimed) {
    open();
    auto* award = put<GlobalBossAwardCtl>("globalboss_award");
    award->setItemAttGuid(item(kGem)->Guid);
    auto pulses = [&](int state, unsigned count) {
        award->setAwardState(state, count, 10);
        frame(0.1f, 3);
        const bool grown = award->find(1)->getScaleX() > 1;
        frame(0.1f, 3);
        return grown;
    };
    auto light = [&] {
        return dynamic_cast<engine::Sprite&>(*NodeUtil::getBgImg(award->find(3))).getColor().r;
    };

    EXPECT_TRUE(pulses(0, 2));
    EXPECT_TRUE(pulses(1, 3));
    EXPECT_EQ(std::pair(light(), shows(award, 5)), std::pair(uint8_t(100), false));
    EXPECT_FALSE(pulses(2, 3));
    EXPECT_EQ(std::pair(light(), shows(award, 5)), std::pair(uint8_t(255), true));
    EXPECT_EQ(text(award, 1) + text(award, 6), "x310名");
}

// ---- Units

TEST_F(IconsTest, APetIconFollowsItsOwnPetOnly) {
    logIn([](ServerHero& lin) { lin.level = 30; });
    open();
    const auto fox = addPet(1, 9, 3, 2), turtle = addPet(2, 4, 0, 0);
    auto* icon = put<PetIconCtl>("common_pet_icon");
    icon->setLocked(true);
    icon->setEnable(false);
    icon->setBindUnit(fox);
    EXPECT_TRUE(showsPicture(icon, 11, "ui/quality/badge1.png") &&
                showsPicture(icon, 10, "ui/quality/frame3.png"));
    EXPECT_FALSE(shows(icon, 4));

    hero().OnLevelChanged(1, 25);  // the first buddy's, not the first pet's
    hero().pets->petEvent(turtle, PetEvent::Fed, 0, 0);
    EXPECT_EQ(text(icon, 6), "Lv9");
    fox->level = 10;
    hero().pets->petEvent(fox, PetEvent::Fed, 100, 9);
    EXPECT_EQ(text(icon, 6), "Lv10");

    Witness clicks(icon->clickEvent);
    ASSERT_TRUE(play("tap PetIconCtl"));
    EXPECT_EQ(clicks.take(), "(500 1)");

    icon->setBindUnit(turtle);
    EXPECT_FALSE(shows(icon, 10) || shows(icon, 11));
    icon->setBindUnit(nullptr);
    hero().pets->petEvent(turtle, PetEvent::Fed, 0, 0);
    EXPECT_FALSE(shows(icon, 3) || shows(icon, 6));
}

TEST_F(IconsTest, ABuddyIconAnswersAtOnceAndFollowsHisLevel) {
    logIn([](ServerHero& lin) { lin.level = 30; });
    open();
    auto *own = put<BuddyIconCtl>("common_buddy_icon"), *monk = put<BuddyIconCtl>("common_buddy_icon", 1);
    own->setBindUnit(app().leadHero);
    const auto buddy = addBuddy(1);
    monk->setBindUnit(buddy);
    hero().OnLevelChanged(buddy->teamIndex, 7);
    hero().singleValueEvent(SingleValue_Exp, 99, int(buddy->teamIndex));
    EXPECT_EQ(text(own, 1) + text(own, 6) + text(monk, 1) + text(monk, 6), "LinLv30了尘Lv7");
    EXPECT_TRUE(showsPicture(monk, 7, "ui/marks/profession1.png"));

    Witness clicks(monk->clickEvent);
    tapTwice(monk);
    EXPECT_EQ(clicks.take(), "(501 1)(501 2)");
    monk->setLocked(true);
    ASSERT_TRUE(play("tap 228,624\nwait 0.5"));
    EXPECT_EQ(clicks.take(), "");

    monk->setBindUnit(nullptr);
    own->removeFromParent();
    frame();
    hero().OnLevelChanged(buddy->teamIndex, 8);
    EXPECT_FALSE(shows(monk, 1) || shows(monk, 3) || shows(monk, 6) || shows(monk, 7));
}

TEST_F(IconsTest, AFamousCardReportsItsPartsAndItsBarEndsAtTheLastWish) {
    open();
    auto* card = put<FamousItemIconCtl>("common_famous_icon");
    card->famousId = 9;
    Witness clicks(card->clickEvent);
    ASSERT_TRUE(play("tap FamousItemIconCtl"));
    for (const char* name : {"btnExchange", "btnIcon2", "btnMeet"}) {
        (card->*card->getMenuSelectorFunc(name))(nullptr);
    }
    EXPECT_EQ(clicks.take(), "(9 1)(9 2)(9 5)(9 12)");

    auto* bar = card->find<engine::ProgressTimer>(9);
    card->SetPorgress(80, true);
    frame(0.1f, 9);
    EXPECT_EQ(bar->getPercentage(), 0);
    card->SetPorgress(30, false);
    frame(0.1f, 20);
    EXPECT_EQ(bar->getPercentage(), 30);

    card->setItemIcon("ui/icon/wine.png");
    EXPECT_TRUE(showsPicture(card, 0, "ui/icon/wine.png"));
    EXPECT_NEAR(card->find(0)->getBoundingBox().width, card->find(1)->getContentSize().width, 0.01);
}

TEST_F(IconsTest, ACeremonyIconHidesOnlyItsContents) {
    open();
    auto* icon = put<CeremonyIconCtl>("common_ceremony_icon");
    EXPECT_FALSE(shows(icon, 1) || shows(icon, 2));
    icon->setIcon("ui/icon/wine.png");
    icon->setName("酒");
    EXPECT_TRUE(showsPicture(icon, 1, "ui/icon/wine.png") && shows(icon, 2));
    icon->setVisible(false);
    EXPECT_TRUE(icon->isVisible() && !shows(icon, 1) && !shows(icon, 2));
}

// ---- Skills

TEST_F(IconsTest, ASkillIconShowsLevelKeyAndLock) {
    logIn();
    open();
    auto* icon = put<SkillIconCtl>("common_skill_unit");
    auto says = [&] {
        return text(icon, 2) + "|" + text(icon, 10) + "|" + text(icon, 4) + (shows(icon, 6) ? "?" : "");
    };
    const auto cleave = skill(1101);
    icon->setBindUnit(cleave);
    icon->setSkillUnitKey(3);
    EXPECT_EQ(says(), "开山|1|3");
    cleave->ReInitByAtt(record<SkillAttribute>(1102));
    icon->setBindUnit(cleave);
    icon->setSkillUnitKey(999);
    EXPECT_EQ(says(), "开山|2|√");
    icon->setSkillUnitKey(0);
    icon->setLocked(true);
    EXPECT_EQ(says(), "开山||");
    icon->setLocked(false);
    EXPECT_EQ(says(), "开山|2|");

    std::string events;
    icon->clickEvent += [&](SkillIconCtl*, unsigned event) { events += std::to_string(event); };
    ASSERT_TRUE(play("tap #500\nwait 0.5"));
    tapTwice(icon);
    EXPECT_EQ(events, "12");

    icon->setBindUnit(nullptr);
    icon->setLocked(false);
    EXPECT_EQ(says(), "||?");
    const SkillAttribute nameless;
    icon->setSkillAtt(&nameless);
    EXPECT_EQ(says(), "未命名技能|1|");
    EXPECT_TRUE(showsPicture(icon, 1, "ui/icon/skill.png"));
}

TEST_F(IconsTest, ASkillKeyCoolsDownAndFlashes) {
    open();
    auto* key = put<SkillKeyCtl>("common_skill_key");
    key->setSkillAtt(record<SkillAttribute>(1101));
    auto* cover = key->find<engine::ProgressTimer>(1001);
    auto grey = [&] {
        return dynamic_cast<engine::Sprite&>(*NodeUtil::getBgImg(key->find(1000))).getShader() ==
               engine::Shader::grey;
    };

    key->setCDMSecs(1500);
    frame(0.05f, 16);
    EXPECT_NEAR(cover->getPercentage(), 50, 5);
    key->setSkillAtt(record<SkillAttribute>(1102));
    EXPECT_TRUE(grey() && key->getRemainingSecs() > 0 && !shows(key, 1003));
    frame(0.05f, 19);
    EXPECT_TRUE(!grey() && key->getRemainingSecs() < 0 && shows(key, 1003) && !cover->isVisible());
    frame(0.05f, 10);
    EXPECT_FALSE(shows(key, 1003));

    key->setCDMSecs(200);
    key->setCDMSecs(0);
    frame(0.05f, 8);
    EXPECT_FALSE(grey() || shows(key, 1003) || cover->isVisible());
    key->setEnable(false);
    EXPECT_TRUE(cover->isVisible() && cover->getPercentage() == 100);
    key->setEnable(true);
    EXPECT_FALSE(cover->isVisible());
}

TEST_F(IconsTest, APotionKeyShowsItsPriceWhenThereAreNone) {
    open();
    auto* key = put<SkillKeyCtl>("common_skill_key");
    key->setCost(20);
    auto says = [&](unsigned count, bool showCost) {
        key->setItemCount(count, showCost);
        return text(key, 1011) + "|" + (shows(key, 1012) ? text(key->find(1012), 1) : "");
    };
    EXPECT_EQ(says(0, true), "0|20");
    EXPECT_EQ(says(3, true), "3|");
    EXPECT_EQ(says(0, false), "0|");
    EXPECT_EQ(says(SkillKeyCtl::kUncounted, true), "|20");
}

TEST_F(IconsTest, ASkillKeyInAndOutsideABattle) {
    logIn();
    open();
    auto* key = put<SkillKeyCtl>("common_skill_key");  // 80,572 to 168,660
    key->setBindUnit(skill(1101));
    key->setListener(board, &Board::cast, &Board::letGo);
    auto after = [&](const std::string& script) {
        return play(script + "\nwait 0.5") ? board->take() : "failed";
    };
    const std::string once = "tap 120,616";

    EXPECT_EQ(after(once), "cast release ");
    key->setUseInBattle(true);
    for (int slide = 0; slide < 2; ++slide) {
        EXPECT_EQ(after("drag 84,616 164,616 0.5"), "cast release ");
    }

    key->setUseInBattle(false);
    EXPECT_EQ(after(once), "cast ");
    tapTwice(key);
    EXPECT_EQ(board->take(), "release ");
    key->setBindUnit(nullptr);
    tapTwice(key);
    EXPECT_EQ(board->take(), "cast ");
    key->setEnable(false);
    EXPECT_EQ(after(once), "");
}

// ---- All looks side by side

class IconLooksTest : public IconsTest {
protected:
    void putAll() {
        logIn([](ServerHero& lin) { lin.level = 30; });
        open();
        putGoods();
        putUnits();
        putSkills();
        putRows();
        loadPictures();
    }

    void putGoods() {
        const GoodsPtr all[] = {goods(1, 9999), goods(kPotion, 12), goods(kGem, 3),
                                goods(kSword),  goods(202, 1, 13),  goods(723)};
        for (int column = 0; column < 6; ++column) {
            putItem(column)->setItem(all[column]);
        }
        board->find<ItemIconCtl>(503)->setChoose(true);
        putItem(6)->setLocked(true);
        ItemIconCtl* reserved = putItem(7);
        reserved->vipLevel = 5;
        reserved->setItemAtt(item(602), 2);
        reserved->setGray(true);
        auto* gift = put<ItemIconCtlWithCount>("lev_gift_icon_ctl", 8);
        gift->GetItemIconCtl()->setValueItem(ValueIcon_Gold);
        gift->SetCount(1280000);
        putItem(9)->setItemIcon("");
    }

    void putUnits() {
        put<PetIconCtl>("common_pet_icon", 0, 1)->setBindUnit(addPet(1, 28, 5, 5));
        auto* turtle = put<PetIconCtl>("common_pet_icon", 1, 1);
        turtle->setBindUnit(addPet(2, 3, 2, 1));
        turtle->setChoose(true);
        auto* lin = put<BuddyIconCtl>("common_buddy_icon", 2, 1);
        lin->setBindUnit(app().leadHero);
        lin->setChoose(true);
        put<BuddyIconCtl>("common_buddy_icon", 3, 1)->setBindUnit(addBuddy(2));
        put<BuddyIconCtl>("common_buddy_icon", 4, 1)->setLocked(true);
        auto* wine = put<CeremonyIconCtl>("common_ceremony_icon", 5, 1);
        wine->setIcon(item(511)->icon);
        wine->setName(item(511)->Name);
        auto* card = put<FamousItemIconCtl>("common_famous_icon", 7, 1);
        card->setItemIcon("role/scholar/head.png");
        card->SetQualityStr(formatPath(PathFormat::QualityFrame, 4));
        card->SetPorgress(60, false);
        setPartText(card, 6, "李白");
        setPartText(card, 7, "60/100");
        setPartText(card, 8, "知己");
    }

    void putSkills() {
        SkillIconCtl* icons[6];
        const unsigned ids[] = {1103, 1201, 1301, 1401, 1302, 0};
        for (int column = 0; column < 6; ++column) {
            icons[column] = put<SkillIconCtl>("common_skill_unit", column, 2);
            icons[column]->setBindUnit(skill(ids[column]));
        }
        icons[0]->setSkillUnitKey(2);
        icons[0]->setChoose(true);
        icons[1]->setSkillUnitKey(SkillIconCtl::kTickKey);
        icons[1]->setCanUpLev(true, true);
        icons[2]->setCanLearn(true);
        icons[3]->setLocked(true);
        icons[4]->setCanUpLev(true, false);

        for (int column = 0; column < 3; ++column) {
            put<SkillKeyCtl>("common_skill_key", column, 3)->setBindUnit(skill(ids[column]));
        }
        board->find<SkillKeyCtl>(531)->setCDMSecs(2500);
        board->find<SkillKeyCtl>(532)->setCDMSecs(800);
        auto* potion = put<SkillKeyCtl>("common_skill_key", 3, 3);
        potion->setSkillIcon(potion->find(SkillKeyCtl::kHolderTag));
        potion->setCost(20);
        potion->setItemCount(0, true);
    }

    void putRows() {
        const ItemSaleAttribute sale{.item = item(kPotion)->Guid, .count = 5, .price = 240, .swapItem = {}};
        put<ItemIconCtlForSell>("shop_item_icon", 6, 2)->setShopGoods(sale, board);
        put<ItemIconCtlForSell>("shop_item_icon", 6, 3)->setBuyBackItem(goods(kSword), board);
        for (int state = 0; state < 3; ++state) {
            auto* award = put<GlobalBossAwardCtl>("globalboss_award", state, 4);
            award->setItemAttGuid(item(712)->Guid);
            award->setAwardState(state, 3 - state, 1 + 10 * state);
        }
    }
};

TEST_F(IconLooksTest, InChinese) {
    putAll();
    EXPECT_TRUE(play(R"(wait 1
                        shot icons.png
                        expect #500"9999"
                        expect #504"3阶1星"
                        expect "x128万"
                        expect #510"Lv28"
                        expect #513"柳墨"
                        expect #521"↑"
                        expect #531"旋风斧"
                        expect #536"1200"
                        expect "21名")"));
}

TEST_F(IconLooksTest, InEnglish) {
    ASSERT_TRUE(__language_initialize("en"));
    putAll();
    EXPECT_TRUE(play(R"(wait 1
                        shot icons_en.png
                        expect #504"T3 ★1"
                        expect #521"↑"
                        expect "#21")"));
}

}  // namespace
