#include "Classes/UI/Dialog/society/society_unit_btns_layer.h"

#include "Classes/UI/Controller/controls/TapGuard.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/contests/player_actions.h"
#include "Classes/UI/Dialog/society/society_layer.h"
#include "Classes/UI/Dialog/society/society_unit_layer.h"

namespace Tarnhold {

const CallbackTable<SocietyUnitBtnsLayer> SocietyUnitBtnsLayer::callbacks = {
    {"btnTalk", &SocietyUnitBtnsLayer::btnTalk},     {"btnDetail", &SocietyUnitBtnsLayer::btnDetail},
    {"btnRemove", &SocietyUnitBtnsLayer::btnRemove}, {"btnSort", &SocietyUnitBtnsLayer::btnSort},
    {"btnFarm", &SocietyUnitBtnsLayer::btnFarm},
};

SocietyLayer* SocietyUnitBtnsLayer::dialog() const {
    return dynamic_cast<SocietyLayer*>(getParent());
}

void SocietyUnitBtnsLayer::setRelativeUnit(const SocietyUnitLayer* row) {
    constexpr int kPlateTag = 101;
    if (!row) return setVisible(false);
    engine::Node* plate = find(kPlateTag);
    const engine::Node* head = row->find(SocietyUnitLayer::kHeadTag);
    if (plate && head) placeOver(*plate, *head);
    player_ = row->getPlayerName();
    resetBtns();
    setVisible(true);
}

// A blacklisted player can only be let off.
void SocietyUnitBtnsLayer::resetBtns() {
    constexpr int kFirstTag = 20001, kRemoveTag = 20002, kLastTag = 20004;
    const bool friends = dialog() && dialog()->getListPage() == SocietyLayer::kFriends;
    for (int tag = kFirstTag; tag <= kLastTag; ++tag)
        showPart(this, tag, friends || tag == kRemoveTag);
    mark(find(kRemoveTag), kOnlyItself | kCostly);  // a friend is gone at once
}

uint32_t SocietyUnitBtnsLayer::qmOnNativeTouchEvent(engine::Point point, uint32_t event,
                                                    engine::Touch* touch) {
    if (event == engine::touch::kPress) setVisible(false);
    return CommonLayer::qmOnNativeTouchEvent(point, event, touch);
}

void SocietyUnitBtnsLayer::btnTalk(engine::Object*) {
    setVisible(false);
    if (dialog()) dialog()->onTalkWith(player_);
}

void SocietyUnitBtnsLayer::btnDetail(engine::Object*) {
    setVisible(false);
    if (dialog()) dialog()->onLookoverTarget(player_);
}

void SocietyUnitBtnsLayer::btnRemove(engine::Object*) {
    setVisible(false);
    if (dialog()) dialog()->onDelFriend(player_);
}

void SocietyUnitBtnsLayer::btnFarm(engine::Object*) {
    setVisible(false);
    if (dialog()) dialog()->onGotoFarm(player_);
}

}  // namespace Tarnhold
