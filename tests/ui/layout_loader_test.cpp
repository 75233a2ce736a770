// From layout files to nodes: the order of building, the common attributes, backgrounds, and the base
// classes.
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/controls/CommonScene.h"
#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/controls/LinearLayoutLayer.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/common/split_string.h"
#include "engine/actions.h"
#include "engine/texture_cache.h"
#include "tests/game/game_test.h"
#include "tests/game/play.h"

using namespace Tarnhold;
using engine::Node, engine::Point, engine::Rect, engine::Rgb, engine::Size;

namespace {

// The one layout path that build writes to. Loaded layouts are kept by path, so a test that writes
// this file a second time gets the old content until the cache is dropped, either by
// app().uncacheFile or by reloading the common controls.
constexpr const char* kLayout = "ui/config/a.xml";

// Writes layout XML into the test's content, loads it through UIXMLMgr onto the running scene and
// hands back the dialog or node that comes of it, so that a test can set an attribute string
// against its result. Definitions given to setCommonControls hold for the later builds of the same
// test.
class Layouts : public GameTest {
protected:
    static Node* scene() { return engine::director().getRunningScene(); }

    // Replaces all earlier definitions, since the whole file is written anew. build passes common_
    // itself in here, which turns the assignment below into a self-assignment; std::string allows
    // that.
    void setCommonControls(const std::string& controls) {
        writeContent("ui/config/ui_config_common.xml", "<common>" + controls + "</common>");
        common_ = controls;
        uiXml().loadCommonXmlData();
    }

    // Yields null when the loader refuses the layout or when the dialog's initAfterCreate returns
    // false. Successful dialogs of one test pile up on the scene, as nothing here removes the one
    // before.
    template <class Dialog = CommonLayer>
    Dialog* build(const std::string& children, const std::string& rootAttributes = "") {
        setCommonControls(common_);  // forgets the last layout
        writeContent(kLayout, "<dialog " + rootAttributes + ">" + children + "</dialog>");
        return UIXMLMgr::createLayerWithXmlByPath<Dialog>(kLayout, scene());
    }

    // A node with these attributes in a parent of 400 x 200, beside #7, which is 40 x 20 at 10,10.
    CommonNode* place(const std::string& attributes) {
        // On an element with both, ctype beats common_type, so a ctype is added only where the
        // attributes don't name a definition. The check looks at the start of the string:
        // common_type has to be the first attribute. The parent stands at 100,100, which lets a
        // case tell the parent's coordinates from the dialog's.
        return build(R"(<child ctype="node" csize="400,200,0,0" position="1,1,100,100,0,0">
                          <child ctype="node" t="7" csize="40,20,0,0" position="1,1,10,10,0,0"/>
                          <child t="9" )" +
                     attributes + (attributes.starts_with("common") ? "" : R"( ctype="node")") + "/></child>")
            ->find<CommonNode>(9);
    }

    // The tags of a tree: 1(2 3) 4.
    static std::string treeOf(const Node* node) {
        // A leaf gets no parentheses, and a node without children gives an empty string. A child
        // without a t attribute shows up as 0.
        std::string tree;
        for (const Node* child : *node->getChildren()) {
            tree += (tree.empty() ? "" : " ") + std::to_string(child->getTag());
            if (child->getChildCount()) tree += "(" + treeOf(child) + ")";
        }
        return tree;
    }

private:
    // The definitions set last, which build writes again before each layout.
    std::string common_;
};

// ---- Building

