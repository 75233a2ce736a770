#include "Classes/UI/Controller/controls/Afterimage.h"

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "engine/actions.h"
#include "engine/renderer.h"

using namespace engine;

namespace Tarnhold {

namespace {

// Moves a part that is off the stage, where its own actions would stand still.
class Remotely : public Action {
public:
    bool init(const Afterimage::Motion& motion) {
        part_ = motion.part;
        action_ = motion.action;
        return part_ && action_;
    }

    float getDuration() const override { return action_->getDuration(); }
    void startWithTarget(Node* target) override {
        Action::startWithTarget(target);
        action_->startWithTarget(part_);
    }
    void step(float dt) override { action_->step(dt); }
    void update(float t) override { action_->update(t); }
    bool isDone() const override { return action_->isDone(); }
    void stop() override {
        action_->stop();
        Action::stop();
    }

private:
    Held<Node> part_;
    Held<Action> action_;
};

}  // namespace

void Afterimage::leave(Node& node, const std::vector<Motion>& wayOut) {
    const Held<Node> parent = node.getParent();
    const bool wasSeen = NodeUtil::isShown(&node);
    const int z = node.getZ();
    const Held<Node> alive = &node;
    node.removeFromParent();
    if (wasSeen && !node.getParent()) parent->addChild(make<Afterimage>(&node, wayOut), z);
}

bool Afterimage::init(Node* gone, const std::vector<Motion>& wayOut) {
    gone_ = gone;
    setTouchFlags(0);
    std::vector<Action*> motions;
    for (const Motion& motion : wayOut)
        motions.push_back(make<Remotely>(motion));
    runAction(Sequence::create(Group::create(motions), Remove::create()));
    return true;
}

void Afterimage::visit() {
    renderer().push(getTransform());
    gone_->visit();
    renderer().pop();
}

// Nobody sees the rest of the way, and a town that waits for the end of a fight would keep its dialogs.
void Afterimage::onExit() {
    Node::onExit();
    removeFromParent();
}

}  // namespace Tarnhold
