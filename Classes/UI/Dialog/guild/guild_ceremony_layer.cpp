#include "Classes/UI/Dialog/guild/guild_ceremony_layer.h"

#include "Classes/UI/Controller/game/icons/CeremonyIconCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kAttendTag = 29001,
    kMonsterTag = 29002,
    kFirstSeatTag = 29003,
    kShowTag = 29009,
    kIdleTag = 29010
};

constexpr auto kSeatTaken = GuildEvent(27), kBegins = GuildEvent(28);

// "*" stands for the guild's followers.
XString iconOf(const XString& name) {
    if (name == "*") return gameApp().configDoc.FindAttribValueEx("Guild/Ceremony_Monster");
    const auto membership = leadSubject(&HeroParts::guildSubject);
    QXGuildMemberInfo member;
    const bool known = membership && membership->guild && membership->guild->FindMemberData(name, member);
    const HeroAttribute* record = known ? HeroParts::FindProfession(member.profession) : nullptr;
    return record ? record->headIcon : XString();
}

}  // namespace

const CallbackTable<GuildCeremonyLayer> GuildCeremonyLayer::callbacks = {
    {"Ceremony", &GuildCeremonyLayer::btnAttendCeremonyCallback},
    {"CallMonster", &GuildCeremonyLayer::btnMonsterCallback},
};

bool GuildCeremonyLayer::initAfterCreate() {
    for (int seat = 0; seat < kSeats; ++seat) {
        if (!need(seats_[size_t(seat)], kFirstSeatTag + seat)) break;
    }
    updateCeremonyState(0);
    if (const auto membership = leadSubject(&HeroParts::guildSubject))
        news_.listen(membership->event, [this](auto... news) { OnGuildChanged(news...); });
    return true;
}

void GuildCeremonyLayer::cleanCeremonyIcons() {
    for (CeremonyIconCtl* seat : seats_) {
        if (seat) seat->setVisible(false);
    }
    showPart(this, kShowTag, false);
}

void GuildCeremonyLayer::updateCeremonyIcons(unsigned seat, const XString& name) {
    const auto hero = leadHero();
    if (seat >= kSeats || !seats_[seat] || !hero || !hero->homeSubject) return;
    seats_[seat]->setIcon(iconOf(name));
    seats_[seat]->setName(name == "*" ? XString(translate("门众")) : name);
    seats_[seat]->setVisible(true);
}

void GuildCeremonyLayer::playAnimations(bool play) {
    showPart(this, kShowTag, play);
    showPart(this, kIdleTag, !play);
    for (const int button : {kAttendTag, kMonsterTag})
        enablePart(this, button, !play);
}

void GuildCeremonyLayer::updateCeremonyState(float) {
    cleanCeremonyIcons();
    playAnimations(false);
}

void GuildCeremonyLayer::OnGuildChanged(GuildEvent event, int seat, const XString& name) {
    constexpr float kShowSeconds = 5;
    if (event == GuildEvent::MemberLeft || event == GuildEvent::MemberList) cleanCeremonyIcons();
    if (event == kSeatTaken) updateCeremonyIcons(unsigned(seat), name);
    if (event != kBegins) return;
    playAnimations(true);
    schedule(&GuildCeremonyLayer::updateCeremonyState, kShowSeconds, 1);
}

}  // namespace Tarnhold
