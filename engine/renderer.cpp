// Collects quads in frame pixels on the way down the tree, and batches neighbours that look alike.
#include "engine/renderer.h"

#include "engine/director.h"
#include "engine/platform.h"
#include "engine/texture.h"

namespace engine {

namespace {

Rect boundsOf(const Vertex* quad) {
    return boundsOf(quad[0].position, quad[1].position, quad[2].position, quad[3].position);
}

}  // namespace

Shader shaderByKey(const XString& key) {
    if (key == "ShaderGrey") return Shader::grey;
    if (key == "ShaderSilhouette") return Shader::silhouette;
    return Shader::colour;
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
    record_->parts.push_back({node, getSpace(), clip_, firstQuad});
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
    receiver_->beginFrame(framePixels);
    spaces_.assign(1, world);
    clip_ = viewport;
    drawCallsSoFar_ = 0;
}

void Renderer::endFrame() {
    if (!receiver_) return;
    flush();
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

void Renderer::pushOpacity(uint8_t opacity) {
    opacities_.push_back(opacity_);
    opacity_ *= float(opacity) / 255;
}

void Renderer::popOpacity() {
    opacity_ = opacities_.back();
    opacities_.pop_back();
}

// Edges lie on whole pixels, so that neighbouring rectangles neither overlap nor leave a gap.
void Renderer::pushClip(const Rect& area) {
    clips_.push_back(clip_);
    Rect frame = getSpace()(area);
    Point low{std::round(frame.x), std::round(frame.y)};
    Point high{std::round(frame.right()), std::round(frame.top())};
    clip_ = clip_.intersection({low.x, low.y, high.x - low.x, high.y - low.y});
    if (clip_.isEmpty()) clip_ = kNowhere;
    clipMoved_ = true;
}

void Renderer::popClip() {
    clip_ = clips_.back();
    clipMoved_ = true;
    clips_.pop_back();
}

// ---- quads

// Every quad is written behind the others first; it stays there when it is in view.
inline void Renderer::keepQuad(Point low, Point high, const Texture* texture, Shader shader, Blend blend) {
    bool seen = high.x > clip_.x && low.x < clip_.right() && high.y > clip_.y && low.y < clip_.top();
    if (!seen && !record_) return;
    const Batch* last = batches_.empty() ? nullptr : &batches_.back();
    if (!last || last->texture != texture || last->shader != shader || last->blend != blend ||
        (clipMoved_ && last->clip != clip_)) {
        batches_.push_back({texture, shader, blend, clip_, quads_, 0});
        clipMoved_ = false;
    }
    ++batches_.back().quads;
    if (++quads_ == BatchList::kMostQuads) flush();
}

void Renderer::quad(const Texture* texture, const Rect& box, const Rect& area, Rgba colour, Blend blend,
                    Shader shader) {
    if (opacity_ != 1) colour.a = fade(colour.a);
    if (colour.a == 0) return;
    const Transform& space = getSpace();
    const Point origin = space(box.origin());
    const Point right{space.a * box.width, space.b * box.width},
        up{space.c * box.height, space.d * box.height};
    Vertex* v = nextQuad();
    v[0] = {origin, {area.x, area.top()}, colour};
    v[1] = {origin + right, {area.right(), area.top()}, colour};
    v[2] = {origin + right + up, {area.right(), area.y}, colour};
    v[3] = {origin + up, {area.x, area.y}, colour};

    const Point centre = origin + (right + up) * 0.5f;
    const Point half{(std::abs(right.x) + std::abs(up.x)) / 2, (std::abs(right.y) + std::abs(up.y)) / 2};
    keepQuad(centre - half, centre + half, texture, shader, blend);
}

void Renderer::quads(const Texture* texture, const Vertex* vertices, int quads, Blend blend, Shader shader) {
    const Transform& space = getSpace();
    for (const Vertex* from = vertices; from != vertices + quads * 4; from += 4) {
        Vertex* v = nextQuad();
        for (int i = 0; i < 4; ++i) {
            const Rgba colour = from[i].colour;
            v[i] = {space(from[i].position), from[i].texture, Rgba(colour.rgb(), fade(colour.a))};
        }
        Rect bounds = boundsOf(v);
        keepQuad(bounds.origin(), {bounds.right(), bounds.top()}, texture, shader, blend);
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
    const Transform& space = getSpace();
    from = space(from);
    to = space(to);
    float length = (to - from).length();
    if (length == 0) return;
    float scale = std::sqrt(std::abs(space.a * space.d - space.b * space.c));
    Point along = (to - from) * (std::max(lineWidth_ * scale, 1.0f) / 2 / length);
    Point across{-along.y, along.x};
    if (joined) {
        from = from - along;
        to = to + along;
    }
    Rgba colour(lineColour_.rgb(), fade(lineColour_.a));
    if (colour.a == 0) return;
    Vertex* v = nextQuad();
    v[0] = {from - across, {}, colour};
    v[1] = {to - across, {}, colour};
    v[2] = {to + across, {}, colour};
    v[3] = {from + across, {}, colour};
    Rect bounds = boundsOf(v);
    keepQuad(bounds.origin(), {bounds.right(), bounds.top()}, nullptr, Shader::colour, Blend::normal);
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

Rect RecordingBackend::Quad::bounds() const {
    return boundsOf(corners);
}

}  // namespace engine