TEST_F(Layouts, ChildrenAreBuiltInOrderAndFaultyOnesLeftOut) {
    // One sound definition and two that can't be built: one names no type, the other a type that
    // no loader knows.
    setCommonControls(R"(<child name="pair" ctype="node" t="5">
                           <child ctype="node" t="1"/><child ctype="node" t="2"/></child>
                         <child name="untyped"/> <child name="odd" ctype="odd"/>)");
    // The definition's children come before those of the element that uses it, hence 5(1 2 3), and
    // an empty t leaves the definition's tag alone. At the top level a faulty child is skipped and
    // the next one is still tried. Inside a node, building stops at the first faulty child: the
    // fifth case gives 1(2) and not 1(2 0), though a sound node follows the odd one.
    const std::pair<const char*, const char*> cases[] = {
        {R"(<child common_type="pair"><child ctype="node" t="3"/></child>)", "5(1 2 3)"},
        {R"(<child common_type="pair" t="6"/><child common_type="pair" t=""/>)", "6(1 2) 5(1 2)"},
        {R"(<child ctype="node" common_type="pair"/><other ctype="node" t="1"/><!-- x -->)", "0"},
        {R"(<child/><child common_type="none"/><child common_type="untyped"/><child common_type="odd"/>
            <child ctype="scene"/><child ctype="sprite"/><child ctype="node" t="1"/>)",
         "1"},
        {R"(<child ctype="node" t="1"><child ctype="node" t="2"/><child ctype="odd"/><child ctype="node"/></child>
            <child ctype="node" t="4"/>)",
         "1(2) 4"},
    };
    for (const auto& [children, tree] : cases) {
        const CommonLayer* dialog = build(children);
        ASSERT_TRUE(dialog) << children;
        EXPECT_EQ(treeOf(dialog), tree) << children;
    }
    // Without a parent the control is still built. Its own tag doesn't appear here because treeOf
    // lists only what lies below the node it is given.
    EXPECT_EQ(treeOf(UIXMLMgr::createCommonCtrlByName("pair")), "1 2");
    EXPECT_TRUE(UIXMLMgr::createNodeFromCommonCtlName<CommonClickedNode>("pair"));
    // The definition's ctype decides which class is made. One that isn't of the class asked for
    // gives null, not a converted node.
    EXPECT_FALSE(UIXMLMgr::createNodeFromCommonCtlName<CommonLayer>("pair")) << "no CommonNode";
    EXPECT_FALSE(UIXMLMgr::createCommonCtrlByName("none"));
}

TEST_F(Layouts, ADialogThatFailsLeavesNothingBehind) {
    // Refuses to exist without a CommonNode tagged 2. The hook runs once the children are built,
    // so it can look for them, and its false makes the whole creation fail.
    struct Demanding : CommonLayer {
        bool initAfterCreate() override { return need(part, 2); }
        CommonNode* part = nullptr;
    };
    // Unlike the skipped children of the test above, the faulty one comes last here, and that
    // fails the dialog as a whole.
    EXPECT_FALSE(build(R"(<child ctype="node"/><child ctype="odd"/>)"));
    EXPECT_FALSE(build("<child"));
    // The tag is there but on a layer, and a layer is no CommonNode, so the typed search fails.
    EXPECT_FALSE(build<Demanding>(R"(<child ctype="layer" t="2"/>)"));
    // The search doesn't look below a node tagged -1. The last build of this test has the same
    // tree without that tag, and there #2 is found.
    EXPECT_FALSE(build<Demanding>(R"(<child ctype="node" t="-1"><child ctype="node" t="2"/></child>)"));
    // This has to come before the build that succeeds, which leaves its dialog on the scene.
    EXPECT_EQ(scene()->getChildCount(), 0);
    EXPECT_TRUE(build<Demanding>(R"(<child ctype="node"><child ctype="node" t="2"/></child>)"));
}

TEST_F(Layouts, ARootTakesItsDefinitionButNotItsOwnTint) {
    // The definition brings a z order, an opacity and a child, while the root itself sets a tag,
    // an opacity and a rotation. Of the root's own three only the tag counts: opacity stays 90
    // rather than 5, and the rotation stays 0.
    setCommonControls(
        R"(<child name="frame" ctype="layer" zorder="3" opa="90"><child ctype="node" t="1"/></child>)");
    CommonLayer* dialog =
        build(R"(<child ctype="node" t="2"/>)", R"(common_type="frame" t="8" opa="5" rotate="9")");
    EXPECT_EQ(treeOf(scene()), "8(1 2)");
    EXPECT_EQ(dialog->getZ(), 3);
    EXPECT_EQ(dialog->getOpacity(), 90);
    EXPECT_EQ(dialog->getRotation(), 0);
    // A child with an unknown common_type is left out, but a root with one is still built.
    EXPECT_TRUE(build("", R"(common_type="none")"));
}

TEST_F(Layouts, ADefinitionThatHoldsItselfTwiceComesToAnEnd) {
    // Each ring asks for two more, so without a limit the building would never end.
    setCommonControls(R"(<child name="ring" ctype="node" t="1">
                           <child common_type="ring"/><child common_type="ring"/></child>)");
    const std::string tree = treeOf(build(R"(<child common_type="ring"/><child common_type="ring" t="2"/>)"));
    // Each use comes to 32 nodes. The first has 32 tagged 1; the outermost of the second is tagged
    // 2 by its own attribute, which leaves 31. Counting digits counts nodes here because both tags
    // have a single digit.
    EXPECT_EQ(std::ranges::count(tree, '1'), 32 + 31);
    EXPECT_EQ(std::ranges::count(tree, '2'), 1);
}

