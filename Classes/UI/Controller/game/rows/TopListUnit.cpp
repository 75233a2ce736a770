/*
 * Draws a ranking row in two independent steps: one overload sets the badge and the place number,
 * the other fills name, power and figure from the packet's entry. The figure's file comes from the
 * NPC table or the outfit table, depending on the profession. The row holds on to the current
 * figure so that the next fill can detach it.
 */
#include "Classes/UI/Controller/game/rows/TopListUnit.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/fashion_attribute.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/packets_arena.h"
#include "engine/sprite.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

// Profession 0 makes fashionOrNpc the key of an NPC; otherwise it is an outfit, looked up together
// with the profession. An empty result means that no figure is drawn.
XString figureFileOf(const NetPacket_AthleticsTopList::Entry& entry) {
    if (entry.profession == 0) {
        const auto* npc = theAtt.table<BattleNpcAttribute>().find(entry.fashionOrNpc);
        return npc ? npc->action : XString();
    }
    const auto* outfit = FashionAttribute::findOrFirst(entry.profession, int(entry.fashionOrNpc));
    return outfit ? outfit->actFile : XString();
}

}  // namespace

TopListUnit::TopListUnit() = default;
TopListUnit::~TopListUnit() = default;

void TopListUnit::SetUnit(unsigned place) {
    showPartPicture(this, kBadgeTag, uiXml().TopListImgPath[place]);
    setPartText(this, kPlaceTag, translateFormat("第%d名", int(place + 1)));
}

void TopListUnit::SetUnit(unsigned index, const NetPacket_AthleticsTopList& list) {
    if (index >= list.entries.size()) return;
    const auto& entry = list.entries[index];
    profession_ = entry.profession;
    setPartText(this, kNameTag, entry.name);
    setPartText(this, kPowerTag, translateFormat("战力:%d", int(entry.combat)));
    showFigure(figureFileOf(entry), index == 0 ? 1.2f : 0.8f);
}

void TopListUnit::showFigure(const XString& file, float scale) {
    // The old figure goes before the early return, so an entry without a file leaves the stand
    // empty instead of keeping the previous fighter on it.
    if (figure_) figure_->Detach();
    figure_ = nullptr;
    const engine::Node* stand = find(kStandTag);
    if (file.IsEmpty() || !stand) return;

    figure_ = REF(new ActionShape);
    // The point passes through world space because the sprite becomes a child of this row, not of
    // the stand. In a stand 100 wide it is (50, 20), and 30 is then taken off y in the row's own
    // space.
    figure_->Location =
        toNode(stand->toWorld({stand->getContentSize().width / 2, 20})) - engine::Point{0, 30};
    figure_->set_SpriteFile(file, true);
    figure_->set_Scale(scale);
    if (engine::Sprite* sprite = figure_->get_Sprite()) addChild(sprite, 100);
}

}  // namespace Tarnhold
