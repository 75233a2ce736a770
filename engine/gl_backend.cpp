// Draws batches with OpenGL ES 2.0.
#include "engine/gl_backend.h"

#include <GLES2/gl2.h>

#include <cstddef>
#include <string>

#include "engine/texture.h"
#include "foundation/log.h"

namespace engine {

namespace {

constexpr int kLargestShared = 256;  // a side; a larger picture is better off alone

// The first two pixels of every page.
constexpr Point kWhite{0.5f / TexturePages::kSide, 0.5f / TexturePages::kSide};
constexpr Point kClear{1.5f / TexturePages::kSide, 0.5f / TexturePages::kSide};

enum Attribute { kPosition, kPlace, kColour };

constexpr const char* kVertexShader = R"(
    attribute vec2 position, place;
    attribute vec4 colour;
    uniform vec2 pixel;
    varying vec2 at;
    varying vec4 tint;
    void main() {
        gl_Position = vec4(position * pixel - 1.0, 0.0, 1.0);
        at = place;
        tint = colour;
    })";

constexpr const char* kFragmentStart = R"(
    #ifdef GL_FRAGMENT_PRECISION_HIGH
    precision highp float;
    #else
    precision mediump float;
    #endif
    uniform sampler2D picture;
    varying vec2 at;
    varying vec4 tint;
    void main() {
        vec4 p = texture2D(picture, at);
        gl_FragColor = )";

constexpr const char* kFragmentColour[] = {
    "p * tint; }",
    "vec4(vec3(dot(p.rgb, tint.rgb)), p.a * tint.a); }",
    "vec4(tint.rgb, p.a * tint.a); }",
};

void attachShader(GLuint program, GLenum kind, const std::string& source) {
    GLuint shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    glAttachShader(program, shader);
    glDeleteShader(shader);  // goes with the program
}

GLuint makeProgram(const char* fragmentColour) {
    GLuint program = glCreateProgram();
    attachShader(program, GL_VERTEX_SHADER, kVertexShader);
    attachShader(program, GL_FRAGMENT_SHADER, std::string(kFragmentStart) + fragmentColour);
    glBindAttribLocation(program, kPosition, "position");
    glBindAttribLocation(program, kPlace, "place");
    glBindAttribLocation(program, kColour, "colour");
    glLinkProgram(program);
    GLint linked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
    if (linked) return program;
    char message[1000] = "";
    glGetProgramInfoLog(program, sizeof message, nullptr, message);
    logLine("a shader can't be built: %s", message);
    return program;
}

// The same two triangles for every quad.
GLuint makeIndexBuffer() {
    std::vector<uint16_t> indexes;
    indexes.reserve(BatchList::kMostQuads * 6);
    for (int first = 0; first < BatchList::kMostQuads * 4; first += 4) {
        for (int corner : {0, 1, 2, 0, 2, 3}) {
            indexes.push_back(uint16_t(first + corner));
        }
    }
    GLuint buffer = 0;
    glGenBuffers(1, &buffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indexes.size() * sizeof indexes[0]), indexes.data(),
                 GL_STATIC_DRAW);
    return buffer;
}

void setAttribute(Attribute attribute, int count, GLenum type, size_t offset) {
    glEnableVertexAttribArray(attribute);
    glVertexAttribPointer(attribute, count, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                          reinterpret_cast<const void*>(offset));
}

// Repeats the outermost pixels, so that nothing of a neighbour on the page shows at the edges.
Image addRim(const Image& image) {
    const int width = image.getWidth(), height = image.getHeight();
    Image rimmed(width + 2, height + 2);
    auto* to = reinterpret_cast<uint32_t*>(rimmed.getPixels());
    for (int y = -1; y <= height; ++y) {
        auto* from = reinterpret_cast<const uint32_t*>(image.getPixels()) +
                     size_t(std::clamp(y, 0, height - 1)) * size_t(width);
        *to++ = from[0];
        to = std::copy(from, from + width, to);
        *to++ = from[width - 1];
    }
    return rimmed;
}

size_t bytesOf(int width, int height) {
    return size_t(width) * size_t(height) * 4;
}

}  // namespace

GlBackend::GlBackend() {
    contextLost();
}

GlBackend::~GlBackend() {
    for (GLuint program : programs_) {
        glDeleteProgram(program);
    }
    freeMemory();
}

