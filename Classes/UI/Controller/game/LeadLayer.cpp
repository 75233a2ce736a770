// Lays the guide over its target: a frame that pulses, an arrow that bobs, a few words and a shade.
#include "Classes/UI/Controller/game/LeadLayer.h"

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/screen_tables.h"
#include "Classes/common/sounds.h"
#include "Classes/map/node_actions.h"
#include "engine/actions.h"
#include "engine/director.h"
#include "engine/scroll_view.h"
#include "engine/view.h"
#include "foundation/log.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr int kGuideTag = 199;  // in its parent

enum Tag {
    kArrowTextTag = 1,
    kArrowTags = 100,  // plus the direction
    kTalkAboveTag = 198,
    kTalkPanelTag,
    kTalkTextTag,
    kFrameTag,
    kShadeLeftTag,
    kShadeRightTag,
    kShadeAboveTag,
    kShadeBelowTag,
    kBannerTag = 210,
    kBannerIconTag,
    kBannerNameTag,
};
constexpr int kShadeTags[] = {kShadeLeftTag, kShadeRightTag, kShadeAboveTag, kShadeBelowTag};

// What a row's cells can say.
enum Direction { kDown = 2, kLeft = 4, kCentre = 5, kRight = 6, kUp = 8 };
enum Container { kPagedScroll = 1, kGrid = 2 };
constexpr int kTheOwner = -1, kUntaggedPart = -2, kAroundTarget = 1, kFromAbove = 1;

constexpr OpenMainBtnClassify kMissionsFunction{4};
constexpr unsigned kFirstGemStep = 510, kLastGemStep = 512;
constexpr float kBob = 20, kTalkWay = 400;
constexpr Point kOutOfSight{0, -9999};

Node* findTarget(Node* owner, int tag, int container, int unit) {
    Node* target = tag == 0 || tag == kTheOwner ? owner : findControl(owner, tag == kUntaggedPart ? 0 : tag);
    if (container == kPagedScroll) {
        const auto* scroll = dynamic_cast<CommonPageScroll*>(target);
        return scroll ? scroll->getUnit(unit) : nullptr;
    }
    if (container == kGrid) {
        const auto* grid = dynamic_cast<CommonGrid*>(target);
        return grid ? grid->getUnit(unit) : nullptr;
    }
    return target;
}

struct ArrowPlace {
    Point position, bob;  // the first in the target's space
};

ArrowPlace GetPositionForDirect(int direction, Size target, Size arrow) {
    const auto [width, height] = target;
    switch (direction) {
        case kDown:
            return {{width / 2, height}, {0, -kBob}};
        case kLeft:
            return {{width, height / 2}, {-kBob, 0}};
        case kCentre:
            return {{width / 2, height / 2 - arrow.height}, {}};
        case kRight:
            return {{0, height / 2}, {kBob, 0}};
        case kUp:
            return {{width / 2, 0}, {0, kBob}};
        default:
            return {};
    }
}

// Appears after a moment, and then swings for longer than anyone watches.
void appearAndSwing(Node& node, Action* there, Action* back) {
    node.stopAllActions();
    node.setVisible(false);
    node.runAction(Sequence::create(Delay::create(0.2f), engine::Show::create(),
                                    Repeat::create(Sequence::create(there, back), 999)));
}

// It has left the screen, or its list has been flung on, and no longer shows it.
bool isFlungAway(const Node& target) {
    const Size size = target.getContentSize();
    const Point middle = target.toWorld({size.width / 2, size.height / 2});
    if (!Rect(view().getVisibleOrigin(), view().getVisibleSize()).contains(middle)) return true;
    for (const Node* holder = target.getParent(); holder; holder = holder->getParent()) {
        const auto* list = dynamic_cast<const ScrollView*>(holder);
        if (list && !Rect({}, list->getViewSize()).contains(list->toNode(middle))) return true;
    }
    return false;
}

