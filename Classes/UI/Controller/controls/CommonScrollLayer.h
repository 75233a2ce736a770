// A scroll view that shows the top of its content whenever that gets a size.
#pragma once

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "engine/scroll_view.h"

namespace Tarnhold {

class CommonScrollLayer : public Tagged<engine::ScrollView> {
public:
    void setContentSize(engine::Size size) override {
        ScrollView::setContentSize(size);
        setContentOffset({0, getViewSize().height - size.height});
    }
};

}  // namespace Tarnhold
