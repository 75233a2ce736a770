// The subjects that the hero holds, and what they are told of him.
#pragma once

#include <cstdint>
#include <limits>

#include "Classes/subject/subject_list.h"
#include "Classes/subject/typed_subjects.h"

namespace Tarnhold {

class QXHeroUnit;

class HeroSubjects : public TypedSubjects {
public:
    bool AddSubject(const stl::shared_ptr<QXSubject>& subject);
    // The one that he holds, or else a new one; empty for a name that the registry doesn't know.
    stl::shared_ptr<QXSubject> EnableSubject(const char* name, bool finish);
    stl::shared_ptr<QXSubject> FindSubject(const char* name) const { return subjects_.find(name); }
    template <class Subject>
    stl::shared_ptr<Subject> QuerySubject(const char* name = Subject::kName) const {
        return std::dynamic_pointer_cast<Subject>(FindSubject(name));
    }
    const SubjectList& get_Subjects() const { return subjects_; }

    void StrikeDirty(unsigned subjects) { dirtyMask_ |= subjects; }  // a bit for each; the next frame adds up
    void FlushSubject();
    void OnNextDayUpdateSubject();
    // The last day of the server's of which his subjects know: it brought them, or he has told them. Each is
    // told once, whatever the device's clock does.
    int64_t knownDay = std::numeric_limits<int64_t>::max();  // none before he logs in

protected:
    HeroSubjects() = default;
    ~HeroSubjects() = default;

    void enableSubjectsOfLevel(bool finish);
    void updateSubjects();  // every frame
    void releaseSubjects();

private:
    QXHeroUnit& hero();

    SubjectList subjects_;
    unsigned dirtyMask_ = 0;
};

}  // namespace Tarnhold
