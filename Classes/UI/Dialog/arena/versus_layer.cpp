#include "Classes/UI/Dialog/arena/versus_layer.h"

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "engine/actions.h"
#include "engine/sprite.h"

using namespace engine;

namespace Tarnhold {

namespace {

enum Tag { kHeroTag = 1201, kRivalTag, kVersusTag, kResultTag };

void showHead(Node* place, const RoleAttribute& record) {
    if (place) NodeUtil::createBgImageNoDelay(place, pathOrDefault(record.headIcon, DefaultPicture::Head));
}

// After `start` seconds it falls onto the screen.
Action* fall(float start, float seconds) {
    return Sequence::create(Delay::create(start), Show::create(), Ease::backIn(ScaleTo::create(seconds, 1)));
}

Action* blink() {
    return Blink::create(0.4f, 2);
}

}  // namespace

bool JJCEffectLayer::initAfterCreate() {
    const auto hero = leadHero();
    if (hero && hero->unit().role) showHead(find(kHeroTag), *hero->unit().role);
    if (const Node* place = find(kHeroTag)) heroHome_ = place->getPosition();
    if (const Node* place = find(kRivalTag)) rivalHome_ = place->getPosition();
    return true;
}

void JJCEffectLayer::initRivalImage(unsigned id, bool npc) {
    const RoleAttribute* record = nullptr;
    if (npc) {
        record = theAtt.table<BattleNpcAttribute>().find(id);
    } else {
        record = HeroParts::FindProfession(int(id));
    }
    if (record) showHead(find(kRivalTag), *record);
}

void JJCEffectLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    if (!visible) return;
    for (const int tag : {kHeroTag, kRivalTag, kVersusTag, kResultTag}) {
        if (Node* part = find(tag)) part->stopAllActions();
    }
    std::exchange(isFirstShow_, false) ? meet() : showResult();
}

void JJCEffectLayer::meet() {
    constexpr float kFlight = 1.5f;
    const auto flyIn = [&](Node* head, Point from, Point home) {
        if (!head) return;
        head->setPosition(from);
        head->setVisible(true);
        head->runAction(Sequence::create(Ease::backIn(MoveTo::create(kFlight, home)), blink()));
    };
    flyIn(find(kHeroTag), {0, heroHome_.y}, heroHome_);
    flyIn(find(kRivalTag), rivalHome_ + Point{heroHome_.x, 0}, rivalHome_);
    if (Node* mark = find(kVersusTag)) {
        mark->setScale(3);
        mark->runAction(fall(kFlight, 1));
    }
}

void JJCEffectLayer::showResult() {
    constexpr Rgb kDim{150, 150, 150};
    for (const auto& [tag, home] : {std::pair(kHeroTag, heroHome_), std::pair(kRivalTag, rivalHome_)}) {
        Node* head = find(tag);
        if (!head) continue;
        head->setPosition(home);
        head->setVisible(true);
        auto* picture = won ? nullptr : dynamic_cast<Sprite*>(NodeUtil::getBgImg(head));
        if (!picture) continue;
        picture->setColor({255, 255, 255});
        picture->runAction(TintTo::create(2, kDim));
    }
    if (Node* mark = find(kVersusTag)) {
        mark->setScale(1);
        mark->setVisible(true);
    }
    if (Node* mark = find(kResultTag)) {
        mark->setPosition(won ? heroHome_ : rivalHome_);
        mark->setScale(2.5f);
        mark->runAction(Sequence::create(fall(0, 1.5f), blink()));
    }
}

}  // namespace Tarnhold