void GlBackend::freeMemory() {
    glDeleteBuffers(1, &vertexBuffer_);
    glDeleteBuffers(1, &indexBuffer_);
    glDeleteTextures(GLsizei(pages_.size()), pages_.data());
    for (const Picture& picture : pictures_)
        glDeleteTextures(1, &picture.texture);
}

// Perhaps only the surface is new. A new context doesn't know the old names, and lets them be.
void GlBackend::contextLost() {
    freeMemory();
    for (int i = 0; i < kShaders; ++i) {
        programs_[i] = makeProgram(kFragmentColour[i]);
    }
    indexBuffer_ = makeIndexBuffer();
    glGenBuffers(1, &vertexBuffer_);
    texture_ = 0;
    frame_ = {};
    freeNames_.clear();
    places_ = {};
    pages_.clear();
    bytes_ = 0;
    openPage();
    pictures_.assign(1, {pages_[0], {}, kClear, {0, 0}});
}

// ---- drawing

void GlBackend::beginFrame(Size framePixels) {
    if (onlyCounts_) return;
    if (frame_ != framePixels) setFrame(framePixels);
    glViewport(0, 0, int(frame_.width), int(frame_.height));
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glEnable(GL_BLEND);
    glEnable(GL_SCISSOR_TEST);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
    setAttribute(kPosition, 2, GL_FLOAT, offsetof(Vertex, position));
    setAttribute(kPlace, 2, GL_FLOAT, offsetof(Vertex, texture));
    setAttribute(kColour, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, colour));
    texture_ = 0;
    shader_ = blend_ = -1;
    clip_ = {};
}

void GlBackend::setFrame(Size pixels) {
    frame_ = pixels;
    for (GLuint program : programs_) {
        glUseProgram(program);
        glUniform2f(glGetUniformLocation(program, "pixel"), 2 / pixels.width, 2 / pixels.height);
    }
}

int GlBackend::draw(const BatchList& list) {
    gatherCalls(list);
    if (onlyCounts_) return int(calls_.size());
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(sizeof(Vertex) * 4 * size_t(list.quads)), list.vertices,
                 GL_STREAM_DRAW);
    for (const Call& call : calls_) {
        bindTexture(call.texture);
        useShader(call.look->shader);
        setBlend(call.look->blend);
        setClip(call.look->clip);
        glDrawElements(GL_TRIANGLES, call.quads * 6, GL_UNSIGNED_SHORT,
                       reinterpret_cast<const void*>(size_t(call.look->firstQuad) * 6 * sizeof(uint16_t)));
    }
    return int(calls_.size());
}

// Leads every vertex to its picture's place on the page, and joins neighbours that share one.
void GlBackend::gatherCalls(const BatchList& list) {
    calls_.clear();
    for (const Batch& batch : list.batches) {
        const Picture picture = findPicture(batch.texture);
        Vertex* end = list.vertices + size_t(batch.firstQuad + batch.quads) * 4;
        for (Vertex* v = list.vertices + size_t(batch.firstQuad) * 4; v != end; ++v) {
            v->texture = {std::clamp(v->texture.x, 0.0f, 1.0f) * picture.scale.x + picture.origin.x,
                          std::clamp(v->texture.y, 0.0f, 1.0f) * picture.scale.y + picture.origin.y};
        }
        const Call* last = calls_.empty() ? nullptr : &calls_.back();
        if (last && last->texture == picture.texture && last->look->shader == batch.shader &&
            last->look->blend == batch.blend && last->look->clip == batch.clip) {
            calls_.back().quads += batch.quads;
        } else {
            calls_.push_back({picture.texture, &batch, batch.quads});
        }
    }
}

// Plain colours use the white pixel of the page that is in use anyway.
GlBackend::Picture GlBackend::findPicture(const Texture* texture) const {
    if (texture) return pictures_[texture->getName()];
    uint32_t last = calls_.empty() ? 0 : calls_.back().texture;
    bool isPage = std::find(pages_.begin(), pages_.end(), last) != pages_.end();
    return {isPage ? last : pages_[0], {}, kWhite, {0, 0}};
}

void GlBackend::bindTexture(uint32_t name) {
    if (texture_ == name) return;
    texture_ = name;
    glBindTexture(GL_TEXTURE_2D, name);
}

