// The overlay's notices: a fixed number of controls, of which a hidden one is free.
#include "Classes/UI/Dialog/hud/main_func_layer.h"

#include "Classes/UI/Controller/controls/Afterimage.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/town/InteractiveLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/map/shape_function.h"
#include "Classes/netpkt/packets_common.h"
#include "engine/actions.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr int kEffectAnchorTag = 200, kEffectZ = 1000;
constexpr int kGainsZ = 100;  // above the pop-ups: a purse may be opened from a list of awards

// By ValueIconShow.
constexpr const char* kValueNames[] = {"铜币",       "元宝",   "",       "",       "",       "",
                                       "",           "",       "",       "背包",   "体力",   "经验",
                                       "宗门贡献度", "元气",   "关系值", "竞技点", "培养丹", "偷菜次数",
                                       "宠物蛋",     "铁和布", "宝石",   "战力",   "潜能"};
static_assert(std::size(kValueNames) == ValueIcon_Last + 1);

}  // namespace

bool CMainGameFuncLayer::initAfterCreate() {
    const auto addShelf = [this](int z) {
        Node* shelf = make<Node>();
        shelf->setContentSize(getContentSize());
        addChild(shelf, z);
        return shelf;
    };
    counters_ = addShelf(0);
    gains_ = addShelf(kGainsZ);
    valueNotices_.build(*counters_, "CMainGameFuncLayer", "value_icon_nobg", 3);
    itemNotices_.build(*gains_, "CMainGameFuncLayer");
    scheduleUpdate();
    return true;
}

// A chest that still lies open in the town holds back nothing in a battle. While a page covers the town or
// the battle, nobody sees what he gains.
void CMainGameFuncLayer::update(float) {
    const CMainGameLayer* hud = gameApp().mainLayer.get();
    const bool held = LoadingLayer::isShown() || (hud && hud->isOnStage() && hud->news->holdsNews());
    if (held != gains_->isVisible()) return;
    for (Node* shelf : {counters_, gains_})
        shelf->setVisible(!held);
    if (held && gameApp().battleScene && hud && hud->isOnStage()) {
        valueNotices_.hideSeen();  // after the fight they would seem to be its spoils
        itemNotices_.hideSeen();
    }
    valueNotices_.hold(held);
    itemNotices_.hold(held);
}

// ---- values

bool CMainGameFuncLayer::skips(ValueIconShow kind) {
    if (kind == ValueIcon_None || kind != skippedKind_) return false;
    skippedKind_ = ValueIcon_None;
    return true;
}

void CMainGameFuncLayer::addValueCtlData(ValueIconShow kind, int change) {
    if (skips(kind) || change == 0 || kind > ValueIcon_Last) return;
    itemNotices_.show(kind, change,
                      translate(kValueNames[kind]) + translateFormat(change < 0 ? "%d" : "+%d", change));
}

void CMainGameFuncLayer::addValueCtlData(ValueIconShow kind, int newValue, int change) {
    if (skips(kind) || change == 0) return;
    IconValueCtl_Anime* notice = valueNotices_.take();
    if (!notice) return;
    notice->initData(kind, 0);
    notice->addValue(newValue, change);
    fly(*notice, change > 0);
}

void CMainGameFuncLayer::setValueCtlData(ValueIconShow kind, const XString& text, bool rising,
                                         std::optional<Rgb> colour) {
    if (skips(kind) || text.IsEmpty() || !rising) return;
    IconValueCtl_Anime* notice = valueNotices_.take();
    if (!notice) return;
    if (colour) notice->setStringColor(*colour);
    notice->initData(kind, 1);
    notice->setString(text);
    notice->fitToText();
    fly(*notice, true);
}

// They stand above one another, the first in the middle of the screen.
void CMainGameFuncLayer::fly(IconValueCtl_Anime& notice, bool up) {
    constexpr float kDistance = 75, kWay = 50;
    const auto place = float(Notices<IconValueCtl_Anime>::placeOf(notice));
    const Size screen = notice.getParent()->getContentSize();
    const Point way{0, up ? kWay : -kWay};
    notice.stopAllActions();
    notice.setOpacity(0);
    notice.setVisible(true);
    notice.setPosition({screen.width / 2, screen.height / 2 + place * kDistance});
    notice.runAction(Sequence::create(Group::create(FadeIn::create(0.5f), MoveBy::create(0.5f, way)),
                                      Delay::create(notice.getDisplayTime()),
                                      Group::create(MoveBy::create(0.2f, way), FadeOut::create(0.2f)),
                                      Hide::create()));
}

// ---- items

// The guide makes way for them, and comes again.
void CMainGameFuncLayer::awardItem(const std::vector<ItemCount>& items) {
    const CLeadInfoLayer* guide = CLeadInfoLayer::Ref(nullptr, false);
    const bool isGuided = guide && guide->isVisible();
    itemNotices_.award(items);
    if (isGuided && gameApp().mainLayer) gameApp().mainLayer->news->offerGuideInTurn();
}

void CMainGameFuncLayer::awardItem(unsigned itemId, unsigned count) {
    awardItem({{itemId, count}});
}

// ---- effects

bool CMainGameFuncLayer::isPlayingEffect() const {
    const Node* anchor = getChildByTag(kEffectAnchorTag);
    return anchor && anchor->getChildCount() > 0;
}

bool CMainGameFuncLayer::hasRoomForEffects() const {
    const CMainGameLayer* hud = gameApp().mainLayer.get();
    const Node* dialog = hud ? hud->getTopmostUI() : nullptr;
    return !dialog || dynamic_cast<const InteractiveLayer*>(dialog);
}

void CMainGameFuncLayer::makeRoomForDialog() {
    if (!isPlayingEffect() || hasRoomForEffects()) return;
    Node* effect = getChildByTag(kEffectAnchorTag)->getChildren()->front().get();
    Afterimage::leave(*effect, {{effect, FadeTo::create(kPopSeconds, 0)}});
}

void CMainGameFuncLayer::showEffect(const XString& file, float scale) {
    Node* anchor = getChildByTag(kEffectAnchorTag);
    if (!anchor || file.IsEmpty()) return;
    anchor->removeAllChildren();
    const Size size = anchor->getContentSize();
    ShapeFunction::AddDelayRemoveShape(anchor, file, {size.width / 2, size.height / 2}, kEffectZ, scale,
                                       false);
}

}  // namespace Tarnhold
