// The server's news of famous persons and of the training of the spirit.
#include "Classes/att/attribute_content.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/common/hud_screens.h"
#include "Classes/common/sounds.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/subject/famous/qx_subject_famous.h"
#include "Classes/subject/hero/qx_subject_spirit.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

namespace {

constexpr int kVisitsBought = 25;
constexpr unsigned kMetThroughMission = 0;

bool isFamousDialogOpen() {
    bool isOpen = false;
    screens<HudScreens>().prepareFamousDialog(isOpen);
    return isOpen;
}

// The HUD's famous dialog is built, hidden, so that it hears what follows. In a battle nobody does.
void prepareFamousDialog() {
    isFamousDialogOpen();
}

void meet(CFamousPersonSubject& famous, const FamousAttribute& record, const NetPacket_ChangeFamous& news) {
    auto& dialog = screens<FamousScreens>();
    if (const auto stranger = news.show ? famous.GetNotFamousUnit(record.Guid) : nullptr) {
        screens<HudScreens>().openFamousDialog();
        dialog.befriending(record.ID, stranger->relationLevel, stranger->relation);
    }
    famous.AddMeetFamousList(record.Guid, news.acquisitionId, news.acquisitionKind);
    famous.InitVisitList();
    if (!news.show) dialog.met(record.Guid, news.acquisitionId, news.acquisitionKind);
    if (news.acquisitionKind == kMetThroughMission) dialog.ownStory(record);
}

// That of the level which the news fills or leaves behind; none within a level.
_GUID storyOf(CFamousPersonSubject& famous, const NetPacket_ChangeFamous& news) {
    const auto person = famous.getUnitByID(news.famousId);
    if (!person) return {};
    const bool full = news.relation >= famous.GetRelationValue(news.famousId, news.relationLevel);
    if (!full && news.relationLevel == person->relationLevel) return {};
    return famous.GetAnimateGuidForState(news.famousId, full ? news.relationLevel : person->relationLevel);
}

void changeRelation(CFamousPersonSubject& famous, const FamousAttribute& record,
                    const NetPacket_ChangeFamous& news) {
    auto& dialog = screens<FamousScreens>();
    const _GUID story = storyOf(famous, news);
    famous.SynFamousRelation(record.ID, news.relation, news.relationLevel, news.giftBits);
    if (news.show && !isFamousDialogOpen()) {
        screens<HudScreens>().openFamousDialog();
        dialog.show(record.ID);
    } else {
        dialog.relationChanged(record.Guid, news.relation);
    }
    if (story) {
        dialog.story(record.Guid, story);
    } else if (!famous.GetGoodsGuidList().empty()) {
        dialog.rewardsUnlocked();
    }
    playConfiguredSound("Sound/Award");
}

}  // namespace

// ---- Famous persons

void ProcessPacket_Famous(TcpClient*, NetPacket_ChangeFamous& packet) {
    prepareFamousDialog();
    const auto famous = leadSubject<CFamousPersonSubject>();
    const auto* record = theAtt.table<FamousAttribute>().find(packet.famousId);
    if (!famous || !record) return;
    if (packet.operation == packet.met) meet(*famous, *record, packet);
    if (packet.operation == packet.relationChanged) changeRelation(*famous, *record, packet);
}

void ProcessPacket_FamousExchangeTime(TcpClient*, NetPacket_FamousUpdate&) {
    prepareFamousDialog();
}

void ProcessPacket_FamousVisit(TcpClient*, NetPacket_FamousVisit& packet) {
    prepareFamousDialog();
    const auto famous = leadSubject<CFamousPersonSubject>();
    if (!famous) return;
    if (packet.operation == packet.start) {
        famous->VisitStartSuccess(packet.event, packet.success, packet.famousId, packet.money, packet.target,
                                  packet.goodsType);
        screens<FamousScreens>().visitStarted(packet);
    } else if (packet.operation == packet.end) {
        famous->EndVisitSuccess(packet.famousId);
        screens<FamousScreens>().visitEnded(packet.famousId);
    }
}

void ProcessPacket_SynFamousVisitTime(TcpClient*, NetPacket_IntInt& packet) {
    prepareFamousDialog();
    screens<FamousScreens>().visitTime(packet.value, packet.value2);
}

void ProcessPacket_SynFamousVisitData(TcpClient*, NetPacket_IntInt& packet) {
    prepareFamousDialog();
    const auto famous = leadSubject<CFamousPersonSubject>();
    if (!famous) return;
    if (packet.value == kVisitsBought) famous->SetGoldVisitNum(packet.value2);
    screens<FamousScreens>().visitData(packet.value, packet.value2);
}

void ProcessPacket_SynFamousFormationData(TcpClient*, NetPacket_Int& packet) {
    const auto famous = leadSubject<CFamousPersonSubject>();
    if (!famous) return;
    famous->SynFormation(packet.value);
    prepareFamousDialog();
    screens<FamousScreens>().formationChanged(packet.value);
}

// ---- The spirit

void ProcessPacket_OriginalSpiritExpSyn(TcpClient*, NetPacket_IntInt&) {}

void ProcessPacket_OriginalSpiritAttri(TcpClient*, NetPacket_OriginalSpiritAttri& packet) {
    if (auto spirit = leadSubject<QXCultureGodSubject>()) {
        std::vector<QXCultureGodSubject::attri> roll;
        for (const auto& change : packet.changes) {
            roll.push_back({change.stat, change.amount});
        }
        if (!spirit->SetPktAttri(std::move(roll))) return;
    }
    screens<CultureScreens>().rolled();
}

void ProcessPacket_OriginalSpiritSure(TcpClient*, NetPacket_Int& packet) {
    if (auto spirit = leadSubject<QXCultureGodSubject>()) {
        spirit->CultureOk();
        spirit->lastUseProficiency = packet.value;
        screens<CultureScreens>().confirmed();
    }
    playConfiguredSound("Sound/LevUp");
}

void ProcessPacket_OriginalSpiriSyn(TcpClient*, NetPacket_OriginalSpiritSyn& packet) {
    const auto spirit = leadSubject<QXCultureGodSubject>();
    if (!spirit) return;
    spirit->trainingsToday = packet.timesToday;
    screens<CultureScreens>().countChanged();
}

}  // namespace Tarnhold
