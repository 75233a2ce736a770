// Tabs and the list on the left, the chosen thing on the right.
#include "host/showcase/bag.h"

#include "engine/actions.h"
#include "foundation/translate.h"

namespace showcase {

namespace {

constexpr Size kSize{784, 544};
constexpr float kMargin = 28;
const Rect kList{kMargin, 76, 424, 344};  // four rows
constexpr Size kRow{424, 80};
constexpr float kGap = 8;

}  // namespace

// One thing in the list. Its tag is the thing's number.
class Bag::Row : public MenuItem {
public:
    using MenuItem::init;
    bool init(const Thing& thing, const Click& click) {
        setContentSize(kRow);
        plain_ = addPart(this, "row", {{}, kRow});
        chosen_ = addPart(this, "row_chosen", {{}, kRow});
        const Point cell{44, kRow.height / 2};
        addPicture(this, "ui/parts/slot.png", cell);
        addPicture(this, iconOf(thing), cell);
        addPicture(this, "ui/parts/edge.png", cell)->setColor(colourOf(thing));
        name_ = addText(this, "", {96, 52}, Horizontal::left, {20, colourOf(thing), true});
        addText(this, translateFormat("售价 %d", thing.price), {96, 26}, Horizontal::left,
                {16, colour::dust});
        count_ = addText(this, "", {kRow.width - 20, kRow.height / 2}, Horizontal::right, {20});
        return MenuItem::init(click);
    }
    void refresh(const Thing& thing, bool chosen) {
        plain_->setVisible(!chosen);
        chosen_->setVisible(chosen);
        name_->setString(thing.name);
        count_->setString(translateFormat("× %d", thing.count));
        count_->setColor(thing.count > 0 ? colour::paper : colour::dust);
    }

private:
    NinePatch *plain_ = nullptr, *chosen_ = nullptr;
    TextLabel *name_ = nullptr, *count_ = nullptr;
};

bool Bag::init(Belongings& hero) {
    if (!Dialog::init("行 囊", kSize)) return false;
    hero_ = &hero;
    addTabs();
    list_ = ScrollView::create(kList.size());
    list_->setPosition(kList.origin());
    list_->setDirection(ScrollView::Direction::vertical);
    panel()->addChild(list_);
    card_ = Card::create(hero);
    card_->setPosition({kSize.width - kMargin - Card::kSize.width, kMargin});
    panel()->addChild(card_);
    addLoad();
    changes_ = hero.changed.subscribe({this, &Bag::refresh});
    chooseTab(tabs_[0]);
    return true;
}

void Bag::addTabs() {
    const Size size{116, 44};
    for (const Belongings::Group& group : hero_->groups) {
        Button* tab = Button::create("button_quiet", size, group.name, {this, &Bag::chooseTab});
        tab->setPosition({kMargin + 58 + 124 * float(tabs_.size()), 450});
        tabs_.push_back(tab);
        panel()->addChild(tab);
    }
}

void Bag::addLoad() {
    const float height = 48;
    addText(panel(), "负重", {kMargin, height}, Horizontal::left, {17, colour::dust});
    addPart(panel(), "bar_well", {76, height - 8, 280, 16});
    load_ = addBar(panel(), "bar", {78, height - 6, 276, 12});
    loadText_ = addText(panel(), "", {kList.right(), height}, Horizontal::right, {17});
}

// ---- what is chosen

void Bag::chooseTab(Object* tab) {
    size_t chosen = size_t(std::find(tabs_.begin(), tabs_.end(), tab) - tabs_.begin());
    for (size_t i = 0; i < tabs_.size(); ++i) {
        bool lit = i == chosen;
        tabs_[i]->setLook(lit ? "button_second" : "button_quiet", lit ? colour::paper : colour::dust);
    }
    fillList(chosen);
    chooseRow(rows_[0]);
}

void Bag::chooseRow(Object* row) {
    card_->show(size_t(static_cast<Row*>(row)->getTag()));
    refresh();
}

void Bag::fillList(size_t group) {
    list_->removeAllChildren();
    rows_.clear();
    for (size_t i = 0; i < hero_->things.size(); ++i) {
        if (hero_->things[i].group != group) continue;
        Row* row = make<Row>(hero_->things[i], MenuItem::Click(this, &Bag::chooseRow));
        row->setTag(int(i));
        rows_.push_back(row);
        list_->addChild(row);
    }
    float height = float(rows_.size()) * (kRow.height + kGap) - kGap;
    list_->setContentSize({kRow.width, height});
    for (size_t i = 0; i < rows_.size(); ++i) {
        rows_[i]->setPosition({kRow.width / 2, height - float(i) * (kRow.height + kGap) - kRow.height / 2});
    }
    list_->setContentOffset({0, kList.height - height});
}

void Bag::refresh() {
    card_->refresh();
    for (Row* row : rows_) {
        size_t thing = size_t(row->getTag());
        row->refresh(hero_->things[thing], thing == card_->getThing());
    }
    int load = hero_->getLoad();
    load_->runAction(ProgressTo::create(0.3f, 100 * float(load) / Belongings::kMostLoad));
    loadText_->setString(translateFormat("%d / %d", load, Belongings::kMostLoad));
}

}  // namespace showcase
