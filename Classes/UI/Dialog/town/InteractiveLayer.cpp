// Fills the talk with a resident, turns it in, and runs what the player chooses.
#include "Classes/UI/Dialog/town/InteractiveLayer.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/town/mission_functions.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/screen_tables.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/qx_populace_unit.h"
#include "engine/actions.h"
#include "engine/menu.h"
#include "engine/texture_cache.h"
#include "foundation/content.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

enum Tag { kPanel = 9202, kTalker = 9204, kWords, kCover, kPicture = 9208, kName };
constexpr int kSlotTags[] = {9211, 9215, 9219, 9223};  // the button; then its icon, kind and title
constexpr size_t kMostFunctionsTried = 6;
constexpr unsigned kGuideSteps[] = {6, 30, 44};
constexpr int kGuideAction = 77;
constexpr float kTurnSeconds = 0.3f, kSecondsBetweenButtons = 0.06f;
constexpr Point kButtonsWay{200, 0};

void showKind(CTTFLabel& label, int classify) {
    using enum PopulaceFunctionEffector::Classify;
    constexpr Rgb kYellow{255, 255, 0}, kGreen{0, 255, 0};
    auto show = [&](const XString& text, Rgb colour) {
        label.setString(text);
        label.setColor(colour);
    };
    switch (classify) {
        case AcceptMission:
        case MissionUnderway:
            return show(translate("接任务："), kYellow);
        case HandInMission:
            return show(translate("交任务："), kGreen);
        case Shop:
        case TreasureShop:
            return show(translate("商  店："), kYellow);
        case BattleActivity:
        case FixTimeActivity:
            return show(translate("活  动："), kYellow);
        default:
            return label.setString({});
    }
}

}  // namespace

const CallbackTable<InteractiveLayer> InteractiveLayer::callbacks = {
    {"btnClose", &InteractiveLayer::btnCloseCallback},
    {"btnCallback", &InteractiveLayer::btnCallback},
};

InteractiveLayer* InteractiveLayer::create(Node* parent) {
    return UIXMLMgr::createLayerWithXmlByPath<InteractiveLayer>("ui/config/ui_config_interactive.xml",
                                                                parent);
}

bool InteractiveLayer::initAfterCreate() {
    panel_ = find(kPanel);
    cover_ = find(kCover);
    for (int tag : kSlotTags) {
        auto* button = find<MenuItem>(tag);
        if (!button) continue;
        slots_.push_back({button, find<CommonSprite>(tag + 1), find<CTTFLabel>(tag + 2),
                          find<CTTFLabel>(tag + 3), button->getPosition(), nullptr});
    }
    return LoadXmlFromFile(icons_, "ui/config/icon.xml", true, true);
}

// ---- What he offers

size_t InteractiveLayer::getMissionEffector(const Npc& npc, Functions& list) {
    const auto hero = leadHero();
    if (!hero || !npc) return 0;
    appendMissionFunctions(hero, *npc->get_Attribute(), list);
    return list.size();
}

size_t InteractiveLayer::getEffector(const Npc& npc, Functions& list) {
    getMissionEffector(npc, list);
    list.insert(list.end(), npc->get_Functions().begin(), npc->get_Functions().end());
    return list.size();
}

// ---- The pages

void InteractiveLayer::setNpcUnit(const Npc& npc) {
    npc_ = npc;
    refreshNpcUnit();
}

void InteractiveLayer::refreshNpcUnit() {
    for (Slot& slot : slots_)
        slot.function = nullptr;
    if (!npc_ || !leadHero()) return;
    Functions functions;
    functions.resize(std::min(getEffector(npc_, functions), kMostFunctionsTried));
    showPage(npc_->get_Attribute()->talk, functions);
}

void InteractiveLayer::setNpcMission(const Npc& npc, const PopulaceFunction_Mission_Effector* mission) {
    if (!npc || !mission) return;
    npc_ = npc;
    showPage(mission->getTalkContent(), {mission->companion});
}

// A function that the hero may not use leaves its button to the next one.
void InteractiveLayer::showPage(const XString& words, const Functions& functions) {
    stopActionByTag(kGuideAction);
    if (isVisible()) turnPage(kRead);
    const PopulaceAttribute& record = *npc_->get_Attribute();
    showPartPicture(this, kPicture, record.headIcon);
    setPartText(this, kName, record.Name);
    setPartText(this, kTalker, record.Name);
    setPartText(this, kWords, words);

    auto slot = slots_.begin();
    for (const Function& function : functions) {
        if (slot != slots_.end() && function && function->CheckInteraction(leadHero()) >= 0)
            setCommandCondition(*slot++, function);
    }
    for (; slot != slots_.end(); ++slot)
        setCommandCondition(*slot, nullptr);
}

