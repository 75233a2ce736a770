// How a subject is tied to its hero.
#include "Classes/subject/qx_subject.h"

#include <cstring>

#include "Classes/common/renewals.h"
#include "Classes/subject/subject_list.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

bool QXSubject::Initialize(HeroParts* owner, unsigned dirtyBit, QXSubject* parent) {
    owner_ = owner;
    dirtyBit_ = dirtyBit;
    parent_ = parent;
    return true;
}

void QXSubject::read(XmlNode& node) {
    SerializeXml(node, 1, 0);
    ++stateRenewals;
}

void QXSubject::StrikeDirty(QXSubject*) {
    if (parent_) return parent_->StrikeDirty(this);
    if (owner_) owner_->StrikeDirty(dirtyBit_);
}

stl::shared_ptr<QXHeroUnit> QXSubject::get_Master() const {
    return owner_ ? owner_->unit().get_Master() : nullptr;
}

bool SubjectList::add(const Subject& subject, HeroParts* owner, unsigned dirtyBit, QXSubject* parent) {
    if (!subject || find(subject->get_SubjectName())) return false;
    if (!subject->Initialize(owner, dirtyBit, parent)) return false;
    subjects_.push_back(subject);
    return true;
}

SubjectList::Subject SubjectList::find(const char* name) const {
    for (const Subject& subject : subjects_) {
        if (strcmp(subject->get_SubjectName(), name) == 0) return subject;
    }
    return nullptr;
}

}  // namespace Tarnhold
