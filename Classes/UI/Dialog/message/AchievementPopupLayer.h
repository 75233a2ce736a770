// The banner that tells of an achievement for some seconds. A new one takes the place of the one that shows.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class AchievementPopupLayer : public CommonLayer {
public:
    // With 0 seconds it stays. A modal one takes the touches, and the back key ends it. Null for an empty
    // text.
    static AchievementPopupLayer* create(const char* text, unsigned seconds, bool modal);

    static bool isShown();

    void backKeyPressed() override { removeFromParent(); }
    void update(float dt) override;

private:
    engine::Point floor_;  // where its layout has put it
};

}  // namespace Tarnhold
