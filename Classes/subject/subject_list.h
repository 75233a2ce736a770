// The subjects of a hero or of a major subject, in the order in which they were added.
#pragma once

#include <vector>

#include "foundation/shared_ptr.h"

namespace Tarnhold {

class HeroParts;
class QXSubject;

class SubjectList {
public:
    using Subject = stl::shared_ptr<QXSubject>;

    // Initialises it with the other three. False for none, for a name that is held, or when it refuses.
    bool add(const Subject& subject, HeroParts* owner, unsigned dirtyBit, QXSubject* parent);
    void clear() { subjects_.clear(); }

    Subject find(const char* name) const;
    Subject at(size_t index) const { return index < size() ? subjects_[index] : nullptr; }
    size_t size() const { return subjects_.size(); }

    // A subject may add others while it is visited.
    void forEach(auto&& visit) const {
        for (size_t i = 0; i < size(); ++i) {
            visit(*subjects_[i]);
        }
    }

private:
    std::vector<Subject> subjects_;
};

}  // namespace Tarnhold