// The guide, when the step is due and `open` has opened it at the step's row.
CLeadInfoLayer* showIfDue(unsigned step, Node* owner, Node* parent, auto&& open) {
    const int row = CLeadInfoLayer::CheckShow(step, owner);
    CLeadInfoLayer* guide = row < 0 ? nullptr : CLeadInfoLayer::Ref(parent, true);
    if (!guide || open(*guide, row)) return guide;
    guide->setVisible(false);
    return nullptr;
}

// What a page or a fight points to is heard when it comes.
bool hint(unsigned step, Node* owner, Node* parent, auto&& open) {
    const CLeadInfoLayer* guide = CLeadInfoLayer::Ref(parent, false);
    const bool wasThere = guide && guide->isVisible();
    if (!showIfDue(step, owner, parent, open)) return false;
    if (!wasThere) playConfiguredSound("Sound/OpenUI");
    return true;
}

}  // namespace

CLeadInfoLayer* CLeadInfoLayer::Ref(Node* parent, bool create) {
    if (!parent) parent = director().getRunningScene();
    if (!parent) return nullptr;
    auto* guide = dynamic_cast<CLeadInfoLayer*>(parent->getChildByTag(kGuideTag));
    if (guide || !create) return guide;
    return UIXMLMgr::createLayerWithXmlByPath<CLeadInfoLayer>("ui/config/ui_config_leadinfo.xml", parent);
}

bool CLeadInfoLayer::initAfterCreate() {
    shadeFlags_ = getTouchFlags();
    frame_ = getChildByTag(kFrameTag);
    talkPanel_ = find(kTalkPanelTag);
    if (talkPanel_) talkBelow_ = talkPanel_->getPosition();
    if (const Node* marker = find(kTalkAboveTag)) talkAbove_ = marker->getPosition();
    setVisible(false);
    return true;
}

// ---- Coming and going

bool CLeadInfoLayer::ShowLead(unsigned step, Node* owner, Node* parent) {
    return hint(step, owner, parent,
                [&](CLeadInfoLayer& guide, int row) { return guide.OpenDialog(row, owner, false); });
}

bool CLeadInfoLayer::ShowLead(unsigned step, unsigned targetTag, unsigned containerKind, unsigned unitIndex,
                              Node* owner, Node* parent) {
    const bool markShown = step >= kFirstGemStep && step <= kLastGemStep;
    return hint(step, owner, parent, [&](CLeadInfoLayer& guide, int row) {
        return guide.OpenDialog(row, targetTag, containerKind, unitIndex, owner, markShown);
    });
}

bool CLeadInfoLayer::ShowNewFuncLead(OpenMainBtnClassify function, unsigned step, Node* owner, Node* parent) {
    const MainBtnOpenRuleAtt* rule = rowOrNothing(screenTables().mainButtonRules, function);
    if (!rule) return false;
    const CLeadInfoLayer* shown = showIfDue(step, owner, parent, [&](CLeadInfoLayer& guide, int row) {
        guide.announcesFunction_ = true;
        const bool opened = guide.OpenDialog(row, owner, false);
        guide.announcesFunction_ = false;
        return opened;
    });
    if (!shown) return false;

    if (function == kMissionsFunction) showPart(shown, kTalkPanelTag, false);
    if (Node* banner = shown->find(kBannerTag); banner && function != 0) {
        banner->setVisible(true);
        showPartPicture(banner, kBannerIconTag, rule->icon);
        setPartText(banner, kBannerNameTag, rule->name);
    }
    return true;
}

void CLeadInfoLayer::CloseDialog(bool markShown) {
    setVisible(false);
    if (markShown) markAsShown(unsigned(step_));
}

void CLeadInfoLayer::Close(Node* parent) {
    CLeadInfoLayer* guide = Ref(parent, false);
    if (!guide) return;
    guide->setVisible(false);
    guide->hiddenForNow_ = false;
    guide->step_ = 0;
}

