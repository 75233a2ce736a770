// The subjects that the hero holds, and what they are told of him.
#include "Classes/common/screen_events.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/subject/qx_subject_factory.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

bool QXHeroUnit::AddSubject(const stl::shared_ptr<QXSubject>& subject) {
    const unsigned dirtyBit = subjects_.size() < 32 ? 1u << subjects_.size() : 0;
    if (!subjects_.add(subject, this, dirtyBit, nullptr)) return false;
    subjectDirtyMask_ |= dirtyBit;
    return true;
}

stl::shared_ptr<QXSubject> QXHeroUnit::EnableSubject(const char* name, bool finish) {
    if (auto held = FindSubject(name)) return held;
    auto subject = QXSubjectFactory::CreateSubject(name);
    if (!AddSubject(subject)) return nullptr;
    if (finish) subject->FinishSerializeXml(1, 1);
    return subject;
}

void QXHeroUnit::enableSubjectsOfLevel(bool finish) {
    std::vector<XString> names;
    QXSubjectFactory::QuerySubjects(get_Level(), names);
    for (const XString& name : names) {
        EnableSubject(name, finish);
    }
}

void QXHeroUnit::FlushSubject() {
    subjectStats_ = {};
    subjects_.forEach([this](QXSubject& subject) { subjectStats_ += subject.battleShare; });
    FlushBD();
}

void QXHeroUnit::OnLevelChanged(unsigned unitIndex, int level) {
    if (unitIndex == 0) {
        FlushBD();
        enableSubjectsOfLevel(true);
        subjects_.forEach([this](QXSubject& subject) { subject.OnOwnerLevelChanged(get_Level()); });
    }
    subjectDirtyMask_ |= 1;
    singleValueEvent(SingleValue_Level, level, int(unitIndex));
    if (unitIndex != 0) return;
    screens<RedDotScreens>().refreshAll();  // he may do more
}

void QXHeroUnit::OnNextDayUpdateSubject() {
    subjects_.forEach([](QXSubject& subject) { subject.OnNextDayUpdateSubject(); });
    screens<GameActivityScreens>().entriesCleared();
    screens<RedDotScreens>().refreshAll();  // there is something to do again
}

}  // namespace Tarnhold
