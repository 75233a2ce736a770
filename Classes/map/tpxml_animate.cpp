// Reads the frames of a .tpxml file, and chooses the one for a moment.
#include "Classes/map/tpxml_animate.h"

#include "Classes/att/xml_fields.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/shape_function.h"
#include "Classes/map/unit_move.h"
#include "engine/composites.h"
#include "engine/texture_cache.h"
#include "foundation/content.h"
#include "foundation/path.h"

using engine::Point;

namespace Tarnhold {

namespace {

// Points are fractions of the texture's size, y downwards. Frames are trimmed: the figure's points lie in the
// untrimmed picture, and each frame says where it does.
struct Params {
    Point foot, head, hit;
    Point box;       // x: how wide the whole texture is on the map
    float step = 0;  // a stride, as a fraction of that
    int32_t duration = 0;
    float scale = 0;
    bool heightLight = false;

    void fields(XmlFields& x) {
        x("Footstep", foot)("Headtop", head)("Hitpoint", hit)("Box", box)("Step", step);
        x("Duration", duration)("Scale", scale)("HeightLight", heightLight);
    }
};

struct Frame {
    Point corner, size, offset;
    int32_t duration = 0;

    void fields(XmlFields& x) {
        x("Locate", corner)("Size", size)("OpacityOffset", offset)("Duraion", duration);
    }
};

struct Description {
    explicit Description(const XmlNode& root) {
        XmlNode* element = root.FindFirstNode("RelativeParams");
        if (!element) return;
        SerializeXml(params, *element, 1);
        for (const auto& child : element->children()) {
            if (!child->isComment()) SerializeXml(frames.emplace_back(), *child, 1);
        }
    }

    int duration() const {
        if (params.duration >= 1) return params.duration;
        int64_t sum = 0;
        for (const Frame& frame : frames)
            sum += frame.duration;
        return int(sum);
    }

