// The overlay's notices: a fixed number of controls, of which a hidden one is free.
#include "Classes/UI/Dialog/hud/main_func_layer.h"

#include "Classes/map/shape_function.h"
#include "Classes/netpkt/packets_common.h"
#include "engine/actions.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr int kEffectAnchorTag = 200, kEffectZ = 1000;
constexpr float kBesideEffects = 260;

// By ValueIconShow.
constexpr const char* kValueNames[] = {"铜币",       "元宝",   "",       "",       "",       "",
                                       "",           "",       "",       "背包",   "体力",   "经验",
                                       "宗门贡献度", "元气",   "关系值", "竞技点", "培养丹", "偷菜次数",
                                       "宠物蛋",     "铁和布", "宝石",   "战力",   "潜能"};
static_assert(std::size(kValueNames) == ValueIcon_Last + 1);

}  // namespace

bool CMainGameFuncLayer::initAfterCreate() {
    valueNotices_.build(*this, "CMainGameFuncLayer", "value_icon_nobg", 3);
    itemNotices_.build(*this, "CMainGameFuncLayer", -kBesideEffects);
    subscribeToNews();
    return true;
}

// ---- values

bool CMainGameFuncLayer::skips(ValueIconShow kind) {
    if (kind == ValueIcon_None || kind != skippedKind_) return false;
    skippedKind_ = ValueIcon_None;
    return true;
}

void CMainGameFuncLayer::addValueCtlData(ValueIconShow kind, int change) {
    if (skips(kind) || change == 0 || kind > ValueIcon_Last) return;
    itemNotices_.show(kind, change, translate(kValueNames[kind]) + translateFormat("+%d", change));
}

void CMainGameFuncLayer::addValueCtlData(ValueIconShow kind, int newValue, int change) {
    if (skips(kind) || change == 0) return;
    IconValueCtl_Anime* notice = valueNotices_.take();
    if (!notice) return;
    notice->initData(kind, 0);
    notice->addValue(newValue, change);
    playValueNotice(*notice, change > 0);
}

void CMainGameFuncLayer::setValueCtlData(ValueIconShow kind, const XString& text, bool rising,
                                         std::optional<Rgb> colour) {
    if (skips(kind) || text.IsEmpty() || !rising) return;
    IconValueCtl_Anime* notice = valueNotices_.take();
    if (!notice) return;
    if (colour) notice->setStringColor(*colour);
    notice->initData(kind, 1);
    notice->setString(text);
    playValueNotice(*notice, true);
}

// They stand one above the other, to the right of the effects and above the people's names.
void CMainGameFuncLayer::playValueNotice(IconValueCtl_Anime& notice, bool rising) {
    const Size size = getContentSize();
    const float row = float(valueNotices_.placeOf(notice));
    const Point drift{0, rising ? 50.f : -50.f};
    playNotice(notice, {size.width / 2 + kBesideEffects, 0.6f * size.height + 75 * row}, 1,
               Sequence::create(Group::create(FadeIn::create(0.5f), MoveBy::create(0.5f, drift)),
                                Delay::create(notice.getDisplayTime()),
                                Group::create(FadeOut::create(0.2f), MoveBy::create(0.2f, drift))));
}

// ---- items

void CMainGameFuncLayer::awardItem(unsigned itemId, unsigned count) {
    awardItem({{itemId, count}});
}

// ---- effects

bool CMainGameFuncLayer::isTellingGains() const {
    const Node* anchor = getChildByTag(kEffectAnchorTag);
    return (anchor && anchor->getChildCount() > 0) || itemNotices_.isShowing() || valueNotices_.isShowing();
}

void CMainGameFuncLayer::showEffect(const XString& file, float scale) {
    Node* anchor = getChildByTag(kEffectAnchorTag);
    if (!anchor) return;
    anchor->removeAllChildren();
    const Size size = anchor->getContentSize();
    ShapeFunction::AddDelayRemoveShape(anchor, file, {size.width / 2, size.height / 2}, kEffectZ, scale,
                                       false);
}

}  // namespace Tarnhold
