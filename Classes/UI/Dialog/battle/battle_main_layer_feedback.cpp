// What the fight tells beside the bars: numbers and sparks, who comes to help, what is gained.
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/hud/ActivityAwardResultLayer.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/map/call_invoke_action.h"
#include "engine/actions.h"
#include "engine/scheduler.h"

using namespace engine;

namespace Tarnhold {

namespace {

XString pictureOfHelper(unsigned skillId) {
    const SkillAttribute* skill = theAtt.table<SkillAttribute>().find(skillId);
    const FamousAttribute* person =
        skill ? theAtt.table<FamousAttribute>().find(skill->famousPerson) : nullptr;
    return person ? person->icon : XString();
}

}  // namespace

Node* CBattleMainLayer::getValidDamageLabel(int kind) {
    return hits_.takeLabel(kind);
}

Node* CBattleMainLayer::getValidBeAttackEffect(int kind) {
    return hits_.makeSpark(kind);
}

void CBattleMainLayer::awardItem(const std::vector<ItemCount>& items) {
    CLeadInfoLayer::Close(this);
    // Among the other gains where these are told, or the two would lie upon each other.
    if (CMainGameFuncLayer* overlay = getOverlay()) return overlay->awardItem(items);
    notices_.award(items);
}

void CBattleMainLayer::awardItem(const XString& title, const std::vector<ItemCount>& items) {
    using Popup = ActivityAwardResultLayer;
    if (auto* popup = UIXMLMgr::createLayerWithXmlByPath<Popup>(Popup::kLayout, this))
        popup->tell(title, items);
}

// All the fight holds its breath for a second: the times count ten times as long.
void CBattleMainLayer::showFamousPerson(unsigned skillId) {
    constexpr float kSlowness = 0.1f, kSeconds = 0.1f;
    const Held<Node> cutIn = UIXMLMgr::createCommonCtrlByName("battle_famous", this);
    if (!cutIn) return;
    const XString picture = pictureOfHelper(skillId);
    if (Node* person = findControl(cutIn.get(), 1153); person && !picture.IsEmpty()) {
        NodeUtil::createBgImageNoDelay(person, picture);
        person->runAction(
            Group::create(FadeIn::create(0.03f),
                          Ease::sineOut(MoveBy::create(0.05f, {0.9f * person->getContentSize().width, 0}))));
        if (Node* flash = findControl(cutIn.get(), 1154)) {
            flash->runAction(Sequence::create(FadeFromTo::create(0.01f, 0, 200), Delay::create(0.06f),
                                              FadeFromTo::create(0.01f, 200, 0)));
        }
    }
    scheduler().setTimeScale(kSlowness);
    runAction(callAfter(kSeconds, [cutIn] {
        cutIn->removeFromParent();
        scheduler().setTimeScale(1);
    }));
}

}  // namespace Tarnhold
