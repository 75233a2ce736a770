// Finds things on the screen by looking at what is drawn, and by asking the search that every touch takes.
#include "host/screen.h"

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "engine/director.h"
#include "engine/label.h"
#include "engine/particle_system.h"
#include "engine/scroll_view.h"
#include "engine/view.h"

using namespace engine;
namespace NodeUtil = Tarnhold::NodeUtil;

namespace {

constexpr float kEnough = 1 / 3.0f;                     // of a colour, to make out what has it
constexpr int kContrast = 24;                           // of 255, in any of the three colours
constexpr float kSmallestThing = 2, kSmallestText = 5;  // pixels
constexpr char kNowhere[] = "is not on the screen", kNothing[] = "shows nothing",
               kTransparent[] = "is transparent", kTiny[] = "is too small to see",
               kCamouflaged[] = "has the colour of what lies behind it", kCovered[] = "is covered by ";

bool isInside(const Node* node, const Node* other) {
    while (node && node != other)
        node = node->getParent();
    return node != nullptr;
}

// Frame pixels count from the bottom for the renderer and from the top for fingers.
Point flip(Point pixel) {
    return {pixel.x, view().getFrameSize().height - pixel.y};
}

// A place on a quad: (0, 0) is its first corner, (1, 1) the one across.
Point placeOn(const RecordingBackend::Quad& quad, Point share) {
    Point origin = quad.corners[0].position;
    return origin + (quad.corners[1].position - origin) * share.x +
           (quad.corners[3].position - origin) * share.y;
}

// The colour of a texture at a place. Textures only know where they are solid, the rest their files tell.
// What was made in memory, like letters, counts as white.
Rgba getTexel(const Texture& texture, Point share) {
    int x = int(share.x * float(texture.getWidth())), y = int(share.y * float(texture.getHeight()));
    if (!texture.isSolidAt(x, y)) return {0, 0, 0, 0};
    if (texture.getFile().IsEmpty()) return {};
    static std::unordered_map<XString, std::unique_ptr<Image>> pictures;
    if (pictures.size() > 6) pictures.clear();  // whole pictures are large, and a step looks at few
    auto [found, isNew] = pictures.try_emplace(texture.getFile());
    if (isNew) found->second = Image::read(texture.getFile());
    const Image* picture = found->second.get();
    if (!picture || x >= picture->getWidth() || y >= picture->getHeight()) return {};
    const uint8_t* pixel = picture->getPixels() + (y * picture->getWidth() + x) * 4;
    return {pixel[0], pixel[1], pixel[2], pixel[3]};
}

// Where on a quad a pixel lies, if it is drawn there at all.
std::optional<Point> findPlaceOn(const RecordingBackend::Quad& quad, Point pixel) {
    if (!quad.clip.contains(pixel)) return {};
    const Vertex(&corners)[4] = quad.corners;
    Point origin = corners[0].position, right = corners[1].position - origin,
          up = corners[3].position - origin, way = pixel - origin;
    float area = right.x * up.y - right.y * up.x;
    if (area == 0) return {};
    float x = (way.x * up.y - way.y * up.x) / area, y = (right.x * way.y - right.y * way.x) / area;
    bool isTriangle = corners[2].position == corners[3].position;
    if (x < 0 || y < 0 || (isTriangle ? x + y > 1 : x > 1 || y > 1)) return {};
    return Point{x, y};
}

float getOpacity(const RecordingBackend::Quad& quad) {
    return float(quad.corners[0].colour.a) / 255;
}

// What a quad draws at a place; its alpha is 0 where that is nothing.
Rgba getColour(const RecordingBackend::Quad& quad, Point pixel) {
    std::optional<Point> place = findPlaceOn(quad, pixel);
    if (!place) return {0, 0, 0, 0};
    const Vertex(&corners)[4] = quad.corners;
    const Rgba tint = corners[0].colour;
    if (!quad.texture) return tint;
    Rgba texel =
        getTexel(*quad.texture, corners[0].texture + (corners[1].texture - corners[0].texture) * place->x +
                                    (corners[3].texture - corners[0].texture) * place->y);
    auto times = [](uint8_t a, uint8_t b) { return uint8_t(a * b / 255); };
    Rgb colour{times(texel.r, tint.r), times(texel.g, tint.g), times(texel.b, tint.b)};
    if (quad.shader == Shader::silhouette) colour = tint.rgb();
    if (quad.shader == Shader::grey) {
        colour.r = colour.g = colour.b = uint8_t(std::min(255, colour.r + colour.g + colour.b));
    }
    return {colour, times(texel.a, tint.a)};
}

// How much of what lies below a quad it hides at a place, 0..1.
float getCoverage(const RecordingBackend::Quad& quad, Point pixel) {
    return quad.blend == Blend::additive ? 0 : float(getColour(quad, pixel).a) / 255;
}

int getContrast(Rgb a, Rgb b) {
    return std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)});
}

