// The steps of a cut-scene: who comes, moves and goes, who speaks, and what leads to the next one.
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"

#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/copy_layer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_animate_attribute.h"
#include "Classes/att/role_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/map/camera_actions.h"
#include "Classes/map/figure_actions.h"
#include "Classes/netpkt/packets_world.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_populace_unit.h"

namespace Tarnhold {

namespace {

constexpr char kHero[] = "hero", kBlackPage[] = "black";
constexpr uint32_t kActorRecord = 1;  // the resident of whom all actors are made
constexpr int kStageZ = -1, kBlackPageZ = 100, kMoveAction = 1;
constexpr int kTalkPanelTag = 100;

struct SpeakerTags {
    int words, head, decoration, name;
};
constexpr SpeakerTags kHeroTags{1, 300, 301, 302}, kOtherTags{2, 200, 201, 202};

enum VisitTag { kVisitLeadIn = 401, kVisitName, kVisitCaption, kVisitFrame, kVisitBar, kVisitText };

// Such as "move,800,640,180".
class Command {
public:
    explicit Command(const XString& text) { tovic_singlebyte::_SplitString(pieces_, text, ',', true); }

    bool is(const char* verb, size_t arguments) const {
        return pieces_.size() == arguments + 1 && pieces_[0] == verb;
    }
    const XString& text(size_t argument) const { return pieces_[argument]; }
    int number(size_t argument) const { return atoi(pieces_[argument]); }
    float seconds(size_t argument) const { return float(number(argument)) * 0.001f; }

private:
    std::vector<XString> pieces_;
};

void showSpeaker(const engine::Node* player, const SpeakerTags& speaker, bool shown) {
    for (int tag : {speaker.head, speaker.decoration, speaker.name})
        showPart(player, tag, shown);
}

}  // namespace

const CallbackTable<MissionAnimateLayer> MissionAnimateLayer::callbacks = {
    {"btnIgnore", &MissionAnimateLayer::btnIgnoreCallback},
};

MissionAnimateLayer::MissionAnimateLayer() = default;
MissionAnimateLayer::~MissionAnimateLayer() = default;

std::optional<_GUID> MissionAnimateLayer::firstFight() {
    const XString guid = gameApp().configDoc.FindAttribValueEx("NewbieFight/NewbieFightGuid");
    if (!guid.IsEmpty()) return _String2Guid(guid);
    toast("未找到物品信息");
    return {};
}

SceneWithRole* MissionAnimateLayer::get_Scene() const {
    return stage_ ? stage_->get_Scene() : nullptr;
}

// ---- From step to step

bool MissionAnimateLayer::SetId(const _GUID& guid, bool play) {
    if (!stage_) {
        stage_ = CopyLayer::create();
        stage_->setTouchFlags(0);
        addChild(stage_, kStageZ);
    }
    setDelay(0);
    loaded_.reset();
    steps_.clear();
    const MissionAnimateAttribute* record = theAtt.table<MissionAnimateAttribute>().find(guid);
    if (!record) return false;

    loaded_ = guid;
    steps_ = record->steps;
    if (!stage_->LoadScene(record->scene)) return false;
    get_Scene()->DeleteAllUnit();
    if (play) PlayStep(0);
    return true;
}

void MissionAnimateLayer::PlayStep(int index) {
    if (!get_Scene() || !loaded_ || index < 0 || index > std::ssize(steps_)) return;
    step_ = index;
    if (index == std::ssize(steps_)) return close();

    const Step& step = steps_[size_t(index)];
    for (const MissionAnimate_Role& actor : step.actors)
        direct(actor);
    showWords(step);
    shake(step.effect);
    setDelay(step.delay);
}

void MissionAnimateLayer::setDelay(int milliseconds) {
    if (milliseconds == 0) {
        secondsLeft_.reset();
        return unscheduleUpdate();
    }
    secondsLeft_ = float(milliseconds) * 0.001f;
    scheduleUpdate();
}

void MissionAnimateLayer::update(float dt) {
    if (!secondsLeft_) return;
    if (*secondsLeft_ > 0) {
        *secondsLeft_ -= dt;
    } else {
        setDelay(0);
        PlayStep(step_ + 1);
    }
}

uint32_t MissionAnimateLayer::qmOnNativeTouchEvent(engine::Point point, uint32_t event,
                                                   engine::Touch* touch) {
    if (event == engine::touch::kClick && !secondsLeft_) PlayStep(step_ + 1);
    return CommonFullScreenFuncLayer::qmOnNativeTouchEvent(point, event, touch);
}

void MissionAnimateLayer::close() {
    const std::optional<_GUID> fight = firstFight();
    if (!fight) return;
    setDelay(0);  // else a player that is only hidden would go on, and end a second time
    if (loaded_ == fight) return gameApp().SwitchTo_RoleCreationScene();

    const engine::Held<Node> alive = this;
    if (const auto finished = onFinished) finished();
    gameApp().getHudNode() ? gameApp().popTopmostUI(this) : setVisible(false);
}

// ---- Actors

void MissionAnimateLayer::direct(const MissionAnimate_Role& actor) {
    if (!actor.shown) {
        get_Scene()->DeleteUnit(actor.ID);
        return;
    }
    const auto unit = get_Scene()->FindUnit(actor.ID);
    ActionShape* figure = unit ? unit->GetActionShape() : enter(actor);
    if (!figure) return;
    figure->SetFlip(actor.flip != 0);

    const Command command(actor.command);
    if (command.is("act", 1)) {
        figure->set_ActName(command.text(1), true, true, 0);
    } else if (engine::Node* sprite = figure->get_Sprite(); sprite && command.is("move", 3)) {
        figure->set_ActName(Act::Run, true, true, 0);
        const engine::Point goal{float(command.number(2)), float(command.number(3))};
        sprite->stopActionByTag(kMoveAction);  // a quick reader is ahead of the actors
        sprite->runAction(MoveUnitAction::create(command.seconds(1), goal, figure, false, 0))
            ->setTag(kMoveAction);
    }
}

ActionShape* MissionAnimateLayer::enter(const MissionAnimate_Role& actor) {
    NetPacket_LoadPopulace arrival;
    arrival.unit = actor.ID;
    arrival.populaceId = kActorRecord;
    arrival.x = int32_t(actor.location.x);
    arrival.y = int32_t(actor.location.y);
    arrival.scale = 1;
    const auto unit = get_Scene()->CreatePopulace(arrival);
    ActionShape* figure = unit ? unit->GetActionShape() : nullptr;
    if (!figure) return nullptr;

    if (actor.file != kHero) {
        figure->set_SpriteFile(actor.file, true);
    } else if (const auto hero = leadUnit(); hero && hero->role) {
        figure->set_SpriteFile(hero->role->action, true);
    }
    figure->set_ActName(Act::BattleIdle, true, true, 0);
    unit->ClearNameLabel();  // it is that resident's, whoever the actor plays
    return figure;
}

// ---- What goes with them

void MissionAnimateLayer::showWords(const Step& step) {
    if (blackPage_) std::exchange(blackPage_, nullptr)->removeFromParent();
    const bool speaks = !step.words.IsEmpty();
    for (int tag : {kHeroTags.words, kTalkPanelTag}) {
        if (Node* part = getChildByTag(tag)) part->setVisible(speaks);
    }
    if (step.head == kBlackPage) return showBlackPage(step.words);

    const bool isHero = step.head == kHero;
    const SpeakerTags &speaker = isHero ? kHeroTags : kOtherTags, &listener = isHero ? kOtherTags : kHeroTags;
    showSpeaker(this, listener, false);
    showSpeaker(this, speaker, speaks);
    if (!speaks) return;

    showPart(this, listener.words, false);
    showPartText(this, speaker.words, step.words);
    if (!isHero) {
        setPartText(this, speaker.name, step.name);
        showPartPicture(this, speaker.head, step.head);
    } else if (const auto hero = leadUnit(); hero && hero->role) {
        setPartText(this, speaker.name, hero->get_ShowName());
        showPartPicture(this, speaker.head, hero->role->headIcon);
    }
}

void MissionAnimateLayer::showBlackPage(const XString& words) {
    blackPage_ = engine::Layer::create({0, 0, 0, 255});
    blackPage_->setContentSize(getContentSize());
    addChild(blackPage_, kBlackPageZ);
    Node* label = UIXMLMgr::createCommonCtrlByName("mission_animate_label", blackPage_);
    if (auto* text = dynamic_cast<engine::Texted*>(label)) text->setString(words);
}

void MissionAnimateLayer::shake(const XString& effect) {
    const Command command(effect);
    if (!command.is("shake", 4)) return;
    stage_->runAction(SceneShakeAction::create(command.seconds(1), stage_, get_Scene(),
                                               unsigned(command.number(2)), command.number(3),
                                               unsigned(command.number(4))));
}

void MissionAnimateLayer::ShowFamousStep(const XString& name, float fromPercent, float toPercent,
                                         const XString& text) {
    auto* bar = find<CProgressTimer>(kVisitBar);
    if (!bar || !find(kVisitFrame)) return;
    for (int tag : {kVisitLeadIn, kVisitName, kVisitCaption, kVisitText}) {
        if (!find<CTTFLabel>(tag)) return;
    }
    for (int tag = kVisitLeadIn; tag <= kVisitText; ++tag)
        showPart(this, tag, true);
    setPartText(this, kVisitName, name);
    setPartText(this, kVisitText, text);
    bar->runAction(engine::ProgressFromTo::create(0.5f, fromPercent, toPercent));
}

}  // namespace Tarnhold
