// A large tree in which little changes: the cost must grow with what changes, not with what exists.
#include "bench/measure.h"
#include "bench/stage.h"
#include "engine/actions.h"

using namespace engine;

namespace {

// A layer of nodes that are drawn, and one of nodes that are not.
class Tree {
public:
    // nodes_ is filled through stage_, which therefore has to be declared first. The hidden layer
    // needs at least one node, as front() is how its layer is found; hence the 1 in the calls
    // below.
    Tree(int shown, int hidden) : nodes_(fill(shown)) {
        fill(hidden).front()->getParent()->setVisible(false);
    }

    void runActions(int count) {
        // Each action lasts 1000 seconds, which is 60,000 frames, so that they keep running while
        // frames are measured.
        for (int i = 0; i < count; ++i)
            spread(i, count)->runAction(MoveBy::create(1000, {1000, 0}));
    }
    void frame(int reordered) {
        ++moment_;
        // The moment raises each z by one per frame, or takes it from 999 back to 0, so the order
        // really changes every time.
        for (int i = 0; i < reordered; ++i)
            spread(i, reordered)->setZ((i * 37 + moment_) % 1000);
        Stage::frame();
    }

private:
    std::vector<Node*> fill(int count) {
        Node* layer = Node::create();
        stage_.scene->addChild(layer);
        std::vector<Node*> nodes;
        for (int i = 0; i < count; ++i) {
            nodes.push_back(Node::create());
            layer->addChild(nodes.back(), i % 1000);
        }
        return nodes;
    }
    // Picks nodes at even distances: 2,000 out of 10,000 are the nodes 0, 5, 10 and so on. 500 are
    // every twentieth, so they are among those with actions.
    Node* spread(int i, int count) const { return nodes_[size_t(i) * nodes_.size() / size_t(count)]; }

    Stage stage_;
    std::vector<Node*> nodes_;
    int moment_ = 0;
};

double frameOf(int shown, int hidden, int actions, int reordered) {
    Tree tree(shown, hidden);
    tree.runActions(actions);
    return compare(30, [&] { return timeOf([&] { tree.frame(reordered); }); })[0];
}

}  // namespace

void measureTree() {
    const char* more = "30,000 more that are hidden";
    report("10,000 nodes at rest: a frame", frameOf(10000, 1, 0, 0), more, frameOf(10000, 30000, 0, 0));
    report("2,000 of them with actions, 500 re-ordered: a frame", frameOf(10000, 1, 2000, 500), more,
           frameOf(10000, 30000, 2000, 500));
    report("4,000 with actions, 1,000 re-ordered: a frame", frameOf(10000, 1, 4000, 1000), more,
           frameOf(10000, 30000, 4000, 1000));
    report("40,000 nodes at rest: a frame", frameOf(40000, 1, 0, 0), "2,000 with actions, 500 re-ordered",
           frameOf(40000, 1, 2000, 500));
}
