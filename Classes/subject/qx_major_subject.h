// A subject that holds further subjects, its minors, by name.
#pragma once

#include "Classes/subject/qx_subject.h"
#include "Classes/subject/subject_list.h"

namespace Tarnhold {

class QXMajorSubject : public QXSubject {
public:
    bool AddSubject(const stl::shared_ptr<QXSubject>& subject);
    // The one that it holds, or else a new one; empty for a name that the registry doesn't know.
    stl::shared_ptr<QXSubject> EnableSubject(const char* name);
    stl::shared_ptr<QXSubject> FindSubject(const char* name) const { return minors_.find(name); }

    int get_NumMinor() const override { return int(minors_.size()); }
    stl::shared_ptr<QXSubject> get_MinorSubject(int index) override { return minors_.at(size_t(index)); }

    int SerializeXml(XmlNode& node, int load, int flags) override;  // only the minors
    void OnOwnerLevelChanged(int level) override;
    void OnOwnerNameChanged(const XString& before, const XString& now) override;

private:
    SubjectList minors_;
};

}  // namespace Tarnhold
