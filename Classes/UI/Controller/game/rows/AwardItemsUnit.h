// The bases of the rows that list awards: those of a level's gift, and those of an achievement.
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/common/UIDefine.h"

namespace Tarnhold {

class AchievementAttribute;
struct LevelGiftAtt;

class AwardItemsUnit : public CommonNode {
public:
    enum Tag { kGridTag = 300 };

    // Fills the grid with what the gift holds. Descriptions open under `descParent`.
    virtual void initData(const LevelGiftAtt& gift, engine::Node* descParent);

    // The icon for what an item adds: a currency, stamina, or none.
    static ValueIconShow transItemAddClassifyToIconClassify(int added);
};

class AchievementUnit : public CommonNode {
public:
    virtual void initData(const AchievementAttribute&, engine::Node* /*descParent*/) {}
};

}  // namespace Tarnhold
