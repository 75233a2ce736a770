// The portrait by which a new player picks a profession.
#pragma once

#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/CommonNode.h"

namespace Tarnhold {

class RoleCreationUnitCtl : public Clickable<CommonNode> {
public:
    static constexpr int kProfessions = 3;  // numbered from 1

    void SetUnit(int profession);
    int getProfession() const { return profession_; }

private:
    int profession_ = 0;
};

}  // namespace Tarnhold