void CLeadInfoLayer::Hide(Node* parent) {
    CLeadInfoLayer* guide = Ref(parent, false);
    if (!guide) return;
    guide->hiddenForNow_ |= guide->isVisible();
    guide->setVisible(false);
}

bool CLeadInfoLayer::belongsTo(const Node* dialog) const {
    const Node* owner = owner_.get();
    while (owner && owner != dialog)
        owner = owner->getParent();
    return owner;
}

bool CLeadInfoLayer::HideStepOf(const Node* dialog, Node* parent) {
    const CLeadInfoLayer* guide = Ref(parent, false);
    if (!guide || !guide->isVisible() || !guide->belongsTo(dialog)) return false;
    Hide(parent);
    return true;
}

void CLeadInfoLayer::ShowStepOf(const Node* dialog) {
    const CLeadInfoLayer* guide = Ref(nullptr, false);
    if (guide && guide->belongsTo(dialog)) Show(nullptr);
}

bool CLeadInfoLayer::Show(Node* parent) {
    CLeadInfoLayer* guide = Ref(parent, false);
    if (!guide || !std::exchange(guide->hiddenForNow_, false)) return false;
    const Node* owner = guide->owner_.get();
    const bool targetIsThere = owner && owner->isOnStage() && owner->isVisible();
    targetIsThere ? guide->setVisible(true) : Close(parent);
    return targetIsThere;
}

uint32_t CLeadInfoLayer::qmOnNativeTouchEvent(Point point, uint32_t, Touch*) {
    return frame_ && getTouchFlags() && !frame_->getBoundingBox().contains(point);
}

// ---- Laying out a step

bool CLeadInfoLayer::OpenDialog(int row, Node* owner, bool markShown) {
    return OpenDialog(row, 0, 0, 0, owner, markShown);
}

bool CLeadInfoLayer::OpenDialog(int row, unsigned targetTag, unsigned containerKind, unsigned unitIndex,
                                Node* owner, bool markShown) {
    hiddenForNow_ = false;
    const LeadInfoAttribute* step = rowOrNothing(screenTables().guideSteps, row);
    if (!owner || !step) return false;
    auto either = [](unsigned given, int usual) { return given != 0 ? int(given) : usual; };
    Node* target = findTarget(owner, either(targetTag, step->targetTag),
                              either(containerKind, step->containerKind), either(unitIndex, step->unitIndex));
    Node* arrow = getChildByTag(kArrowTags + step->arrowDirection);
    if (!target || !arrow) return false;

    owner_ = owner;
    target_ = target;
    if (!isVisible()) setVisible(true);
    if (std::exchange(step_, step->step) == step->step) return true;

    VisibleAll();
    showPart(this, kBannerTag, false);
    const Point bob = GetPositionForDirect(step->arrowDirection, {}, {}).bob;
    arrow->setPosition(arrowTip_);  // pointAt takes it on from there
    appearAndSwing(*arrow, MoveBy::create(0.5f, bob), MoveBy::create(0.5f, bob * -1));
    setPartText(arrow, kArrowTextTag, step->arrowText);
    if (frame_) {
        appearAndSwing(*frame_, ColorAlphaAction::create(0.7f, 255, 150),
                       ColorAlphaAction::create(0.7f, 150, 255));
    }
    showTalk(*step);
    setTouchFlags(0);
    const bool hasShade = step->shade != 0 && !announcesFunction_;
    lit_ = !hasShade ? nullptr : step->shade == kAroundTarget ? target : findControl(owner, step->shade);
    pointAt(*target, step->shade != 0 && isFlungAway(*target) ? kOutOfSight : Point{});
    if (markShown) markAsShown(unsigned(step_));
    logLine("lead-------show: %d", step_);
    return true;
}

