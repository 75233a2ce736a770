// The list of a ranking board. One page serves the boards of players, another that of their pets.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Dialog/contests/sort_unit.h"

namespace Tarnhold {

class CommonGrid;
class CommonScrollLayer;
class TopListBtn;

class CombatSortPage : public CommonLayer {
public:
    static constexpr const char *kPlayersLayout = "ui/config/newbie/ui_config_combatsort_normal.xml",
                                *kPetsLayout = "ui/config/newbie/ui_config_combatsort_pet.xml";

    bool initAfterCreate() override;
    // The dialog shows what a row's player and prize have to say.
    void belongTo(engine::Node& dialog, TopListBtn* playerButtons);

    // Shows the page with a row for each entry.
    void show(unsigned board, const auto& entries, auto fill) {
        setVisible(true);
        showHeading(board);
        for (unsigned i = 0; i < entries.size(); ++i) {
            SortUnitCtl* row = rowAt(i, board);
            if (!row) break;
            fill(*row, entries[i]);
        }
        endAfter(entries.size());
    }

private:
    void showHeading(unsigned board);
    SortUnitCtl* rowAt(unsigned place, unsigned board);
    void endAfter(size_t rows);
    void onRow(engine::Node* row);

    CommonScrollLayer* scroll_ = nullptr;
    CommonGrid* rows_ = nullptr;
    engine::Node* dialog_ = nullptr;
    TopListBtn* playerButtons_ = nullptr;
};

}  // namespace Tarnhold