// A dialog that records which buttons reached it. The macro makes it look up a callback's name in
// its own table and leave other names, such as btnClose, to CRuleLayer.
struct Counter : CRuleLayer {
    LAYOUT_CALLBACKS(Counter, CRuleLayer);
    // Appends the tag of the tapped button, so the string also shows the order and any double
    // call.
    void count(engine::Object* sender) { tapped += std::to_string(sender->asNode()->getTag()); }
    std::string tapped;
};
// Names are matched with their case: a button that asks for Count doesn't reach this entry.
const CallbackTable<Counter> Counter::callbacks = {{"count", &Counter::count}};

TEST_F(Layouts, AButtonCallsTheNearestNodeThatKnowsItsName) {
    // The key asks for count, which the page doesn't know, so #1 in the page is answered by the
    // dialog around it. Button #2 asks for btnClose, which the page does know, so the page closes
    // and the dialog stays. The buttons are 90 wide and start 100 apart, so no tap can hit two of
    // them.
    setCommonControls(R"(<child name="key" ctype="lbbtn" csize="90,90,0,0" str="x" callback="count"/>
                         <child name="page" ctype="layer">
                           <child common_type="key" t="1" position="1,1,100,0,0,0"/>
                           <child common_type="key" t="2" position="1,1,200,0,0,0" callback="btnClose"/></child>)");
    auto* dialog = build<Counter>(R"(<child common_type="key" t="3" position="1,1,0,0,0,0" callback="Count"/>
                                     <child common_type="key" t="4" position="1,1,300,0,0,0" callback="btnClose"/>)");
    // The page has to hang below the dialog, as the search for an answer goes outward from the
    // button.
    auto* page = UIXMLMgr::createNodeFromCommonCtlName<CRuleLayer>("page", dialog);
    // #2 comes last because it hides the page, and #1 with it.
    ASSERT_TRUE(play("tap #1\ntap #3\ntap #2"));
    EXPECT_EQ(dialog->tapped, "1");
    EXPECT_FALSE(page->isVisible());
    ASSERT_TRUE(play("tap #4"));
    EXPECT_FALSE(dialog->isVisible());
}

// The layout gives this button neither a callback nor a sound. The dialog supplies the first after
// the building, and the sound that is then heard is the default one.
TEST_F(Layouts, AButtonWhoseDialogSetsTheClickIsHeardLikeTheOthers) {
    auto* dialog =
        build<Counter>(R"(<child ctype="lbbtn" t="1" csize="90,90,0,0" position="1,1,0,0,0,0" str="x"/>)");
    auto* button = findControl<engine::MenuItem>(dialog, 1);
    onClick(*button, {dialog, &Counter::count});
    button->setEnabled(true);
    ASSERT_TRUE(play("tap #1"));
    EXPECT_EQ(dialog->tapped, "1");
    // The history holds resolved paths, so the expected name has to go through the same lookup.
    EXPECT_TRUE(app().effectHistory.contains(app().GetAudioRealPath("sound/click.wav")));
}

TEST_F(Layouts, FilesAreKeptUntilAnUpdate) {
    // Puts the layout into the cache; the next write changes the file but not what is loaded from
    // it.
    build(R"(<child ctype="node" t="1"/>)");
    writeContent(kLayout, R"(<scene><child ctype="node" t="2"/></scene>)");
    EXPECT_EQ(treeOf(CommonScene::createWithXml(kLayout)), "1");
    // Drops this one file. The write further down does without it, since reloading the common
    // controls forgets the layouts too.
    app().uncacheFile(kLayout);
    EXPECT_EQ(treeOf(CommonScene::createWithXml(kLayout)), "2") << "the server has sent a new one";

    writeContent(kLayout, R"(<scene><child ctype="node" t="3"/></scene>)");
    // Tag 0 is listed twice and the later path wins. The entry without a path makes the loading
    // report false, yet the entries before it are kept, which the screen below relies on.
    writeContent("ui/config/scene_path_config.xml",
                 R"(<s><scene t="0" path="x"/><scene t="0" path="ui/config/a.xml"/><scene t="5"/></s>)");
    // Commas, semicolons and white space all part the entries, and the empty pieces between them
    // are dropped.
    writeContent("ui/config/ui_data.xml", "<d><IconStr> a,;b\n\tc </IconStr></d>");
    EXPECT_FALSE(uiXml().loadSceneXmlPath()) << "the last one has no path";
    EXPECT_TRUE(uiXml().loadCommonXmlData());
    EXPECT_TRUE(uiXml().loadUIDataXml());
    // Nobody gives this screen a tag, so initWithXml looks up the path listed for 0.
    auto* screen = engine::make<CommonScene>();
    EXPECT_TRUE(screen->initWithXml());
    EXPECT_EQ(treeOf(screen), "3");
    EXPECT_FALSE(uiXml().getSceneXMLByTag(5));
    EXPECT_EQ(uiXml().IconStr, (std::vector<XString>{"a", "b", "c"}));
    // An index outside the list, above or below, reads as an empty string instead of going past
    // the end.
    EXPECT_EQ(uiXml().IconStr[3], "");
    EXPECT_EQ(uiXml().IconStr[-1], "");
    // A list that the data file doesn't mention is empty, and that is no reason for the loading to
    // fail.
    EXPECT_TRUE(uiXml().VipRingImgPath.empty());
}

