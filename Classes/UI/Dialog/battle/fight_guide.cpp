#include "Classes/UI/Dialog/battle/fight_guide.h"

#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/icons/SkillKeyCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/battle/battle_keys.h"
#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/app/GameApp.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/map/action_shape.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "engine/actions.h"
#include "engine/sprite.h"

using namespace engine;

namespace Tarnhold {

namespace {

enum Guide : unsigned {
    kHoldTheStick = 200,
    kGoThere = 201,
    kStrikeThem = 202,
    kThisKey = 203,
    kKeepStriking = 204,
    kNewSkill = 205,
    kUseSkills = 206,
    kHelperGuide = 220,
    kHardStage = 2001,
};
constexpr unsigned kHardLevel = 13;
constexpr float kArrived = 200;
constexpr int kMoveTargetTag = 1110;

}  // namespace

bool FightGuide::init(BattleKeys* keys) {
    keys_ = keys;
    return true;
}

CBattleScene* FightGuide::scene() const {
    return dynamic_cast<CBattleScene*>(getParent()->getParent());
}

void FightGuide::showGuide(unsigned step) {
    CLeadInfoLayer::Close(getParent());
    CLeadInfoLayer::ShowLead(step, getParent(), getParent());
}

// ---- The first fight: to a place, with the first key, with the second

void FightGuide::setNewbie() {
    newbieStep = kFirstMove;
    for (int tag = BattleKeys::kSkillTag; tag < BattleKeys::kSkillTag + BattleKeys::kSkillKeys; ++tag) {
        if (Node* key = findControl(getParent(), tag)) key->setVisible(false);
    }
}

void FightGuide::guideStart() {
    if (newbieStep == kFirstMove) CLeadInfoLayer::ShowLead(kHoldTheStick, getParent(), getParent());
    const auto battle = gameApp().get_Battle();
    if (battle && battle->GetBattleStageDLevelId() == kHardLevel)
        CLeadInfoLayer::ShowLead(kHardStage, getParent(), getParent());
}

void FightGuide::guideMove() {
    if (newbieStep != kFirstMove && newbieStep != kWalking) return;
    const auto hero = leadUnit();
    const Node* target = findControl(getParent(), kMoveTargetTag);
    if (newbieStep == kFirstMove) {
        newbieStep = kWalking;
        showGuide(kGoThere);
        if (target) return markTarget(target->getPosition());
    }
    if (target && hero) {
        const Point way = hero->get_Location() - target->getPosition();
        if (std::hypot(way.x, way.y) > kArrived) return;
    }
    if (moveMarker_) moveMarker_->removeFromParent();
    newbieStep = kFirstKey;
    showGuide(kStrikeThem);
    FlushNewbieMonster();
}

void FightGuide::markTarget(Point place) {
    const auto hero = leadUnit();
    const ActionShape* figure = hero ? hero->GetActionShape() : nullptr;
    const Sprite* sprite = figure ? figure->get_Sprite() : nullptr;
    if (!sprite || !sprite->getParent()) return;
    Node* marker = UIXMLMgr::createCommonCtrlByName("newbie_battle_move", sprite->getParent());
    if (!marker) return;
    marker->setPosition(place);
    marker->setScale(3);
    marker->setZ(sprite->getZ() + 1);
    moveMarker_ = marker;
}

void FightGuide::guideKeyPress() {
    if (newbieStep == kFirstKey) {
        newbieStep = kFirstKeyPressed;
        showGuide(kKeepStriking);
    } else if (newbieStep == kFirstKeyPressed) {
        CLeadInfoLayer::Close(getParent());
    }
}

void FightGuide::guideKeyRelease() {
    if (newbieStep != kLastGuide) return;
    newbieStep = kGuideOver;
    CLeadInfoLayer::Close(getParent());
}

void FightGuide::endGuide() {
    if (newbieStep == kFirstMove) return;
    for (int tag = BattleKeys::kSkillTag; tag < BattleKeys::kSkillTag + BattleKeys::kSkillKeys; ++tag) {
        if (Node* key = findControl(getParent(), tag)) key->stopAllActions();
    }
    CLeadInfoLayer::Close(getParent());
}

// ---- The next monsters come, and a key with them

void FightGuide::FlushNewbieMonster() {
    if (newbieStep != kFirstKey) return bringSecondKey();
    if (CBattleScene* scene = this->scene()) scene->cast.FlushNewbieMonster(kFirstKey);
    Node* key = findControl(getParent(), BattleKeys::kSkillTag);
    if (!key) return;
    key->setScale(0.1f);
    key->runAction(Sequence::create(Show::create(), ScaleTo::create(0.5f, 1.2f), ScaleTo::create(0.2f, 1),
                                    Call::create(this, &FightGuide::guideToFirstKey)));
}

// To a helper or to the burst, perhaps, without the key that the guide waits for.
void FightGuide::firstHasFallen() {
    constexpr int kSeesProgress = 4, kHasSeenIt = 5;
    if (newbieStep < kFirstKey || newbieStep > kSeesProgress) return;
    newbieStep = kHasSeenIt;
    FlushNewbieMonster();
}

void FightGuide::guideToFirstKey() {
    if (newbieStep == kFirstKey) showGuide(kThisKey);  // else he has found it by himself
}

void FightGuide::bringSecondKey() {
    const auto hero = leadUnit();
    if (!hero || !hero->GetConfigSkill(1)) return finishGuide();
    showGuide(kNewSkill);
    auto* key = findControl<SkillKeyCtl>(getParent(), BattleKeys::kSkillTag + 1);
    if (!key) return finishGuide();
    key->setBindUnit(nullptr);
    key->setScale(0.1f);
    key->runAction(Sequence::create(Show::create(), Ease::backOut(ScaleTo::create(0.5f, 1)), Delay::create(2),
                                    Call::create(this, &FightGuide::teachSecondKey)));
}

// The skill appears on its key, and can be looked at for a moment.
void FightGuide::teachSecondKey() {
    keys_->bindKey(BattleKeys::kSkillTag + 1, leadUnit() ? leadUnit()->GetConfigSkill(1) : nullptr);
    runAction(Sequence::create(Delay::create(0.5f), Call::create(this, &FightGuide::finishGuide)));
}

void FightGuide::finishGuide() {
    showGuide(kUseSkills);
    newbieStep = kLastGuide;
    if (CBattleScene* scene = this->scene()) scene->cast.FlushNewbieMonster(kLastGuide);
}

// ---- In any fight: who is hurt for the first time hears who could help

void FightGuide::guideToHelper() {
    for (const int tag : {int(BattleKeys::kFamousTag), BattleKeys::kFamousTag + 1}) {
        const auto* key = findControl<SkillKeyCtl>(getParent(), tag);
        if (!key || !key->isVisible() || !key->getEnable()) continue;
        if (CLeadInfoLayer::ShowLead(kHelperGuide, unsigned(tag), 0, 0, getParent(), getParent()))
            CLeadInfoLayer::SaveLeadInfo(kHelperGuide);
        return;
    }
}

}  // namespace Tarnhold
