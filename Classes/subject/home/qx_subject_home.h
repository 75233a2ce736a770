// The hero's home: a farm, the pet house that friends help to clean, and the cemetery, in whose throne a
// goddess gathers experience. Its clocks are the time pool's.
#pragma once

#include <map>

#include "Classes/common/screen_events.h"
#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

struct NetPacket_FriendFarmData;
struct SocietyAttribute;
enum MoneyClassify : int;
enum TimePoolClassify : int32_t;

using FarmPlantClassify = int32_t;    // the kind of a PlantAttribute
using ItemQualityClassify = int32_t;  // as an item's quality

// Events with what comes with them, codes of requests, and what can be asked of the home.
enum HomeFuncEvent : int {
    HomeFunc_Building = 0,
    HomeFunc_NextDay = 1,
    HomeFunc_FeedCount = 2,     // today's cleanings of his pet house
    HomeFunc_FedFriend = 3,     // -1, 0, the friend whose pet house he cleaned
    HomeFunc_ChickenState = 5,  // the state
    HomeFunc_FeedOpened = 6,
    HomeFunc_Steal = 7,         // today's thefts
    HomeFunc_Plant = 8,         // the field, kind * 16 + quality
    HomeFunc_PlantRipe = 9,     // the field
    HomeFunc_Harvest = 10,      // the field
    HomeFunc_ExpandField = 11,  // the field
    HomeFunc_FieldLevel = 12,   // the field, its level

    HomeFunc_LiveInCemetery = 13,  // the throne's owner
    HomeFunc_GuestArrived = 14,    // the guest's owner
    HomeFunc_EndMyExp = 15,
    HomeFunc_KickGuest = 16,
    HomeFunc_GuestLeft = 17,  // not 0 when she was driven out; her owner
    HomeFunc_CemeteryOpened = 22,
    HomeFunc_SpeedUp = 25,

    // Cemetery_GetData
    HomeFunc_MyExp = 18,
    HomeFunc_GuestExp = 19,
    HomeFunc_MySecsLeft = 20,
    HomeFunc_GuestSecsLeft = 21,
    HomeFunc_CemeteryLevel = 23,
    HomeFunc_LiveLevel = 24,

    // CheckFuncAvailable
    HomeFunc_Farm = 27,
    HomeFunc_PetHouse = 28,
    HomeFunc_Goddess = 29,
};

struct FarmFieldUnit {
    enum : int32_t { kWild = 0, kEmpty = 1, kGrowing = 2, kRipe = 3 };

    FarmPlantClassify Classify = 0;
    ItemQualityClassify Quality = 0;
    int32_t State = kWild;
    uint32_t Level = 1;
    XString stealerName;

    // 0 not ripe, 1 ripe, 2 ripe and stolen from.
    int GetStealState() const { return State != kRipe ? 0 : stealerName.IsEmpty() ? 1 : 2; }
};

XString MoneyNotEnoughStr(MoneyClassify currency);

class QXHomeSubject : public NamedSubject<QXHomeSubject> {
public:
    static constexpr char kName[] = "Home";
    static constexpr unsigned kMostFields = 6, kStealsADay = 5, kCleaningsADay = 2;
    enum : int32_t { kHouseClosed = 0, kHouseOpen = 1, kPreparingGift = 2, kGiftReady = 3 };  // ChickenState

    int SerializeXml(XmlNode& node, int load, int flags) override;
    void OnNextDayUpdateSubject() override;
    void OnOwnerNameChanged(const XString& before, const XString& now) override;
    void updateBD();

    // For the red dots.
    // The farm: 1 or 2 when the first field that waits for him is empty or ripe; 0 when none does.
    // The pet house: 0 the gift is ready, the seconds until it is, -2 he has cleaned it, -3 he hasn't.
    // The goddess: the seconds that she will still gather. Anything else, or no time pool: -1.
    int CheckFuncAvailable(HomeFuncEvent which) const;

    bool OnSynchClientData(HomeFuncEvent code, unsigned a, unsigned b);  // false for what it ignores

    // ---- The farm: qx_subject_home_farm.cpp

    stl::shared_ptr<FarmFieldUnit> GetFarmfieldUnit(unsigned index) const;
    int GetMyPlantStateForSteal(unsigned index) const;
    int GetPlantCost(FarmPlantClassify kind, ItemQualityClassify quality) const;  // these two: -1 if unknown
    int GetPlantProduct(FarmPlantClassify kind, ItemQualityClassify quality) const;
    int GetExpandbleFieldIndex() const;  // -1 when he has them all
    int GetExpandFieldCost() const;
    int GetFieldUpLevelState(unsigned index) const;  // 0 it can rise, -1 it can't, -2 not at his level
    unsigned GetLastStealTimes() const { return kStealsADay - std::min(StealTimes, kStealsADay); }
    int GetFarmfieldStealData() const { return 0; }  // the server never tells

