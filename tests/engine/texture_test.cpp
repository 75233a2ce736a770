// Loading pictures, now and later, who keeps them, and what happens when the graphics are lost.
#include "engine/texture.h"

#include "engine/texture_cache.h"
#include "tests/engine/engine_test.h"
#include "tests/engine/picture_files.h"

using namespace engine;

namespace {

// Makes every picture green, and counts how often.
class Green : public Pretreatment {
public:
    // Changes red and green and leaves blue and alpha alone, so the red hero (255, 0, 0, 255)
    // becomes (0, 255, 0, 255).
    void DoPretreatment(Image& image) override {
        ++treated;
        for (int i = 0; i < image.getWidth() * image.getHeight(); ++i) {
            image.getPixels()[i * 4] = 0;
            image.getPixels()[i * 4 + 1] = 255;
        }
    }
    void GetHashString(XString& out) const override { out = "green"; }
    // Any two Greens are equal, whatever their counts; another kind or null is not.
    bool isEqual(const Pretreatment* other) const override { return dynamic_cast<const Green*>(other); }

    // Atomic, so that pictures treated on another thread can be counted too.
    std::atomic<int> treated = 0;
};

// Writes down each texture that it is given.
class Receiver : public Object {
public:
    // Keeps a reference to the test's list, which must outlive every call to take.
    Receiver(std::vector<Held<Texture>>& got) : got_(got) {}
    // Null is noted as well, so failed loads can be counted. The Held keeps a texture alive
    // through purges until the list is cleared.
    void take(Texture* texture) { got_.emplace_back(texture); }

private:
    std::vector<Held<Texture>>& got_;
};

class ReceiverNode : public Node {
public:
    void take(Texture*) { ++calls; }
    // Static, because the node may be dead when the test looks. It outlives a test too, so each
    // user has to set it to 0 first.
    static inline int calls = 0;
};

// Remembers the first pixel and the size of every texture that lives.
class Uploads : public RecordingBackend {
public:
    uint32_t createTexture(const Image& image) override {
        uint32_t name = RecordingBackend::createTexture(image);
        const uint8_t* p = image.getPixels();
        pictures[name] = {{p[0], p[1], p[2], p[3]}, {float(image.getWidth()), float(image.getHeight())}};
        return name;
    }
    // Only a part that covers the top left corner of the stored data changes the first pixel; the
    // size stays as it was.
    void updateTexture(uint32_t name, int x, int y, const Image& part) override {
        const uint8_t* p = part.getPixels();
        if (x == 0 && y == 0) pictures[name].first = {p[0], p[1], p[2], p[3]};
    }
    // With dead textures taken out, the size of the map is the number of textures that live.
    void deleteTexture(uint32_t name) override { pictures.erase(name); }
    // Everything goes at once, so whatever is in the map afterwards has been uploaded anew.
    void contextLost() override { pictures.clear(); }

    std::unordered_map<uint32_t, std::pair<Rgba, Size>> pictures;
};

struct TextureTest : EngineTest {
    TextureTest() {
        auto backend = std::make_unique<Uploads>();
        // The pointer is taken before the backend moves to the renderer, which owns it from then
        // on.
        uploads = backend.get();
        renderer().setBackend(std::move(backend));
        folder.add("hero.png", 30, 20, {255, 0, 0, 255});
        folder.add("tree.png", 8, 8);
        folder.add("house.png", 8, 8);
    }

    // Loads are finished in frames, so waiting alone would not bring them. After 5000 rounds it
    // gives up, and the check below fails instead of the test hanging.
    void waitForLoads() {
        for (int i = 0; i < 5000 && textures().getProgress().pending > 0; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            frame(0);
        }
        EXPECT_EQ(textures().getProgress().pending, 0);
    }
    Callback<Texture*> receiver() {
        // Starts with one reference of its own; after the release the callback is what keeps the
        // receiver alive until the answer.
        auto* receiver = new Receiver(got);
        Callback<Texture*> call(receiver, &Receiver::take);
        receiver->release();  // callers drop their own reference at once
        return call;
    }

