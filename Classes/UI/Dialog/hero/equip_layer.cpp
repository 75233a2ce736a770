// The equipment of the hero and of other players; their layout is ui_config_equip.xml.
#include "Classes/UI/Dialog/hero/equip_layer.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/hero/buddy_equip_unit_layer.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_buddyunit.h"
#include "Classes/unit/qx_playerunit.h"

namespace Tarnhold {

namespace {

enum Tag { kContainerTag = 10105, kTitleBesideBagTag = 102000, kTitleBesideAttributesTag = 102001 };

// Its goods are described above both dialogs.
BuddyEquipUnitLayer* addPage(engine::Node* container, const engine::Node& dialog) {
    auto* page =
        UIXMLMgr::createLayerWithXmlByPath<BuddyEquipUnitLayer>(BuddyEquipUnitLayer::kLayout, container);
    if (page) page->setItemDescParent(dialog.getParent());
    return page;
}

}  // namespace

// ---- The hero's

bool CEquipLayer::initAfterCreate() {
    engine::Node* container = nullptr;
    if (!need(container, kContainerTag)) return false;
    page_ = addPage(container, *this);
    if (const auto hero = leadUnit()) {
        events_.listen(hero->buddies->buddyEvent, [this](const auto&, BuddyEvent event, int) {
            if (event == BuddyEvent::Fired) renew();  // the page may be his
        });
    }
    if (const auto guild = leadSubject(&HeroParts::guildSubject)) {
        events_.listen(guild->event, [this](GuildEvent event, int, const XString&) {
            const bool concernsHim =
                event == GuildEvent::NoGuild || event == GuildEvent::Joined || event == GuildEvent::Dismissed;
            if (concernsHim && page_ && leadUnit()) page_->updateGuildName(leadUnit()->GetGuildName());
        });
    }
    setLinkTitleState(true);
    return true;
}

void CEquipLayer::renew() {
    if (const auto hero = leadUnit(); hero && page_) page_->BindUnit(hero);
}

void CEquipLayer::setLinkTitleState(bool besideAttributes) {
    showPart(this, kTitleBesideBagTag, !besideAttributes);
    showPart(this, kTitleBesideAttributesTag, besideAttributes);
    if (page_) page_->setLinkBtnState(besideAttributes);
}

// ---- Another player's

bool CTargetEquipLayer::initAfterCreate() {
    return need(container_, kContainerTag);
}

void CTargetEquipLayer::showTargetEquip(const stl::shared_ptr<QXPlayerUnit>& player) {
    if (!player) return;
    container_->removeAllChildren();
    if (BuddyEquipUnitLayer* page = addPage(container_, *this)) page->BindUnit(player);
}

}  // namespace Tarnhold