void InteractiveLayer::setCommandCondition(Slot& slot, const Function& function) const {
    slot.function = function;
    slot.button->setVisible(bool(function));
    if (!function) {
        slot.button->stopAllActions();  // on its way in, it would show itself again
        return slot.button->setPosition(slot.home);
    }
    if (slot.icon) {
        const XString icon = function->GetIconName();
        slot.icon->setTexture(textures().load(getIcon(icon.IsEmpty() ? XString("Default") : icon)));
        slot.icon->setVisible(true);
    }
    if (slot.kind) showKind(*slot.kind, function->GetEffectorClassify());
    if (slot.title) slot.title->setString(function->title);
}

XString InteractiveLayer::getIcon(const XString& name) const {
    return icons_.FindAttribValueEx(name + "/icon");
}

// The function mostly refills the page, which lets go of it.
void InteractiveLayer::btnCallback(Object* sender) {
    const auto slot = std::ranges::find(slots_, sender, &Slot::button);
    const auto hero = leadHero();
    if (slot == slots_.end() || !slot->function || !hero) return;
    Function(slot->function)->OnInteraction(hero, Npc(npc_));
    gameApp().WriteOperateLog(Log_Talk, 2, 0);
}

// ---- Coming and going

void InteractiveLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    if (!leadHero()) return;
    stopActionByTag(kGuideAction);
    if (!visible) return CLeadInfoLayer::Hide(nullptr);
    subscribe();
    playAction();
}

// The card turns away, once it has been seen.
void InteractiveLayer::callbackVisibleFalse() {
    if (!wasDrawn()) return CommonLayer::callbackVisibleFalse();
    Dissolve::during([this] { CommonLayer::callbackVisibleFalse(); }, *this, kPopSeconds);
    if (!panel_) return;
    panel_->stopAllActions();
    panel_->runAction(Turn::create(kPopSeconds, 0, 90));
}

void InteractiveLayer::backKeyPressed() {
    gameApp().popTopmostUI(this);
    CLeadInfoLayer::Close(nullptr);
}

void InteractiveLayer::subscribe() {
    const auto hero = leadHero();
    levelChanged_ = hero->singleValueEvent.subscribe([this](SingleValueClassify classify, int, int unit) {
        if (classify == SingleValue_Level && unit == 0) refreshNpcUnit();
    });
    if (!hero->missionSubject) return;
    missionChanged_ = hero->missionSubject->event.subscribe([this](auto...) {
        if (isOnStage() && isVisible()) refreshNpcUnit();
    });
}

// The panel turns over like a card, of which one side is seen at a time, and the buttons follow one by one.
void InteractiveLayer::playAction() {
    if (Node* mask = getChildByTag(kMaskTag)) {
        mask->setVisible(false);
        Dissolve::show(*mask, true, kPopSeconds);
    }
    if (panel_) {
        panel_->stopAllActions();
        panel_->setVisible(false);
        panel_->runAction(Sequence::create(Turn::create(kTurnSeconds, 180, -180),
                                           ScaleTo::create(0.1f, {1, 0.9f}), ScaleTo::create(0, 1)));
        panel_->runAction(Sequence::create(Delay::create(kTurnSeconds / 2), Show::create()));
    }
    if (cover_) {
        cover_->stopAllActions();
        cover_->setVisible(true);
        cover_->runAction(Turn::create(kTurnSeconds, 0, -180));
        cover_->runAction(Sequence::create(Delay::create(kTurnSeconds / 2), Hide::create()));
    }
    float delay = 0;
    for (const Slot& slot : slots_) {
        if (!slot.function) break;
        slot.button->stopAllActions();
        slot.button->setPosition(slot.home + kButtonsWay);
        slot.button->setVisible(false);
        slot.button->runAction(Sequence::create(Delay::create(delay), Show::create(),
                                                Ease::backInOut(MoveTo::create(kTurnSeconds, slot.home))));
        delay += kSecondsBetweenButtons;
    }
    runAction(Sequence::create(Delay::create(delay + 0.4f),
                               Call::create(this, &InteractiveLayer::callbackAnimeEnd)))
        ->setTag(kGuideAction);
}

// A step about a mission that is not completed waits for whoever deals with it, and points at its button.
void InteractiveLayer::callbackAnimeEnd() {
    for (unsigned step : kGuideSteps) {
        const LeadInfoAttribute* row = CLeadInfoLayer::GetLeadInfoAtt(step);
        if (!row) continue;
        const bool isHisBusiness =
            row->mission == 0 || unsigned(row->missionState) == CLeadInfoLayer::kCompleted;
        const int button = isHisBusiness ? 0 : buttonOfMission(unsigned(row->mission));
        if (button < 0) continue;
        const bool pointsAtButton = std::ranges::count(kSlotTags, row->targetTag);
        if (CLeadInfoLayer::ShowLead(step, pointsAtButton ? unsigned(button) : 0, 0, 0, this, nullptr))
            return;
    }
}

int InteractiveLayer::buttonOfMission(unsigned id) const {
    for (const Slot& slot : slots_) {
        const auto* mission = dynamic_cast<const PopulaceFunction_Mission_Effector*>(slot.function.get());
        if (mission && mission->record->ID == id) return slot.button->getTag();
    }
    return -1;
}

}  // namespace Tarnhold