// ---- Attributes

TEST_F(Layouts, SizeScaleAndPosition) {
    // As large as #7 and directly to its right: #7 starts at 10 and is 40 wide, so x is 50.
    setCommonControls(R"(<child name="beside" ctype="node" csize="0,0,1,1" csize_ref_node="7"
                                position="3,1,0,0,0,0" pos_ref_node="7"/>)");
    // A size is an amount plus a share of the reference, by default the parent: -20 + 1 * 400 =
    // 380. A fifth number derives the height from the width, 100 * 0.5 = 50, and a negative one
    // the width from the height, 30 * 2 = 60. Scale mode 1 stretches both axes to their targets, 2
    // follows the width (200 / 100 = 2) and 3 the height: 5 + 20 = 25 over 50 gives 0.5. An
    // unknown reference or a wrong count of numbers leaves the attribute without effect.
    const std::pair<const char*, Rect> cases[] = {
        {R"(csize="-20,0,1,0.5")", {0, 0, 380, 100}},
        {R"(csize="100,0,0,0,0.5")", {0, 0, 100, 50}},
        {R"(csize="0,30,0,0,-2,9")", {0, 0, 60, 30}},
        {R"(csize="0,0,1,1" csize_ref_node="-5")", {0, 0, 1152, 720}},
        {R"(csize="0,0,1,1" csize_ref_node="-12")", {0, 0, 1280, 720}},
        {R"(csize="9,9,0,0" csize_ref_node="8")", {}},
        {R"(csize="9,9,0")", {}},
        {R"(csize="100,50,0,0" scale="1,0,0,1,1")", {0, 0, 400, 200}},
        {R"(csize="100,50,0,0" scale="2,200,0,0,0" position="9,9,-10,-10,0,0" ap_x="0.25")",
         {190, 90, 200, 100}},
        {R"(csize="100,50,0,0" scale="3,0,5,0,1" scale_ref_node="7")", {0, 0, 50, 25}},
        {R"(csize="100,50,0,0" scale="2,200,0,0,0" scale_ref_node="0")", {0, 0, 100, 50}},
        {R"(csize="100,50,0,0" scale="4,200,0,0,0")", {0, 0, 100, 50}},
        {R"(csize="0,50,0,0" scale="1,0,0,1,1" position="1,1,5,5,0,0")", {5, 5, 0, 200}},
        {R"(csize="100,50,0,0" position="5,5,0,0,0,0" ap_y="1")", {150, 75, 100, 50}},
        {R"(csize="100,50,0,0" position="1,1,0,0,0,0" pos_ref_node="0")", {-100, -100, 100, 50}},
        {R"(position="0,12,1,2,0.5,1" pos_size_ref_node="7")", {21, 22, 0, 0}},
        {R"(position="5,5,0,0,0,0" pos_size_ref_node="8")", {}},
        {R"(position="5,5,0,0,0")", {}},
        {R"(common_type="beside")", {50, 10, 40, 20}},
        // The reference goes with its attribute.
        {R"(common_type="beside" csize="0,0,1,1" pos_ref_node="0")", {50, 10, 400, 200}},
    };
    // Positions place the scaled box whatever its anchor. Mode 9 measures from the far edge, 400 -
    // 200 - 10 = 190, and mode 5 centres, (400 - 100) / 2 = 150. With pos_size_ref_node the shares
    // are taken of that node's size, 1 + 0.5 * 40 = 21, while the origin stays the parent's. In
    // the last case the element's csize drops the definition's reference and so fills the parent,
    // whereas its pos_ref_node, given without a position, is ignored.
    for (const auto& [attributes, box] : cases) {
        const Rect got = place(attributes)->getBoundingBox();
        EXPECT_EQ(got, box) << attributes << ": " << got.x << ',' << got.y << ' ' << got.width << 'x'
                            << got.height;
    }
}

TEST_F(Layouts, AControlThatIsBuiltInAGrowingPanelLiesWhereItBelongs) {
    setCommonControls(R"(<child name="row" ctype="node" csize="100,50,0,0" position="5,5,0,0,0,0"/>)");
    CommonNode* panel = place(R"(csize="0,0,1,1")");
    // Scaling must not enter into the layout: centring uses the panel's own 400 x 200, so x is
    // (400 - 100) / 2 = 150 however small the panel is drawn at the moment.
    panel->setScale(0.1f);
    EXPECT_EQ(UIXMLMgr::createCommonCtrlByName("row", panel)->getPosition(), (Point{150, 75}));
}

