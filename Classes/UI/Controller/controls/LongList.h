// The rows of a paged list, made when their page first comes into view and filled anew when it is next seen
// after a change: however long a list is, it costs what the player sees of it.
#pragma once

#include <functional>

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/layout/UIMgr.h"

namespace Tarnhold {

class LongList {
public:
    // Each row is that common control. The list needs the shape of its pages (grid="1") from its layout, and
    // this must be a member of a node around it.
    template <class Row>
    void init(CommonPageScroll& list, const char* control, std::function<void(Row&, int index)> fill) {
        list_ = &list;
        make_ = [control] { return UIXMLMgr::createNodeFromCommonCtlName<Row>(control); };
        fill_ = [fill = std::move(fill)](engine::Node& row, int index) {
            fill(static_cast<Row&>(row), index);
        };
    }

    // There are so many rows now, and any of them may have changed. The player stays where he is in the list.
    void update(int count);

private:
    class Page;
    void keepPlace();

    CommonPageScroll* list_ = nullptr;
    std::function<engine::Node*()> make_;
    std::function<void(engine::Node&, int)> fill_;
    int count_ = 0;
};

}  // namespace Tarnhold
