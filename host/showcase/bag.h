// The bag: what the hero owns, sorted into tabs.
#pragma once

#include "engine/scroll_view.h"
#include "host/showcase/card.h"
#include "host/showcase/dialog.h"

namespace showcase {

class Bag : public Dialog {
public:
    static Bag* create(Belongings& hero) { return make<Bag>(hero); }
    using Dialog::init;
    bool init(Belongings& hero);

private:
    class Row;

    void addTabs();
    void addLoad();
    void chooseTab(Object* tab);
    void chooseRow(Object* row);
    void fillList(size_t group);
    void refresh();

    Belongings* hero_ = nullptr;
    Tovic::Subscription changes_;
    std::vector<Button*> tabs_;
    ScrollView* list_ = nullptr;
    std::vector<Row*> rows_;
    Card* card_ = nullptr;
    ProgressTimer* load_ = nullptr;
    TextLabel* loadText_ = nullptr;
};

}  // namespace showcase
