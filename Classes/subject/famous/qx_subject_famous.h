// The famous persons of seven dynasties: whom the hero has met, their visits, and the formations that they
// stand in. Everybody met and every formation adds to his combat figures.
#pragma once

#include <map>

#include "Classes/common/screen_events.h"
#include "Classes/subject/qx_subject.h"
#include "Classes/unit/qx_famousunit.h"

namespace Tarnhold {

class FormationAttribute;
struct FamousSkillAndGoods;
struct ItemForgeMoneyAttribute;
struct NetPacket_FamousVisit;

struct VisitEventInfo {
    enum Event : uint32_t { kMeeting, kGoods, kNothingFound, kBadLuck };
    enum Success : uint32_t { kFailed, kMet, kBefriended };  // of a meeting

    uint32_t famousId = 0, event = 0, success = 0;
    _GUID goods;
    uint32_t money = 0, goodsType = 0;

    void fields(XmlFields& x);
};

// A person is named by the ID or the GUID of his record.
class CFamousPersonSubject : public NamedSubject<CFamousPersonSubject> {
public:
    static constexpr char kName[] = "Famous";
    static constexpr unsigned kDynasties = 7, kHighestRelationLevel = 5, kDailyVisits = 20;
    static constexpr size_t kLongestLog = 19;  // of visits

    using Person = stl::shared_ptr<QXFamousUnit>;
    using Persons = std::vector<Person>;
    using Dynasties = std::map<unsigned, Persons>;

    // ---- Who has been met: qx_subject_famous.cpp

    int get_Version() const override { return 0; }
    int SerializeXml(XmlNode& node, int load, int flags) override;
    void FinishSerializeXml(int load, int flags) override;
    void OnNextDayUpdateSubject() override { Clear(); }

    static XString dynastyName(unsigned dynasty);
    static const FamousAttribute* getAttriFamous(const _GUID& guid);
    static XString getFamousName(const _GUID& guid);
    static XString GetAttriIconstr(const _GUID& guid);

    Person getUnitByID(unsigned id) const;
    // The same, and the page turns to his dynasty.
    Person GetExchangeFamousPerson(unsigned id);
    Person GetExchangeFamousPerson(const _GUID& guid);
    Person GetNotFamousUnit(unsigned id) const;
    Person GetNotFamousUnit(const _GUID& guid) const;
    bool IsExchange(const _GUID& guid) const { return findMet(guid) != nullptr; }
    bool IsVisitExchange(const _GUID& guid) const { return guid && !IsExchange(guid); }

    // His place in his dynasty's list; -1 when nothing has changed.
    int AddMeetFamousList(const _GUID& guid, unsigned sourceId, unsigned sourceType);
    void DelNotFamousList(const _GUID& guid);
    void SetChaoDaiIndex(unsigned dynasty);
    void InitAllFamous();
    void FlushFamousPersonBD();

    Dynasties met, notMet;
    Persons page;  // the met of one dynasty, the best first

    // ---- Presents and relations: qx_subject_famous_relation.cpp

    static unsigned GetRelationValue(unsigned id, unsigned level);  // the points that fill the level
    static unsigned GetRelationValue(const _GUID& guid, unsigned level);
    static _GUID GetAnimateGuidForState(unsigned id, unsigned level);
    static std::vector<FamousSkillAndGoods> getSkillForGuid(const _GUID& guid);  // without the counts

    bool IsGold(const _GUID& guid, unsigned slot) const;  // that present would have to be bought
    bool Give(const _GUID& guid, unsigned slot);          // true for any present that exists
    bool GiveGoods(const _GUID& guid, unsigned slot);

    void SynFamousRelation(unsigned id, unsigned relation, unsigned level, unsigned giftBits);
    void SynFamousGoods(const _GUID& guid, unsigned reward);
    bool IsGetGoods(const _GUID& guid, unsigned reward) const;
    // The goods and skills that the last change of a relation has brought.
    std::vector<_GUID> GetGoodsGuidList() const { return unlocked_; }

    // ---- Visits: qx_subject_famous_visit.cpp

    unsigned GetVisitNum() const;                          // a day, without the bought ones
    unsigned GetVipNum() const;                            // that he may buy
    const ItemForgeMoneyAttribute* getVisitPrice() const;  // of the next purchase
    bool IsShowVisitNotify() const;
    bool IsShowNotify() const { return IsShowVisitNotify(); }

    bool StartVisit(const _GUID& guid);
    bool EndVisit(const _GUID& guid);
    bool AddSpeedEndVisit(const _GUID& guid, unsigned gold);
    bool AddVsisitNum();
    void SynVisitTime();

    bool VisitStartSuccess(unsigned event, unsigned success, unsigned id, unsigned money, const _GUID& target,
                           unsigned goodsType);
    bool EndVisitSuccess(unsigned id);
    void SetGoldVisitNum(unsigned count) { boughtVisits = count; }
    void InitVisitList();
    void Clear();  // today's counts

    Persons visitList;                     // all the met, as of the last InitVisitList
    std::vector<VisitEventInfo> visitLog;  // the oldest first
    unsigned baseVisits = kDailyVisits, visitsToday = 0, boughtVisits = 0;

    // ---- Formations: qx_subject_famous_formation.cpp

    bool IsHaveFormationList(unsigned id) const;
    const FormationAttribute* GetFormation(const _GUID& anyLevel) const;  // at the level that he holds
    bool IsGetFormation(const _GUID& anyLevel) const { return GetFormation(anyLevel) != nullptr; }
    bool IsUpLevFormation() const;  // one can be obtained or raised
    // To its next level. The first record of a formation stands for one that he has not obtained.
    bool IsUpLev(const FormationAttribute& formation) const;
    bool UpLevFormation(const FormationAttribute& formation);
    bool IsShowFormationNotify() const { return IsUpLevFormation(); }

    void SynFormation(unsigned id);
    void AddFormationBD() { FlushFamousPersonBD(); }

    std::vector<const FormationAttribute*> formations;  // none is null

private:
    Person findMet(const _GUID& guid) const;
    Person turnTo(Person person);
    bool canStandIn(const FormationAttribute& formation) const;
    void formationFields(XmlFields& x);

    std::vector<_GUID> unlocked_;
};

struct FamousScreens {
    // A stranger's bar fills, and then he stands among those whom the hero has met.
    ScreenEvent<unsigned /*id*/, unsigned /*level*/, unsigned /*relation*/> befriending;
    ScreenEvent<const _GUID&, unsigned /*source id*/, unsigned /*source type*/> met;
    ScreenEvent<const FamousAttribute&> ownStory;  // how he met the hero
    ScreenEvent<const _GUID&, unsigned /*relation*/> relationChanged;
    ScreenEvent<unsigned /*id*/> show;
    ScreenEvent<const _GUID& /*person*/, const _GUID& /*scene*/> story;  // of a new level
    ScreenEvent<> rewardsUnlocked;                                       // without a story before them
    ScreenEvent<const NetPacket_FamousVisit&> visitStarted;
    ScreenEvent<unsigned /*id*/> visitEnded;
    ScreenEvent<unsigned /*id*/, unsigned /*seconds*/> visitTime;
    ScreenEvent<unsigned /*kind*/, unsigned /*value*/> visitData;
    ScreenEvent<unsigned /*id*/> formationChanged;
};

}  // namespace Tarnhold