TEST_F(Layouts, TouchWords) {
    // For touch the definition wins over the element that uses it, even when it is the empty
    // string; plain says nothing, so there the element's own word counts.
    setCommonControls(
        R"(<child name="dragged" ctype="node" touch="drag"/><child name="deaf" ctype="node" touch=""/>
                         <child name="plain" ctype="node"/>)");
    // A bare list or one with = starts from 0x20000e00 and adds the bits of its words, so click
    // gives 0x20000e01. A leading + or - changes the default 0x60000000 instead: -child takes
    // 0x40000000 away, and the drag beside it clears bits that weren't set. Empty words are
    // skipped, and Push with a capital adds nothing.
    const std::pair<const char*, uint32_t> cases[] = {
        {"", 0x60000000},
        {R"(touch="")", 0},
        {R"(touch="click;;dclick;Push")", 0x20000e03},
        {R"(touch="=child")", 0x60000e00},
        {R"(touch="sliding;push;keymenu")", 0x20200e3c},
        {R"(touch="+keyback")", 0x60100000},
        {R"(touch="+")", 0x60000000},
        {R"(touch="-child;drag")", 0x20000000},
        {R"(common_type="dragged" touch="click")", 0x20000fc0},
        {R"(common_type="deaf" touch="click")", 0},
        {R"(common_type="plain" touch="click")", 0x20000e01},
    };
    for (const auto& [attributes, word] : cases)
        EXPECT_EQ(place(attributes)->getTouchFlags(), word) << attributes;
}

TEST_F(Layouts, ColourAndOpacityReachTheChildren) {
    // The raw string needs a delimiter of its own, since the action ends in a bracket and a quote,
    // which would close a plain one. Components are cut to a byte: 259 - 256 = 3 and 300 - 256 =
    // 44.
    CommonLayer* dialog =
        build(R"x(<child ctype="node" t="1" color3="1,2,259" opa="300" rotate="30" visible="0"
                                          action="moveby(0.1,8,0)">
                                     <child ctype="node" t="2" color3="9,9,9" visible="1"/></child>
                                   <child ctype="node" t="3" color3="1,2"/>)x");
    auto *outer = dialog->find<CommonNode>(1), *inner = dialog->find<CommonNode>(2);
    // The outer node's colour replaces the 9,9,9 that the inner one set for itself. Visibility
    // isn't handed down in this way: the inner node keeps its own flag.
    EXPECT_EQ(inner->getColor(), (Rgb{1, 2, 3}));
    EXPECT_EQ(inner->getOpacity(), 44);
    EXPECT_EQ(outer->getRotation(), 30);
    EXPECT_FALSE(outer->isVisible());
    EXPECT_TRUE(inner->isVisible());
    // Two numbers make no colour, so the default stays.
    EXPECT_EQ(dialog->find<CommonNode>(3)->getColor(), Rgb());
    // Three frames of 0.1 seconds outlast the action, which then has moved the node by its full 8.
    frame(0.1f, 3);
    EXPECT_EQ(outer->getPosition(), (Point{8, 0}));
}

// ---- Backgrounds

TEST_F(Layouts, ABackgroundCoversItsNodeWhenEverItComes) {
    setCommonControls(
        R"(<child name="framed" ctype="node" bg9Img="ui/parts/row.png" bgExpandRect="1,2,3,4"/>)");
    // The flag tells whether the background is there before any picture has been loaded in the
    // background. Order matters: the second case finds the texture that the first one fetched. An
    // explicit bgsyn or a bgRect makes the loader fetch the picture on the spot.
    const std::pair<const char*, bool> cases[] = {
        {R"(common_type="framed")", false},
        {R"(common_type="framed")", true},  // cached by now
        {R"(bgImg="ui/icon/axe.png" bgExpandRect="1,2,3,4")", false},
        {R"(bgImg="ui/icon/bag.png" bgExpandRect="1,2,3,4" bgsyn="1")", true},
        {R"(bgImg="ui/icon/fan.png" bgExpandRect="1,2,3,4" bgRect="0,0,8,8")", true},
    };
    for (const auto& [attributes, atOnce] : cases) {
        const CommonNode* node = place(attributes + std::string(R"( csize="60,58,0,0" opa="70")"));
        EXPECT_EQ(NodeUtil::getBgImg(node) != nullptr, atOnce) << attributes;
        loadPictures();
        Node* background = NodeUtil::getBgImg(node);
        ASSERT_TRUE(background) << attributes;
        // The four numbers widen the box to the left, bottom, right and top: 60 + 1 + 3 = 64 wide
        // and 58 + 2 + 4 = 64 high, starting at -1,-2.
        EXPECT_EQ(background->getBoundingBox(), Rect(-1, -2, 64, 64)) << attributes;
        EXPECT_EQ(background->getZ(), -2);
        // The opacity was set before a late picture arrived and has to reach it all the same.
        EXPECT_EQ(dynamic_cast<engine::Tintable*>(background)->getOpacity(), 70) << attributes;
    }
    // A 0 in the element takes the definition's background away.
    EXPECT_EQ(place(R"(common_type="framed" bg9Img="0")")->getChildCount(), 0);
}

