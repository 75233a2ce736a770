// Draws textured quads: collects them on the way down the tree and hands them on in as few batches as their
// order allows.
#pragma once

#include <limits>
#include <memory>
#include <vector>

#include "engine/values.h"
#include "foundation/xstring.h"

namespace engine {

class Image;
class Node;
class Texture;
struct DrawRecord;

enum class Blend : uint8_t { normal, additive };

enum class Shader : uint8_t {
    colour,      // "ShaderColour": texture x colour
    grey,        // "ShaderGrey": dot(texture, colour) as grey, the texture's alpha
    silhouette,  // "ShaderSilhouette": the colour itself, with the texture's alpha
};
// An unknown key gives the default.
Shader shaderByKey(const XString& key);

struct Vertex {
    Point position;
    Point texture;  // 0..1, from the picture's top left
    Rgba colour;
};

// Neighbouring quads that can go out in one draw call.
struct Batch {
    const Texture* texture;  // null: plain colour
    Shader shader;
    Blend blend;
    Rect clip;  // whole frame pixels, origin bottom left
    int firstQuad, quads;
};

// What is handed on at once. Vertices are in frame pixels, y up; four a quad, in the order bottom left,
// bottom right, top right, top left (a triangle repeats a corner).
struct BatchList {
    static constexpr int kMostQuads = 16384;  // as many as 16-bit indices reach

    Vertex* vertices;  // the backend may change them
    int quads;
    const std::vector<Batch>& batches;
};

// Where batches and textures end: OpenGL, or a record for tests.
class RenderBackend {
public:
    virtual ~RenderBackend() = default;
    virtual void beginFrame(Size framePixels) = 0;
    // Returns the number of draw calls.
    virtual int draw(const BatchList& list) = 0;
    // 0 when it can't be made.
    virtual uint32_t createTexture(const Image& image) = 0;
    virtual void updateTexture(uint32_t name, int x, int y, const Image& part) = 0;
    virtual void deleteTexture(uint32_t name) = 0;
    // Makes everything anew after the context was lost; textures follow one by one.
    virtual void contextLost() = 0;
};

class Renderer {
public:
    void setBackend(std::unique_ptr<RenderBackend> backend);
    RenderBackend* getBackend() const { return backend_.get(); }

    // The director's: `world` leads from design points to frame pixels, `viewport` is in frame pixels.
    void beginFrame(Size framePixels, const Transform& world, const Rect& viewport);
    void endFrame();
    int getDrawCalls() const { return drawCalls_; }  // of the last frame

    // Until it is set to null, a record takes all that is drawn, and the backend nothing.
    void setRecord(DrawRecord* record);
    // The tree's: what comes now is this node's own drawing.
    void noteNode(const Node* node) {
        if (record_) recordNode(node);
    }

    // On the way down the tree.
    void push(const Transform& local) { spaces_.push_back(spaces_.back() * local); }
    void pop() { spaces_.pop_back(); }
    // Leads from the present node to frame pixels.
    const Transform& getSpace() const { return spaces_.back(); }
    void pushOpacity(uint8_t opacity);
    void popOpacity();
    // The clipping service: a rectangle in the present node's space is intersected with the one in force.
    void pushClip(const Rect& area);
    void popClip();

    // All in the space of the present node. A box is drawn with the part `area` (0..1, from the top left) of
    // the texture.
    void quad(const Texture* texture, const Rect& box, const Rect& area, Rgba colour,
              Blend blend = Blend::normal, Shader shader = Shader::colour);
    void quads(const Texture* texture, const Vertex* vertices, int quads, Blend blend = Blend::normal,
               Shader shader = Shader::colour);
    void fill(const Rect& box, Rgba colour);

    // Lines: colour from 0xAARRGGBB; separate segments from 2n points, or a strip of n segments through n
    // + 1.
    void setLineColour(uint32_t argb);
    void setLineWidth(float points) { lineWidth_ = points; }
    void segments(const Point* points, int n);
    void strip(const Point* points, int n);

    // Draws at once what still needs this texture. For the texture's own use, before it goes.
    void finishWith(const Texture* texture);

private:
    Vertex* nextQuad() { return &vertices_[size_t(quads_) * 4]; }
    void keepQuad(Point low, Point high, const Texture* texture, Shader shader, Blend blend);
    uint8_t fade(uint8_t alpha) const { return uint8_t(float(alpha) * opacity_ + 0.5f); }
    void line(Point from, Point to, bool joined);
    void flush();
    void recordNode(const Node* node);

    std::unique_ptr<RenderBackend> backend_;
    RenderBackend* receiver_ = nullptr;  // the backend, or the record
    DrawRecord* record_ = nullptr;
    int drawCalls_ = 0, drawCallsSoFar_ = 0;

    std::unique_ptr<Vertex[]> vertices_ = std::make_unique<Vertex[]>(BatchList::kMostQuads * 4);
    int quads_ = 0;
    std::vector<Batch> batches_;

    // An empty clip lies out of reach, so that nothing is in view. It is in force between frames, too.
    static constexpr float kFar = std::numeric_limits<float>::max();
    static constexpr Rect kNowhere{kFar, kFar, 0, 0};

    std::vector<Transform> spaces_{{}};  // the design space's, and one for each node on the way down
    // What is in force, and what each pop brings back.
    Rect clip_ = kNowhere;
    bool clipMoved_ = false;  // since the last batch began
    float opacity_ = 1;
    std::vector<Rect> clips_;
    std::vector<float> opacities_;

    Rgba lineColour_;
    float lineWidth_ = 1;
};

inline Renderer& renderer() {
    static Renderer& instance = *new Renderer;
    return instance;
}

// Rebuilds everything after the graphics context was lost. Nodes, actions and timers notice nothing.
void reloadGraphics();

// Keeps every quad of the last frame, for tests without a screen.
class RecordingBackend : public RenderBackend {
public:
    struct Quad {
        const Texture* texture;
        Shader shader;
        Blend blend;
        Rect clip;
        Vertex corners[4];

        Rect bounds() const;  // frame pixels
    };

    void beginFrame(Size) override { quads.clear(); }
    int draw(const BatchList& list) override;
    uint32_t createTexture(const Image&) override { return ++lastTexture_; }
    void updateTexture(uint32_t, int, int, const Image&) override {}
    void deleteTexture(uint32_t) override {}
    void contextLost() override {}

    std::vector<Quad> quads;

private:
    uint32_t lastTexture_ = 0;
};

// What a picture consists of, node by node, for those who ask what can be seen. It also has the quads that
// lie outside their clip.
struct DrawRecord {
    struct Part {
        const Node* node;
        Transform space;   // to frame pixels
        Rect clip;         // frame pixels
        size_t firstQuad;  // its own quads end where those of the next part begin
    };

    std::vector<Part> parts;
    RecordingBackend backend;
};

}  // namespace engine
