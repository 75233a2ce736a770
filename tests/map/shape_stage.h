// An empty map on the screen, and small pictures and acts whose measures are easy to follow.
#pragma once

#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_battle.h"
#include "engine/scene.h"
#include "engine/texture_cache.h"
#include "foundation/xml.h"
#include "tests/game/game_test.h"

// Builds a small world for map tests: an empty SceneWithBattle attached to the running scene, and
// content files whose numbers can be worked out by hand. SetUp writes the animations and
// t/figure.act, which ties act names to them, so a test can add shapes at once. The add helpers
// put a new shape into the roles layer, fill it from XML and load its pictures. After that, play
// moves time on and shown or EXPECT_POINT reads off the outcome.
class ShapeStage : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        map = REF(new Tarnhold::SceneWithBattle);
        map->AttachScene(running<engine::Scene>());

        std::string list;
        for (const auto& [name, file] : {std::pair{"待机", "idle"},
                                         {"跑", "run"},
                                         {"挨打", "hit"},
                                         {"砍", "cut"},
                                         {"浮空", "float"},
                                         {"巨", "huge"}}) {
            // The comparison goes through std::string, so it compares the text and not two
            // pointers. At 2052 pixels a quarter of the picture, and so one frame, is 513 wide
            // instead of 50.
            writeAnimation(file, file == std::string("huge") ? 2052 : 200);
            list += std::string("<a Name='") + name + "' File='t/" + file + ".tpxml'/>";
        }
        writeContent("t/figure.act", "<l>" + list + "<a Name='图' File='t/idle.png'/></l>");
        writeParticles("sparks", "<key>seconds</key><real>0.5</real><key>size</key><real>10</real>");
    }
    void TearDown() override {
        // Left to the fixture's destructor, the map would outlive GameTest::TearDown and what that
        // takes down.
        map = nullptr;
        GameTest::TearDown();
    }

    // Clear in the first 10 columns of every 50.
    void writePicture(const std::string& name, int width, int height) const {
        engine::Image image(width, height);
        // Only the alpha byte is set, the fourth of each pixel. In a picture 200 wide, columns
        // 0-9, 50-59, 100-109 and 150-159 become clear, the same strip in each of four frames.
        for (int i = 0; i < width * height; ++i)
            image.getPixels()[i * 4 + 3] = i % width % 50 < 10 ? 0 : 255;
        writeContent(name, "");
        // A failed ASSERT leaves this helper only; the caller and its test run on.
        ASSERT_TRUE(image.savePng((home / "download" / name).c_str()));
    }
    // t/NAME.tpxml: four frames of 50 x 100 pixels in 0.4 s, shown twice as large. The feet are at (25, 10),
    // the chest at (25, 50), the head at (25, 90).
    void writeAnimation(const std::string& name, int width = 200, const std::string& more = "") const {
        writePicture("t/" + name + ".png", width, 100);
        std::string frames;
        // Each frame is a quarter of the width and the full height: at 200 pixels they start at 0,
        // 50, 100 and 150.
        for (const char* x : {"0", ".25", ".5", ".75"})
            frames += std::string("<f Locate='") + x + ";0' Size='.25;1'/>";
        // Points are fractions of the whole picture, counted from the top, while the positions
        // named above count from the bottom: .125 of 200 is x 25, and .9 of 100 from the top is y
        // 10. The text in more becomes further attributes of RelativeParams, so it must be in
        // attribute form.
        writeContent("t/" + name + ".tpxml",
                     "<t File='" + name +
                         ".png'><AbsParams BodyWidth='150'/><RelativeParams Footstep='.125;.9' "
                         "Hitpoint='.125;.5' Headtop='.125;.1' Box='400;0' Step='.25' Duration='400' " +
                         more + ">" + frames + "</RelativeParams></t>");
    }
    // The keys go into the dict as they are, so they must be whole key and value pairs. At the
    // default side of 8, all columns lie in the clear strip of writePicture.
    void writeParticles(const std::string& name, const std::string& keys, int side = 8) const {
        writePicture("t/" + name + ".png", side, 8);
        writeContent("t/" + name + ".prt", "<plist><dict>" + keys +
                                               "<key>textureFileName</key><string>../t/" + name +
                                               ".png</string></dict></plist>");
    }

    // No time passes for an action in its first frame.
    static void play(float seconds) {
        frame(0);
        // Steps of 0.01 s, so play(0.4f) makes 40. Rounding keeps a product just below a whole
        // number from losing a step.
        frame(0.01f, int(std::lround(seconds * 100)));
    }

    Tarnhold::Layer& roles() const { return *map->get_Layer(Tarnhold::Layer_Roles); }
    template <class T>
    T& add() {
        // The local REF ends with this call; the returned reference is good only while the layer
        // holds the shape.
        const REF<T> shape(new T);
        roles().AddShape(shape.get());
        return *shape;
    }
    template <class T>
    T& add(const std::string& attributes, const std::string& children = "") {
        XmlParse element;
        // EXPECT and not ASSERT, because ASSERT needs a function that returns void.
        EXPECT_TRUE(element.Parse(("<Shape " + attributes + ">" + children + "</Shape>").c_str()));
        T& shape = add<T>();
        EXPECT_TRUE(shape.SerializeXml(element, 1));
        loadPictures();
        return shape;
    }
    // Stands idle at (100, 300); the pictures of its other acts are not loaded.
    Tarnhold::ActionShape& addFigure() {
        return add<Tarnhold::ActionShape>("Flags='1' Location='100;300' m_strFile='t/figure.act'");
    }
    static std::string shown(const engine::Sprite* sprite) {
        // A missing sprite or texture gives an empty text, so a test can compare without checking
        // for null first.
        return sprite && sprite->getTexture() ? sprite->getTexture()->getFile().c_str() : "";
    }
    static std::string shown(const Tarnhold::ActionShape& figure) { return shown(figure.get_Sprite()); }

    REF<Tarnhold::SceneWithBattle> map;
};

// The point is evaluated once, and its source text is printed on failure. X and Y must not use a
// variable called actual, since the one in here would hide it.
#define EXPECT_POINT(point, X, Y)                 \
    do {                                          \
        const engine::Point actual = (point);     \
        EXPECT_NEAR(actual.x, X, 0.01) << #point; \
        EXPECT_NEAR(actual.y, Y, 0.01) << #point; \
    } while (false)
