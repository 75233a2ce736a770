// The card of a famous person.
#include "Classes/UI/Controller/game/icons/FamousItemIconCtl.h"

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "engine/actions.h"
#include "engine/changes.h"
#include "engine/composites.h"
#include "engine/progress_timer.h"
#include "engine/texture_cache.h"

namespace Tarnhold {

const CallbackTable<FamousItemIconCtl> FamousItemIconCtl::callbacks = {
    {"btnHeadPhoto", &FamousItemIconCtl::report<kHeadPhoto>},
    {"btnExchange", &FamousItemIconCtl::report<kExchange>},
    {"btnIcon0", &FamousItemIconCtl::report<kIcon0>},
    {"btnIcon1", &FamousItemIconCtl::report<kIcon1>},
    {"btnIcon2", &FamousItemIconCtl::report<kIcon2>},
    {"btnAddSpeed", &FamousItemIconCtl::report<kAddSpeed>},
    {"btnGetReward", &FamousItemIconCtl::report<kGetReward>},
    {"btnMeet", &FamousItemIconCtl::report<kMeet>},
};

bool FamousItemIconCtl::setItemIcon(const XString& path) {
    if (path.IsEmpty()) return false;
    head_.load(path, [this](engine::Texture* texture) { asynchUpdateIconShow(texture); });
    return true;
}

void FamousItemIconCtl::asynchUpdateIconShow(engine::Texture* texture) {
    auto* head = find<engine::Sprite>(kHeadTag);
    if (!texture || !head) return;
    head->setTexture(texture);
    head->setVisible(true);
    NodeUtil::setScaleWithRefNode(head, find(kFrameTag), NodeUtil::kBothSides, 0, 0, 1, 1);
}

void FamousItemIconCtl::SetPorgress(float percent, bool delayed) {
    auto* bar = find<engine::ProgressTimer>(kRelationTag);
    if (!bar) return;
    bar->stopAllActions();  // a delayed older run would have the last word
    bar->runAction(engine::Sequence::create(delayed ? engine::Delay::create(1) : nullptr,
                                            engine::ProgressTo::create(0.5f, percent)));
}

void FamousItemIconCtl::SetQualityStr(const XString& path) {
    NodeUtil::createBgImage(find(kQualityTag), path);
}

void FamousItemIconCtl::SetProgressColor(const XString& path) {
    auto* bar = find<engine::ProgressTimer>(kRelationTag);
    if (!bar || !bar->getPicture()) return;
    if (engine::Texture* texture = engine::textures().load(path)) bar->getPicture()->setTexture(texture);
}

uint32_t FamousItemIconCtl::qmOnNativeTouchEvent(engine::Point, uint32_t event, engine::Touch*) {
    if (event == engine::touch::kClick) report<kHeadPhoto>(this);
    return event & getTouchFlags();
}

}  // namespace Tarnhold