void GlBackend::useShader(Shader shader) {
    if (shader_ == int(shader)) return;
    shader_ = int(shader);
    glUseProgram(programs_[shader_]);
}

void GlBackend::setBlend(Blend blend) {
    if (blend_ == int(blend)) return;
    blend_ = int(blend);
    glBlendFunc(GL_SRC_ALPHA, blend == Blend::additive ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
}

void GlBackend::setClip(const Rect& clip) {
    if (clip_ == clip) return;
    clip_ = clip;
    glScissor(int(clip.x), int(clip.y), int(clip.width), int(clip.height));
}

// ---- textures

uint32_t GlBackend::createTexture(const Image& image) {
    Picture picture;
    if (std::max(image.getWidth(), image.getHeight()) <= kLargestShared) {
        picture = placeOnPage(image);
    } else {
        picture.texture = makeTexture(image.getWidth(), image.getHeight(), image.getPixels());
        picture.bytes = bytesOf(image.getWidth(), image.getHeight());
    }
    if (!picture.texture) return 0;
    if (freeNames_.empty()) {
        pictures_.push_back(picture);
        return uint32_t(pictures_.size() - 1);
    }
    uint32_t name = freeNames_.back();
    freeNames_.pop_back();
    pictures_[name] = picture;
    return name;
}

GlBackend::Picture GlBackend::placeOnPage(const Image& image) {
    const Image rimmed = addRim(image);
    const TexturePages::Place place = places_.take(rimmed.getWidth(), rimmed.getHeight());
    if (places_.countPages() > int(pages_.size())) openPage();
    const uint32_t page = pages_[size_t(place.page)];
    write(page, place.x, place.y, rimmed);
    const float pixel = 1.0f / TexturePages::kSide;
    return {page, place, Point(float(place.x + 1), float(place.y + 1)) * pixel,
            Point(float(image.getWidth()), float(image.getHeight())) * pixel};
}

void GlBackend::openPage() {
    pages_.push_back(makeTexture(TexturePages::kSide, TexturePages::kSide, nullptr));
    Image whiteAndClear(2, 1);
    std::fill_n(whiteAndClear.getPixels(), 4, 255);
    write(pages_.back(), 0, 0, whiteAndClear);
}

uint32_t GlBackend::makeTexture(int width, int height, const uint8_t* pixels) {
    GLuint texture = 0;
    glGenTextures(1, &texture);
    bindTexture(texture);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    if (glGetError() == GL_NO_ERROR) {
        bytes_ += bytesOf(width, height);
        mostBytes_ = std::max(mostBytes_, bytes_);
        return texture;
    }
    logLine("no room for a texture of %d x %d", width, height);
    glDeleteTextures(1, &texture);
    texture_ = 0;
    return 0;
}

void GlBackend::write(uint32_t texture, int x, int y, const Image& part) {
    bindTexture(texture);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, part.getWidth(), part.getHeight(), GL_RGBA, GL_UNSIGNED_BYTE,
                    part.getPixels());
}

void GlBackend::updateTexture(uint32_t name, int x, int y, const Image& part) {
    if (name == 0) return;
    const Picture& picture = pictures_[name];
    bool shared = picture.place.page >= 0;
    write(picture.texture, shared ? picture.place.x + 1 + x : x, shared ? picture.place.y + 1 + y : y, part);
}

void GlBackend::deleteTexture(uint32_t name) {
    if (name == 0) return;
    const Picture& picture = pictures_[name];
    if (picture.place.page >= 0) {
        places_.giveBack(picture.place);
    } else {
        glDeleteTextures(1, &picture.texture);
        bytes_ -= picture.bytes;
        texture_ = 0;
    }
    freeNames_.push_back(name);
}

std::unique_ptr<Image> GlBackend::readPixels() const {
    const int width = int(frame_.width), height = int(frame_.height);
    Image upsideDown(width, height);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.getPixels());
    auto picture = std::make_unique<Image>(width, height, false);
    const size_t row = size_t(width) * 4;
    for (int y = 0; y < height; ++y) {
        const uint8_t* from = upsideDown.getPixels() + size_t(height - 1 - y) * row;
        std::copy(from, from + row, picture->getPixels() + size_t(y) * row);
    }
    for (size_t i = 3; i < row * size_t(height); i += 4) {
        picture->getPixels()[i] = 255;
    }
    return picture;
}

}  // namespace engine