void CLeadInfoLayer::VisibleAll() {
    for (int direction : {kDown, kLeft, kCentre, kRight, kUp}) {
        Node* arrow = getChildByTag(kArrowTags + direction);
        if (!arrow) continue;
        arrow->stopAllActions();  // it may be about to appear
        arrow->setVisible(false);
    }
    for (int tag : kShadeTags)
        showPart(this, tag, false);
}

// The target may grow with its dialog, bounce, or lie in a list that is flung.
void CLeadInfoLayer::visit() {
    const Node* target = target_.get();
    if (isDrawn() && target && target->isOnStage() && NodeUtil::boxOf(*target) != targetBox_) {
        const bool isAway = isFlungAway(*target);
        // Under a shade the frame is all that he can touch: there he may fling it back.
        if (!isAway || !getTouchFlags()) pointAt(*target, isAway ? kOutOfSight : Point{});
    }
    CommonFullScreenFuncLayer::visit();
}

void CLeadInfoLayer::pointAt(const Node& target, Point aside) {
    const LeadInfoAttribute* step = GetLeadInfoAtt(unsigned(step_));
    Node* arrow = step ? getChildByTag(kArrowTags + step->arrowDirection) : nullptr;
    if (!arrow) return;
    targetBox_ = NodeUtil::boxOf(target);
    const Size size = target.getContentSize();

    Point tip = GetPositionForDirect(step->arrowDirection, size, arrow->getContentSize()).position;
    if (step->correctsAnchor) tip = tip - target.getAnchorInPoints();
    tip = toNode(target.toWorld(tip)) + aside;
    arrow->setPosition(arrow->getPosition() + tip - std::exchange(arrowTip_, tip));  // it goes on swinging
    if (frame_) {
        frame_->setPosition(toNode(target.toWorld({})) + aside);
        NodeUtil::resizeWithBackground(frame_, targetBox_.size());
    }
    if (aside != Point{}) return;  // a shade waits until he can see what it leaves clear
    setTouchFlags(step->shade != 0 ? shadeFlags_ : 0);
    if (const Node* lit = lit_.get()) SetShadeNode(lit->toWorld({}), NodeUtil::boxOf(*lit).size());
}

void CLeadInfoLayer::showTalk(const LeadInfoAttribute& step) {
    if (!talkPanel_) return;
    talkPanel_->stopAllActions();
    talkPanel_->setVisible(!step.talk.IsEmpty());
    if (step.talk.IsEmpty()) return;

    setPartText(talkPanel_, kTalkTextTag, step.talk);
    const bool above = step.talkSide == kFromAbove;
    const Point rest = above ? talkAbove_ : talkBelow_;
    talkPanel_->setPosition(rest + Point{0, above ? kTalkWay : -kTalkWay});
    if (auto* tinted = dynamic_cast<Tintable*>(talkPanel_)) tinted->setOpacity(0);
    talkPanel_->runAction(Group::create(Ease::backOut(MoveTo::create(0.5f, rest)), FadeIn::create(0.1f)));
}

// Four pieces cover all but that rectangle.
void CLeadInfoLayer::SetShadeNode(Point world, Size size) {
    if (!std::ranges::all_of(kShadeTags, [this](int tag) { return getChildByTag(tag); })) return;
    auto cover = [this](int tag, Point from, Point to) {
        Node* piece = getChildByTag(tag);
        piece->setPosition(from);
        piece->setContentSize({std::max(to.x - from.x, 0.f), std::max(to.y - from.y, 0.f)});
        piece->setVisible(true);
    };
    const auto [width, height] = getContentSize();
    const auto [left, bottom] = toNode(world);
    const float right = left + size.width, top = bottom + size.height;
    cover(kShadeLeftTag, {}, {left, height});
    cover(kShadeAboveTag, {left, top}, {width, height});
    cover(kShadeRightTag, {right, bottom}, {width, top});
    cover(kShadeBelowTag, {left, 0}, {width, bottom});
}

}  // namespace Tarnhold
