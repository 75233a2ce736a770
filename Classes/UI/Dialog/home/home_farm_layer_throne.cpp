// The lotus throne: who gathers in it, and how the hero's own goddess fares elsewhere.
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/home/home_farm_layer.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/att/home_tables.h"
#include "Classes/common/toast.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

void returnToLastThrone(unsigned answer) {
    const auto home = leadSubject(&HeroParts::homeSubject);
    if ((answer & MessageLayer::kButton1) && home && !home->lastFireLive.IsEmpty())
        home->Cemetery_LiveInCemetery(home->lastFireLive, true);
}

}  // namespace

void CHomeFarmLayer::updatePrayBaseData() {
    const auto home = leadSubject(&HeroParts::homeSubject);
    const bool isOpen = home && home->cemeteryOpened;
    showNextThroneLevel();
    showPart(this, kThroneLevelTag, isOpen);
    showPart(this, kThroneTag, isOpen);
    showPart(this, kGoddessNameTag, true);
    if (!isOpen) return;
    showThrone(home->CemeteryLev);
    updatePrayDynamicData();
}

void CHomeFarmLayer::showNextThroneLevel() {
    const auto home = leadSubject(&HeroParts::homeSubject);
    const int state = home ? home->GetPrayUpLevelState() : -1;
    const auto* needs = home ? rowOrLast(homeTables().throneLevels, home->CemeteryLev) : nullptr;
    const bool isReady = state == 0;
    showPart(this, kNextLevelTag, state != -1 && needs);
    if (state == -1 || !needs) return;
    enablePart(this, kNextLevelTag, isReady);
    setPartText(this, kNextHeroLevelTag, translateFormat("%u级开放", unsigned(needs->heroLevel)));
    showPart(this, kNextHeroLevelTag, !isReady);
    showAmount(kNextPriceTag, needs->cost);
    showPart(this, kNextPriceTag, isReady);
}

// The hero's own goddess if she is at home, else the guest.
void CHomeFarmLayer::updatePrayDynamicData() {
    const auto home = leadSubject(&HeroParts::homeSubject);
    const bool isMine = home && isHeroHimself(home->MyFireLive);
    const XString name = isMine ? leadHero()->get_ShowName() : home ? home->GuestName : XString();
    const auto ask = [&](HomeFuncEvent mine, HomeFuncEvent guests) {
        return home ? home->Cemetery_GetData(isMine ? mine : guests) : 0;
    };
    const int seconds = ask(HomeFunc_MySecsLeft, HomeFunc_GuestSecsLeft);
    showGoddess(name, ask(HomeFunc_MyExp, HomeFunc_GuestExp), unsigned(seconds));
    const bool isIdle = home && home->MyFireLive.IsEmpty();
    showPart(this, kTakeExpTag, isMine);
    showPart(this, kDriveOutTag, !isMine && !name.IsEmpty());
    showPart(this, kSpeedUpTag, isMine && seconds != 0);
    showPart(this, kPrayTag, isIdle);
    showPart(this, kFindTag, home && !isIdle && !isMine);
}

void CHomeFarmLayer::onPrayTimerPerMinCallback() {
    const auto home = leadSubject(&HeroParts::homeSubject);
    if (home)
        showAmount(kGatheredTag, home->Cemetery_GetData(isHeroHimself(home->MyFireLive) ? HomeFunc_MyExp
                                                                                        : HomeFunc_GuestExp));
}

void CHomeFarmLayer::onCemeteryChanged(HomeFuncEvent event, int, const XString& name) {
    if (event != HomeFunc_LiveInCemetery && event != HomeFunc_GuestArrived && event != HomeFunc_EndMyExp &&
        event != HomeFunc_GuestLeft)
        return;
    updatePrayDynamicData();
    if (event == HomeFunc_GuestArrived)
        return toastWith(translateFormat("%s的女神正在我的家园聚灵中", name.c_str()));
    if (event == HomeFunc_LiveInCemetery && !name.IsEmpty())
        return toastWith(isHeroHimself(name) ? XString(translate("我的女神正在我的家园聚灵中"))
                                             : translateFormat("我的女神正在%s的家园聚灵中", name.c_str()));
    if (event != HomeFunc_EndMyExp) return;
    toast("我的女神结束了聚灵仪式");
    const auto home = leadSubject(&HeroParts::homeSubject);
    const XString last = home ? home->lastFireLive : XString();
    if (last.IsEmpty()) return;
    MessageLayer* question =
        MessageLayer::create(isHeroHimself(last) ? XString(translate("是否继续在我的家园聚灵？"))
                                                 : translateFormat("是否继续在%s的家园聚灵？", last.c_str()),
                             MessageLayer::kBothButtons);
    if (question) question->setMessageCallback(MessageLayer::Answer(&returnToLastThrone));
}

void CHomeFarmLayer::btnFindGodCallback(engine::Object*) {
    if (const auto home = leadSubject(&HeroParts::homeSubject)) home->Cemetery_FindMyGodness();
}

void CHomeFarmLayer::btnKickOutCallback(engine::Object*) {
    if (const auto home = leadSubject(&HeroParts::homeSubject)) home->Cemetery_EndExpAward(true, false, true);
}

}  // namespace Tarnhold
