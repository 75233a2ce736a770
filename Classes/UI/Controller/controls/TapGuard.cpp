#include "Classes/UI/Controller/controls/TapGuard.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "engine/director.h"
#include "engine/menu.h"
#include "engine/scene.h"
#include "engine/scroll_view.h"
#include "engine/view.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr int64_t kReactionMilliseconds = 265;
constexpr int64_t kQuickPictureMilliseconds = 35;
constexpr int64_t kQuickTapMilliseconds = 500;  // after the one before
constexpr int64_t kPaidMilliseconds = 400;      // since the first one, which has cost gold

Node* findTaker(Point point) {
    Node* scene = director().getRunningScene();
    return scene
               ? scene->qmGetChildNodeFromPoint(scene->toNode(point), touch::kSearchChildren | touch::kClick)
               : nullptr;
}

// Those with which a control's meaning changes. The tabs of a dialog, and what closes it, mean the same on
// each of its pages. And each answer to who buys from a list may build it anew: its rows look the same as
// before.
std::vector<const CommonLayer*> pagesOf(const Node* node) {
    std::vector<const CommonLayer*> pages;
    for (; node; node = node->getParent()) {
        if (dynamic_cast<const CTabControlButton*>(node) || node->getTag() == CommonLayer::kCrossTag) break;
        const auto* layer = dynamic_cast<const CommonLayer*>(node);
        const bool isRow = dynamic_cast<const CommonGrid*>(node->getParent());
        if (layer && !isRow) pages.push_back(layer);
    }
    return pages;
}

bool isInside(const Node* node, const Node* area) {
    while (node && node->getParent() != area)
        node = node->getParent();
    return node;
}

// A row that flies by: while he reacts, the next one comes under his finger.
bool isFlying(const Node* node) {
    constexpr float kReadable = 200;  // points a second
    for (; node; node = node->getParent()) {
        const auto* list = dynamic_cast<const ScrollView*>(node);
        if (list && list->getGlidingSpeed() > kReadable) return true;
    }
    return false;
}

}  // namespace

void mark(Node* node, uint32_t marks, bool on) {
    if (!node) return;
    const uint32_t others = node->getTouchFlags() & ~marks;
    node->setTouchFlags(on ? others | marks : others);
}

// ---- The rule

bool TapGuard::takesPress(Point position, int64_t time) {
    for (Place& place : places_)
        look(place);
    const Point point = view().toDesign(position);
    Node* taker = findTaker(point);
    if (taker && goesOn(taker, point, time) && belongsToFirst(*taker, time)) return false;
    return std::ranges::all_of(pagesOf(taker), &CommonLayer::wasSeen) &&
           std::ranges::none_of(changes_, [time, point](const Change& change) {
               return change.isNewsAt(time) && change.box.contains(point);
           });
}

// Whoever got the first tap has made way for this one. The next cross, or a row that was built anew, is the
// same to him; the yes to the next price isn't. Who taps on and on gets on, but neither to what costs
// something nor through the cross of the last page to what lies behind it.
bool TapGuard::belongsToFirst(Node& taker, int64_t time) const {
    if (!series_.first) return false;
    const Taker& first = *series_.first;
    const Node* taking = first.node.get();
    const uint32_t marks = taker.getTouchFlags();
    if (marks & kOnlyItself ? taking == &taker : first.isSame(Taker(taker))) return false;
    if ((marks & kCostly) || first.tag == CommonLayer::kCrossTag) return true;
    return std::abs(time - series_.began) < kQuickTapMilliseconds && !(taking && NodeUtil::isShown(taking));
}

// A finger never hits the same place twice. But who taps on something else that was there all the time has
// only missed it before.
bool TapGuard::goesOn(Node* taker, Point point, int64_t time) const {
    constexpr float kSpot = 40;
    const bool hasMissed =
        taker && series_.first && !series_.hasChanged && !series_.first->isSame(Taker(*taker));
    return series_.taps > 0 && std::abs(time - series_.time) < kQuickTapMilliseconds &&
           (point - series_.point).length() < kSpot && !hasMissed;
}

// Another finger may have closed the page that this one holds, or turned it.
bool TapGuard::takesClick(int finger, const Node* taker, const Node* captured) {
    Place& place = places_[size_t(finger)];
    look(place);
    const bool paysAgain =
        isHurrying() && series_.hasPaid && series_.time - series_.began < kPaidMilliseconds;
    return taker && NodeUtil::isShown(taker) && !place.isPageTurned && !place.stopsList && !paysAgain &&
           !isInside(place.newcomer.get(), captured ? captured : director().getRunningScene());
}

// ---- What changes

TapGuard::Taker::Taker(Node& node)
    : node(&node), kind(typeid(node)), tag(node.getTag()), box(NodeUtil::boxOf(node)) {}

