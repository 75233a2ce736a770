// What a paged list holds: its pages, the units on them, and the dots or arrows beside it.
#include "Classes/UI/Controller/controls/CommonPageScroll.h"

#include "Classes/UI/Controller/controls/CommonPage.h"
#include "engine/sprite.h"
#include "foundation/log.h"

namespace Tarnhold {

using namespace engine;

namespace {

constexpr Size kFirstView{100, 100};

// The container of a paged list.
class PageStrip : public Node {
public:
    void visit() override { visitChildrenInView(*this, static_cast<ScrollView&>(*getParent())); }
};

Sprite* makeArrow(const XString& image, Size size) {
    Sprite* arrow = Sprite::create(image);
    if (arrow) {
        stretchTo(*arrow, size);
    } else {
        logLine("CommonPageScroll::createArrowImg failed: cannot create sprite from [%s]", image.c_str());
    }
    return arrow;
}

}  // namespace

CommonPageScroll::CommonPageScroll() = default;
CommonPageScroll::~CommonPageScroll() = default;

bool CommonPageScroll::initWithData(Direction direction, GridScrollMode mode, Size pageMargin,
                                    int pageSpacing) {
    if (!ScrollView::init(kFirstView, make<PageStrip>())) return false;
    setContentSize(kFirstView);
    setDirection(direction);
    mode_ = mode;
    pageMargin_ = pageMargin;
    pageSpacing_ = mode == GridScrollMode::free ? pageSpacing : 0;
    return true;
}

Size CommonPageScroll::getPageSize() const {
    Size view = getViewSize();
    return {view.width - 2 * pageMargin_.width, view.height - 2 * pageMargin_.height};
}

// ---- units

bool CommonPageScroll::addUnit(Node* unit, int index, bool scale, bool place) {
    if (!unit || index < kAppend) return false;
    if (pages_.empty()) {
        appendGrid();
        unitsPerPage_ = getGrid(0)->getShape().rows * getGrid(0)->getShape().columns;
    }
    if (unitsPerPage_ <= 0) {
        logLine("CommonPageScroll::addUnit failed: m_unUnitCountsPerGridPage==0");
        return false;
    }
    if (CommonGrid* last = getGrid(getPageCount() - 1); last && index == kAppend) {
        index = unitsPerPage_ * (getPageCount() - 1) + std::min(last->getUnitCount(), unitsPerPage_);
    }
    while (getPageCount() <= index / unitsPerPage_) {
        appendGrid();
    }
    CommonGrid* grid = index == kAppend ? nullptr : getGrid(index / unitsPerPage_);
    if (!grid) {
        logLine("CommonPageScroll::addUnit failed: !pGrid");
        return false;
    }
    if (!grid->addUnit(unit, index % unitsPerPage_, index, scale)) return false;
    if (place) placePages(true, true, 0);
    return true;
}

bool CommonPageScroll::removeUnit(int index) {
    if (index < 0 || unitsPerPage_ <= 0 || !getPage(index / unitsPerPage_)) return false;
    int page = index / unitsPerPage_;
    CommonGrid* grid = getGrid(page);
    if (!grid) {
        logLine("CommonPageScroll::removeUnit failed: pages are not grids");
        return false;
    }
    if (!grid->removeUnit(index % unitsPerPage_)) return false;

    // A page that was full takes the first unit of the next one.
    while (grid->getUnitCount() == unitsPerPage_ - 1) {
        CommonGrid* next = getGrid(page + 1);
        Held<Node> moved = next ? next->getUnit(0) : nullptr;
        if (!moved) break;
        next->removeUnit(0);
        grid->addUnit(moved, grid->getUnitCount(), moved->getTag(), false);
        grid->placeUnits(false);
        grid = next;
        ++page;
    }
    grid->placeUnits(false);
    if (grid->getUnitCount() == 0) removePage(page);
    return true;
}

Node* CommonPageScroll::getUnit(int index) const {
    CommonGrid* grid = unitsPerPage_ > 0 ? getGrid(index / unitsPerPage_) : nullptr;
    return grid ? grid->getUnit(index % unitsPerPage_) : nullptr;
}

int CommonPageScroll::pageOfUnitTag(int tag) const {
    for (int page = 0; page < getPageCount(); ++page) {
        if (CommonGrid* grid = getGrid(page); grid && grid->getUnitByTag(tag)) return page;
    }
    return -1;
}

Node* CommonPageScroll::getUnitByTag(int tag) const {
    CommonGrid* grid = getGrid(pageOfUnitTag(tag));
    return grid ? grid->getUnitByTag(tag) : nullptr;
}

int CommonPageScroll::getUnitCounts() const {
    int count = 0;
    for (int page = 0; page < getPageCount(); ++page) {
        if (CommonGrid* grid = getGrid(page)) count += grid->getUnitCount();
    }
    return count;
}

void CommonPageScroll::setUnitSize(Size size) {
    for (int page = 0; page < getPageCount(); ++page) {
        if (CommonGrid* grid = getGrid(page)) grid->setUnitSize(size);
    }
}

// ---- pages

CommonGrid* CommonPageScroll::createGrid() const {
    CommonGrid* grid = CommonGrid::createWithData(gridAtt);
    grid->setContentSize(getPageSize());
    return grid;
}

void CommonPageScroll::appendGrid() {
    addPage(createGrid(), getPageCount(), getPageCount(), true);
}

bool CommonPageScroll::addPage(Node* page, int index, int tag, bool scaleToPage) {
    if (index < 0 || index > getPageCount()) {
        logLine("CommonPageScroll::addPage failed: invaild nPage[%d]", index);
        return false;
    }
    if (!page) return false;
    if (page->getParent()) {
        logLine("CommonPageScroll::addPage failed: already has pUnit");
        return false;
    }
    getContainer()->addChild(page, page->getZ(), tag);
    pages_.emplace(pages_.begin() + index, page);
    page->setAnchorPoint({});
    if (scaleToPage) stretchTo(*page, getPageSize());
    return true;
}

bool CommonPageScroll::removePage(int index) {
    Held<Node> page = getPage(index);
    if (!page) {
        logLine("CommonPageScroll::removePage failed: invalid nPage[%d]", index);
        return false;
    }
    pages_.erase(pages_.begin() + index);
    getContainer()->removeChild(page);
    return true;
}

bool CommonPageScroll::removePageByTag(int tag) {
    int index = indexOfTag(pages_, tag);
    return index >= 0 && removePage(index);
}

void CommonPageScroll::clear() {
    Held<Node> self = this;  // pageEvent may close the dialog
    while (!pages_.empty()) {
        removePage(getPageCount() - 1);
    }
    setChoosedPageIndex(0, true, true);
    if (dots_) dots_->reset();
}

Node* CommonPageScroll::getPage(int index) const {
    return nodeAt(pages_, index);
}

Node* CommonPageScroll::getPageByTag(int tag) const {
    return getPage(indexOfTag(pages_, tag));
}

CommonGrid* CommonPageScroll::getGrid(int page) const {
    return dynamic_cast<CommonGrid*>(getPage(page));
}

// ---- dots and arrows

bool CommonPageScroll::createPageCtl(float offset, const XString& chosenImage, const XString& normalImage,
                                     Size dotSize, int dotSpacing) {
    dots_ = getParent() ? CommonPage::createWithData(chosenImage, normalImage, dotSize, dotSpacing) : nullptr;
    if (!dots_) {
        logLine("CommonPageScroll::createPageCtl failed with img[%s] and [%s]", chosenImage.c_str(),
                normalImage.c_str());
        return false;
    }
    Rect view = getBoundingBox();
    dots_->setRoom(view.width);
    addBeside(dots_, {0.5f, 0.5f}, {view.x + view.width / 2, view.y - offset});
    return true;
}

bool CommonPageScroll::createArrowImg(float offset, const XString& firstImage, const XString& secondImage,
                                      Size arrowSize) {
    Sprite *first = makeArrow(firstImage, arrowSize), *second = makeArrow(secondImage, arrowSize);
    if (!first || !second || !getParent()) return false;
    Rect view = getBoundingBox();
    if (isVertical()) {
        addBeside(first, {0.5f, 0}, {view.x + view.width / 2, view.top() + offset});
        addBeside(second, {0.5f, 1}, {view.x + view.width / 2, view.y - offset});
    } else {
        addBeside(first, {1, 0.5f}, {view.x - offset, view.y + view.height / 2});
        addBeside(second, {0, 0.5f}, {view.right() + offset, view.y + view.height / 2});
    }
    return true;
}

void CommonPageScroll::addBeside(Node* node, Point anchor, Point position) {
    node->setAnchorPoint(anchor);
    node->setPosition(position);
    node->setVisible(isVisible());
    getParent()->addChild(node, getZ());
    companions_.emplace_back(node);
}

void CommonPageScroll::setVisible(bool visible) {
    ScrollView::setVisible(visible);
    for (Node* companion : companions_) {
        companion->setVisible(visible);
    }
}

}  // namespace Tarnhold
