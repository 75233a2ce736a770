// The sockets of the chosen piece: they are dug, and gems are set, taken out and made better in them.
#include <set>

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/forge/equipment_forge_layer.h"
#include "Classes/UI/Dialog/forge/equipment_gem_layer.h"
#include "Classes/UI/Dialog/forge/gem_hole_item_ctl.h"
#include "Classes/common/question.h"
#include "Classes/common/sounds.h"
#include "Classes/common/toast.h"
#include "Classes/map/shape_function.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/goods/gem_prices.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr int kMostSockets = 6;
enum EffectPath { kStruckPath = 11, kDugPath = 12 };

// For each socket that the piece can't have yet, the grade that brings it.
std::vector<unsigned> gradesOfLaterSockets(const ItemAttribute& piece) {
    std::vector<unsigned> grades;
    std::set<const ItemAttribute*> seen = {&piece};
    int sockets = piece.gemSockets;
    for (auto* form = ItemRef(piece.forge).record; form && seen.insert(form).second;
         form = ItemRef(form->forge).record) {
        for (; sockets < form->gemSockets; ++sockets)
            grades.push_back(form->level);
    }
    return grades;
}

}  // namespace

void CEquipmentGemLayer::buildSockets() {
    for (int i = 0; i < kMostSockets; ++i) {
        if (auto* socket = UIXMLMgr::createNodeFromCommonCtlName<GemHoleItemCtl>("gem"))
            sockets_->addUnit(socket, i, i, false);
    }
    sockets_->placeUnits(false);
}

GoodsPtr CEquipmentGemLayer::chosenPiece() const {
    return leadUnit() ? leadUnit()->get_Equipment(unsigned(slot_)) : nullptr;
}

GoodsPtr CEquipmentGemLayer::needPiece() const {
    GoodsPtr piece = chosenPiece();
    if (!piece) toast("没有选定的装备");
    return piece;
}

void CEquipmentGemLayer::updateInlayData() {
    const GoodsPtr piece = chosenPiece();
    const int dug = piece ? piece->get_GemHoleCount() : 0, most = piece ? piece->record->gemSockets : 0;
    const auto grades = piece ? gradesOfLaterSockets(*piece->record) : std::vector<unsigned>();
    for (engine::Node* unit : sockets_->getUnits()) {
        auto* socket = static_cast<GemHoleItemCtl*>(unit);
        const int place = socket->getTag();
        if (place < dug) {
            socket->showGem(piece->get_Gem(unsigned(place)));
        } else if (place < most) {
            socket->showDiggable(priceOfNextHole(dug));
        } else {
            const unsigned* grade = rowOrNothing(grades, place - most);
            socket->showLocked(grade ? translateFormat("%d阶开启", int(*grade + 1)) : XString());
        }
    }
}

// ---- Digging

void CEquipmentGemLayer::itemCallback_DigHole(engine::Object*) {
    const GoodsPtr piece = needPiece();
    if (!piece || !leadUnit()->Wallet_TestDigHole(unsigned(slot_), false)) return;
    askForGoldWith(
        translate("本次打孔需花费"), unsigned(priceOfNextHole(piece->get_GemHoleCount())),
        "Affirm/DigHole/Value",
        [slot = unsigned(slot_)] {
            if (const auto hero = leadUnit()) hero->Wallet_DigHole(slot);
        },
        "打 孔");
}

void CEquipmentGemLayer::showDigHoleAnimation(int unit, int slot) {
    const GoodsPtr piece = chosenPiece();
    if (!isVisible() || composes_ || unit != 0 || slot != slot_ || !piece) return;
    if (engine::Node* socket = sockets_->getUnit(piece->get_GemHoleCount() - 1)) {
        const engine::Size size = socket->getContentSize();
        ShapeFunction::AddDelayRemoveShape(socket, uiXml().ImgPath[kStruckPath],
                                           {size.width / 2, size.height / 2}, 1000, 1, false);
    }
    playConfiguredSound("Sound/Forge");
    screens<MissionScreens>().showEffect(kDugPath);
    showGuide();
}

// ---- The gems in them

// The gem goes first: the page of the sockets sorts the bag as it comes, and nothing may be set meanwhile.
void CEquipmentGemLayer::itemCallback_Inlay(engine::Object* icon) {
    const GoodsPtr gem = static_cast<ItemIconCtl*>(icon)->getItem();
    if (!gem || !needPiece() || !forge_->BeforeUnitBtnActive(CEquipmentForgeLayer::kGemTab)) return;
    if (leadUnit()->Wallet_InlayGem(unsigned(slot_), gem->slot)) playConfiguredSound("Sound/LevUp");
    openTab(CEquipmentForgeLayer::kGemTab);
}

void CEquipmentGemLayer::itemCallback_DismountGem(engine::Object* socket) {
    if (needPiece()) leadUnit()->Wallet_DismountGem(unsigned(slot_), unsigned(socket->asNode()->getTag()));
}

void CEquipmentGemLayer::itemcallback_Gem_ComposeInlay(engine::Object* socket) {
    const unsigned slot = unsigned(slot_), hole = unsigned(socket->asNode()->getTag());
    const GoodsPtr piece = needPiece();
    const ItemAttribute* gem = piece ? piece->get_Gem(hole) : nullptr;
    if (!gem || !leadUnit()->Wallet_TestInlayComposeGem(slot, hole)) return;
    askToCompose(*gem, 1, "Affirm/ComposeInlay/Value", [slot, hole] {
        const auto hero = leadUnit();
        if (hero && hero->Wallet_InlayComposeGem(slot, hole)) playConfiguredSound("Sound/LevUp");
    });
}

}  // namespace Tarnhold