    Params params;
    std::vector<Frame> frames;
};

TpxmlAnimate::FrameInfo measure(const Frame& frame, const Params& params, float width, float height) {
    const auto inFrame = [&](Point point) {
        return Point{(point.x - frame.offset.x) * width,
                     frame.size.y * height - (point.y - frame.offset.y) * height};
    };
    const Point foot = params.foot - frame.offset;
    return {
        .area = {frame.corner.x * width, frame.corner.y * height, frame.size.x * width,
                 frame.size.y * height},
        .anchor = {frame.size.x != 0 ? foot.x / frame.size.x : 0,
                   frame.size.y != 0 ? 1 - foot.y / frame.size.y : 0},
        .head = inFrame(params.head),
        .hit = inFrame(params.hit),
        .duration = frame.duration,
    };
}

}  // namespace

TpxmlFile TpxmlFile::read(const XString& path) {
    REF<XmlParse> document(new XmlParse);
    if (!LoadXmlFromFile(*document, path, false, true)) return {};
    return {document, _tovicFileFixupPathExA(path + "/../" + document->FindAttribValue("File"), false)};
}

int TpxmlFile::duration() const {
    return document ? Description(*document).duration() : 0;
}

// ---- on any sprite

TpxmlAnimate* TpxmlAnimate::CreateWithFile(const XString& path) {
    if (!ShapeFunction::hasExtension(path, "tpxml")) return nullptr;
    const TpxmlFile file = TpxmlFile::read(path);
    if (!file.document) return nullptr;
    auto* animation = engine::make<TpxmlAnimate>();
    return animation->InitFromXml(*file.document, engine::textures().load(file.texture), 0) ? animation
                                                                                            : nullptr;
}

TpxmlAnimate* TpxmlAnimate::CreateWithFile(const XString& path, engine::Sprite* sprite, unsigned ms,
                                           unsigned repeat) {
    TpxmlAnimate* animation = CreateWithFile(path);
    if (!animation || !sprite) return animation;
    const int pass = animation->get_Duration();
    if (!repeat && ms) repeat = pass > 0 ? ms / unsigned(pass) + 1 : 1;
    sprite->setScale(animation->get_Scale());
    animation->playOn(*sprite, repeat ? static_cast<Action*>(engine::Repeat::create(animation, int(repeat)))
                                      : engine::RepeatForever::create(animation));
    return animation;
}

int TpxmlAnimate::InitFromXml(XmlNode& root, engine::Texture* texture, int durationOverride) {
    const Description file(root);
    if (!texture || file.frames.empty()) return 0;
    const Params& params = file.params;
    const float width = float(texture->getWidth()), height = float(texture->getHeight());

    film_ = {
        .texture = texture,
        .frames = {},
        .words = {},
        .duration = durationOverride > 0 ? durationOverride : file.duration(),
        .scale = params.box.x / width * (params.scale != 0 ? params.scale : 1),
        .timedByFrames = params.duration < 1,
        .heightLight = params.heightLight,
    };
    for (const Frame& frame : file.frames)
        film_.frames.push_back(measure(frame, params, width, height));
    if (XmlNode* words = root.FindFirstNode("Words")) SerializeXml(film_.words, *words, 1);
    stepLength_ = int(params.box.x * params.step);
    stopped_ = false;
    return initWithDuration(float(film_.duration) * 0.001f);
}

void TpxmlAnimate::playOn(engine::Sprite& sprite, engine::Action* whole) {
    sprite.runAction(whole);
    update(0);
    sprite.setBlend(film_.heightLight ? engine::Blend::additive : engine::Blend::normal);
}

void TpxmlAnimate::startWithTarget(engine::Node* target) {
    TimedAction::startWithTarget(target);
    sprite_ = dynamic_cast<engine::Sprite*>(target);
    if (!sprite_ || film_.frames.empty()) return;
    const FrameInfo& first = film_.frames.front();
    film_.words.showOn(*sprite_, {first.anchor.x * first.area.width, first.anchor.y * first.area.height},
                       getDuration());
}

void TpxmlAnimate::stop() {
    sprite_ = nullptr;
    TimedAction::stop();
}

void TpxmlAnimate::update(float t) {
    if (stopped_ || !sprite_ || film_.frames.empty()) return;
    show(*sprite_, film_.timedByFrames ? frameAfter(int(float(film_.duration) * t))
                   : t >= 1            ? film_.frames.back()
                                       : frameOfCycle(t));
}

void TpxmlAnimate::stopAtFrame(int index) {
    if (!sprite_ || size_t(index) >= film_.frames.size()) return;
    stopped_ = true;
    show(*sprite_, film_.frames[size_t(index)]);
}

void TpxmlAnimate::beginAtFrame(int index) {
    if (!sprite_ || index >= int(film_.frames.size())) return;
    setDuration(float(film_.duration) * 0.001f);
    restart();
}

const TpxmlAnimate::FrameInfo& TpxmlAnimate::frameAfter(int ms) const {
    int64_t left = ms;
    for (const FrameInfo& frame : film_.frames) {
        if ((left -= frame.duration) <= 0) return frame;
    }
    return film_.frames.back();
}

// An easing may begin below 0.
const TpxmlAnimate::FrameInfo& TpxmlAnimate::frameOfCycle(float t) const {
    const size_t count = film_.frames.size();
    return film_.frames[size_t(float(count) * std::max(0.0f, t)) % count];
}

void TpxmlAnimate::show(engine::Sprite& sprite, const FrameInfo& frame) const {
    if (sprite.getTexture() != film_.texture || sprite.getTextureRect() != frame.area)
        sprite.init(film_.texture, frame.area);
    if (sprite.getAnchorPoint() == frame.anchor) return;
    sprite.setAnchorPoint(frame.anchor);
    film_.words.follow(sprite, sprite.getAnchorInPoints());
}

engine::Action* TpxmlAnimate::copyTo(TpxmlAnimate* copy) const {
    copy->film_ = film_;
    copy->setDuration(getDuration());
    return copy;
}

// ---- on a figure

ActionShapeAnimate* ActionShapeAnimate::create(ActionShape* shape) {
    auto* animation = engine::make<ActionShapeAnimate>();
    animation->shape_ = shape;
    return animation;
}

// A pass of the run is two strides at walking speed, so that the feet don't slide.
int ActionShapeAnimate::InitFromXml(XmlNode& root, engine::Texture* texture, int durationOverride) {
    if (!TpxmlAnimate::InitFromXml(root, texture, durationOverride)) return 0;
    if (shape_ && shape_->get_ActName() == Act::Run)
        setDuration(float(2000LL * get_StepLength() / UnitMove::sn_Speed[0]) * 0.001f);
    return 1;
}

void ActionShapeAnimate::update(float t) {
    engine::Sprite* sprite = shape_ ? shape_->get_Sprite() : nullptr;
    if (stopped_ || !sprite || film_.frames.empty()) return;
    const FrameInfo& frame =
        film_.timedByFrames ? frameAfter(int(getDuration() * t * 1000)) : frameOfCycle(t);
    show(*sprite, frame);
    shape_->FollowFrame(frame.hit, frame.head);
}

float ActionShapeAnimate::GetFirstFrameWidth() const {
    return film_.frames.empty() ? 1 : film_.frames.front().area.width;
}

}  // namespace Tarnhold
