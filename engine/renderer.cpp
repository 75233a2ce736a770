// Collects quads in frame pixels on the way down the tree, and batches neighbours that look alike.
#include "engine/renderer.h"

#include "engine/director.h"
#include "engine/platform.h"
#include "engine/texture.h"

namespace engine {

Shader shaderByKey(const XString& key) {
    if (key == "ShaderGrey") return Shader::grey;
    if (key == "ShaderSilhouette") return Shader::silhouette;
    return Shader::colour;
}

Renderer& renderer() {
    static Renderer& instance = *new Renderer;
    return instance;
}

void Renderer::setBackend(std::unique_ptr<RenderBackend> backend) {
    backend_ = std::move(backend);
    receiver_ = backend_.get();
}

void Renderer::setRecord(DrawRecord* record) {
    record_ = record;
    receiver_ = record ? &record->backend : backend_.get();
}

void Renderer::recordNode(const Node* node) {
    size_t firstQuad = record_->backend.quads.size() + size_t(quads_);
    record_->parts.push_back({node, space_, clip_, opacity_, firstQuad});
}

void reloadGraphics() {
    renderer().setLineColour(0xFFFFFFFF);
    renderer().setLineWidth(1);
    if (RenderBackend* backend = renderer().getBackend()) backend->contextLost();
    Texture::reloadAll();
    notifications().post("come_to_foreground");
    director().forgetTime();
}

// ---- the frame

void Renderer::beginFrame(Size framePixels, const Transform& world, const Rect& viewport) {
    if (!receiver_) return;
    if (!vertices_) vertices_ = std::make_unique_for_overwrite<Vertex[]>(BatchList::kMostQuads * 4);
    receiver_->beginFrame(framePixels);
    world_ = space_ = world;
    clip_ = viewport;
    drawCallsSoFar_ = 0;
}

void Renderer::endFrame() {
    if (!receiver_) return;
    flush();
    receiver_->endFrame();
    drawCalls_ = drawCallsSoFar_;
    clip_ = kNowhere;
}

void Renderer::flush() {
    if (quads_ == 0) return;
    drawCallsSoFar_ += receiver_->draw({vertices_.get(), quads_, batches_});
    quads_ = 0;
    batches_.clear();
}

void Renderer::finishWith(const Texture* texture) {
    for (const Batch& batch : batches_) {
        if (batch.texture == texture) return flush();
    }
}

// ---- stacks

void Renderer::push(const Transform& local) {
    spaces_.push_back(space_);
    space_ = space_ * local;
}

void Renderer::pop() {
    space_ = spaces_.back();
    spaces_.pop_back();
}

void Renderer::pushOpacity(uint8_t opacity) {
    opacities_.push_back(opacity_);
    opacity_ *= float(opacity) / 255;
}

void Renderer::popOpacity() {
    opacity_ = opacities_.back();
    opacities_.pop_back();
}

// Edges lie on whole pixels, so that neighbouring rectangles neither overlap nor leave a gap.
void Renderer::pushClip(const Rect& world) {
    clips_.push_back(clip_);
    Rect frame = world_(world);
    Point low{std::round(frame.x), std::round(frame.y)};
    Point high{std::round(frame.right()), std::round(frame.top())};
    clip_ = clip_.intersection({low.x, low.y, high.x - low.x, high.y - low.y});
    if (clip_.isEmpty()) clip_ = kNowhere;
}

void Renderer::popClip() {
    clip_ = clips_.back();
    clips_.pop_back();
}

// ---- quads

// Room for one more quad, in the last batch when it looks the same.
inline Vertex* Renderer::addQuad(const Texture* texture, Shader shader, Blend blend) {
    if (quads_ == BatchList::kMostQuads) flush();
    if (batches_.empty() || batches_.back().texture != texture || batches_.back().shader != shader ||
        batches_.back().blend != blend || batches_.back().clip != clip_) {
        batches_.push_back({texture, shader, blend, clip_, quads_, 0});
    }
    ++batches_.back().quads;
    return &vertices_[size_t(quads_++) * 4];
}

inline bool Renderer::isInView(const Point (&p)[4]) const {
    return std::max(std::max(p[0].x, p[1].x), std::max(p[2].x, p[3].x)) > clip_.x &&
           std::min(std::min(p[0].x, p[1].x), std::min(p[2].x, p[3].x)) < clip_.right() &&
           std::max(std::max(p[0].y, p[1].y), std::max(p[2].y, p[3].y)) > clip_.y &&
           std::min(std::min(p[0].y, p[1].y), std::min(p[2].y, p[3].y)) < clip_.top();
}

void Renderer::quad(const Texture* texture, const Rect& box, const Rect& area, Rgba colour, Blend blend,
                    Shader shader) {
    colour.a = fade(colour.a);
    if (colour.a == 0) return;
    Point origin = space_(box.origin());
    Point right{space_.a * box.width, space_.b * box.width}, up{space_.c * box.height, space_.d * box.height};
    const Point corners[4] = {origin, origin + right, origin + right + up, origin + up};
    if (!isInView(corners) && !record_) return;

    Vertex* v = addQuad(texture, shader, blend);
    v[0] = {corners[0], {area.x, area.top()}, colour};
    v[1] = {corners[1], {area.right(), area.top()}, colour};
    v[2] = {corners[2], {area.right(), area.y}, colour};
    v[3] = {corners[3], {area.x, area.y}, colour};
}

void Renderer::quads(const Texture* texture, const Vertex* vertices, int quads, Blend blend, Shader shader) {
    for (const Vertex* from = vertices; from != vertices + quads * 4; from += 4) {
        const Point corners[4] = {space_(from[0].position), space_(from[1].position),
                                  space_(from[2].position), space_(from[3].position)};
        if (!isInView(corners) && !record_) continue;
        Vertex* v = addQuad(texture, shader, blend);
        for (int i = 0; i < 4; ++i) {
            v[i] = {corners[i], from[i].texture, Rgba(from[i].colour.rgb(), fade(from[i].colour.a))};
        }
    }
}

void Renderer::fill(const Rect& box, Rgba colour) {
    quad(nullptr, box, {}, colour);
}

// ---- lines

void Renderer::setLineColour(uint32_t argb) {
    lineColour_ = {uint8_t(argb >> 16), uint8_t(argb >> 8), uint8_t(argb), uint8_t(argb >> 24)};
}

void Renderer::segments(const Point* points, int n) {
    for (int i = 0; i < n; ++i) {
        line(points[2 * i], points[2 * i + 1], false);
    }
}

void Renderer::strip(const Point* points, int n) {
    for (int i = 0; i < n; ++i) {
        line(points[i], points[i + 1], true);
    }
}

// A line is never thinner than a pixel. Joined ones reach half their width further, which closes the corners.
void Renderer::line(Point from, Point to, bool joined) {
    from = space_(from);
    to = space_(to);
    float length = (to - from).length();
    if (length == 0) return;
    float scale = std::sqrt(std::abs(space_.a * space_.d - space_.b * space_.c));
    Point along = (to - from) * (std::max(lineWidth_ * scale, 1.0f) / 2 / length);
    Point across{-along.y, along.x};
    if (joined) {
        from = from - along;
        to = to + along;
    }
    Rgba colour(lineColour_.rgb(), fade(lineColour_.a));
    const Point corners[4] = {from - across, to - across, to + across, from + across};
    if (colour.a == 0 || (!isInView(corners) && !record_)) return;
    Vertex* v = addQuad(nullptr, Shader::colour, Blend::normal);
    for (int i = 0; i < 4; ++i) {
        v[i] = {corners[i], {}, colour};
    }
}

// ---- the record for tests

int RecordingBackend::draw(const BatchList& list) {
    for (const Batch& batch : list.batches) {
        for (int i = batch.firstQuad; i < batch.firstQuad + batch.quads; ++i) {
            const Vertex* v = list.vertices + size_t(i) * 4;
            quads.push_back({batch.texture, batch.shader, batch.blend, batch.clip, {v[0], v[1], v[2], v[3]}});
        }
    }
    return int(list.batches.size());
}

std::unique_ptr<Image> RecordingBackend::readPixels() {
    return nullptr;
}

Rect RecordingBackend::Quad::bounds() const {
    auto [left, right] = std::minmax(
        {corners[0].position.x, corners[1].position.x, corners[2].position.x, corners[3].position.x});
    auto [bottom, top] = std::minmax(
        {corners[0].position.y, corners[1].position.y, corners[2].position.y, corners[3].position.y});
    return {left, bottom, right - left, top - bottom};
}

}  // namespace engine
