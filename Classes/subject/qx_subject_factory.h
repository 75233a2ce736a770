// Makes the hero's subjects, the models of his features, by name. all_subjects.cpp lists them.
#pragma once

#include <vector>

#include "Classes/subject/qx_subject.h"
#include "Classes/subject/subject_list.h"
#include "Classes/subject/typed_subjects.h"

namespace Tarnhold {

class QXSubjectFactory {
public:
    virtual ~QXSubjectFactory() = default;
    virtual stl::shared_ptr<QXSubject> make() const = 0;

    static void RegisterAllFactory();  // at launch
    static void ClearAllFactory();     // at exit
    // The first of a name wins. The order ranks those of one level.
    static void RegisterSubjectFactory(stl::shared_ptr<QXSubjectFactory> factory, int minLevel, int order);

    static stl::shared_ptr<QXSubject> CreateSubject(const char* name);  // empty for an unknown name
    // These append what a hero of that level holds, and return the size of the list.
    static int QuerySubjects(int level, std::vector<XString>& names);
    static int CreateSubjects(int level, std::vector<stl::shared_ptr<QXSubject>>& subjects);

    // Sets each pointer to the held subject of its name, or to nothing when that is of another class.
    static void fillTypedSubjects(TypedSubjects& typed, const SubjectList& held);

private:
    virtual void setPointer(TypedSubjects& typed, QXSubject* subject) const = 0;

    XString name_;
    int minLevel_ = 0, order_ = 0;
};

template <class Subject>
class QXSubjectFactoryT : public QXSubjectFactory {
public:
    using Pointer = Subject* TypedSubjects::*;

    explicit QXSubjectFactoryT(Pointer pointer = nullptr) : pointer_(pointer) {}
    stl::shared_ptr<QXSubject> make() const override { return stl::shared_ptr<Subject>::make(); }

private:
    void setPointer(TypedSubjects& typed, QXSubject* subject) const override {
        if (pointer_) typed.*pointer_ = dynamic_cast<Subject*>(subject);
    }

    Pointer pointer_;
};

}  // namespace Tarnhold