TEST_F(Layouts, ABackgroundThatComesLateIsAsFaintAsItsLabel) {
    // The second round finds the texture cached by the first, so the same layout goes both ways.
    for (const char* when : {"late", "at once"}) {
        const auto* label =
            build(R"(<child ctype="label" t="1" opa="70" color3="1,2,3" bg9Img="ui/parts/row.png"/>)")
                ->find(1);
        EXPECT_EQ(NodeUtil::getBgImg(label) != nullptr, when == std::string("at once"));
        loadPictures();
        const auto* background = dynamic_cast<engine::Tintable*>(NodeUtil::getBgImg(label));
        ASSERT_TRUE(background);
        EXPECT_EQ(background->getOpacity(), 70) << when;
        // Only the opacity is passed on; the label's colour belongs to its text.
        EXPECT_EQ(background->getColor(), Rgb()) << when;
    }
}

TEST_F(Layouts, OnlyTheLastBackgroundThatWasAskedForComes) {
    // Neither node has a parent, so they are held here to outlive the loading. The third node of
    // the loop isn't held, and its request has to cope if it is gone by the time the picture
    // comes.
    const engine::Held<Node> replaced = Node::create(), removed = Node::create();
    for (Node* node : {replaced.get(), removed.get(), Node::create()})
        NodeUtil::createBgImage(node, "ui/icon/axe.png");
    // The waiting request for the axe must not replace this picture when it is done.
    EXPECT_TRUE(NodeUtil::createBgImageNoDelay(replaced, "ui/icon/bag.png", {}, -2, kBackgroundTag, true));
    // An empty path makes no background and also calls off the request that is still waiting.
    EXPECT_FALSE(NodeUtil::createBgImage(removed, ""));
    loadPictures();

    auto* background = dynamic_cast<engine::Sprite*>(NodeUtil::getBgImg(replaced));
    EXPECT_EQ(background->getTexture(), engine::textures().load("ui/icon/bag.png"));
    // The grey comes from the last argument of the call above.
    EXPECT_EQ(background->getColor(), (Rgb{120, 120, 120}));
    EXPECT_EQ(replaced->getChildCount(), 1);
    EXPECT_EQ(removed->getChildCount(), 0);
}

// ---- Containers and small things

TEST_F(Layouts, ALinearLayoutPlacesItsChildrenFromTheTopLeft) {
    struct Case {
        // 1 makes a column and 0 a row, both without regard to the room; -1 fills rows and 2 fills
        // columns, each starting a new one when the room is used up.
        int direction;
        Size taken;
        Point first, last;
    };
    // Three children of 60 x 20 remain, with gaps of 10 and 5. The column is 3 * 20 + 2 * 5 = 70
    // high, the row 3 * 60 + 2 * 10 = 200 wide. In a room of 150 x 50 two fit side by side (130)
    // or one above the other (45), and #4 opens the second row or column.
    for (const Case& c : {Case{1, {60, 70}, {0, 50}, {0, 0}}, Case{0, {200, 20}, {0, 0}, {140, 0}},
                          Case{-1, {130, 45}, {0, 25}, {0, 0}}, Case{2, {130, 45}, {0, 25}, {70, 25}}}) {
        auto* layer = LinearLayoutLayer::create();
        layer->setContentSize({150, 50});
        layer->setDirection(c.direction);
        layer->setSpacing({10, 5});
        // With the texture in the cache the background is there at once, so the layout has to
        // leave it out of the line.
        engine::textures().load("ui/parts/row.png");
        NodeUtil::createBgImage(layer, "ui/parts/row.png", Rect(), Rect(), Rect(), kBackgroundZ,
                                kBackgroundTag);
        layer->Relayout();  // while it is empty, as the loader does: the room stays
        for (int tag : {1, 2, 3, 4}) {
            layer->addChild(Node::create(), 0, tag);
            layer->find(tag)->setContentSize({60, 20});
        }
        layer->sortChildren();
        // The second sorting must close the gap and still wrap at the original room, though the
        // first one has already changed the content size.
        layer->removeChildByTag(2);
        layer->sortChildren();
        EXPECT_EQ(layer->getContentSize(), c.taken) << c.direction;
        EXPECT_EQ(layer->find(1)->getPosition(), c.first) << c.direction;
        EXPECT_EQ(layer->find(4)->getPosition(), c.last) << c.direction;
        EXPECT_EQ(NodeUtil::getBgImg(layer)->getBoundingBox(), Rect({}, c.taken)) << c.direction;
    }
}

