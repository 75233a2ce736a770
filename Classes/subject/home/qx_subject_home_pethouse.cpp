// The home's pet house. Once it has been cleaned twice in a day, the pet prepares a gift.
#include <algorithm>

#include "Classes/common/player_name.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/home.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/subject/home/qx_subject_timepool.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr int kCleanedForFriend = -1;

XString newsOfCleaning(const XString& name, bool himself, bool giftFollows) {
    if (himself)
        return translate(giftFollows ? "你清扫了自己的宠舍，宠物已经去准备感谢礼物了" : "你清扫了自己的宠舍");
    if (giftFollows) return translateFormat("%s清扫了你的宠舍，宠物已经去准备感谢礼物了", name.c_str());
    return translateFormat("%s清扫了你的宠舍", name.c_str());
}

}  // namespace

bool QXHomeSubject::HadFedTheirChicken(const XString& name) const {
    return findByName(IFed, name) || (isHeroHimself(name) && std::ranges::any_of(IFed, isHeroHimself));
}

int QXHomeSubject::petHouseState() const {
    if (ChickenState == kGiftReady) return 0;
    if (ChickenState == kPreparingGift) return owner_->timePoolSubject ? secondsLeft(TimePool_PetGift) : -1;
    return HadFedTheirChicken(owner_->get_Name()) ? -2 : -3;
}

bool QXHomeSubject::TestFeedChicken(const XString& name) const {
    if (isHeroHimself(name)) {
        if (ChickenState == kPreparingGift) return refuse("宠物正在准备礼物");
        if (ChickenState != kHouseOpen) return true;
        if (!CanFeedChicken()) return refuse("宠舍已经很干净了");
    }
    return !HadFedTheirChicken(name) || refuse("同一个宠舍每天只能清扫一次");
}

bool QXHomeSubject::FeedChicken(const XString& name) {
    return TestFeedChicken(name) && sendRequest(kCleanPetHouse(name));
}

void QXHomeSubject::AddFeedName(const XString& name, int cleanings) {
    if (isHeroHimself(name) || cleanings == kCleanedForFriend) IFed.push_back(name);
    if (cleanings == kCleanedForFriend) {
        toastWith(translateFormat("你清扫了%s的宠舍", name.c_str()));
        return homeEvent(HomeFunc_FedFriend, cleanings, 0, name);
    }
    FedMine.push_back(name);
    OnSynchClientData(HomeFunc_FeedCount, unsigned(cleanings), 0);
    toastWith(newsOfCleaning(name, isHeroHimself(name), cleanings >= int(kCleaningsADay)));
}

void QXHomeSubject::setChickenState(int state) {
    ChickenState = state;
    if (state > kHouseOpen) FeedCount = kCleaningsADay;
    if (state != kHouseOpen) return;
    FeedCount = 0;
    FedMine.clear();
}

void QXHomeSubject::FeedFuncOpened() {
    setChickenState(kHouseOpen);
    homeEvent(HomeFunc_FeedOpened, 0, 0, {});
}

}  // namespace Tarnhold
