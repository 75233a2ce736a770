// A scroll view that shows the top of its content whenever that gets a size. What the player looks at stays
// in its place while it is renewed.
#pragma once

#include <utility>

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "engine/scroll_view.h"

namespace Tarnhold {

class CommonScrollLayer : public Tagged<engine::ScrollView> {
public:
    void setContentSize(engine::Size size) override {
        const float top = getViewSize().height - std::exchange(height_, size.height);
        const float scrolled = isRenewed ? getContentOffset().y - top : 0;
        ScrollView::setContentSize(size);
        setContentOffset({0, getViewSize().height - size.height + scrolled});
    }

    // For a list that is filled whenever it appears: he comes back to where he has left it.
    void resizeInPlace(engine::Size size) {
        const bool before = std::exchange(isRenewed, true);
        setContentSize(size);
        isRenewed = before;
    }

    static inline bool isRenewed = false;

private:
    float height_ = 0;
};

}  // namespace Tarnhold
