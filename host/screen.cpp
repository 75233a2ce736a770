// Finds things on the screen by looking at what is drawn, and by asking the search that every touch takes.
#include "host/screen.h"

#include "engine/director.h"
#include "engine/label.h"
#include "engine/particle_system.h"
#include "engine/scroll_view.h"
#include "engine/view.h"

using namespace engine;

namespace {

constexpr float kEnough = 1 / 3.0f;  // of a colour, to make out what has it
constexpr char kNowhere[] = "is not on the screen", kTransparent[] = "is transparent";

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

// Textures only know where they are solid. How solid, their files tell.
float getAlpha(const Texture& texture, Point share) {
    int x = int(share.x * float(texture.getWidth())), y = int(share.y * float(texture.getHeight()));
    if (!texture.isSolidAt(x, y)) return 0;
    if (!texture.hasAlpha() || texture.getFile().IsEmpty()) return 1;
    static std::unordered_map<XString, std::unique_ptr<Image>> pictures;
    auto [found, isNew] = pictures.try_emplace(texture.getFile());
    if (isNew) found->second = Image::read(texture.getFile());
    const Image* picture = found->second.get();
    if (!picture || x >= picture->getWidth() || y >= picture->getHeight()) return 1;
    return float(picture->getPixels()[(y * picture->getWidth() + x) * 4 + 3]) / 255;
}

// How much of what lies below a quad it hides at a place, 0..1.
float getCoverage(const RecordingBackend::Quad& quad, Point pixel) {
    if (quad.blend == Blend::additive || !quad.clip.contains(pixel)) return 0;
    const Vertex(&corners)[4] = quad.corners;
    Point origin = corners[0].position, right = corners[1].position - origin,
          up = corners[3].position - origin, way = pixel - origin;
    float area = right.x * up.y - right.y * up.x;
    if (area == 0) return 0;
    float x = (way.x * up.y - way.y * up.x) / area, y = (right.x * way.y - right.y * way.x) / area;
    bool isTriangle = corners[2].position == corners[3].position;
    if (x < 0 || y < 0 || (isTriangle ? x + y > 1 : x > 1 || y > 1)) return 0;
    float alpha = float(corners[0].colour.a) / 255;
    if (!quad.texture) return alpha;
    Point share = corners[0].texture + (corners[1].texture - corners[0].texture) * x +
                  (corners[3].texture - corners[0].texture) * y;
    return alpha * getAlpha(*quad.texture, share);
}

std::u32string withoutBlanks(const std::string& text) {
    std::u32string letters;
    for (const char *at = text.data(), *end = at + text.size(); at != end;) {
        char32_t letter = readLetter(at, end);
        if (letter > ' ' && letter != 0x3000) letters += letter;
    }
    return letters;
}

// What fades a node itself; what fades it with all around it is in the record.
float getOwnOpacity(const Node* node) {
    auto tintable = dynamic_cast<const Tintable*>(node);
    bool counted = !tintable || dynamic_cast<const FadingNode*>(node);
    return counted ? 1 : float(tintable->getOpacity()) / 255;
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

// ---- controls

Screen::Finding Screen::find(const Target& target, bool byFinger) const {
    if (const std::string* text = target.getText()) {
        std::u32string letters = withoutBlanks(*text);
        Finding alone = findText(letters, true, target, byFinger);
        return alone ? alone : findText(letters, false, target, byFinger);
    }
    Finding finding{{}, kNowhere};
    for (const Part& part : record_.parts) {
        if (!target.fits(part.node)) continue;
        finding = findControl(part, byFinger);
        if (finding) break;
    }
    return finding;
}

// The middle comes first, then places all over it.
Screen::Finding Screen::findControl(const Part& part, bool byFinger) const {
    constexpr float kPlaces[] = {0.5f, 0.3f, 0.7f, 0.1f, 0.9f};
    auto list = dynamic_cast<const ScrollView*>(part.node);
    Size size = list ? list->getViewSize() : part.node->getContentSize();
    if (size.width <= 0 || size.height <= 0) return findContent(part, byFinger);

    Finding finding;
    float share = part.opacity * getOwnOpacity(part.node);
    for (float y : kPlaces) {
        for (float x : kPlaces) {
            Point pixel = part.space({x * size.width, y * size.height});
            std::string trouble = getSightTrouble(part, pixel, share);
            if (trouble.empty() && byFinger) trouble = getFingerTrouble(part, pixel);
            if (trouble.empty()) return {flip(pixel), ""};
            if (finding) finding.trouble = trouble;
        }
    }
    return finding;
}

// A group without a size is where its members are.
Screen::Finding Screen::findContent(const Part& group, bool byFinger) const {
    Finding finding{{}, "has no size"};
    auto members = group.node->getChildren();
    for (const Node* member : *members) {
        const Part* part = findPart(member);
        if (part) finding = findControl(*part, byFinger);
        if (finding) break;
    }
    return finding;
}

// ---- texts

// `whole`: the letters are all that the label shows.
Screen::Finding Screen::findText(const std::u32string& letters, bool whole, const Target& target,
                                 bool byFinger) const {
    Finding finding{{}, kNowhere};
    for (const Part& part : record_.parts) {
        if (!target.fits(part.node)) continue;
        std::u32string shown = static_cast<const TextLabel*>(part.node)->getDrawnLetters();
        if (whole && shown != letters) continue;
        for (size_t at = shown.find(letters); at != shown.npos; at = shown.find(letters, at + 1)) {
            finding = findLetters(part, at, letters.size(), byFinger);
            if (finding) return finding;
        }
    }
    return finding;
}

Screen::Finding Screen::findLetters(const Part& part, size_t first, size_t count, bool byFinger) const {
    bool drawn = part.firstQuad + first + count <= getEndOfQuads(part);
    if (!drawn) return {{}, kTransparent};
    const Quad* letters = &record_.backend.quads[part.firstQuad + first];
    for (size_t i = 0; i < count; ++i) {
        std::string trouble = getLetterTrouble(part, letters[i]);
        if (!trouble.empty()) return {{}, trouble};
    }
    Point middle = placeOn(letters[count / 2], {0.5f, 0.5f});
    return {flip(middle), byFinger ? getFingerTrouble(part, middle) : ""};
}

// A letter can be read when one corner is missing, but not two.
std::string Screen::getLetterTrouble(const Part& part, const Quad& letter) const {
    constexpr Point kPlaces[] = {{0.5f, 0.5f}, {0.2f, 0.2f}, {0.8f, 0.2f}, {0.8f, 0.8f}, {0.2f, 0.8f}};
    float share = float(letter.corners[0].colour.a) / 255;
    int missing = 0;
    for (Point place : kPlaces) {
        std::string trouble = getSightTrouble(part, placeOn(letter, place), share);
        if (!trouble.empty() && ++missing == 2) return trouble;
    }
    return "";
}

// ---- what lies above

std::string Screen::getSightTrouble(const Part& part, Point pixel, float share) const {
    if (!part.clip.contains(pixel)) return "is cut off";
    if (share < kEnough) return kTransparent;
    const Part *above = &part, *last = &record_.parts.back();
    for (size_t i = part.firstQuad; i < record_.backend.quads.size(); ++i) {
        while (above != last && above[1].firstQuad <= i)
            ++above;
        float coverage = getCoverage(record_.backend.quads[i], pixel);
        if (coverage == 0 || isInside(above->node, part.node)) continue;
        if (dynamic_cast<const ParticleSystem*>(above->node)) continue;  // it flies by
        share *= 1 - coverage;
        if (share < kEnough) return "is covered by " + nameOf(above->node);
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
        if (count > 0 && findLetters(*part, 0, count, false))
            line = '"' + std::string(label->getShownText()) + '"';
    }
    if ((node->getTag() != kNoTag || isGameClass(node)) && findControl(*part, false)) {
        line = nameOf(node) + (line.empty() ? "" : " ") + line;
    }
    if (!line.empty()) lines += std::string(size_t(depth) * 2, ' ') + line + "\n";
    auto children = node->getChildren();
    for (const Node* child : *children) {
        describe(child, depth + !line.empty(), lines);
    }
}
