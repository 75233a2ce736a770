#include "Classes/UI/Dialog/lotteries/lottery_draw_layer.h"

#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/UI/Dialog/lotteries/luxury_draw_layer.h"
#include "Classes/UI/Dialog/lotteries/normal_draw_layer.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

namespace {

void letTap(engine::Node& page, bool allowed) {
    const uint32_t word = page.getTouchFlags(), children = engine::touch::kSearchChildren;
    page.setTouchFlags(allowed ? word | children : word & ~children);
}

}  // namespace

const CallbackTable<CLotteryDrawLayer> CLotteryDrawLayer::callbacks = {
    {"tagLuxuryLotteryDraw", &CLotteryDrawLayer::tabLuxuryLotteryDrawCallback},
    {"tagNormalLotteryDraw", &CLotteryDrawLayer::tabNormalLotteryCallback},
};

bool CLotteryDrawLayer::initAfterCreate() {
    constexpr int kGoldTag = 1001, kCopperTag = 1002;
    if (!leadHero()) return false;
    showPurses(*this, {{Money_Gold, kGoldTag}, {Money_Copper, kCopperTag}}, events_);
    auto& lotteries = screens<LotteryScreens>();
    events_.listen(lotteries.normal.infoCame, [this] { showPage(normal_); });
    events_.listen(lotteries.luxury.infoCame, [this] { showPage(luxury_); });
    tabNormalLotteryCallback(nullptr);
    return normal_;
}

void CLotteryDrawLayer::afterClose() {
    normal_->afterClose();
    if (luxury_) luxury_->afterClose();
}

void CLotteryDrawLayer::tabNormalLotteryCallback(engine::Object*) {
    using Page = CNormalLotteryDrawLayer;
    if (!normal_) normal_ = UIXMLMgr::createLayerWithXmlByPath<Page>(Page::kLayout, getPageGround());
    if (!normal_) return;
    chosen_ = normal_;
    if (luxury_) luxury_->setVisible(false);
    normal_->setVisible(true);
    letTap(*normal_, true);
    normal_->SynchInfo();
}

// Nobody pays for a draw from the page that is about to go.
void CLotteryDrawLayer::tabLuxuryLotteryDrawCallback(engine::Object*) {
    using Page = CLuxuryLotteryDrawLayer;
    if (!luxury_) {
        luxury_ = UIXMLMgr::createLayerWithXmlByPath<Page>(Page::kLayout, getPageGround());
        if (!luxury_) return;
        luxury_->setVisible(false);
    }
    chosen_ = luxury_;
    letTap(*normal_, false);
    luxury_->SynchInfo();
    WaitingNote::awaitAnswers(*this, nullptr);
}

// The answer for a page that he has left again changes nothing.
void CLotteryDrawLayer::showPage(LotteryPage* page) {
    if (!isVisible() || !page || page != chosen_) return;
    if (luxury_) luxury_->setVisible(page == luxury_);
    normal_->setVisible(page == normal_);
}

}  // namespace Tarnhold
