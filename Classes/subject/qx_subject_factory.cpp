// The registry of subjects.
#include "Classes/subject/qx_subject_factory.h"

#include <algorithm>

namespace Tarnhold {

namespace {

std::vector<stl::shared_ptr<QXSubjectFactory>> factories;  // by their least level, then by their order

}  // namespace

void QXSubjectFactory::RegisterSubjectFactory(stl::shared_ptr<QXSubjectFactory> factory, int minLevel,
                                              int order) {
    const XString name = factory->make()->get_SubjectName();
    if (std::ranges::any_of(factories, [&](auto& held) { return held->name_ == name; })) return;
    factory->name_ = name;
    factory->minLevel_ = minLevel;
    factory->order_ = order;
    auto rank = [](const auto& one) { return std::pair(one->minLevel_, one->order_); };
    factories.insert(std::ranges::upper_bound(factories, rank(factory), {}, rank), factory);
}

void QXSubjectFactory::ClearAllFactory() {
    factories.clear();
}

stl::shared_ptr<QXSubject> QXSubjectFactory::CreateSubject(const char* name) {
    auto found = std::ranges::find_if(factories, [&](auto& factory) { return factory->name_ == name; });
    return found == factories.end() ? nullptr : (*found)->make();
}

int QXSubjectFactory::QuerySubjects(int level, std::vector<XString>& names) {
    for (const auto& factory : factories) {
        if (factory->minLevel_ <= level) names.push_back(factory->name_);
    }
    return int(names.size());
}

int QXSubjectFactory::CreateSubjects(int level, std::vector<stl::shared_ptr<QXSubject>>& subjects) {
    for (const auto& factory : factories) {
        if (factory->minLevel_ <= level) subjects.push_back(factory->make());
    }
    return int(subjects.size());
}

void QXSubjectFactory::fillTypedSubjects(TypedSubjects& typed, const SubjectList& held) {
    for (const auto& factory : factories) {
        factory->setPointer(typed, held.find(factory->name_).get());
    }
}

}  // namespace Tarnhold
