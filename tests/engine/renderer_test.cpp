// What reaches the screen: order, places, fading, clipping, lines, and how few batches it takes.
#include "engine/renderer.h"

#include "engine/label.h"
#include "engine/scene.h"
#include "tests/engine/engine_test.h"

using namespace engine;

namespace {

// A plain box in one colour.
class Box : public Node {
public:
    static Box* create(Rgba colour, Rect place = {0, 0, 10, 10}) {
        auto* box = make<Box>();
        box->colour_ = colour;
        box->setPosition(place.origin());
        box->setContentSize(place.size());
        return box;
    }
    void draw() override { renderer().fill(Rect({}, getContentSize()), colour_); }

private:
    Rgba colour_;
};

constexpr Rgb kRed{255, 0, 0}, kBlue{0, 0, 255};

struct RendererTest : EngineTest {
    using Quads = std::vector<RecordingBackend::Quad>;

    const Quads& draw() {
        frame();
        return drawn();
    }
};

TEST_F(RendererTest, ANegativeZLiesBehindItsParentsText) {
    Node* text = TextLabel::create("a");
    text->setPosition({100, 100});
    text->addChild(Box::create({kBlue, 255}), -1);
    text->addChild(Box::create({kRed, 255}), 0);
    scene->addChild(text);
    const Quads& quads = draw();
    ASSERT_EQ(quads.size(), 3u);
    EXPECT_EQ(quads[0].corners[0].colour.rgb(), kBlue);
    EXPECT_TRUE(quads[1].texture);
    EXPECT_EQ(quads[2].corners[0].colour.rgb(), kRed);
}

TEST_F(RendererTest, QuadsLieWhereTheTreePutsThem) {
    Node* parent = Node::create();
    parent->setPosition({100, 50});
    parent->setScale(2);
    Node* box = Box::create({kRed, 255}, {10, 0, 4, 8});
    box->setRotation(90);  // clockwise about its bottom left corner: it lies to the right and below
    parent->addChild(box);
    scene->addChild(parent);
    const Quads& quads = draw();
    ASSERT_EQ(quads.size(), 1u);
    Rect bounds = quads[0].bounds();
    EXPECT_NEAR(bounds.x, 120, 1e-3);
    EXPECT_NEAR(bounds.y, 42, 1e-3);
    EXPECT_NEAR(bounds.width, 16, 1e-3);
    EXPECT_NEAR(bounds.height, 8, 1e-3);

    parent->setPosition({-500, 0});
    EXPECT_TRUE(draw().empty()) << "what is out of view costs nothing";
}

TEST_F(RendererTest, APanelFadesWithAllItHolds) {
    Layer* panel = Layer::create();
    Layer* inner = Layer::create();
    inner->addChild(Box::create({kRed, 200}));
    panel->addChild(inner);
    scene->addChild(panel);
    EXPECT_EQ(draw().at(0).corners[0].colour.a, 200);
    panel->setOpacity(128);
    inner->setOpacity(128);
    EXPECT_EQ(draw().at(0).corners[0].colour.a, 50);
    TextLabel* label = TextLabel::create("a");
    panel->addChild(label);
    panel->setOpacity(0);
    EXPECT_TRUE(draw().empty());
    EXPECT_EQ(label->getOpacity(), 255);
}

TEST_F(RendererTest, OnlyLayersWithAColourAndAnOpacityFillTheirBox) {
    Layer* mask = Layer::create();
    scene->addChild(mask);
    EXPECT_TRUE(draw().empty());
    mask->setColor({0, 0, 0});
    EXPECT_TRUE(draw().empty()) << "never solid black";
    mask->setOpacity(100);
    ASSERT_EQ(draw().size(), 1u);
    EXPECT_EQ(drawn()[0].corners[0].colour, Rgba(0, 0, 0, 100));
    EXPECT_EQ(drawn()[0].bounds(), Rect({}, kDesignSize));
    mask->addChild(Node::create());
    EXPECT_TRUE(draw().empty()) << "a panel with something on it only fades";
}

TEST_F(RendererTest, ALayerMadeWithAColourFadesAlone) {
    Layer* page = Layer::create({0, 0, 0, 255});
    page->addChild(Box::create({kRed, 255}));
    page->setOpacity(100);
    scene->addChild(page);
    ASSERT_EQ(draw().size(), 2u);
    EXPECT_EQ(drawn()[0].corners[0].colour.a, 100);
    EXPECT_EQ(drawn()[1].corners[0].colour.a, 255);
}

// A panel that shows only what lies inside its box.
class Window : public Node {
public:
    void visit() override {
        renderer().pushClip(getTransform()(Rect({}, getContentSize())));
        Node::visit();
        renderer().popClip();
    }
};

TEST_F(RendererTest, AClipHoldsInsideAnotherAndComesBack) {
    Node* panel = make<Window>();
    panel->setPosition({100, 100});
    panel->setContentSize({50, 50});
    Node* list = make<Window>();
    list->setPosition({40, 40});
    list->setContentSize({50.4f, 50.4f});
    Rect large{-100, -100, 500, 500};
    list->addChild(Box::create({kRed, 255}, large));
    panel->addChild(list);
    panel->addChild(Box::create({kBlue, 255}, large));
    scene->addChild(panel);
    scene->addChild(Box::create({kRed, 255}, large));
    const Quads& quads = draw();
    ASSERT_EQ(quads.size(), 3u);
    EXPECT_EQ(quads[0].clip, Rect(140, 140, 10, 10));
    EXPECT_EQ(quads[1].clip, Rect(100, 100, 50, 50)) << "what comes after the list is clipped by the panel";
    EXPECT_EQ(quads[2].clip, Rect({}, kDesignSize));

    list->setPosition({60, 0});
    EXPECT_EQ(draw().size(), 2u) << "nothing of the list is inside the panel";
    scene->visit();
    renderer().endFrame();
    EXPECT_EQ(drawn().size(), 2u) << "nothing is drawn between frames";
}

TEST_F(RendererTest, ClipsFollowTheViewport) {
    renderer().beginFrame({1600, 1000}, {1.25f, 0, 0, 1.25f, 0, 50}, {0, 50, 1600, 900});
    renderer().pushClip({-100, 8, 200, 8});
    renderer().fill({0, 0, 1280, 720}, {kRed, 255});
    renderer().popClip();
    renderer().endFrame();
    ASSERT_EQ(drawn().size(), 1u);
    EXPECT_EQ(drawn()[0].clip, Rect(0, 60, 125, 10));
    EXPECT_EQ(drawn()[0].bounds(), Rect(0, 50, 1600, 900));
}

TEST_F(RendererTest, ManyQuadsKeepTheirOrderAcrossBatches) {
    constexpr int kBoxes = BatchList::kMostQuads + 100;
    renderer().beginFrame(kDesignSize, {}, {{}, kDesignSize});
    for (int i = 0; i < kBoxes; ++i) {
        renderer().fill({float(i % 1000), 0, 1, 1}, {kRed, 255});
    }
    renderer().endFrame();
    ASSERT_EQ(int(drawn().size()), kBoxes);
    EXPECT_EQ(renderer().getDrawCalls(), 2);
    for (int i = 0; i < kBoxes; ++i) {
        ASSERT_EQ(drawn()[size_t(i)].bounds().x, float(i % 1000));
    }
}

// Draws a graph with two lines and a frame of three.
class Graph : public Node {
public:
    void draw() override {
        const Point points[] = {{0, 0}, {10, 0}, {10, 10}, {0, 10}};
        renderer().setLineColour(0x80FF0102);
        renderer().setLineWidth(4);
        renderer().segments(points, 2);
        renderer().setLineWidth(0.1f);
        renderer().strip(points, 3);
    }
};

TEST_F(RendererTest, LinesHaveColourWidthAndPlace) {
    Node* graph = make<Graph>();
    graph->setPosition({100, 100});
    scene->addChild(graph);
    const Quads& quads = draw();
    ASSERT_EQ(quads.size(), 5u);
    EXPECT_EQ(quads[0].corners[0].colour, Rgba(0xFF, 1, 2, 0x80));
    EXPECT_EQ(quads[0].bounds(), Rect(100, 98, 10, 4));
    EXPECT_EQ(quads[1].bounds(), Rect(100, 108, 10, 4));
    EXPECT_EQ(quads[3].bounds(), Rect(109.5f, 99.5f, 1, 11)) << "never thinner than a pixel";
}

TEST_F(RendererTest, ARecordTellsWhoDrewWhat) {
    Layer* panel = Layer::create(Rgba(kRed, 255));
    panel->setPosition({100, 0});
    scene->addChild(panel);
    Node* graph = make<Graph>();
    graph->setPosition({5000, 0});  // out of sight
    panel->addChild(graph, -1);
    frame();

    DrawRecord record;
    renderer().setRecord(&record);
    director().draw();
    renderer().setRecord(nullptr);
    EXPECT_EQ(drawn().size(), 1u) << "the picture of the last frame stays";
    ASSERT_EQ(record.parts.size(), 3u);
    const Node* nodes[] = {scene, graph, panel};
    const size_t firstQuads[] = {0, 0, 5};
    for (size_t i = 0; i < 3; ++i) {
        EXPECT_EQ(record.parts[i].node, nodes[i]);
        EXPECT_EQ(record.parts[i].firstQuad, firstQuads[i]);
    }
    EXPECT_EQ(record.backend.quads.size(), 6u);
    EXPECT_EQ(record.parts[2].space({0, 0}), Point(100, 0));
}

}  // namespace