TEST_F(Layouts, AClipLayerInAnotherLeavesTheOuterClipInForce) {
    // Outer is drawn after the inner clip has ended and lies outside it, so it shows only if the
    // 300 x 300 clip is back in force. Beyond proves that clipping wasn't simply switched off.
    build(R"(<child ctype="clip_layer" csize="300,300,0,0">
               <child ctype="clip_layer" csize="100,100,0,0">
                 <child ctype="label" str="inner" position="1,1,10,10,0,0"/>
                 <child ctype="label" str="beside" position="1,1,150,10,0,0"/></child>
               <child ctype="label" str="outer" position="1,1,150,150,0,0"/>
               <child ctype="label" str="beyond" position="1,1,400,150,0,0"/></child>)");
    EXPECT_TRUE(play("expect \"inner\"\nexpect \"outer\"\ngone \"beside\" 0\ngone \"beyond\" 0"));
}

TEST_F(Layouts, ASpriteShowsTheFirstFrameOfAnAnimationFile) {
    // The picture's path is relative to the animation file, and the numbers are shares of the
    // picture. A semicolon with a space serves as well as a comma.
    writeContent("ui/a.tpxml", R"(<a File="parts/slot.png"><RelativeParams>
                                    <Texture Locate="0.5; 0.25" Size="0.25,0.5"/></RelativeParams></a>)");
    writeContent("ui/b.tpxml", R"(<a File="parts/slot.png"><RelativeParams/></a>)");
    const Size whole = CommonSprite::createWithFile("ui/parts/slot.png")->getContentSize();
    // The extension is recognised, and the file found, whatever the case of its letters.
    CommonSprite* sprite = CommonSprite::createWithFile("ui/a.TPXML");
    ASSERT_TRUE(sprite);
    EXPECT_EQ(sprite->getTextureRect(),
              Rect(whole.width / 2, whole.height / 4, whole.width / 4, whole.height / 2));
    // A file that names no frame gives null.
    EXPECT_FALSE(CommonSprite::createWithFile("ui/b.tpxml"));

    scene()->addChild(sprite);
    sprite->storedAction = engine::MoveBy::create(1, {10, 0});
    sprite->runAction(sprite->storedAction);
    sprite->actionEnd();
    frame(0.5f, 7);
    EXPECT_FLOAT_EQ(sprite->getPosition().x, 30);
}

TEST(SplitString, EmptyPartsAndWordsCountAsZero) {
    std::vector<int> numbers{7};
    // The old 7 is cleared first. An empty part or a word counts as 0 and 3y as 3, but nothing is
    // added after the final comma, which makes five.
    EXPECT_EQ(SplitStringToIntVector(",-1,,x,3y,", ',', numbers), 5);
    EXPECT_EQ(numbers, (std::vector{0, -1, 0, 0, 3}));
    // With the last argument set, empty parts are left out instead of counting as 0.
    EXPECT_EQ(SplitStringToIntVector(",1,,2", ',', numbers, true), 2);
    EXPECT_EQ(SplitStringToIntVector(nullptr, ',', numbers), 0);
    Rgb colour;
    engine::Rgba withAlpha;
    // The count of numbers has to match, and a refusal leaves the colour as it was.
    EXPECT_FALSE(SplitStringToColor3B("1,2,3,4", colour));
    EXPECT_TRUE(SplitStringToColor4B("1,2,3,4", withAlpha));
    EXPECT_EQ(colour, Rgb());
    EXPECT_EQ(withAlpha, engine::Rgba(1, 2, 3, 4));
}

// ---- Dialogs and screens

