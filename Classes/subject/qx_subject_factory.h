// Makes the hero's subjects, the models of his features, by name.
#pragma once

namespace Tarnhold {

class QXSubjectFactory {
public:
    static void RegisterAllFactory();  // at launch
    static void ClearAllFactory();     // at exit
};

}  // namespace Tarnhold
