// The subjects that the hero holds, and what they are told of him.
#include "Classes/common/renewals.h"
#include "Classes/common/screen_events.h"
#include "Classes/common/servers_clock.h"
#include "Classes/subject/missions/qx_subject_mission_daily.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/subject/qx_subject_factory.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

QXHeroUnit& HeroSubjects::hero() {
    return static_cast<QXHeroUnit&>(*this);
}

bool HeroSubjects::AddSubject(const stl::shared_ptr<QXSubject>& subject) {
    const unsigned dirtyBit = subjects_.size() < 32 ? 1u << subjects_.size() : 0;
    if (!subjects_.add(subject, &hero(), dirtyBit, nullptr)) return false;
    StrikeDirty(dirtyBit);
    return true;
}

stl::shared_ptr<QXSubject> HeroSubjects::EnableSubject(const char* name, bool finish) {
    if (auto held = FindSubject(name)) return held;
    auto subject = QXSubjectFactory::CreateSubject(name);
    if (!AddSubject(subject)) return nullptr;
    if (finish) subject->FinishSerializeXml(1, 1);
    return subject;
}

void HeroSubjects::enableSubjectsOfLevel(bool finish) {
    std::vector<XString> names;
    QXSubjectFactory::QuerySubjects(hero().get_Level(), names);
    for (const XString& name : names) {
        EnableSubject(name, finish);
    }
}

void HeroSubjects::FlushSubject() {
    HeroFigures& figures = *hero().figures;
    figures.subjectShares = {};
    subjects_.forEach([&](QXSubject& subject) { figures.subjectShares += subject.battleShare; });
    figures.FlushBD();
    dirtyMask_ = 0;
}

void HeroSubjects::updateSubjects() {
    if (dirtyMask_ != 0) FlushSubject();
    if (const int64_t today = serverDay(serversTime()); today > knownDay) {
        knownDay = today;
        OnNextDayUpdateSubject();
    }
}

void HeroSubjects::releaseSubjects() {
    static_cast<TypedSubjects&>(*this) = {};
    subjects_.clear();
}

void HeroSubjects::OnNextDayUpdateSubject() {
    subjects_.forEach([](QXSubject& subject) { subject.OnNextDayUpdateSubject(); });
    // Some servers say nothing while no award has been taken.
    if (const auto daily = QuerySubject<QXMissionDailySubject>()) daily->claimedAwards.clear();
    screens<GameActivityScreens>().entriesCleared();
    ++stateRenewals;
    screens<RedDotScreens>().refreshAll();  // there is something to do again
}

}  // namespace Tarnhold
