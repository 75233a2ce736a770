// The home's cemetery. The hero's goddess gathers experience in his throne or a friend's, and a friend's
// goddess may be his guest.
#include "Classes/att/home_tables.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/home.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/subject/home/qx_subject_timepool.h"
#include "Classes/subject/society/qx_subject_society.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr unsigned kNewsSeconds = 5;

bool requestOfCemetery(HomeFuncEvent what, const XString& name = {}) {
    return sendRequest(kUseThrone(what, name));
}

// A throne whose level is unknown (0) counts as the best.
int expPerMinute(unsigned throneLevel) {
    const int* rate = rowOrLast(homeTables().PrayExpPerMin, throneLevel - 1);
    return rate ? *rate : 0;
}

}  // namespace

bool QXHomeSubject::Cemetery_IsGuestRoomEmpty() const {
    return cemeteryOpened && GuestName.IsEmpty() && owner_->timePoolSubject;
}

// Without a timer a gathering counts as two minutes.
int QXHomeSubject::gatheredExp(TimePoolClassify timer, unsigned throneLevel) const {
    const auto& timers = owner_->timePoolSubject;
    if (!timers) return 0;
    const int seconds = timers->GetTimerPassedSecs(timer);
    if (seconds > 0) return throneLevel == 0 ? 0 : int(int64_t(expPerMinute(throneLevel)) * (seconds / 60));
    return timers->HasTimer(timer) ? 0 : expPerMinute(throneLevel) * 2;
}

int QXHomeSubject::Cemetery_GetData(HomeFuncEvent selector) const {
    const bool gathers = !MyFireLive.IsEmpty(), hasGuest = !GuestName.IsEmpty();
    switch (selector) {
        case HomeFunc_MyExp:
            if (!gathers) return 0;
            return gatheredExp(TimePool_OwnGoddess,
                               isHeroHimself(MyFireLive) ? CemeteryLev : liveThroneLevel);
        case HomeFunc_GuestExp:
            return hasGuest && CemeteryLev > 0 ? gatheredExp(TimePool_GuestGoddess, CemeteryLev) : 0;
        case HomeFunc_MySecsLeft:
            return gathers ? secondsLeft(TimePool_OwnGoddess) : 0;
        case HomeFunc_GuestSecsLeft:
            return hasGuest ? secondsLeft(TimePool_GuestGoddess) : 0;
        case HomeFunc_CemeteryLevel:
            return int(CemeteryLev);
        case HomeFunc_LiveLevel:
            return int(liveThroneLevel);
        default:
            return 0;
    }
}

int QXHomeSubject::GetPrayUpLevelState() const {
    auto needs = rowOrNothing(homeTables().throneLevels, CemeteryLev);
    if (!cemeteryOpened || !needs) return -1;
    return owner_->get_Level() < needs->heroLevel ? -2 : 0;
}

// ---- Requests

bool QXHomeSubject::Cemetery_TestMyCemeteryCanLive() const {
    if (!cemeteryOpened) return refuse("功能尚未开启");
    if (!GuestName.IsEmpty()) return refuse("我的王座内有女神了");
    return owner_->timePoolSubject != nullptr;
}

bool QXHomeSubject::Cemetery_TestLiveInCemetery(const XString& name) const {
    if (isHeroHimself(name)) return Cemetery_TestMyCemeteryCanLive();
    if (!owner_->societySubject) return false;
    const SocietyAttribute* host = findFriend(name);
    if (!host) return refuse("对方不是你的好友");
    return host->isThroneFree() || refuse("对方的王座已经有女神在聚灵了");
}

bool QXHomeSubject::Cemetery_LiveInCemetery(const XString& name, bool) {
    return Cemetery_TestLiveInCemetery(name) && requestOfCemetery(HomeFunc_LiveInCemetery, name);
}

bool QXHomeSubject::Cemetery_FindMyGodness() {
    if (MyFireLive.IsEmpty()) return refuse("我的女神不在祈祷中");
    if (isHeroHimself(MyFireLive)) return refuse("我的女神在家里呢");
    return sendRequest(kFindGoddess());
}

// True also when there was nothing to end.
bool QXHomeSubject::Cemetery_EndExpAward(bool kickGuest, bool, bool) {
    if (!(kickGuest ? GuestName : MyFireLive).IsEmpty())
        return requestOfCemetery(kickGuest ? HomeFunc_KickGuest : HomeFunc_EndMyExp);
    toast(kickGuest ? "王座中没有正在聚灵的其它女神" : "你的女神没有在聚灵中");
    return true;
}

bool QXHomeSubject::Cemetery_TestSpeedUpExpAward(bool checkGold) const {
    if (MyFireLive.IsEmpty()) return refuse("你的女神没有在聚灵中");
    return !checkGold || testPayToFinish(TimePool_OwnGoddess);
}

bool QXHomeSubject::Cemetery_SpeedUpExpAward() {
    return Cemetery_TestSpeedUpExpAward(true) && requestOfCemetery(HomeFunc_SpeedUp);
}

// ---- The server's news

void QXHomeSubject::CemeteryFuncOpened() {
    cemeteryOpened = true;
    CemeteryLev = 1;
    GuestName.Empty();
    MyFireLive.Empty();
    cemeteryEvent(HomeFunc_CemeteryOpened, 0, {});
}

void QXHomeSubject::OnCemeterySynchClientData(HomeFuncEvent code, int value, const XString& name) {
    if (code == HomeFunc_LiveInCemetery || code == HomeFunc_GuestArrived) {
        (code == HomeFunc_GuestArrived ? GuestName : MyFireLive) = name;
        cemeteryEvent(code, value, name);
    } else if (code == HomeFunc_EndMyExp) {
        if (!name.IsEmpty() && !isHeroHimself(name))
            toastWith(translateFormat("女神被%s驱赶了出来", name.c_str()), kNewsSeconds);
        lastFireLive = std::exchange(MyFireLive, {});
        cemeteryEvent(code, value, {});
    } else if (code == HomeFunc_GuestLeft) {
        const XString guest = std::exchange(GuestName, {});
        if (!guest.IsEmpty()) {
            toastWith(value ? translateFormat("成功驱逐了%s的女神", guest.c_str())
                            : translateFormat("%s的女神离开了你的王座", guest.c_str()),
                      kNewsSeconds);
        }
        cemeteryEvent(code, value, guest);
    }
}

}  // namespace Tarnhold