    PictureFolder folder;
    Uploads* uploads;
    std::vector<Held<Texture>> got;
};

TEST_F(TextureTest, ATextureIsLoadedOnceUnderEachOfItsNames) {
    Texture* hero = textures().load("hero.png");
    ASSERT_TRUE(hero);
    EXPECT_EQ(hero->getWidth(), 30);
    EXPECT_EQ(hero->getHeight(), 20);
    // Pixel (29, 19) is the last one of a 30 x 20 picture; x 30 lies outside and is simply not
    // solid.
    EXPECT_TRUE(hero->isSolidAt(29, 19));
    EXPECT_FALSE(hero->isSolidAt(30, 19));
    // The path is tidied before the lookup: the two ".." undo "walk.tpxml" and "unit", which
    // leaves "hero.png". All three spellings share one upload.
    EXPECT_EQ(textures().load("unit/walk.tpxml/../../hero.png"), hero);
    EXPECT_EQ(textures().load("./hero.png"), hero);
    EXPECT_EQ(uploads->pictures.size(), 1u);
    EXPECT_EQ(textures().load("nobody.png"), nullptr);
    EXPECT_EQ(textures().load(""), nullptr);
}

TEST_F(TextureTest, TreatedAndPlainPicturesAreTwo) {
    Held<Green> green = makeHeld<Green>();
    Texture* plain = textures().load("hero.png");
    Texture* treated = textures().load("hero.png", green);
    EXPECT_NE(plain, treated);
    EXPECT_EQ(uploads->pictures[plain->getName()].first, Rgba(255, 0, 0, 255));
    EXPECT_EQ(uploads->pictures[treated->getName()].first, Rgba(0, 255, 0, 255));
    // Removes the plain picture alone; the treated one has an entry of its own and is still found.
    textures().remove("hero.png");
    EXPECT_EQ(textures().load("hero.png", green), treated);
    // No frame may come before this line. The removed texture still exists until then, so the new
    // one can't get the same address by chance.
    EXPECT_NE(textures().load("hero.png"), plain);
}

TEST_F(TextureTest, PurgingKeepsWhatIsShown) {
    // The Held stands for a sprite that shows the picture. The tree below has no holder but the
    // cache, so the purge lets it go.
    Held<Texture> shown = textures().load("hero.png");
    Texture* unused = textures().load("tree.png");
    textures().purge();
    EXPECT_EQ(unused->getWidth(), 8) << "valid to the end of the frame";
    frame();
    EXPECT_EQ(uploads->pictures.size(), 1u);
    EXPECT_EQ(textures().load("hero.png"), shown);
    // Only the cache forgets it; the Held keeps the texture usable. Names that are unknown or
    // empty are ignored.
    textures().remove("hero.png");
    textures().remove("nobody.png");
    textures().remove("");
    EXPECT_EQ(shown->getWidth(), 30);
}

TEST_F(TextureTest, TheReserveOutlastsPurgesUntilItIsClosed) {
    textures().load("hero.png");
    textures().openReserve();
    // A later load without a receiver goes into the reserve, even if the picture is in the cache
    // already, as the hero is here. The house has a receiver and stays out.
    textures().loadLater("hero.png");
    textures().loadLater("tree.png");
    textures().loadLater("house.png", nullptr, receiver());
    waitForLoads();
    // The list still holds the house, and a purge would spare it for that reason.
    got.clear();
    // Purged textures live to the end of the frame, so the count is right only after a frame.
    auto countAfterPurge = [this] {
        textures().purge();
        frame();
        return uploads->pictures.size();
    };
    EXPECT_EQ(countAfterPurge(), 2u) << "what is shown at once isn't stored up";
    // Opening again starts an empty reserve: the tree is put back in, the hero is not, and so 1 is
    // left.
    textures().openReserve();
    textures().loadLater("tree.png");
    EXPECT_EQ(countAfterPurge(), 1u);
    // Still on its way when the reserve closes, so it is not stored when it arrives.
    textures().loadLater("hero.png");
    textures().closeReserve();
    waitForLoads();
    EXPECT_EQ(countAfterPurge(), 0u);
}

TEST_F(TextureTest, LaterLoadsAreDecodedOnceAndAnsweredInOrder) {
    Held<Green> green = makeHeld<Green>();
    textures().loadLater("hero.png", green, receiver());
    textures().loadLater("nobody.png", nullptr, receiver());
    // Joins the load of the first call: the picture is treated once, and this answer comes as
    // got[1], ahead of nobody.png, which was asked for earlier.
    textures().loadLater("hero.png", green, receiver());
    textures().loadLater("tree.png");
    textures().loadLater("", nullptr, receiver());
    EXPECT_TRUE(got.empty());
    auto progress = textures().getProgress();
    EXPECT_EQ(progress.total, 4);
    EXPECT_EQ(progress.pending, 4);
    waitForLoads();
    // Pictures that can't be found count as loaded too; they are done, and their receivers get
    // null. The tree has no receiver, so five calls give four answers.
    EXPECT_EQ(textures().getProgress().loaded, 4);
    ASSERT_EQ(got.size(), 4u);
    EXPECT_EQ(got[0], textures().load("hero.png", green));
    EXPECT_EQ(got[1], got[0]);
    EXPECT_EQ(got[2], nullptr);
    EXPECT_EQ(got[3], nullptr);
    EXPECT_EQ(green->treated, 1);

    textures().loadLater("hero.png", green, receiver());
    EXPECT_EQ(got.size(), 5u) << "a cached one is there at once";
    textures().loadLater("house.png");
    EXPECT_EQ(textures().getProgress().total, 1) << "a new batch";
    waitForLoads();
}

TEST_F(TextureTest, WithoutTimeLoadedPicturesComeOneByOne) {
    for (const char* name : {"hero.png", "tree.png", "house.png"})
        textures().loadLater(name, nullptr, receiver());
    for (size_t before = 0; before < 3; before = got.size()) {
        // With no time to spend, a call still brings at most one picture. It may bring none if
        // nothing is decoded yet, so the loop goes on until all three have come.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        textures().finishLoads(0);
        ASSERT_LE(got.size(), before + 1);
    }
}

TEST_F(TextureTest, ADeadNodeGetsNoAnswer) {
    ReceiverNode::calls = 0;
    auto* alive = make<ReceiverNode>();
    scene->addChild(alive);
    // Has the single reference from new, and waiting for an answer doesn't add one, so the release
    // below ends it. Its load still runs, but calls nobody.
    auto* dead = new ReceiverNode;
    textures().loadLater("hero.png", nullptr, {dead, &ReceiverNode::take});
    textures().loadLater("tree.png", nullptr, {alive, &ReceiverNode::take});
    dead->release();
    waitForLoads();
    EXPECT_EQ(ReceiverNode::calls, 1);
}

TEST_F(TextureTest, ALoadedPictureIsNoLongerPending) {
    textures().loadLater("hero.png", nullptr, receiver());
    // Loading at once overtakes the waiting load, which then no longer counts as pending. Its
    // receiver still has to get the same texture.
    Texture* now = textures().load("hero.png");
    EXPECT_EQ(textures().getProgress().pending, 0);
    // waitForLoads would return immediately here, as nothing is pending, so the test waits for the
    // answer itself.
    for (int i = 0; i < 5000 && got.empty(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        frame(0);
    }
    ASSERT_EQ(got.size(), 1u);
    EXPECT_EQ(got[0], now);
    EXPECT_EQ(textures().getProgress().loaded, 1);
}

// Asks for the next picture, and throws away what it can, in its own answer.
class Chain : public Object {
public:
    void take(Texture* texture) {
        // The texture being answered must survive both calls, as it is used right after them. Once
        // it is out of the cache, the request below starts a new load instead of being answered on
        // the spot.
        textures().purge();
        textures().remove("hero.png");
        EXPECT_EQ(texture->getWidth(), 30);
        textures().loadLater("hero.png", nullptr, last);
    }
    Callback<Texture*> last;
};

TEST_F(TextureTest, AnswersMayLoadAndPurge) {
    Held<Chain> chain = makeHeld<Chain>();
    chain->last = receiver();
    textures().loadLater("hero.png", nullptr, {chain.get(), &Chain::take});
    waitForLoads();
    ASSERT_EQ(got.size(), 1u);
    EXPECT_EQ(got[0]->getWidth(), 30);
}

TEST_F(TextureTest, AnEndDuringLoadsLeavesNothingBehind) {
    for (const char* name : {"hero.png", "tree.png", "house.png", "nobody.png"}) {
        textures().loadLater(name, nullptr, receiver());
    }
    // Drops the four loads together with their answers. The one texture in the list at the end is
    // the tree that is asked for afterwards.
    textures().end();
    EXPECT_EQ(textures().getProgress().total, 0);
    textures().loadLater("tree.png", nullptr, receiver());
    waitForLoads();
    EXPECT_EQ(got.size(), 1u);
}

TEST_F(TextureTest, LostGraphicsAreMadeAgain) {
    Held<Green> green = makeHeld<Green>();
    Held<Texture> treated = textures().load("hero.png", green), lost = textures().load("tree.png");
    // Out of the cache but still held: such a texture has to be made again as well.
    textures().remove("hero.png", green);
    Texture* text = nullptr;
    Image white(1, 1);
    std::fill(white.getPixels(), white.getPixels() + 4, 255);
    // The function runs when the graphics are made again, and it reads text at that moment, so the
    // assignment after create is early enough. Both text and white are caught by reference and
    // must live until then.
    Held<Texture> label = text = Texture::create(Image(5, 4), [&] { text->write(0, 0, white); });
    folder.remove("tree.png");

    reloadGraphics();
    // Each texture comes back in its own way: the hero from its file and treated again, the tree,
    // whose file is gone, as a clear picture of its old size, and the label through its function.
    ASSERT_EQ(uploads->pictures.size(), 3u);
    EXPECT_EQ(uploads->pictures[treated->getName()].first, Rgba(0, 255, 0, 255));
    EXPECT_EQ(uploads->pictures[lost->getName()], std::pair(Rgba(0, 0, 0, 0), Size(8, 8)));
    EXPECT_EQ(uploads->pictures[label->getName()], std::pair(Rgba(), Size(5, 4)));
}

}  // namespace
