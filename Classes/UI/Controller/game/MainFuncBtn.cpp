#include "Classes/UI/Controller/game/MainFuncBtn.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/att/screen_tables.h"
#include "Classes/subject/missions/qx_subject_mission.h"

namespace Tarnhold {

MainFuncBtn* MainFuncBtn::create(const XString& path, engine::Object* target,
                                 engine::Method<engine::Object*> selector) {
    if (path.IsEmpty()) return nullptr;
    auto* button = engine::make<MainFuncBtn>(path, path, XString(), Click(target, selector));
    return button && button->getNormalPicture() ? button : nullptr;
}

// ---- opening

void MainFuncBtn::setFuncClassify(OpenMainBtnClassify function) {
    function_ = function;
    const MainBtnOpenRuleAtt* rule = rowOrNothing(screenTables().mainButtonRules, function);
    if (!rule) return;
    completedMission_ = unsigned(rule->completedMission);
    acceptedMission_ = unsigned(rule->acceptedMission);
    openingLevel_ = unsigned(rule->heroLevel);
}

void MainFuncBtn::setValid(bool valid) {
    valid_ = valid;
    if (!valid) setVisible(false);
}

void MainFuncBtn::initValid(const QXMissionSubject* missions, unsigned heroLevel) {
    if (skipValidCheck || valid_) return;
    setValid(isEarned(missions, heroLevel));
    if (valid_ && linkedBtn) linkedBtn->setValid(true);
}

bool MainFuncBtn::isEarned(const QXMissionSubject* missions, unsigned heroLevel) const {
    if (openingLevel_ && heroLevel >= openingLevel_) return true;
    if (!missions) return false;
    if (completedMission_ && missions->IsCompleted(completedMission_)) return true;
    return acceptedMission_ &&
           (missions->IsCompleted(acceptedMission_) || missions->LookforMission(acceptedMission_));
}

bool MainFuncBtn::onEvent(MissionEvent event, unsigned missionId, unsigned heroLevel) const {
    if (valid_) return false;
    const unsigned awaited = event == MissionEvent::Accepted    ? acceptedMission_
                             : event == MissionEvent::Completed ? completedMission_
                                                                : 0;
    return (awaited && missionId == awaited) || (openingLevel_ > 1 && heroLevel >= openingLevel_);
}

// ---- the glow

void MainFuncBtn::setRunAction(bool glows) {
    glows_ = glows;
    showGlow();
}

void MainFuncBtn::showGlow() {
    engine::Node* effect = getChildByTag(kEffectTag);
    if (!effect && glows_) effect = UIXMLMgr::createCommonCtrlByName("mainbtn_effect", this);
    if (effect) effect->setVisible(glows_);
}

// The glow's motion may have ended when the button was taken from its last place.
void MainFuncBtn::onEnter() {
    ImageButton::onEnter();
    removeChildByTag(kEffectTag);
    showGlow();
}

}  // namespace Tarnhold
