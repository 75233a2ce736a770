// The overlay's notices: a fixed number of controls, of which a hidden one is free.
#include "Classes/UI/Dialog/hud/main_func_layer.h"

#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/map/shape_function.h"
#include "Classes/netpkt/packets_common.h"
#include "engine/actions.h"
#include "foundation/log.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr int kValueNotices = 3, kItemNotices = 10, kFirstNoticeTag = 100;
constexpr int kEffectAnchorTag = 200, kEffectZ = 1000;
constexpr float kBesideEffects = 260;

// By ValueIconShow.
constexpr const char* kValueNames[] = {"铜币",       "元宝",   "",       "",       "",       "",
                                       "",           "",       "",       "背包",   "体力",   "经验",
                                       "宗门贡献度", "元气",   "关系值", "竞技点", "培养丹", "偷菜次数",
                                       "宠物蛋",     "铁和布", "宝石",   "战力",   "潜能"};
static_assert(std::size(kValueNames) == ValueIcon_Last + 1);

template <class Notice>
std::vector<Notice*> buildNotices(Node& parent, const char* name, int count) {
    std::vector<Notice*> notices;
    for (int tag = kFirstNoticeTag; tag < kFirstNoticeTag + count; ++tag) {
        auto* notice = UIXMLMgr::createNodeFromCommonCtlName<Notice>(name, &parent);
        if (!notice) {
            logLine("CMainGameFuncLayer::initAfterCreate cannot create IconValueCtl");
            break;
        }
        notice->setVisible(false);
        notice->setTag(tag);
        notice->setZ(tag);
        notice->setAnchorPoint({0.5f, 0.5f});
        notices.push_back(notice);
    }
    return notices;
}

// When all are busy, the first one starts afresh.
template <class Notice>
Notice* takeNotice(const std::vector<Notice*>& notices) {
    if (notices.empty()) return nullptr;
    const auto free = std::ranges::find_if_not(notices, &Notice::isVisible);
    Notice* notice = free != notices.end() ? *free : notices.front();
    notice->ReSetColor();
    return notice;
}

void start(IconValueCtl& notice, Point place, float scale, Action* course) {
    notice.stopAllActions();
    notice.setPosition(place);
    notice.setScale(scale);
    notice.setOpacity(0);
    notice.setVisible(true);
    notice.runAction(Sequence::create(course, Hide::create()));
}

}  // namespace

bool CMainGameFuncLayer::initAfterCreate() {
    valueNotices_ = buildNotices<IconValueCtl_Anime>(*this, "value_icon_nobg", kValueNotices);
    itemNotices_ = buildNotices<IconValueCtl>(*this, "value_icon_nobg2", kItemNotices);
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
    IconValueCtl* notice = takeNotice(itemNotices_);
    if (!notice) return;
    notice->initData(kind, change);
    notice->setString(translate(kValueNames[kind]) + translateFormat("+%d", change));
    playItemNotice(*notice);
}

void CMainGameFuncLayer::addValueCtlData(ValueIconShow kind, int newValue, int change) {
    if (skips(kind) || change == 0) return;
    IconValueCtl_Anime* notice = takeNotice(valueNotices_);
    if (!notice) return;
    notice->initData(kind, 0);
    notice->addValue(newValue, change);
    playValueNotice(*notice, change > 0);
}

void CMainGameFuncLayer::setValueCtlData(ValueIconShow kind, const XString& text, bool rising,
                                         std::optional<Rgb> colour) {
    if (skips(kind) || text.IsEmpty() || !rising) return;
    IconValueCtl_Anime* notice = takeNotice(valueNotices_);
    if (!notice) return;
    if (colour) notice->setStringColor(*colour);
    notice->initData(kind, 1);
    notice->setString(text);
    playValueNotice(*notice, true);
}

// They stand one above the other, to the right of the effects and above the people's names.
void CMainGameFuncLayer::playValueNotice(IconValueCtl_Anime& notice, bool rising) {
    const Size size = getContentSize();
    const float row = float(notice.getTag() - kFirstNoticeTag);
    const Point drift{0, rising ? 50.f : -50.f};
    start(notice, {size.width / 2 + kBesideEffects, 0.6f * size.height + 75 * row}, 1,
          Sequence::create(Group::create(FadeIn::create(0.5f), MoveBy::create(0.5f, drift)),
                           Delay::create(notice.getDisplayTime()),
                           Group::create(FadeOut::create(0.2f), MoveBy::create(0.2f, drift))));
}

// ---- items

void CMainGameFuncLayer::setValueCtlData(const ItemAttribute* item, int count) {
    IconValueCtl* notice = item ? takeNotice(itemNotices_) : nullptr;
    if (!notice) return;
    notice->initData(item, count, nullptr);
    notice->setString(translateFormat("获得 %s*%d", item->Name.c_str(), count));
    playItemNotice(*notice);
}

void CMainGameFuncLayer::awardItem(const std::vector<ItemCount>& items) {
    CLeadInfoLayer::Close(nullptr);
    for (const ItemCount& award : items) {
        const ItemAttribute* item = theAtt.table<ItemAttribute>().find(award.itemId);
        if (item && !(item->effector && item->effector->IsAutoUse())) setValueCtlData(item, int(award.count));
    }
}

void CMainGameFuncLayer::awardItem(unsigned itemId, unsigned count) {
    awardItem({{itemId, count}});
}

// They hang one below the other, to the left of the effects, and each comes and goes a little after the one
// above it.
void CMainGameFuncLayer::playItemNotice(IconValueCtl& notice) {
    const Size size = getContentSize();
    const float row = float(notice.getTag() - kFirstNoticeTag), lag = 0.05f * row;
    start(
        notice, {size.width / 2 - kBesideEffects, 0.7f * size.height - 40 * row}, 0,
        Sequence::create(Delay::create(lag), Group::create(FadeIn::create(0.1f), ScaleTo::create(0.1f, 1.2f)),
                         ScaleTo::create(0, 1), Delay::create(1 + lag), MoveBy::create(0.6f, {0, 100}),
                         FadeOut::create(0.2f)));
}

// ---- effects

bool CMainGameFuncLayer::isTellingGains() const {
    const Node* anchor = getChildByTag(kEffectAnchorTag);
    return (anchor && anchor->getChildCount() > 0) || std::ranges::any_of(itemNotices_, &Node::isVisible) ||
           std::ranges::any_of(valueNotices_, &Node::isVisible);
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
