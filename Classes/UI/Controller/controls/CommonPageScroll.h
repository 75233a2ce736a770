// A list that spreads its units over pages, and either snaps to a page or scrolls freely.
#pragma once

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "engine/scroll_view.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonPage;

enum class GridScrollMode { page = 0, free = 1 };

// Pages count from the left, or from the top. To fill it: addUnit() for each, then placePages() once.
// Only the pages in view are drawn.
class CommonPageScroll : public Tagged<engine::ScrollView> {
public:
    static constexpr int kAppend = -1;                    // for addUnit()
    static constexpr int kLastPage = -1, kSamePage = -2;  // for placePages()
    static constexpr int kTouched = -1;                   // from pageEvent

    // The page that was chosen, or kTouched when a finger comes down on the list, or begins to move one that
    // scrolls freely.
    Tovic::MultDelegate<void(CommonPageScroll*, int page)> pageEvent;
    GridAtt gridAtt;  // of the grid pages that addUnit() makes

    CommonPageScroll();
    ~CommonPageScroll() override;
    // Only a list that scrolls freely has space between its pages.
    bool initWithData(Direction direction, GridScrollMode mode, engine::Size pageMargin, int pageSpacing);
    GridScrollMode getMode() const { return mode_; }
    engine::Size getPageSize() const;  // the view without the margin

    // Units, counted over all pages. A unit gets its index as its tag.
    bool addUnit(engine::Node* unit, int index, bool scale, bool place);
    bool removeUnit(int index);              // the later ones move up and keep their tags
    engine::Node* getUnit(int index) const;  // or null
    engine::Node* getUnitByTag(int tag) const;
    int getUnitCounts() const;
    int getUnitsPerPage() const { return unitsPerPage_; }  // 0 until the first unit has come
    void setUnitSize(engine::Size size);

    // Pages: grids, or any other nodes.
    CommonGrid* createGrid() const;
    bool addPage(engine::Node* page, int index, int tag, bool scaleToPage);
    bool removePage(int index);
    bool removePageByTag(int tag);
    void clear();
    engine::Node* getPage(int index) const;  // or null
    engine::Node* getPageByTag(int tag) const;
    int getPageCount() const { return int(pages_.size()); }

    // `shrink` lets a list of one row or column end with its last unit. `choose` is the page to show.
    void placePages(bool placeUnits, bool shrink, int choose);
    void updateInnerSize();  // a vertical list then shows its top

    // `notify` fires pageEvent, `move` brings the page into view at once.
    void setChoosedPageIndex(int index, bool notify, bool move);
    void setChoosedPageIndexByPageTag(int unitTag, bool notify);  // the page that holds this unit
    void keepPage();                                              // after a change; the last, if it is gone
    int getChoosedPageIndex() const;                              // the dots know it: 0 without them

    // Both stand `offset` points beside the list, in its parent; without one they fail.
    bool createPageCtl(float offset, const XString& chosenImage, const XString& normalImage,
                       engine::Size dotSize, int dotSpacing);
    bool createArrowImg(float offset, const XString& firstImage, const XString& secondImage,
                        engine::Size arrowSize);
    CommonPage* getPageCtl() const { return dots_; }

    void setVisible(bool visible) override;
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* finger) override;

private:
    bool isVertical() const { return getDirection() == Direction::vertical; }
    float alongList(engine::Size size) const { return isVertical() ? size.height : size.width; }
    CommonGrid* getGrid(int page) const;
    int pageOfUnitTag(int tag) const;
    void appendGrid();
    void addBeside(engine::Node* node, engine::Point anchor, engine::Point position);

    float lengthOfPage(int page) const;
    engine::Point offsetOfPage(int page) const;
    float travelled(engine::Point offset) const;
    int nearestPage(float travelled) const;
    void jumpTo(engine::Point offset);

    void dragPages(const engine::Touch& finger);
    void snapToPage(float speed);
    float speedOfSlide(const engine::Touch& finger) const;
    void deaccelerateCloseTarget(float dt);

    GridScrollMode mode_ = GridScrollMode::page;
    engine::Size pageMargin_;
    float pageSpacing_ = 0;
    NodeList pages_;
    int unitsPerPage_ = 0;

    engine::Held<CommonPage> dots_;
    NodeList companions_;  // the dots or arrows

    int64_t slideBeganAt_ = 0;
    engine::Point slideStart_, snapTarget_;
    int firstPage_ = 0;    // of the slide
    float stillToGo_ = 0;  // to that page, as it began
};

}  // namespace Tarnhold
