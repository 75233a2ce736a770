#include "Classes/UI/Controller/controls/TapGuard.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "engine/director.h"
#include "engine/menu.h"
#include "engine/scene.h"
#include "engine/view.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr int64_t kReactionMilliseconds = 265;
constexpr int64_t kQuickPictureMilliseconds = 35;

Node* findTaker(Point point) {
    Node* scene = director().getRunningScene();
    return scene
               ? scene->qmGetChildNodeFromPoint(scene->toNode(point), touch::kSearchChildren | touch::kClick)
               : nullptr;
}

}  // namespace

TapGuard::Taker::Taker(Node& node)
    : node(&node), kind(typeid(node)), tag(node.getTag()), box(NodeUtil::boxOf(node)) {}

// A list that is built anew looks the same as before, and no row of it is news. But each dialog and scene is.
bool TapGuard::Taker::isSame(const Taker& other) const {
    const Node* now = other.node.get();
    if (node.get() == now) return true;
    return kind == other.kind && tag == other.tag && box == other.box && !dynamic_cast<const Layer*>(now) &&
           !dynamic_cast<const Scene*>(now);
}

void TapGuard::findTakers(Takers& takers) const {
    takers.clear();
    Node* scene = director().getRunningScene();
    for (Node* node = findTaker(point_); node && node != scene; node = node->getParent()) {
        if (node->getTouchFlags() & touch::kClick) takers.emplace_back(*node);
    }
    if (scene) takers.emplace_back(*scene);
    std::ranges::reverse(takers);
}

void TapGuard::watch(Point position) {
    point_ = view().toDesign(position);
    // A button shrinks under the finger, but its middle stays.
    if (const auto* button = dynamic_cast<const MenuItem*>(findTaker(point_))) {
        const Rect box = NodeUtil::boxOf(*button);
        const Point middle = box.origin() + Point{box.width, box.height} * 0.5f;
        point_ = middle + (point_ - middle) * 0.5f;
    }
    findTakers(takers_);
    all_ = findAll();
    newcomer_ = nullptr;
    distrusts_ = false;
}

TapGuard::Nodes TapGuard::findAll() const {
    std::vector<Node*> found;
    if (Node* scene = director().getRunningScene())
        scene->findAllFromPoint(scene->toNode(point_), touch::kSearchChildren | touch::kClick, found);
    return {found.begin(), found.end()};
}

void TapGuard::look() {
    if (takers_.empty()) return;
    findTakers(present_);
    const auto [gone, come] =
        std::ranges::mismatch(takers_, present_, [](const Taker& a, const Taker& b) { return a.isSame(b); });
    if (gone != takers_.end() || come != present_.end()) {
        const Nodes before = std::exchange(all_, findAll());
        noteFirstNotIn(all_, {gone, takers_.end()});
        noteFirstNotIn(before, {come, present_.end()});
        if (come != present_.end()) newcomer_ = come->node;
    }
    std::swap(takers_, present_);
}

// What is drawn quickly counts as seen when it came.
void TapGuard::passFrame() {
    look();
    const int64_t late = clockMilliseconds() - kQuickPictureMilliseconds;
    for (Change& change : changes_) {
        if (++change.frames == 2) change.shownAt = std::max(change.shownAt, late);
    }
}

void TapGuard::distrust(const Node& area) {
    noteChange(NodeUtil::boxOf(area));
    distrusts_ = true;
}

// Somebody may set the clock back.
bool TapGuard::Change::isNewsAt(int64_t time) const {
    return frames < 2 || std::abs(time - shownAt) < kReactionMilliseconds;
}

// What is only covered now, or uncovered, is no news: the ground of a dialog lies below its lists all the
// time.
void TapGuard::noteFirstNotIn(const Nodes& nodes, std::span<const Taker> takers) {
    const auto isMissing = [&nodes](const Taker& taker) {
        return std::ranges::find(nodes, taker.node.get(), &Weak<Node>::get) == nodes.end();
    };
    const auto first = std::ranges::find_if(takers, isMissing);
    if (first != takers.end()) noteChange(first->box);
}

void TapGuard::noteChange(Rect box) {
    std::erase_if(changes_, [](const Change& change) { return !change.isNewsAt(clockMilliseconds()); });
    changes_.push_back({box});
}

bool TapGuard::guards(Point position, int64_t time) const {
    return std::ranges::any_of(changes_, [time, point = view().toDesign(position)](const Change& change) {
        return change.isNewsAt(time) && change.box.contains(point);
    });
}

bool TapGuard::isOutdated(const Node* taker) const {
    const Node* inner = newcomer_.get();
    while (inner && inner->getParent() != taker)
        inner = inner->getParent();
    return inner || distrusts_;
}

}  // namespace Tarnhold