std::u32string withoutBlanks(const std::string& text) {
    std::u32string letters;
    for (const char *at = text.data(), *end = at + text.size(); at != end;) {
        char32_t letter = readLetter(at, end);
        if (letter > ' ' && letter != 0x3000) letters += letter;
    }
    return letters;
}

// How many pixels a size in a node's space takes on the screen, in the direction that has fewer.
float getPixels(const Transform& space, Size size) {
    return std::min(size.width * Point{space.a, space.b}.length(),
                    size.height * Point{space.c, space.d}.length());
}

}  // namespace

Screen::Screen() {
    renderer().setRecord(&record_);
    director().draw();
    renderer().setRecord(nullptr);
    for (const Part& part : record_.parts) {
        parts_[part.node] = &part;
    }
}

const Screen::Part* Screen::findPart(const Node* node) const {
    auto found = parts_.find(node);
    return found == parts_.end() ? nullptr : found->second;
}

size_t Screen::getEndOfQuads(const Part& part) const {
    return &part == &record_.parts.back() ? record_.backend.quads.size() : (&part)[1].firstQuad;
}

// What is in a node is drawn right before and after it.
Screen::Span Screen::findFamily(const Part& part) const {
    const Part *first = &part, *last = &part;
    while (first != &record_.parts.front() && isInside(first[-1].node, part.node))
        --first;
    while (last != &record_.parts.back() && isInside(last[1].node, part.node))
        ++last;
    return {first->firstQuad, getEndOfQuads(*last)};
}

// ---- motion

bool Screen::isCover(const std::string& trouble) {
    return trouble.starts_with(kCovered);
}

bool Screen::isOf(const Part& part, const Target& target) const {
    if (!target.fits(part.node) || !NodeUtil::isShown(part.node)) return false;
    const std::string* text = target.getText();
    return !text || static_cast<const TextLabel*>(part.node)->getDrawnLetters().find(withoutBlanks(*text)) !=
                        std::u32string::npos;
}

Screen::Pose Screen::getPose(const Target& target) const {
    Pose pose;
    for (const Part& part : record_.parts) {
        if (!isOf(part, target)) continue;
        const Rect place = part.space(Rect({}, part.node->getContentSize()));
        pose.emplace_back(place.origin(), 0);
        pose.emplace_back(Point{place.right(), place.top()}, 0);
        const Span family = findFamily(part);
        for (size_t i = family.begin; i < record_.backend.quads.size(); ++i) {
            const Quad& quad = record_.backend.quads[i];
            if (i >= family.end && quad.bounds().intersection(place).isEmpty()) continue;
            for (const Vertex& corner : quad.corners)
                pose.emplace_back(corner.position, corner.colour.a);
        }
    }
    return pose;
}

// ---- controls

Screen::Finding Screen::find(const Target& target, Look look) const {
    if (const std::string* text = target.getText()) {
        std::u32string letters = withoutBlanks(*text);
        Finding alone = findText(letters, true, target, look);
        return alone ? alone : findText(letters, false, target, look);
    }
    Finding finding{{}, kNowhere};
    for (const Part& part : record_.parts) {
        // The picture of what has just gone may stay for a moment, and fade.
        if (!target.fits(part.node) || !NodeUtil::isShown(part.node)) continue;
        finding = findControl(part, look);
        if (finding) break;
    }
    return finding;
}

