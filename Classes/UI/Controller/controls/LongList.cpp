#include "Classes/UI/Controller/controls/LongList.h"

#include <algorithm>

namespace Tarnhold {

class LongList::Page : public CommonGrid {
public:
    bool init(const LongList* rows) {
        rows_ = rows;
        return initWithData(rows->list_->gridAtt);
    }

    void expect(int first, int count) {
        first_ = first;
        count_ = count;
        isStale_ = true;
        // One column ends with its last row.
        const GridAtt& shape = getShape();
        const engine::Size whole = rows_->list_->getPageSize();
        setContentSize(shape.columns == 1 ? engine::Size{whole.width, shape.sizeOf(count, 1).height} : whole);
    }

    void visit() override {
        if (std::exchange(isStale_, false)) fill();
        CommonGrid::visit();
    }

private:
    void fill() {
        while (getUnitCount() > count_)
            removeUnit(getUnitCount() - 1);
        for (int i = 0; i < count_; ++i) {
            if (i == getUnitCount() && !addUnit(rows_->make_(), i, first_ + i, false)) break;
            rows_->fill_(*getUnit(i), first_ + i);
        }
        placeUnits(false);
    }

    const LongList* rows_ = nullptr;
    int first_ = 0, count_ = 0;
    bool isStale_ = false;
};

void LongList::update(int count) {
    if (!list_) return;
    const int perPage = std::max(1, list_->gridAtt.rows * list_->gridAtt.columns);
    const int pages = (count + perPage - 1) / perPage;
    while (list_->getPageCount() > pages)
        list_->removePage(list_->getPageCount() - 1);
    for (int page = 0; page < pages; ++page) {
        if (page == list_->getPageCount()) list_->addPage(engine::make<Page>(this), page, page, false);
        static_cast<Page*>(list_->getPage(page))
            ->expect(page * perPage, std::min(perPage, count - page * perPage));
    }
    if (std::exchange(count_, count) != count) keepPlace();
}

// The pages have moved: a list that scrolls freely counts from its end.
void LongList::keepPlace() {
    const float fromTop = list_->getContentOffset().y - list_->getLowestOffset().y;
    list_->placePages(false, false, CommonPageScroll::kSamePage);
    if (list_->getMode() == GridScrollMode::free) {
        list_->setContentOffset({0, list_->getLowestOffset().y + fromTop});
    } else {
        list_->keepPage();
    }
}

}  // namespace Tarnhold
