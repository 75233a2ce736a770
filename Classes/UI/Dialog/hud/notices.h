// Notices that float over a screen: a fixed number of controls, of which a hidden one is free.
#pragma once

#include <algorithm>
#include <vector>

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "foundation/log.h"

namespace Tarnhold {

template <class Notice>
class Notices {
public:
    void build(engine::Node& screen, const char* screenClass, const char* control, int count) {
        for (int tag = kFirstTag; tag < kFirstTag + count; ++tag) {
            auto* notice = UIXMLMgr::createNodeFromCommonCtlName<Notice>(control, &screen);
            if (!notice) return logLine("%s::initAfterCreate cannot create IconValueCtl", screenClass);
            notice->setVisible(false);
            notice->setTag(tag);
            notice->setZ(tag);
            notice->setAnchorPoint({0.5f, 0.5f});
            notices_.push_back(notice);
        }
    }

    // When all are busy, the first one starts afresh. Null when none could be built.
    Notice* take() const {
        if (notices_.empty()) return nullptr;
        const auto free = std::ranges::find_if_not(notices_, &Notice::isVisible);
        Notice* notice = free != notices_.end() ? *free : notices_.front();
        notice->ReSetColor();
        return notice;
    }

    static int placeOf(const Notice& notice) { return notice.getTag() - kFirstTag; }
    bool areShowing() const { return std::ranges::any_of(notices_, &Notice::isVisible); }
    // But not those that have yet to come up.
    void hideSeen() const {
        for (Notice* notice : notices_)
            if (notice->getOpacity() > 0) notice->setVisible(false);
    }
    // Their time stands still meanwhile.
    void hold(bool held) const {
        for (Notice* notice : notices_)
            held ? notice->pauseTime() : notice->resumeTime();
    }

private:
    static constexpr int kFirstTag = 100;

    std::vector<Notice*> notices_;
};

}  // namespace Tarnhold
