// The visits' rows and their log; the layout is ui_famous_visit.xml.
#include "Classes/UI/Dialog/famous/famous_visit_layer.h"

#include <algorithm>
#include <map>

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/rows/info_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/famous/famous_layer.h"
#include "Classes/UI/Dialog/famous/gold_question.h"
#include "Classes/UI/Dialog/famous/visit_texts.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kRowsScrollTag = 1005,
    kRowsTag = 1007,
    kLogScrollTag = 1008,
    kLogTag = 1010,
    kNextTimeTag = 1012,
    kNobodyTag = 1014,
    kNoNewsTag,
};
enum LogTag { kIconTags = 2, kLogTextTag = 7 };
constexpr int kLogIcons = 5;
constexpr unsigned kVisitStep = 408;  // of the guide

void fitScroll(CommonScrollLayer& scroll, CommonGrid& grid) {
    grid.Resize();
    grid.placeUnits(false);
    scroll.setContentSize(grid.getContentSize());
}

// Whom he can introduce; once the hero knows them all, what he may bring along.
void showFinds(const VistFamousInfoCtl& row, const FamousAttribute& record,
               const CFamousPersonSubject& famous) {
    constexpr engine::Rgb kBlack{0, 0, 0};
    XString strangers, goods;
    engine::Rgb colour = kBlack;
    for (const FamousGuid& friendly : record.related) {
        const FamousAttribute* person = theAtt.table<FamousAttribute>().find(friendly.famous);
        if (!person) continue;
        const bool met = famous.IsExchange(person->Guid);
        colour = met ? kBlack : CFamousLayer::GetColorByQuality(person->quality);
        if (!met) strangers += person->Name + " ";
    }
    for (const auto& find : record.goods) {
        if (const auto* item = theAtt.table<ItemAttribute>().find(find.goods)) goods += item->Name + " ";
    }
    setPartText(&row, VistFamousInfoCtl::kFindsTag,
                strangers.IsEmpty() ? goods : XString(translate("名人:")) + strangers);
    tintPart(&row, VistFamousInfoCtl::kFindsTag, colour);
    showPart(&row, VistFamousInfoCtl::kPaperTag, colour == kBlack);
}

}  // namespace

bool CFamousVisitLayer::initAfterCreate() {
    return need(rowsScroll_, kRowsScrollTag) && need(rows_, kRowsTag) && need(logScroll_, kLogScrollTag) &&
           need(log_, kLogTag);
}

void CFamousVisitLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    if (!visible) return;
    CLeadInfoLayer::Close(nullptr);
    const engine::Node* first = rows_->getUnit(0);
    auto* visit = findControl(first, VistFamousInfoCtl::kVisitTag);
    if (visit && visit->isVisible() &&
        CLeadInfoLayer::ShowLead(kVisitStep, unsigned(-1), 0, 0, visit, nullptr))
        CLeadInfoLayer::SaveLeadInfo(kVisitStep);
}

void CFamousVisitLayer::renew() {
    InitVisitInfoList();
    InitVisitEventList();
}

void CFamousVisitLayer::askAgain() {
    if (const auto famous = leadSubject<CFamousPersonSubject>()) famous->SynVisitTime();
}

// ---- The rows: who is easily met comes first

void CFamousVisitLayer::InitVisitInfoList() {
    const auto famous = leadSubject<CFamousPersonSubject>();
    if (!famous) return;
    std::map<unsigned, unsigned> secondsLeft;  // only the former rows know who is back when
    for (int i = 0; i < rows_->getUnitCount(); ++i) {
        const auto& row = static_cast<VistFamousInfoCtl&>(*rows_->getUnit(i));
        secondsLeft[row.personId] = row.getSecondsLeft();
    }
    rows_->clear();
    famous->InitVisitList();
    CFamousPersonSubject::Persons persons = famous->visitList;
    std::ranges::stable_sort(persons, {}, [](const Person& person) { return person->record->quality; });
    for (const Person& person : persons)
        addRow(*person, secondsLeft[person->record->ID]);
    fitScroll(*rowsScroll_, *rows_);
    showPart(this, kNobodyTag, persons.empty());
}

void CFamousVisitLayer::addRow(const QXFamousUnit& person, unsigned secondsLeft) {
    constexpr unsigned kFirstSilentQuality = 5;  // the greatest don't say whom they know
    const FamousAttribute& record = *person.record;
    auto* row = UIXMLMgr::createNodeFromCommonCtlName<VistFamousInfoCtl>("VisitFamousInfo");
    if (!row) return;
    row->personId = record.ID;
    row->setVisiting(person.visiting);
    if (person.visiting && secondsLeft > 0) row->countDown(secondsLeft);
    row->clickEvent += {this, &CFamousVisitLayer::btnClickVisit};
    setPartText(row, VistFamousInfoCtl::kNameTag, record.Name);
    if (record.quality < kFirstSilentQuality) {
        CFamousLayer::showName(row, VistFamousInfoCtl::kNameTag, record);
        showFinds(*row, record, *leadSubject<CFamousPersonSubject>());
    }
    rows_->addUnit(row, rows_->getUnitCount(), int(record.ID), false);
}

VistFamousInfoCtl* CFamousVisitLayer::rowOf(unsigned id) const {
    return dynamic_cast<VistFamousInfoCtl*>(rows_->getUnitByTag(int(id)));
}

// ---- Sending, hurrying, coming back

