// Notices that float over a screen: a fixed number of controls, of which a hidden one is free.
#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "engine/composites.h"
#include "foundation/log.h"

namespace Tarnhold {

// They fly up side by side, in the order in which they came. What comes while a row stands, or finds no room
// in it, makes up the next one.
class NoticeRow {
public:
    void build(engine::Node& screen, float height);
    void add(IconValueCtl& notice);
    bool isShowing() const { return isShowing_; }
    bool isWaiting(const IconValueCtl& notice) const { return std::ranges::count(waiting_, &notice) > 0; }

private:
    void showNext();
    void showNextAfter(float seconds);

    engine::Node* screen_ = nullptr;
    float height_ = 0;  // on the screen
    std::vector<IconValueCtl*> waiting_;
    bool isShowing_ = false;  // or about to
};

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

    Notice* find(const std::function<bool(const Notice&)>& fits) const {
        const auto found =
            std::ranges::find_if(notices_, [&](const Notice* notice) { return fits(*notice); });
        return found != notices_.end() ? *found : nullptr;
    }

private:
    static constexpr int kFirstTag = 100;

    std::vector<Notice*> notices_;
};

}  // namespace Tarnhold
