// How a figure goes from act to act. What was asked for changes at once; what is shown, when the picture is
// there.
#include "Classes/att/role_attribute.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/figure_actions.h"
#include "Classes/map/hsl_pretreatment.h"
#include "Classes/map/shape_function.h"
#include "Classes/map/tpxml_animate.h"
#include "Classes/unit/qx_unit.h"
#include "engine/actions.h"
#include "engine/texture_cache.h"

using engine::Point;

namespace Tarnhold {

namespace {

constexpr int kPassesOfTimedAct = 100;

// Keeps the figure alive until the picture of an act has arrived.
class ActLoad : public engine::Object {
public:
    bool init() { return true; }
    void OnLoadFinished(engine::Texture* texture) {
        const REF<ActionShape> held = std::move(shape);
        held->OnAsynchLoadFinished_ActionShape(texture, path, startMs, name, ms);
    }

    REF<ActionShape> shape;
    XString path, name;
    int64_t startMs = 0;
    int ms = 0;
};

int numberAt(const XmlNode& document, const char* path) {
    return PropertyGridEditor::PropertyConvert<int32_t>::FromString(document.FindAttribValueEx(path));
}

// A pet that came before the first picture of its master, which says how wide he is, stands in him.
void letPetStepBack(const ActionShape& master) {
    const auto unit = master.unit.lock();
    ActionShape* pet = unit ? unit->GetPetActionShape() : nullptr;
    if (!pet || pet->get_ActName() != Act::Idle) return;
    const float way = master.get_IdleSize().width / 2;
    pet->set_Location(pet->get_Location() + Point{master.IsFlipped() ? way : -way, 0});
}

}  // namespace

ColourShift ColourShift::of(const RoleAttribute& record) {
    return {record.hue, record.saturation, record.lightness};
}

engine::Pretreatment* ColourShift::treatment() const {
    if (std::max({std::abs(hue), std::abs(saturation), std::abs(lightness)}) <= 0.0001f) return nullptr;
    const float turn = (hue + 360) / 360;
    return HslPretreatment::create(turn > 1 ? turn - 1 : turn, saturation / 100, lightness / 100);
}

// ---- asking

int ActionShape::set_ActName(const XString& name, bool loop, bool async, int ms) {
    if (name.IsEmpty() || (!loops_ && name == Act::Hit)) return 0;
    if (loop && showsAlready(name)) return 1;
    const ActFile* act = findAct(name);
    if (!act) return 0;

    engine::Pretreatment* treatment = colourShift.treatment();
    engine::Texture* texture = async ? nullptr : engine::textures().load(act->texture, treatment);
    if (!async && (!texture || ShapeFunction::isTooLarge(*texture))) {
        engine::textures().remove(act->texture, treatment);
        return 0;
    }
    choose(name, *act);
    loops_ = loop;
    endsInIdle_ = !loop;
    const int64_t now = ShapeFunction::GetTime();
    if (async) {
        AsynchLoadTexture_ActionShape(texturePath_, now, actName_, ms, treatment);
    } else {
        OnAsynchLoadFinished_ActionShape(texture, texturePath_, now, actName_, ms);
    }
    return 1;
}

ActionShapeAnimate* ActionShape::set_ActName(const XString& name, int ms, int repeat) {
    const ActFile* act = name.IsEmpty() ? nullptr : findAct(name);
    engine::Texture* texture = act ? engine::textures().load(act->texture, colourShift.treatment()) : nullptr;
    if (!texture) return nullptr;
    choose(name, *act);
    endsInIdle_ = true;
    ActionShapeAnimate* animation = makeAnimation(texture);
    if (!animation) return nullptr;

    auto* backToIdle = SetActionShapeActAction::create(this, Act::Idle, flipped_, true);
    if (repeat != 0) {
        play(*animation, engine::Sequence::create(engine::Repeat::create(animation, repeat), backToIdle));
    } else {
        auto* wait = engine::Delay::create(ms != 0 ? float(ms) * 0.001f : animation->getDuration());
        play(*animation, engine::Group::create(engine::Repeat::create(animation, kPassesOfTimedAct),
                                               engine::Sequence::create(wait, backToIdle)));
    }
    return animation;
}

// An idle act that was played once must give way to the looping one, or the figure would freeze.
bool ActionShape::showsAlready(const XString& name) const {
    return name == actName_ && !(endsInIdle_ && name == Act::Idle);
}

bool ActionShape::ActFile::read() {
    if (!document) {
        const TpxmlFile file = TpxmlFile::read(path);
        document = file.document;
        texture = file.texture;
    }
    return bool(document);
}

const ActionShape::ActFile* ActionShape::findAct(const XString& name) {
    const auto found = acts_.find(name);
    if (found == acts_.end() || !sprite_ || !found->second.path.view().ends_with("tpxml")) return nullptr;
    ActFile& act = found->second;
    return act.read() && act.document->FindFirstNode("RelativeParams") ? &act : nullptr;
}

void ActionShape::choose(const XString& name, const ActFile& act) {
    actName_ = name;
    texturePath_ = act.texture;
    document_ = act.document;
}

void ActionShape::AsynchLoadTexture_ActionShape(const XString& path, int64_t startMs, const XString& name,
                                                int ms, engine::Pretreatment* treatment) {
    auto* load = engine::make<ActLoad>();
    load->shape = REF<ActionShape>::share(this);
    load->path = path;
    load->name = name;
    load->startMs = startMs;
    load->ms = ms;
    engine::textures().loadLater(path, treatment, {load, &ActLoad::OnLoadFinished});
}

// ---- showing

void ActionShape::OnAsynchLoadFinished_ActionShape(engine::Texture* texture, const XString& path,
                                                   int64_t startMs, const XString& name, int ms) {
    if (!sprite_ || !texture || !document_ || path != texturePath_ || name != actName_) return;
    if (!loops_) {
        const int length = ms > 0 ? ms : numberAt(*document_, "RelativeParams/Duration");
        // The clock may tick even while a cached picture is fetched, so no act has less than a millisecond.
        if (startMs + std::max(length, 1) < ShapeFunction::GetTime()) return;
    }
    ActionShapeAnimate* animation = makeAnimation(texture);
    if (!animation) return;
    if (loops_) return play(*animation, engine::RepeatForever::create(animation));
    play(*animation, engine::Sequence::create(
                         animation, SetActionShapeActAction::create(this, Act::Idle, flipped_, false)));
}

ActionShapeAnimate* ActionShape::makeAnimation(engine::Texture* texture) {
    ActionShapeAnimate* animation = ActionShapeAnimate::create(this);
    return animation->InitFromXml(*document_, texture, -1) ? animation : nullptr;
}

void ActionShape::play(ActionShapeAnimate& animation, engine::Action* whole) {
    const TpxmlAnimate::FrameInfo& first = animation.get_Frames().front();
    textureScale = animation.get_Scale();
    footHeight_ = first.anchor.y * first.area.height;
    if (actName_ == Act::Idle && std::exchange(idleSize_, first.area.size()).width == 0 && !action_)
        letPetStepBack(*this);
    if (bodyWidth_ < 0) {
        const int width = numberAt(*document_, "AbsParams/BodyWidth");
        bodyWidth_ = width >= 1 ? float(width) / 100 : animation.GetFirstFrameWidth() / 100 * textureScale;
    }

    sprite_->stopAction(action_);
    action_ = whole;
    animation.playOn(*sprite_, whole);
    UpdateScale(get_LayerScale());
}

void ActionShape::FollowFrame(Point hit, Point head) {
    hitPoint_ = hit;
    if (const auto self = unit.lock()) self->FollowFrame(sprite_->getAnchorInPoints(), hit, head);
    if (const auto master = petOwner.lock(); master && master->get_PetNameRoot())
        master->get_PetNameRoot()->setPosition(head);
}

float ActionShape::GetHitY() const {
    const float feet = sprite_ ? sprite_->getAnchorInPoints().y : 0;
    return (hitPoint_.y - feet) * scale_ * textureScale * get_LayerScale();
}

// ---- loading ahead

void ActionShape::PrepareFile(int kind) {
    if (kind == kPrepareAll) {
        for (auto& [name, act] : acts_)
            prepare(act);
        return;
    }
    PrepareFileByActName(Act::Idle);
    PrepareFileByActName(Act::Run);
    if (kind != kPrepareBattle) return;
    PrepareFileByActName(Act::Float);
    PrepareFileByActName(Act::Hit);
}

void ActionShape::PrepareFileByActName(const XString& name) {
    if (const auto found = acts_.find(name); found != acts_.end()) prepare(found->second);
}

void ActionShape::PrepareFileByPath(const XString& path) {
    ActFile act;
    act.path = path;
    prepare(act);
}

void ActionShape::prepare(ActFile& act) {
    if (act.read()) engine::textures().loadLater(act.texture, colourShift.treatment());
}

}  // namespace Tarnhold
