// A major subject's minors: they share its dirty bit, and travel in one child of its element.
#include "Classes/subject/qx_major_subject.h"

#include "Classes/subject/qx_subject_factory.h"

namespace Tarnhold {

namespace {

constexpr char kMinors[] = "__MS__";

}  // namespace

bool QXMajorSubject::AddSubject(const stl::shared_ptr<QXSubject>& subject) {
    return minors_.add(subject, owner_, dirtyBit_, this);
}

stl::shared_ptr<QXSubject> QXMajorSubject::EnableSubject(const char* name) {
    if (auto held = FindSubject(name)) return held;
    auto subject = QXSubjectFactory::CreateSubject(name);
    if (!AddSubject(subject)) return nullptr;
    subject->FinishSerializeXml(1, 1);
    return subject;
}

int QXMajorSubject::SerializeXml(XmlNode& node, int load, int flags) {
    if (XmlNode* frame = load ? node.FindFirstNode(kMinors) : nullptr) {
        for (const REF<XmlNode>& element : frame->children()) {
            if (auto minor = EnableSubject(element->name)) minor->SerializeXml(*element, load, flags);
        }
    } else if (!load && minors_.size() > 0) {
        frame = node.AddNode(kMinors);
        minors_.forEach([&](QXSubject& minor) {
            minor.SerializeXml(*frame->AddNode(minor.get_SubjectName()), 0, flags);
        });
    }
    return 1;
}

void QXMajorSubject::OnOwnerLevelChanged(int level) {
    minors_.forEach([&](QXSubject& minor) { minor.OnOwnerLevelChanged(level); });
}

void QXMajorSubject::OnOwnerNameChanged(const XString& before, const XString& now) {
    minors_.forEach([&](QXSubject& minor) { minor.OnOwnerNameChanged(before, now); });
}

}  // namespace Tarnhold