// The middle comes first, then places all over it.
Screen::Finding Screen::findControl(const Part& part, Look look) const {
    constexpr float kPlaces[] = {0.5f, 0.3f, 0.7f, 0.1f, 0.9f};
    auto list = dynamic_cast<const ScrollView*>(part.node);
    Size size = list ? list->getViewSize() : part.node->getContentSize();
    if (size.width <= 0 || size.height <= 0) return findContent(part, look);
    if (getPixels(part.space, size) < kSmallestThing) return {{}, kTiny};

    Finding finding{{}, kNothing};
    const Span family = findFamily(part);
    for (float y : kPlaces) {
        for (float x : kPlaces) {
            Point pixel = part.space({x * size.width, y * size.height});
            std::string trouble = getSightTrouble(part, family, pixel, getShare(family, pixel));
            if (trouble.empty() && look == kReach) trouble = getFingerTrouble(part, pixel);
            if (trouble.empty()) return {flip(pixel), ""};
            if (finding.trouble == kNothing) finding.trouble = trouble;
        }
    }
    return finding.trouble == kNothing ? findContent(part, look) : finding;
}

// A group that has no size, or draws nothing where it was looked at, is where its members are.
Screen::Finding Screen::findContent(const Part& group, Look look) const {
    Finding finding{{}, kNothing};
    auto members = group.node->getChildren();
    for (const Node* member : *members) {
        const Part* part = findPart(member);
        if (part) finding = findControl(*part, look);
        if (finding) break;
    }
    return finding;
}

// ---- texts

// `whole`: the letters are all that the label shows.
Screen::Finding Screen::findText(const std::u32string& letters, bool whole, const Target& target,
                                 Look look) const {
    Finding finding{{}, kNowhere};
    for (const Part& part : record_.parts) {
        if (!target.fits(part.node) || !NodeUtil::isShown(part.node)) continue;
        std::u32string shown = static_cast<const TextLabel*>(part.node)->getDrawnLetters();
        if (whole && shown != letters) continue;
        for (size_t at = shown.find(letters); at != shown.npos; at = shown.find(letters, at + 1)) {
            finding = findLetters(part, at, letters.size(), look);
            if (finding) return finding;
        }
    }
    return finding;
}

Screen::Finding Screen::findLetters(const Part& part, size_t first, size_t count, Look look) const {
    bool drawn = part.firstQuad + first + count <= getEndOfQuads(part);
    if (!drawn) return {{}, kTransparent};
    float size = static_cast<const TextLabel*>(part.node)->getStyle().size;
    if (getPixels(part.space, {size, size}) < kSmallestText) return {{}, kTiny};
    const Quad* letters = &record_.backend.quads[part.firstQuad + first];
    const Span family = findFamily(part);
    std::string trouble;
    for (size_t i = 0; i < count; ++i) {
        trouble = getLetterTrouble(part, family, letters[i]);
        if (trouble.empty() == (look == kGlimpse)) break;
    }
    if (!trouble.empty()) return {{}, trouble};
    Point middle = placeOn(letters[count / 2], {0.5f, 0.5f});
    return {flip(middle), look == kReach ? getFingerTrouble(part, middle) : ""};
}

// A letter can be read when one corner is missing, but not two.
std::string Screen::getLetterTrouble(const Part& part, Span family, const Quad& letter) const {
    constexpr Point kPlaces[] = {{0.5f, 0.5f}, {0.2f, 0.2f}, {0.8f, 0.2f}, {0.8f, 0.8f}, {0.2f, 0.8f}};
    int missing = 0;
    for (Point place : kPlaces) {
        Point pixel = placeOn(letter, place);
        std::string trouble = getSightTrouble(part, family, pixel, getOpacity(letter));
        if (trouble.empty() && !standsOut(part, letter, pixel)) trouble = kCamouflaged;
        if (!trouble.empty() && ++missing == 2) return trouble;
    }
    return "";
}