    bool TestExpandField() const;
    bool ExpandField(bool);
    bool TestFieldUpLevel(unsigned index, bool checkGold) const;
    bool FieldUpLevel(unsigned index, bool);
    bool TestPlant(unsigned index, FarmPlantClassify kind, ItemQualityClassify quality, bool checkGold) const;
    bool Plant(unsigned index, FarmPlantClassify kind, ItemQualityClassify quality, bool);
    bool TestHarvest(unsigned index, bool useGold, bool checkGold) const;
    bool Harvest(unsigned index, bool useGold, bool);
    bool TestStealPlant(const XString& friendName, unsigned index, bool showTips) const;
    bool StealPlant(const XString& friendName, unsigned index, bool showTips);
    bool QueryFriendFarmData(const XString& friendName);

    // Each first adds the field and those before it, if he lacks them. False for one that no farm has.
    bool OnExpandField(unsigned index);
    bool OnPlant(unsigned index, FarmPlantClassify kind, ItemQualityClassify quality);
    bool OnPlantRiped(unsigned index) { return setStateOfField(index, FarmFieldUnit::kRipe); }
    bool OnHarvest(unsigned index) { return setStateOfField(index, FarmFieldUnit::kEmpty); }
    bool OnFieldUpLevel(unsigned index, unsigned level);

    void OnStealFriendPlant(const XString& friendName, int mask, unsigned stealTimes);

    static int GoldToFinish(int secondsLeft);  // for a plant or for the goddess

    // ---- The pet house: qx_subject_home_pethouse.cpp

    unsigned GetFeedCount() const { return FeedCount; }
    bool CanFeedChicken() const { return ChickenState == kHouseOpen && FeedCount < kCleaningsADay; }
    bool HadFedTheirChicken(const XString& name) const;
    bool TestFeedChicken(const XString& name) const;
    bool FeedChicken(const XString& name);
    void AddFeedName(const XString& name, int cleanings);  // -1: he has cleaned that friend's
    void FeedFuncOpened();

    // ---- The cemetery: qx_subject_home_cemetery.cpp

    bool Cemetery_IsGuestRoomEmpty() const;
    int Cemetery_GetData(HomeFuncEvent selector) const;
    int GetPrayUpLevelState() const;  // as GetFieldUpLevelState

    bool Cemetery_TestMyCemeteryCanLive() const;
    bool Cemetery_TestLiveInCemetery(const XString& name) const;
    bool Cemetery_LiveInCemetery(const XString& name, bool);
    bool Cemetery_FindMyGodness();
    bool Cemetery_EndExpAward(bool kickGuest, bool, bool);
    bool Cemetery_TestSpeedUpExpAward(bool checkGold) const;
    bool Cemetery_SpeedUpExpAward();

    void CemeteryFuncOpened();
    void OnCemeterySynchClientData(HomeFuncEvent code, int value, const XString& name);

    Tovic::MultDelegate<void(HomeFuncEvent, int, int, const XString&)> homeEvent;  // farm and pet house
    Tovic::MultDelegate<void(HomeFuncEvent, int, const XString&)> cemeteryEvent;

    std::vector<stl::shared_ptr<FarmFieldUnit>> fields;
    uint32_t StealTimes = 0;
    std::map<XString, int> stealRecords;  // by friend, a bit for each field that he stole from today

    int32_t ChickenState = kHouseClosed;
    uint32_t FeedCount = 0, FeedAward = 0;
    std::vector<XString> IFed;     // whose pet houses he cleaned today, his own among them
    std::vector<XString> FedMine;  // who cleaned his

    bool cemeteryOpened = false;
    uint32_t CemeteryLev = 0;
    XString MyFireLive;  // in whose throne his goddess gathers; empty while she doesn't
    XString lastFireLive;
    uint32_t liveThroneLevel = 0;  // of that throne
    XString GuestName;             // whose goddess gathers in his

private:
    bool testPay(MoneyClassify currency, int price) const;  // says so when he can't
    bool testPayToFinish(TimePoolClassify timer) const;
    int secondsLeft(TimePoolClassify timer) const;                  // 0 without a time pool
    const SocietyAttribute* findFriend(const XString& name) const;  // null for anybody else

    int stateOfField(unsigned index) const;  // wild for one that he doesn't have
    bool setStateOfField(unsigned index, int state);
    int farmState() const;
    const char* objectionToTheft(const XString& friendName, unsigned index) const;
    int petHouseState() const;
    void setChickenState(int state);
    int gatheredExp(TimePoolClassify timer, unsigned throneLevel) const;
};

struct HomeScreens {
    ScreenEvent<const NetPacket_FriendFarmData&> friendHomeArrived;  // CFriendHomeLayer::setOwner, if visible
    ScreenEvent<int> friendPetHouseChanged;  // CFriendHomeLayer::updateChickenState, if visible
};

}  // namespace Tarnhold