TEST_F(Layouts, APopupIsAnimatedExceptForItsFirstHide) {
    auto* popup =
        build<CRuleLayer>(R"(<child ctype="layer" t="70996" opa="100"/><child ctype="layer" t="70997"/>)",
                          R"(popup="1" touch="keyback")");
    auto *mask = popup->find<CommonLayer>(70996), *panel = popup->find<CommonLayer>(70997);
    // The layout has just been built and nobody has seen the popup yet, so this hide takes effect
    // without frames passing.
    popup->setVisible(false);
    EXPECT_FALSE(popup->isVisible());

    // The second round shows that closing puts scale and opacity back in a state to open from; the
    // mask has to return to the 100 of its layout.
    for (int opening = 0; opening < 2; ++opening) {
        popup->setVisible(true);
        EXPECT_FLOAT_EQ(panel->getScaleX(), 0.1f);
        EXPECT_EQ(mask->getOpacity(), 0);
        frame(0.1f, 5);
        EXPECT_EQ(panel->getScaleX(), 1);
        EXPECT_EQ(mask->getOpacity(), 100);

        // A back key that comes through a hook is not meant for the popup and leaves it open.
        popup->qmOnNativeTouchEvent({}, engine::touch::kBackKey | engine::touch::kThroughHook, nullptr);
        frame(0.1f, 5);
        EXPECT_TRUE(popup->isVisible());
        popup->qmOnNativeTouchEvent({}, engine::touch::kBackKey, nullptr);
        frame(0.1f, 2);
        EXPECT_TRUE(popup->isVisible());
        // A second hide while the first is running neither restarts nor shortens it.
        popup->setVisible(false);  // the player is impatient
        EXPECT_EQ(mask->getOpacity(), 50) << "the darkness goes as the panel does";
        frame(0.1f);
        EXPECT_FALSE(popup->isVisible());
    }

    popup->setVisible(true);
    // Another scene covers the popup in the middle of its opening; once it is back, the animation
    // has to run to its end.
    engine::director().pushScene(engine::Scene::create());
    frame();
    engine::director().popScene();
    frame(0.1f, 5);
    EXPECT_EQ(panel->getScaleX(), 1) << "a battle came between";

    // Without the mask the animation lacks one of its two parts, so hiding is immediate. The
    // pointer isn't used after this line.
    mask->removeFromParent();
    popup->setVisible(false);
    EXPECT_FALSE(popup->isVisible()) << "there is nothing to animate";
}

// Its layout knows nothing of where the panel stands.
TEST_F(Layouts, APageLiesInTheWholeDialogThoughItComesWithThePanel) {
    // A panel with another anchor has its origin elsewhere, and the page must land at the same
    // place with both.
    for (const char* anchor : {"", R"( ap_x="0.5" ap_y="0.5")"}) {
        auto* dialog =
            build(std::string(R"(<child t="70997" csize="600,400,0,0" position="5,5,30,-20,0,0")") + anchor +
                  R"( ctype="node"/><child t="70996" ctype="layer"/>)");
        EXPECT_EQ(dialog->getPageGround(), dialog) << "it doesn't pop in";
        dialog->isPopup = true;
        dialog->getPanel()->setScale(0.1f);  // it is just popping in
        // The page uses the same path as the dialog, whose layout would otherwise still be in the
        // cache.
        setCommonControls("");
        writeContent(kLayout, R"(<page csize="100,50,0,0" position="1,1,10,20,0,0"/>)");
        const auto* page = UIXMLMgr::createLayerWithXmlByPath<CommonLayer>(kLayout, dialog->getPageGround());
        // At a tenth of the size the page's 100 units span about 10 on the screen: it grows with
        // the panel.
        EXPECT_LT(page->toWorld({100, 0}).x - page->toWorld({}).x, 11);
        dialog->getPanel()->setScale(1);
        // At full size the page stands where its own layout puts it in the whole dialog, without
        // the panel's offset of 30,-20.
        EXPECT_EQ(page->toWorld({}), Point(10, 20)) << anchor;
        // Asking again gives the ground that already exists, not a second one.
        EXPECT_EQ(dialog->getPageGround(), page->getParent());
    }
}

TEST_F(Layouts, UnusedTexturesGoThreeSecondsAfterTheirScreen) {
    // A purge still due from an earlier screen could otherwise take the texture before its time.
    frame(1, 5);  // the screens of the launch have had their purge
    for (bool keep : {true, false}) {
        // The weak pointer doesn't keep the texture alive, so it shows when the cache lets go.
        const engine::Weak<engine::Texture> texture = engine::textures().load("ui/icon/axe.png");
        // The flag belongs to the screen that is left, so it has to be set before the scenes are
        // replaced.
        running<CommonScene>()->keepTextures = keep;
        engine::director().replaceAllScenes(engine::make<CommonScene>());
        // Six frames of half a second make three seconds, when the texture is still there; one
        // second later it must be gone unless the screen asked to keep it.
        frame(0.5f, 6);
        EXPECT_TRUE(texture);
        frame(0.5f, 2);
        EXPECT_EQ(bool(texture), keep);
    }
}

}  // namespace