// A list that is built anew looks the same as before, and no row of it is news. But each dialog and scene is.
bool TapGuard::Taker::isSame(const Taker& other) const {
    const Node* now = other.node.get();
    if (node.get() == now) return true;
    const bool isThere = box == other.box || tag == CommonLayer::kCrossTag;
    return kind == other.kind && tag == other.tag && isThere && !dynamic_cast<const Layer*>(now) &&
           !dynamic_cast<const Scene*>(now);
}

void TapGuard::findTakers(Point point, Takers& takers) {
    takers.clear();
    Node* scene = director().getRunningScene();
    for (Node* node = findTaker(point); node && node != scene; node = node->getParent()) {
        if (node->getTouchFlags() & touch::kClick) takers.emplace_back(*node);
    }
    if (scene) takers.emplace_back(*scene);
    std::ranges::reverse(takers);
}

void TapGuard::watch(int finger, Point position, int64_t time) {
    Place& place = places_[size_t(finger)] = {};
    place.point = view().toDesign(position);
    Node* taker = findTaker(place.point);
    if (!goesOn(taker, place.point, time)) {
        series_ = {};
        series_.began = time;
        if (taker) series_.first.emplace(*taker);
    }
    // A flat hand comes down at two places.
    if (series_.taps == 0 || std::abs(time - series_.time) > kSameHandMilliseconds) ++series_.taps;
    series_.point = place.point;
    series_.time = time;
    place.stopsList = isFlying(taker);
    // A button shrinks under the finger, but its middle stays.
    if (const auto* button = dynamic_cast<const MenuItem*>(taker)) {
        const Rect box = NodeUtil::boxOf(*button);
        const Point middle = box.origin() + Point{box.width, box.height} * 0.5f;
        place.point = middle + (place.point - middle) * 0.5f;
    }
    findTakers(place.point, place.takers);
    place.all = findAll(place.point);
}

void TapGuard::slide(int finger, Node* taker) {
    places_[size_t(finger)].list = dynamic_cast<ScrollView*>(taker);
}

TapGuard::Nodes TapGuard::findAll(Point point) {
    std::vector<Node*> found;
    if (Node* scene = director().getRunningScene())
        scene->findAllFromPoint(scene->toNode(point), touch::kSearchChildren | touch::kClick, found);
    return {found.begin(), found.end()};
}

void TapGuard::look(Place& place) {
    if (place.takers.empty()) return;
    findTakers(place.point, present_);
    const auto [gone, come] = std::ranges::mismatch(
        place.takers, present_, [](const Taker& a, const Taker& b) { return a.isSame(b); });
    if (gone != place.takers.end() || come != present_.end()) {
        const Nodes before = std::exchange(place.all, findAll(place.point));
        noteFirstNotIn(place.all, {gone, place.takers.end()}, place.list.get());
        noteFirstNotIn(before, {come, present_.end()}, place.list.get());
        if (come != present_.end()) place.newcomer = come->node;
    }
    std::swap(place.takers, present_);
}

// What is drawn quickly counts as seen when it came.
void TapGuard::passFrame() {
    for (Place& place : places_)
        look(place);
    const int64_t late = clockMilliseconds() - kQuickPictureMilliseconds;
    for (Change& change : changes_) {
        if (++change.frames == 2) change.shownAt = std::max(change.shownAt, late);
    }
}

void TapGuard::turnPage(const Node& page, bool mustBeRead) {
    if (mustBeRead) noteChange(NodeUtil::boxOf(page));
    for (Place& place : places_) {
        const Node* held = place.takers.empty() ? nullptr : place.takers.back().node.get();
        place.isPageTurned |= std::ranges::count(pagesOf(held), &page) > 0;
    }
}

// Somebody may set the clock back.
bool TapGuard::Change::isNewsAt(int64_t time) const {
    return frames < 2 || std::abs(time - shownAt) < kReactionMilliseconds;
}

// What is only covered now, or uncovered, is no news: the ground of a dialog lies below its lists all the
// time. Nor is a row that he has scrolled there himself: he has seen it on its way.
void TapGuard::noteFirstNotIn(const Nodes& nodes, std::span<const Taker> takers, const Node* list) {
    const auto isMissing = [&nodes, list](const Taker& taker) {
        return std::ranges::find(nodes, taker.node.get(), &Weak<Node>::get) == nodes.end() &&
               !(list && isInside(taker.node.get(), list));
    };
    const auto first = std::ranges::find_if(takers, isMissing);
    if (first != takers.end()) noteChange(first->box);
}

void TapGuard::noteChange(Rect box) {
    std::erase_if(changes_, [](const Change& change) { return !change.isNewsAt(clockMilliseconds()); });
    changes_.push_back({box});
    series_.hasChanged = true;
}

}  // namespace Tarnhold
