// The bases of the rows that list awards: those of a level's gift, and those of an achievement.
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/common/UIDefine.h"

namespace Tarnhold {

class AchievementAttribute;
class CommonGrid;
struct LevelGiftAtt;

class AwardItemsUnit : public CommonNode {
public:
    enum Tag { kGridTag = 300 };

    // Both fill a grid with what the gift holds. Descriptions open under `descParent`.
    virtual void initData(const LevelGiftAtt& gift, engine::Node* descParent);
    static void fill(CommonGrid& grid, const char* cellLook, const LevelGiftAtt& gift,
                     engine::Node* descParent);

    // The icon for what an item adds: a currency, stamina, or none.
    static ValueIconShow transItemAddClassifyToIconClassify(int added);
};

class AchievementUnit : public CommonNode {
public:
    virtual void initData(const AchievementAttribute&, engine::Node* /*descParent*/) {}
};

}  // namespace Tarnhold
