// What changes in a large tree cost, beside the same changes in one four times as large.
#include "bench/measure.h"
#include "bench/stage.h"
#include "engine/action.h"

using namespace engine;

namespace {

constexpr int kActions = 2000, kReordered = 500, kRounds = 30;

class Drift : public TimedAction {
public:
    static Drift* create() { return make<Drift>(); }
    bool init() { return initWithDuration(1000); }
    void update(float t) override { getTarget()->setPosition({t * 1280, 0}); }
};

class Tree {
public:
    explicit Tree(int count) {
        for (int i = 0; i < count; ++i) {
            nodes_.push_back(Node::create());
            stage_.scene->addChild(nodes_.back(), i % 1000);
        }
    }

    void runActions() {
        for (int i = 0; i < kActions; ++i)
            spread(i, kActions)->runAction(Drift::create());
    }

    double restingFrame() { return timeOf(Stage::frame); }
    double busyFrame() {
        ++moment_;
        return timeOf([this] {
            for (int i = 0; i < kReordered; ++i)
                spread(i, kReordered)->setZ((i * 37 + moment_) % 1000);
            Stage::frame();
        });
    }

private:
    Node* spread(int i, int count) const { return nodes_[size_t(i) * nodes_.size() / size_t(count)]; }

    Stage stage_;
    std::vector<Node*> nodes_;
    int moment_ = 0;
};

struct Costs {
    explicit Costs(int nodes) {
        Tree tree(nodes);
        atRest = compare(kRounds, [&] { return tree.restingFrame(); })[0];
        tree.runActions();
        changes = compare(kRounds, [&] { return tree.busyFrame(); })[0] - atRest;
    }
    double atRest, changes;
};

}  // namespace

void measureTree() {
    Costs small(10000), large(40000);
    report("10,000 nodes at rest: a frame", small.atRest, "40,000 nodes", large.atRest);
    report("2,000 of them with actions, 500 re-ordered: a frame needs more", small.changes,
           "the same among 40,000 nodes", large.changes);
}
