// The ranking boards of the server: who is the strongest, the furthest, the richest, and whose pet is the
// best.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Dialog/contests/stand_figure.h"
#include "foundation/delegate.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class CombatSortPage;
class TopListBtn;
struct NetPacket_PetSoltTopList;
struct NetPacket_SoltTopList;

// It opens when the server has answered; so does each of its tabs.
class CombatSortLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CombatSortLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void askAgain() override { ask(board_); }

private:
    struct OwnPlace {
        const char *caption, *place, *noPlace;
        XString value;
        engine::Rgb colour;
    };

    void UpdataCommonUI(const NetPacket_SoltTopList& board);
    void UpdataPetUI(const NetPacket_PetSoltTopList& board);
    void showOwnPlace(const OwnPlace& own, unsigned rank);
    void showFirst(unsigned board, const XString& name, unsigned profession, unsigned fashion);

    template <unsigned board>
    void tabCallback(engine::Object*) {
        ask(board);
    }
    void ask(unsigned board);
    void btnLookFirst(engine::Object* sender);

    CombatSortPage *players_ = nullptr, *pets_ = nullptr;
    TopListBtn* playerButtons_ = nullptr;
    unsigned board_ = 0;
    XString firstName_;
    StandFigure first_;
    Tovic::Subscriptions boards_;
};

}  // namespace Tarnhold
