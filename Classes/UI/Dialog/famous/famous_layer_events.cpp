// What the server's news of famous persons show: a new friend, a closer relation, a story.
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/icons/FamousItemIconCtl.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/famous/famous_formation_layer.h"
#include "Classes/UI/Dialog/famous/famous_info_layer.h"
#include "Classes/UI/Dialog/famous/famous_layer.h"
#include "Classes/UI/Dialog/famous/famous_person_popups.h"
#include "Classes/UI/Dialog/famous/famous_story.h"
#include "Classes/UI/Dialog/famous/famous_visit_layer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/mission_animate_attribute.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/netpkt/packets_common.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/unit/goods/goods_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "engine/progress_timer.h"

namespace Tarnhold {

namespace {

void showNewFriend(const FamousAttribute& record) {
    const auto famous = leadSubject<CFamousPersonSubject>();
    const auto person = famous ? famous->getUnitByID(record.ID) : nullptr;
    auto* page = person ? getDialog<CFamousMeetLayer>() : nullptr;
    if (!page) return;
    page->SetFamousUnit(*person);
    openMeetFamousDialog();
}

}  // namespace

void CFamousLayer::listenToNews() {
    auto& news = screens<FamousScreens>();
    news_.listen(news.befriending, [this](unsigned id, unsigned state, unsigned) { PlayAnimate(id, state); });
    news_.listen(news.met, [this](const _GUID&, unsigned, unsigned) {
        listPersons();
        if (visits_) visits_->InitVisitInfoList();
        SynFormation(CFamousFormationLayer::kNoEffect);
    });
    news_.listen(news.ownStory, [this](const FamousAttribute& person) {
        tellAfterGains([dialog = engine::Weak<CFamousLayer>(this), &person] {
            if (dialog) dialog->SetSelfAnimateID(person);
        });
    });
    news_.listen(news.relationChanged, [this](const _GUID& person, unsigned) {
        if (info_) info_->SetEffect(person);
        SynRelationValue();
    });
    news_.listen(news.show, [this](unsigned id) { ShowFamous(id); });
    news_.listen(news.story, [this](const _GUID& person, const _GUID& story) {
        const FamousAttribute* record = CFamousPersonSubject::getAttriFamous(person);
        if (info_ && record) return SetSelfAnimateID(*record, story);
        onStoryFinished();
    });
    news_.listen(news.rewardsUnlocked, [this] { onStoryFinished(); });
    news_.listen(news.visitStarted, [this](const NetPacket_FamousVisit& visit) { onVisitStarted(visit); });
    news_.listen(news.visitEnded, [this](unsigned id) { onVisitEnded(id); });
    news_.listen(news.visitTime, [this](unsigned id, unsigned seconds) { onVisitTime(id, seconds); });
    news_.listen(news.visitData, [this](unsigned kind, unsigned value) {
        if (visits_ && visits_->isVisible()) visits_->UpdateVisitData(kind, value);
        UpdateVisitUI();
    });
    news_.listen(news.formationChanged, [this](unsigned id) { SynFormation(int(id)); });
    news_.listen(screens<RedDotScreens>().refreshAll, [this] { SetTabNotifyVisible(); });
}

// ---- A new friend: his bar fills, and then he stands among the others whom the hero has met

void CFamousLayer::PlayAnimate(unsigned id, unsigned state) {
    const CFamousPersonSubject* famous = persons();
    const auto stranger = famous && state == 0 ? famous->GetNotFamousUnit(id) : nullptr;
    if (!stranger) return;
    if (stranger->record->dynasty != dynasty_) ShowFamous(id);
    list_->setChoosedPageIndexByPageTag(int(id), true);
    auto* card = dynamic_cast<FamousItemIconCtl*>(list_->getUnitByTag(int(id)));
    auto* bar = card ? card->find<engine::ProgressTimer>(FamousItemIconCtl::kRelationTag) : nullptr;
    if (!bar) return;
    bar->stopAllActions();
    bar->runAction(engine::Sequence::create(engine::Delay::create(0.5f), engine::ProgressTo::create(1, 100)));
    runAction(callAfter(1.5f, [this] {
        listPersons();
        guideToFirstPerson();
        SynFormation(CFamousFormationLayer::kNoEffect);
    }));
}

void CFamousLayer::ShowFamous(unsigned id) {
    const auto* record = theAtt.table<FamousAttribute>().find(id);
    if (record) dynastyTabs_->activateBtn(int(CFamousPersonSubject::kDynasties - 1 - record->dynasty), true);
}

// ---- A closer relation

void CFamousLayer::SynRelationValue() {
    if (info_) info_->UpdateRelation();
    fillCards();
    SynFormation(CFamousFormationLayer::kNoEffect);
}

void CFamousLayer::onStoryFinished() {
    if (info_) return info_->AnimateCallBack();
    std::vector<ItemCount> items;  // he has closed the dialog since he gave the present
    const auto famous = leadSubject<CFamousPersonSubject>();
    for (const _GUID& gained : famous ? famous->GetGoodsGuidList() : std::vector<_GUID>()) {
        if (const auto* item = theAtt.table<ItemAttribute>().find(gained)) items.push_back({item->ID, 1});
    }
    screens<GoodsScreens>().missed(items);
}

// ---- Visits

void CFamousLayer::onVisitStarted(const NetPacket_FamousVisit& news) {
    if (visits_ && visits_->isVisible()) visits_->VisitStart(news);
    if (info_ && info_->isVisible()) info_->VisitEvent(news.famousId, true);
    UpdateVisitUI();
    SetTabNotifyVisible();
}

void CFamousLayer::onVisitEnded(unsigned id) {
    if (visits_ && visits_->isVisible()) visits_->VisitEnd(id);
    if (info_ && info_->isVisible()) info_->VisitEvent(id, false);
    SetTabNotifyVisible();
}

void CFamousLayer::onVisitTime(unsigned id, unsigned seconds) {
    if (visits_ && visits_->isVisible()) visits_->UpdateVisitTime(id, seconds);
    if (info_ && info_->isVisible()) info_->UpdateVisitTime(id, seconds);
    const auto famous = leadSubject<CFamousPersonSubject>();
    if (!famous) return;
    famous->InitVisitList();
    SetTabNotifyVisible();
}

// ---- Formations

void CFamousLayer::SynFormation(int id) {
    if (formations_ && formations_->isVisible()) formations_->SynFormationLayer(id);
    showFormationGlow();
    SetTabNotifyVisible();
}

// ---- Stories

void CFamousLayer::SetSelfAnimateID(const FamousAttribute& record, const _GUID& story) {
    auto tellAsHim = [&](StorySteps& steps) {
        for (auto& step : steps) {
            if (step.head != "hero") letSpeak(step, record);
        }
    };
    const bool isNew = !story;  // with his own one he introduces himself
    const bool plays = playStory(isNew ? record.ownStory : story, tellAsHim,
                                 [dialog = engine::Weak<CFamousLayer>(this), &record, isNew] {
                                     if (dialog && !isNew) dialog->onStoryFinished();
                                     if (isNew) showNewFriend(record);
                                 });
    if (isNew && !plays) showNewFriend(record);
}

}  // namespace Tarnhold
