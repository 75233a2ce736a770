#include "Classes/UI/Dialog/roles/ProfLayerUnit.h"

#include <algorithm>

#include "Classes/att/attribute_content.h"
#include "Classes/att/hero_attribute.h"
#include "engine/actions.h"
#include "foundation/log.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

// Starts so far above its place, and gives a little when it gets there.
void flyIn(Node& part, float height, float wait) {
    part.setPosition(part.getPosition() + Point{0, height});
    part.runAction(Sequence::create(Delay::create(wait), MoveBy::create(0.2f, {0, -height}),
                                    ScaleTo::create(0.05f, 0.95f), ScaleTo::create(0.05f, 1)));
}

}  // namespace

bool ProfLayerUnit::init(int profession) {
    const HeroAttribute* record = theAtt.table<HeroAttribute>().find(profession);
    if (!record) {
        logLine("ProfLayerUnit::initWithProf faild: cannot find HeroAttribute by ID[%d]", profession);
        return false;
    }
    if (record->professionImage.IsEmpty()) {
        logLine("ProfLayerUnit::initWithProf faild: cannot find img path for profession[%d]", profession);
        return false;
    }
    const XString& description = record->professionDescription;
    description_ = description.IsEmpty() ? translate("无职业介绍") : translate(description);
    actFile_ = record->action;
    return true;
}

void ProfLayerUnit::setRoleSprite(Node* picture) {
    const Held<Node> alive = picture;
    if (picture_) picture_->removeFromParent();
    picture->removeFromParent(false);
    addChild(picture_ = picture);
    picture->setAnchorPoint({});
    picture->setPosition({});
    for (int index = 0; index < kParts; ++index) {
        Node* part = findControl(picture, index + 1);
        parts_[size_t(index)] = {part, part ? part->getPosition() : Point()};
    }
}

void ProfLayerUnit::Enter() {
    stopFloat();
    picture_->setVisible(true);
    if (!std::ranges::all_of(parts_, &Part::node)) return;

    Node &growing = *parts_[kGrowing].node, &rising = *parts_[kRising].node;
    growing.setScale(0);
    growing.runAction(Sequence::create(Delay::create(0.1f), ScaleTo::create(0.2f, 1)));
    flyIn(*parts_[kFalling].node, getContentSize().height, 0.2f);
    flyIn(rising, -rising.getContentSize().height, 0.3f);
}

void ProfLayerUnit::Exit(bool towardsNext) {
    const float way = towardsNext ? 200 : -200;
    picture_->runAction(
        Sequence::create(MoveBy::create(0.1f, {way, 0}), Hide::create(), MoveBy::create(0, {-way, 0})));
}

void ProfLayerUnit::playFloat() {
    for (const Part& part : parts_) {
        if (!part.node) continue;
        const float way = &part == &parts_[kFalling] ? 10 : -10;  // against the other two
        part.node->runAction(RepeatForever::create(
            Sequence::create(MoveBy::create(1, {0, way}), MoveBy::create(1, {0, -way}))));
    }
}

void ProfLayerUnit::stopFloat() {
    for (const Part& part : parts_) {
        if (!part.node) continue;
        part.node->stopAllActions();
        part.node->setPosition(part.place);
    }
}

}  // namespace Tarnhold
