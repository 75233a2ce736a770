#include "Classes/UI/Dialog/contests/combat_sort_layer.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/arena/top_list_btn.h"
#include "Classes/UI/Dialog/contests/combat_sort_page.h"
#include "Classes/UI/Dialog/contests/player_actions.h"
#include "Classes/UI/Dialog/contests/sort_unit.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/fashion_attribute.h"
#include "Classes/att/vip_level.h"
#include "Classes/subject/contests/qx_subject_tower.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

const CallbackTable<CombatSortLayer> CombatSortLayer::callbacks = {
    {"tabStorePage0", &CombatSortLayer::tabCallback<Board_Combat>},
    {"tabStorePage1", &CombatSortLayer::tabCallback<Board_Level>},
    {"tabStorePage2", &CombatSortLayer::tabCallback<Board_Recharge>},
    {"tabStorePage3", &CombatSortLayer::tabCallback<Board_Pet>},
    {"tabDouShen", &CombatSortLayer::tabCallback<Board_DouShen>},
    {"btnlook", &CombatSortLayer::btnLookFirst},
};

bool CombatSortLayer::initAfterCreate() {
    constexpr int kPagesTag = 80820;
    engine::Node* place = find(kPagesTag);
    if (!place) place = getPageGround();
    players_ = UIXMLMgr::createLayerWithXmlByPath<CombatSortPage>(CombatSortPage::kPlayersLayout, place);
    pets_ = UIXMLMgr::createLayerWithXmlByPath<CombatSortPage>(CombatSortPage::kPetsLayout, place);
    if (!players_ || !pets_) return false;
    playerButtons_ = TopListBtn::createHidden(this);
    for (CombatSortPage* page : {players_, pets_}) {
        page->belongTo(*this, playerButtons_);
        page->setVisible(false);
    }
    auto& news = screens<RankingScreens>();
    boards_.listen(news.common, [this](const NetPacket_SoltTopList& board) { UpdataCommonUI(board); });
    boards_.listen(news.pets, [this](const NetPacket_PetSoltTopList& board) { UpdataPetUI(board); });
    return true;
}

void CombatSortLayer::ask(unsigned board) {
    constexpr int kBoardTag = 80800;
    const auto boards = leadSubject(&HeroParts::timePrisionSubject);
    if (!boards) return;
    board_ = board;
    board == Board_Pet ? boards->QueryPetTopList() : boards->QueryCommonTopList(int(board));
    WaitingNote::awaitAnswers(*this, find(kBoardTag), wasDrawn() ? WaitingNote::kPatience : 0);
}

void CombatSortLayer::btnLookFirst(engine::Object*) {
    viewPlayer(firstName_, "不能查看自己");
}

// ---- The server's answers

void CombatSortLayer::UpdataCommonUI(const NetPacket_SoltTopList& board) {
    constexpr engine::Rgb kGreenInk{47, 131, 43};
    const auto hero = leadHero();
    if (!hero || board.kind == Board_Pet || board.kind > Board_DouShen) return;
    OwnPlace own{"我的信息", "我的排名:%d", "我的排名:--", {}, kRankingInk};
    switch (board.kind) {
        case Board_Combat:
            own.value = translateFormat("我的战力:%d", hero->figures->CombatValue_TotalValue());
            break;
        case Board_Level:
            own.value = translateFormat("等   级： %d", int(hero->get_Level()));
            break;
        case Board_Recharge:
            own.value =
                translateFormat("充值元宝： %d", shownGold(hero->GetSingleValue(SingleValue_TotalGold)));
            own.colour = kGreenInk;
            break;
        case Board_DouShen:
            own.value = translateFormat("斗神点数： %d", int(hero->GetCurrency(Money_Skill)));
            break;
    }
    pets_->setVisible(false);
    players_->show(board.kind, board.entries,
                   [&](SortUnitCtl& row, const TopListEntry& entry) { row.UpDataUI(entry, board.kind); });
    showOwnPlace(own, board.ownRank);
    showFirst(board.kind, board.entries.empty() ? XString() : board.entries[0].name, board.firstProfession,
              board.firstFashion);
}

void CombatSortLayer::UpdataPetUI(const NetPacket_PetSoltTopList& board) {
    const auto hero = leadHero();
    if (!hero) return;
    players_->setVisible(false);
    pets_->show(Board_Pet, board.entries,
                [](SortUnitCtl& row, const NetPacket_PetSoltTopList::Entry& entry) { row.UpDataUI(entry); });
    showOwnPlace({"宠物信息", "宠物排名:%d", "宠物排名:--",
                  translateFormat("宠物战力:%d", hero->pets->CombatValue_PetValue()), kRankingInk},
                 board.ownRank);
    showFirst(Board_Pet, board.entries.empty() ? XString() : board.entries[0].owner, board.firstProfession,
              board.firstFashion);
}

void CombatSortLayer::showOwnPlace(const OwnPlace& own, unsigned rank) {
    constexpr int kPlaceTag = 80807, kValueTag = 80809, kCaptionTag = 80817;
    setPartText(this, kCaptionTag, translate(own.caption));
    setPartText(this, kPlaceTag,
                rank ? translateFormat(own.place, int(rank)) : XString(translate(own.noPlace)));
    setPartText(this, kValueTag, own.value);
    tintPart(this, kValueTag, own.colour);
}

// An empty board leaves the title of the one before it.
void CombatSortLayer::showFirst(unsigned board, const XString& name, unsigned profession, unsigned fashion) {
    constexpr int kTitleTag = 80802, kStandTag = 80885;
    // Until now he has seen the players of another board, and perhaps holds or has chosen one.
    turnPage(kSeen);
    if (playerButtons_) playerButtons_->setVisible(false);
    first_.show(find(kStandTag), FashionAttribute::findOrFirst(int(profession), int(fashion)), 1);
    if (name.IsEmpty()) return;
    firstName_ = name;
    setPartText(this, kTitleTag, GameApp::GetTitleByIndex(int(board)));
}

}  // namespace Tarnhold