void CFamousVisitLayer::btnClickVisit(int id, int choice) {
    const auto famous = leadSubject<CFamousPersonSubject>();
    const FamousAttribute* record = theAtt.table<FamousAttribute>().find(unsigned(id));
    if (!famous || !record) return;
    if (choice == VistFamousInfoCtl::kTimeIsUp) {
        famous->EndVisit(record->Guid);
        return;
    }
    CLeadInfoLayer::Close(nullptr);
    choice == VistFamousInfoCtl::kHurry ? VisitSpeed(*record) : void(famous->StartVisit(record->Guid));
}

unsigned CFamousVisitLayer::hurryPrice(const FamousAttribute& record) const {
    const VistFamousInfoCtl* row = rowOf(record.ID);
    return row ? record.visitSpeedUpGold * ((row->getSecondsLeft() + 59) / 60) : 0;
}

// By the time he has answered, it may have become cheaper.
void CFamousVisitLayer::VisitSpeed(const FamousAttribute& record) {
    const auto famous = leadSubject<CFamousPersonSubject>();
    const VistFamousInfoCtl* row = rowOf(record.ID);
    if (!famous || !famous->IsExchange(record.Guid)) return;
    if (!row || row->getSecondsLeft() == 0) {  // he waits to be let in, or his time hasn't been told yet
        famous->EndVisit(record.Guid);
        return;
    }
    XString setting;
    setting.Format("Affirm/Cfamous/VisitSpeed/flg%u", record.ID);
    const unsigned price = hurryPrice(record);
    askToSpend(price, translateFormat("此次加速需要%d个元宝，你确定要加速吗？", int(price)),
               translate("加速"), setting, [page = engine::Weak<CFamousVisitLayer>(this), &record] {
                   const auto friends = leadSubject<CFamousPersonSubject>();
                   if (page && friends) friends->AddSpeedEndVisit(record.Guid, page->hurryPrice(record));
               });
}

void CFamousVisitLayer::VisitStart(const NetPacket_FamousVisit& news) {
    const auto famous = leadSubject<CFamousPersonSubject>();
    const Person person = famous ? famous->getUnitByID(news.famousId) : nullptr;
    VistFamousInfoCtl* row = rowOf(news.famousId);
    if (!person || !row) return;
    row->setVisiting(true);
    row->countDown(person->record->visitSeconds);
    InitVisitEventList();
    if (news.event == VisitEventInfo::kMeeting) showScene(*person->record);
}

void CFamousVisitLayer::VisitEnd(unsigned id) {
    if (VistFamousInfoCtl* row = rowOf(id)) row->setVisiting(false);
}

void CFamousVisitLayer::UpdateVisitTime(unsigned id, unsigned seconds) {
    if (VistFamousInfoCtl* row = rowOf(id)) row->countDown(seconds);
}

void CFamousVisitLayer::UpdateVisitData(unsigned kind, unsigned value) {
    constexpr unsigned kNextTime = 26;
    auto* countdown = kind == kNextTime ? find<TimeCountCtl>(kNextTimeTag) : nullptr;
    if (countdown) countdown->countDown(value);
    InitVisitEventList();
}

// ---- The log, the latest visit first

void CFamousVisitLayer::InitVisitEventList() {
    const auto famous = leadSubject<CFamousPersonSubject>();
    if (!famous) return;
    log_->clear();
    for (auto visit = famous->visitLog.rbegin(); visit != famous->visitLog.rend(); ++visit) {
        engine::Node* entry = UIXMLMgr::createCommonCtrlByName("VisitEvent");
        if (!entry) break;
        InitVisitEvent(*entry, *visit);
        log_->addUnit(entry, log_->getUnitCount(), log_->getUnitCount(), false);
    }
    fitScroll(*logScroll_, *log_);
    showPart(this, kNoNewsTag, famous->visitLog.empty());
}

void CFamousVisitLayer::InitVisitEvent(const engine::Node& entry, const VisitEventInfo& visit) {
    const FamousAttribute* visitor = theAtt.table<FamousAttribute>().find(visit.famousId);
    const FamousAttribute* stranger = theAtt.table<FamousAttribute>().find(visit.goods);
    const auto* item = theAtt.table<ItemAttribute>().find(visit.goods);
    const char* name = visitor ? visitor->Name.c_str() : "";
    const int money = int(visit.money);

    int icon = -1;
    XString text;
    if (!visitor) {
    } else if (visit.event == visit.kMeeting && stranger) {
        const char* him = stranger->Name.c_str();
        icon = visit.success != visit.kFailed ? 0 : 1;
        text = visitText(visit.success == visit.kFailed       ? "Record/talk0/words0"
                         : visit.success == visit.kBefriended ? "Record/talk1/words1"
                                                              : "Record/talk5/words5",
                         name, him, him);
    } else if (visit.event == visit.kGoods) {
        icon = 2;
        if (item) text = visitText("Record/talk2/words2", name, money, item->Name.c_str());
    } else if (visit.event == visit.kNothingFound) {
        icon = 3;
        text = visitText("Record/talk3/words3", name);
    } else if (visit.event == visit.kBadLuck) {
        icon = 4;
        text = visitText("Record/talk4/words4", name, money);
    }
    for (int i = 0; i < kLogIcons; ++i)
        showPart(&entry, kIconTags + i, i == icon);
    setPartText(&entry, kLogTextTag, text);
}

}  // namespace Tarnhold
