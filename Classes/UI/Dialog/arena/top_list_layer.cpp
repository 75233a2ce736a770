#include "Classes/UI/Dialog/arena/top_list_layer.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/game/rows/TopListUnit.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/arena/top_award_list_unit.h"
#include "Classes/UI/Dialog/arena/top_list_btn.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/att/contest_tables.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/subject/contests/qx_subject_arena.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/world/game.h"

namespace Tarnhold {

bool TopListLayer::initAfterCreate() {
    constexpr int kFirstPlaceTag = 1001, kPlacesTag = 1002, kAwardScrollTag = 2001, kAwardsTag = 2002;
    CommonGrid* places = nullptr;
    CommonScrollLayer* awardScroll = nullptr;
    if (!need(awardScroll, kAwardScrollTag) || !need(awards_, kAwardsTag) || !need(places, kPlacesTag))
        return false;
    places_[0] = find<TopListUnit>(kFirstPlaceTag);
    addPlaces(*places);
    addAwards(*awardScroll);
    playerButtons_ = TopListBtn::createHidden(this);
    auto& arena = screens<ArenaScreens>();
    news_.listen(arena.topList, [this](const NetPacket_AthleticsTopList& list) { SetTopList(list); });
    news_.listen(arena.awardReceived, [this](int) { renew(); });
    return true;
}

void TopListLayer::addPlaces(CommonGrid& grid) {
    for (int i = 1; i < std::ssize(places_); ++i) {
        auto* place = UIXMLMgr::createNodeFromCommonCtlName<TopListUnit>("jjc_list_unit");
        if (!place) continue;
        grid.addUnit(place, i - 1, i - 1, false);
        places_[size_t(i)] = place;
    }
    grid.placeUnits(false);
    for (unsigned i = 0; i < places_.size(); ++i) {
        if (!places_[i]) continue;
        places_[i]->setListener(this, &TopListLayer::btnTopListUnitCallback);
        places_[i]->SetUnit(i);
    }
}

// The server wants to know who looks at the top lists. Nothing waits for its answers to that.
void TopListLayer::setVisible(bool visible) {
    constexpr int kPlacesScrollTag = 1000;
    CommonFullScreenFuncLayer::setVisible(visible);
    if (!visible) return;
    for (int kind = 0; kind < 3; ++kind)
        game().netSend(kAskForTopList(kind));
    WaitingNote::awaitAnswers(*this, find(kPlacesScrollTag));
}

void TopListLayer::SetTopList(const NetPacket_AthleticsTopList& list) {
    for (unsigned i = 0; i < places_.size(); ++i) {
        if (places_[i]) places_[i]->SetUnit(i, list);
    }
}

void TopListLayer::btnTopListUnitCallback(engine::Node* place) {
    const auto* unit = dynamic_cast<TopListUnit*>(place);
    if (!unit || unit->getProfession() == 0 || !playerButtons_) return;
    if (const auto* name = unit->find<CTTFLabel>(TopListUnit::kNameTag))
        playerButtons_->show(name->getString(), *place);
}

// ---- The awards

void TopListLayer::addAwards(CommonScrollLayer& scroll) {
    const int rows = leadSubject<QXAthleticsSubject>() ? int(contestTables().arenaRankAwards.size()) : 0;
    for (int row = 0; row < rows; ++row)
        awards_->addUnit(UIXMLMgr::createNodeFromCommonCtlName<TopAwardListUnit>("jjc_list_award_unit"), row,
                         row, false);
    awards_->placeUnits(true);
    scroll.setContentSize(awards_->getContentSize());
}

void TopListLayer::renew() {
    for (engine::Node* award : awards_->getUnits())
        static_cast<TopAwardListUnit*>(award)->SetUnit(unsigned(award->getTag()), this);
}

}  // namespace Tarnhold
