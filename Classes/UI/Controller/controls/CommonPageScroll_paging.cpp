// Where the pages of a list lie, which one is shown, and how a finger turns them.
#include "Classes/UI/Controller/controls/CommonPage.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "engine/input.h"
#include "engine/scheduler.h"

namespace Tarnhold {

using namespace engine;

namespace {

constexpr float kUsualLength = 640;     // points; in a longer list a fling counts for more
constexpr float kFastestFling = 4;      // pages a second
constexpr float kFlingTime = 0.25f;     // seconds that a fling is thought to go on
constexpr float kKeptPerFrame = 0.85f;  // of the way to the page, every 1/60 s
constexpr float kFrameTime = 0.016667f;

}  // namespace

// ---- where the pages lie

// A column is packed; in a row only a last grid may be narrower than a page.
float CommonPageScroll::lengthOfPage(int page) const {
    Size size = pages_[page]->getBoundingBox().size();
    if (isVertical()) return size.height;
    bool isLastGrid = page == getPageCount() - 1 && getGrid(page);
    return isLastGrid ? size.width : getPageSize().width;
}

void CommonPageScroll::placePages(bool placeUnits, bool shrink, int choose) {
    if (pages_.empty()) return;
    for (int page = 0; placeUnits && page < getPageCount(); ++page) {
        CommonGrid* grid = getGrid(page);
        if (!grid) continue;
        bool isOneLine = (getDirection() == Direction::horizontal && grid->getShape().rows == 1) ||
                         (isVertical() && grid->getShape().columns == 1);
        grid->placeUnits(shrink && isOneLine && getPageCount() > 1);
    }
    updateInnerSize();

    Point corner{pageMargin_.width, getContentSize().height - (isVertical() ? 0 : pageMargin_.height)};
    for (int page = 0; page < getPageCount(); ++page) {
        pages_[page]->setPosition({corner.x, corner.y - pages_[page]->getBoundingBox().height});
        float pitch = lengthOfPage(page) + pageSpacing_;
        corner = corner + (isVertical() ? Point{0, -pitch} : Point{pitch, 0});
    }

    if (choose >= 0) {
        setChoosedPageIndex(choose, true, true);
    } else if (choose == kLastPage && isVertical() && mode_ == GridScrollMode::free) {
        jumpTo({});
    } else if (choose == kLastPage) {
        setChoosedPageIndex(getPageCount() - 1, true, true);
    }
}

void CommonPageScroll::updateInnerSize() {
    float length = -pageSpacing_;
    for (int page = 0; page < getPageCount(); ++page) {
        length += lengthOfPage(page) + pageSpacing_;
    }
    Size size = getViewSize();
    if (isVertical()) {
        size.height = std::max(size.height, length);
    } else {
        size.width = std::max(size.width, length + 2 * pageMargin_.width);
    }
    setContentSize(size);
    if (isVertical()) setContentOffset(offsetOfPage(0));
}

// The last page, when it is short, comes in only as far as it reaches.
Point CommonPageScroll::offsetOfPage(int page) const {
    float start = 0;
    for (int before = 0; before < std::min(page, getPageCount()); ++before) {
        start += lengthOfPage(before) + pageSpacing_;
    }
    Point lowest = getLowestOffset();
    if (isVertical()) return {0, std::min(lowest.y + start, getHighestOffset().y)};
    return {std::max(-start, lowest.x), 0};
}

// `travelled` points from the beginning of the list.
int CommonPageScroll::nearestPage(float travelled) const {
    int page = 0;
    for (; page < getPageCount() - 1; ++page) {
        float length = lengthOfPage(page);
        if (travelled < length / 2) break;
        travelled -= length;
    }
    return page;
}

// ---- which one is shown

void CommonPageScroll::setChoosedPageIndex(int index, bool notify, bool move) {
    if (pages_.empty()) {
        index = 0;
    } else if (!getPage(index)) {
        return;
    }
    Held<Node> self = this;  // pageEvent may close the dialog
    if (dots_) dots_->setPage(std::max(1, getPageCount()), index + 1);
    if (notify) pageEvent(this, index);
    if (move) jumpTo(offsetOfPage(index));
}

void CommonPageScroll::setChoosedPageIndexByPageTag(int unitTag, bool notify) {
    if (int page = pageOfUnitTag(unitTag); page >= 0) setChoosedPageIndex(page, notify, true);
}

void CommonPageScroll::keepPage() {
    const int page = getChoosedPageIndex(), last = std::max(0, getPageCount() - 1);
    setChoosedPageIndex(std::min(page, last), false, page > last);
    if (dots_ && pages_.empty()) dots_->reset();
}

int CommonPageScroll::getChoosedPageIndex() const {
    return dots_ ? std::max(0, dots_->getChosen() - 1) : 0;
}

void CommonPageScroll::jumpTo(Point offset) {
    unschedule(&CommonPageScroll::deaccelerateCloseTarget);
    setContentOffset(offset);
}

// ---- the finger

uint32_t CommonPageScroll::qmOnNativeTouchEvent(Point point, uint32_t event, Touch* finger) {
    Held<Node> self = this;
    if (event == touch::kPress) pageEvent(this, kTouched);
    if (mode_ != GridScrollMode::page) {
        if (event == touch::kSlide && !isDragging()) pageEvent(this, kTouched);  // a row has taken the press
        return ScrollView::qmOnNativeTouchEvent(point, event, finger);
    }

    if (event == touch::kSlide && finger) dragPages(*finger);
    if (event == touch::kSlideEnd && finger) snapToPage(speedOfSlide(*finger));
    if (event == touch::kLeave && isDragging()) snapToPage(0);  // the system has taken the finger away
    return event & getTouchFlags();
}

void CommonPageScroll::dragPages(const Touch& finger) {
    Point at = toNode(finger.getLocation());
    if (!isDragging()) {
        slideBeganAt_ = clockMilliseconds();
        slideStart_ = at;
        firstPage_ = dots_ ? getChoosedPageIndex() : nearestPage(travelled(getContentOffset()));
        stillToGo_ = dots_ ? travelled(offsetOfPage(firstPage_)) - travelled(getContentOffset()) : 0;
        unschedule(&CommonPageScroll::deaccelerateCloseTarget);
        setDragging(true);
    }
    Point step = at - toNode(finger.getPreviousLocation());
    getContainer()->setPosition(getContentOffset() + (isVertical() ? Point{0, step.y} : Point{step.x, 0}));
}

// Towards the end of the list, in points a second.
float CommonPageScroll::speedOfSlide(const Touch& finger) const {
    float seconds = std::max<int64_t>(1, clockMilliseconds() - slideBeganAt_) / 1000.0f;
    Point way = toNode(finger.getLocation()) - slideStart_;
    float speed = (isVertical() ? way.y : -way.x) / seconds * alongList(getContentSize()) / kUsualLength;
    float fastest = kFastestFling * std::abs(alongList(getPageSize()));
    return std::clamp(speed, -fastest, fastest);
}

// From the beginning of the list, in points.
float CommonPageScroll::travelled(Point offset) const {
    return isVertical() ? offset.y - getLowestOffset().y : -offset.x;
}

// A fling leads at most to the page beside the one where the slide began, or to which the list was still on
// its way. Only dragging leads farther.
void CommonPageScroll::snapToPage(float speed) {
    setDragging(false);
    int page = getChoosedPageIndex();
    if (alongList(getViewSize()) >= 1) {
        const float way = travelled(getContentOffset());
        const int dragged = nearestPage(way), flung = nearestPage(way + stillToGo_ + speed * kFlingTime);
        page = std::clamp(flung, std::min(dragged, firstPage_ - 1), std::max(dragged, firstPage_ + 1));
    }
    snapTarget_ = offsetOfPage(page);
    schedule(&CommonPageScroll::deaccelerateCloseTarget);
    setChoosedPageIndex(page, true, false);
}

void CommonPageScroll::deaccelerateCloseTarget(float dt) {
    float kept = std::min(std::pow(kKeptPerFrame, dt / kFrameTime), 0.99f);
    Point left = (getContentOffset() - snapTarget_) * kept;
    bool arrived = std::abs(left.x) <= 1 && std::abs(left.y) <= 1;
    getContainer()->setPosition(arrived ? snapTarget_ : snapTarget_ + left);
    if (arrived) unschedule(&CommonPageScroll::deaccelerateCloseTarget);
}

}  // namespace Tarnhold
