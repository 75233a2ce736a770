#include "Classes/UI/Dialog/missions/newbie_layer.h"

#include "engine/actions.h"
#include "engine/changes.h"
#include "engine/composites.h"

using namespace engine;

namespace Tarnhold {

namespace {

enum Tag { kSlideTag = 21000, kPictureTag = 21001, kGuideButtonTag = 222222 };

}  // namespace

const CallbackTable<CNewbieLayer> CNewbieLayer::callbacks = {
    {"nextpage", &CNewbieLayer::nextpage},
    {"prepage", &CNewbieLayer::prepage},
};

bool CNewbieLayer::initAfterCreate() {
    turnsBySliding_ = find(kSlideTag);
    return true;
}

void CNewbieLayer::setPage(CommonLayer& owner, int page) {
    owner_ = &owner;
    page_ = page;
}

void CNewbieLayer::prepage(Object*) {
    if (page_ > 0) pageAsked(owner_.get(), 0, page_ - 1);
}

uint32_t CNewbieLayer::qmOnNativeTouchEvent(Point, uint32_t event, Touch*) {
    if (event == (turnsBySliding_ ? touch::kSlideEnd : touch::kClick)) nextpage(nullptr);
    return event & getTouchFlags();
}

void CNewbieLayer::close() {
    constexpr float kSeconds = 0.4f;
    Node* button = owner_ ? owner_->find(kGuideButtonTag) : nullptr;
    Node* picture = getChildByTag(kPictureTag);
    if (!button || !picture) return endGuide();
    const Point place = toNode(button->getParent()->toWorld(button->getPosition()));
    picture->runAction(Sequence::create(
        Group::create(ScaleTo::create(kSeconds, {-0.44f, 0.47f}), SkewTo::create(kSeconds, {0, 2}),
                      RotateTo::create(kSeconds, 61), FadeOut::create(kSeconds),
                      Ease::sineOut(CubicMoveTo::create(kSeconds, {{800, 350}, {560, 800}, place}))),
        Call::create(this, &CNewbieLayer::endGuide)));
    button->runAction(Sequence::create(Delay::create(0.45f), RotateTo::create(0.07f, 30),
                                       RotateTo::create(0.07f, 0), RotateTo::create(0.05f, -30),
                                       RotateTo::create(0.05f, 0)));
}

}  // namespace Tarnhold