// A letter has another colour than what lies behind it, or than its own edge.
bool Screen::standsOut(const Part& part, const Quad& letter, Point pixel) const {
    const Rgb colour = letter.corners[0].colour.rgb();
    bool hasEdge = static_cast<const TextLabel*>(part.node)->getStyle().outline;
    if (hasEdge && getContrast(colour, {0, 0, 0}) >= kContrast) return true;
    // From the nearest on, until nothing more shines through.
    float behind[3] = {}, light = 1;
    for (const Quad* quad = &letter; quad != record_.backend.quads.data() && light > 0.01f;) {
        const Rgba layer = getColour(*--quad, pixel);
        const float share = light * float(layer.a) / 255;
        behind[0] += share * float(layer.r);
        behind[1] += share * float(layer.g);
        behind[2] += share * float(layer.b);
        if (quad->blend != Blend::additive) light -= share;
    }
    auto mixed = [&](int i) { return uint8_t(std::min(255.0f, behind[i])); };
    return getContrast(colour, {mixed(0), mixed(1), mixed(2)}) >= kContrast;
}

// ---- what lies above

// What the family draws at a place, as a share of its colour.
float Screen::getShare(Span family, Point pixel) const {
    float share = 0;
    for (size_t i = family.begin; i < family.end; ++i) {
        const Quad& quad = record_.backend.quads[i];
        if (findPlaceOn(quad, pixel)) share += (1 - share) * getOpacity(quad);
    }
    return share;
}

std::string Screen::getSightTrouble(const Part& part, Span family, Point pixel, float share) const {
    if (!part.clip.contains(pixel)) return "is cut off";
    if (share < kEnough) return share == 0 ? kNothing : kTransparent;
    const Part *above = &part, *last = &record_.parts.back();
    for (size_t i = family.end; i < record_.backend.quads.size(); ++i) {
        while (above != last && above[1].firstQuad <= i)
            ++above;
        float coverage = getCoverage(record_.backend.quads[i], pixel);
        if (coverage == 0 || !NodeUtil::isShown(above->node)) continue;
        if (dynamic_cast<const ParticleSystem*>(above->node)) continue;  // they fly by
        share *= 1 - coverage;
        if (share < kEnough) return kCovered + nameOf(above->node);
    }
    return "";
}

// Asks the search that both ways of touches take. What it finds must be the control that the thing is or
// belongs to, or something that the thing merely lies on, like the caption of a button.
std::string Screen::getFingerTrouble(const Part& part, Point pixel) const {
    Node* scene = director().getRunningScene();
    Point place = scene->toNode(view().toDesign(flip(pixel)));
    const Node* hit = scene->qmGetChildNodeFromPoint(place, touch::kClick | touch::kSearchChildren);
    const Node* control = part.node;
    while (control && !(control->getTouchFlags() & touch::kClick))
        control = control->getParent();
    if (hit == control) return "";
    if (!hit) return "is out of reach for a finger";
    if (dynamic_cast<const Layer*>(part.node) && isInside(hit, part.node))
        return "";  // a dialog's own controls
    if (control != part.node) {
        const Part* other = findPart(hit);
        bool below = other && other < &part && (!control || isInside(hit, control));
        if (below || isInside(hit, part.node)) return "";
    }
    return "would leave the finger to " + nameOf(hit);
}

// ---- the list

std::string Screen::describe() const {
    std::string lines;
    if (const Node* scene = director().getRunningScene()) describe(scene, 1, lines);
    return lines;
}

void Screen::describe(const Node* node, int depth, std::string& lines) const {
    const Part* part = findPart(node);
    if (!part) return;
    std::string line;
    if (auto label = dynamic_cast<const TextLabel*>(node)) {
        size_t count = label->getDrawnLetters().size();
        if (count > 0 && findLetters(*part, 0, count, kSee))
            line = '"' + std::string(label->getShownText()) + '"';
    }
    if ((node->getTag() != kNoTag || isGameClass(node)) && findControl(*part, kSee)) {
        line = nameOf(node) + (line.empty() ? "" : " ") + line;
    }
    if (!line.empty()) lines += std::string(size_t(depth) * 2, ' ') + line + "\n";
    auto children = node->getChildren();
    for (const Node* child : *children) {
        describe(child, depth + !line.empty(), lines);
    }
}
