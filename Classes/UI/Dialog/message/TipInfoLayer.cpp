// The toast.
#include "Classes/UI/Dialog/message/TipInfoLayer.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/Afterimage.h"
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonScene.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/message/AchievementPopupLayer.h"
#include "engine/actions.h"
#include "engine/director.h"
#include "foundation/log.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr char kLayout[] = "ui/config/ui_config_tipinfo.xml";
constexpr int64_t kPauseMilliseconds = 200;
constexpr float kLineGap = 4;
constexpr int kRounding = 2;  // so that a measured line does not wrap
constexpr uint32_t kModalBits = (touch::kItemWord | touch::kScrollWord) & ~touch::kSearchChildren;

Weak<TipInfoLayer> s_pSharedTipInfo;  // its scene owns it

}  // namespace

TipInfoLayer* TipInfoLayer::create(const char* text, unsigned seconds, bool modal) {
    Node* scene = director().getTopScene();
    if (!scene) return nullptr;
    if (!s_pSharedTipInfo || s_pSharedTipInfo->getParent() != scene) {
        closeTip();
        s_pSharedTipInfo = UIXMLMgr::createLayerWithXmlByPath<TipInfoLayer>(kLayout, scene);
    }
    TipInfoLayer* toast = s_pSharedTipInfo.get();
    if (!toast) {
        logLine("TipInfoLayer::create faild: cannot createLayerWithXmlByPath[%s]", kLayout);
        return nullptr;
    }
    if (!toast->init(text, seconds)) {
        closeTip();
        logLine("TipInfoLayer::create faild: s_pSharedTipInfo->init failed by content[%s]", text ? text : "");
        return nullptr;
    }
    const uint32_t word = toast->getTouchFlags();
    toast->setTouchFlags(modal ? word | kModalBits : word & ~kModalBits);
    return toast;
}

void TipInfoLayer::closeTip() {
    if (TipInfoLayer* toast = std::exchange(s_pSharedTipInfo, {}).get()) toast->onCloseLayer();
}

bool TipInfoLayer::initAfterCreate() {
    int tag = kFirstLineTag;
    for (CTTFLabel*& line : lines_) {
        if (!need(line, tag++)) return false;
        line->setVisible(false);
    }
    floor_ = lines_[0]->getPosition();
    widest_ = lines_[0]->getContentSize().width;
    return true;
}

// The pause ends with the lines: a refusal that replaces "connecting" at once must not get lost.
bool TipInfoLayer::init(const char* text, unsigned seconds) {
    const int64_t now = clockMilliseconds();
    if (shown_ > 0 && now - lastTextTime_ < kPauseMilliseconds) return true;
    if (!text || !*text) return false;
    lastTextTime_ = now;
    width_ = std::min(widest_, CommonScene::newsPlaceOf(*this).width);
    setConentData(text);
    if (seconds > 0) {
        secondsLeft_ = float(seconds);
        scheduleUpdate();
    }
    return true;
}

// A line that stands there already comes to the top. When all are taken, a new one takes the top one's place.
void TipInfoLayer::setConentData(const char* text) {
    int gap = 0;
    while (gap < shown_ && lines_[gap]->getString() != text)
        ++gap;
    if (gap == kLines) gap = 0;
    for (int i = gap; i > 0; --i)
        write(*lines_[i], lines_[i - 1]->getString());
    shown_ = std::max(shown_, gap + 1);
    lines_[gap]->setVisible(true);
    lines_[0]->setVisible(false);
    write(*lines_[0], text);
    Dissolve::show(*lines_[0], true, kPopSeconds);
    updateContentSize();
}

// The band is as wide as its words, so that it hides little; long ones wrap at the layout's width.
void TipInfoLayer::write(CTTFLabel& line, const XString& text) {
    const Size before = line.getContentSize();
    int width = 0, height = 0;
    measureText(text, line.getStyle().font, line.getStyle().size, int(width_), width, height);
    const Size wanted{std::min(width_, float(width + kRounding)), before.height};
    line.setDimensions(wanted);
    line.setContentSize(wanted);
    NodeUtil::updateBgImageSize(&line, before);
    line.setString(text);
}

// The older ones keep their place, and each stands on the one before it: a long text takes several rows. The
// layer itself stays where it is, since a modal one covers the screen.
// On a long screen the layout's place lies on the lower edge, or even below it. They stand higher where an
// achievement is told there, or what stands on that edge has moved them up.
void TipInfoLayer::updateContentSize() {
    constexpr float kBannerHeight = 40;
    const Point shift = CommonScene::newsPlaceOf(*this).shift;
    const float least = shift.y > 0 || AchievementPopupLayer::isShown() ? kBannerHeight : 0;
    Point place = Point{floor_.x, std::max(floor_.y, least)} + shift;
    for (int i = shown_ - 1; i >= 0; --i) {
        lines_[i]->setPosition(place);
        place.y += lines_[i]->getContentSize().height + kLineGap;
    }
}

void TipInfoLayer::update(float dt) {
    updateContentSize();
    secondsLeft_ -= dt;
    if (secondsLeft_ <= 0) onCloseLayer();
}

void TipInfoLayer::onCloseLayer() {
    Afterimage::leave(*this, {{this, FadeTo::create(kPopSeconds, 0)}});
}

}  // namespace Tarnhold
