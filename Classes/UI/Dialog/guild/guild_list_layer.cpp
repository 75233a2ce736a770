#include "Classes/UI/Dialog/guild/guild_list_layer.h"

#include "Classes/UI/Dialog/guild/create_guild_layer.h"
#include "Classes/UI/Dialog/guild/guild_list_unit.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/att/row_lookup.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

const CallbackTable<GuildListLayer> GuildListLayer::callbacks = {
    {"btnCreate", &GuildListLayer::btnCreate},
};

bool GuildListLayer::initAfterCreate() {
    constexpr int kListTag = 26202;
    if (!need(list_, kListTag)) return true;
    pageTurned_ =
        list_->pageEvent.subscribe([this](CommonPageScroll*, int page) { onListPageChanged(page); });
    rows_.init<GuildListUnit>(*list_, "guild_list_unit", [](GuildListUnit& row, int index) {
        const auto membership = leadSubject(&HeroParts::guildSubject);
        const auto* guild = membership ? rowOrNothing(membership->guildList, index) : nullptr;
        const bool isKnown = guild && !guild->name.IsEmpty();  // its page has come
        row.setVisible(isKnown);
        if (isKnown) row.initData(index, *guild, *membership);
    });
    return true;
}

void GuildListLayer::setVisible(bool visible) {
    GuildPage::setVisible(visible);
    if (!visible || !list_) return;
    if (founding_) founding_->setVisible(false);
    list_->setChoosedPageIndex(0, false, true);
    askForPage(0);
    WaitingNote::awaitAnswers(*this, list_);
}

void GuildListLayer::OnGuildChanged(GuildEvent, int, const XString&) {
    renew();
}

void GuildListLayer::renew() {
    if (const auto membership = leadSubject(&HeroParts::guildSubject))
        rows_.update(int(membership->guildList.size()));
}

void GuildListLayer::onListPageChanged(int page) {
    if (page >= 0 && page != page_) askForPage(page);
}

// Also for one that came before: guilds change.
void GuildListLayer::askForPage(int page) {
    page_ = page;
    if (const auto membership = leadSubject(&HeroParts::guildSubject))
        membership->AskGuildList(0, unsigned(page) * NetPacket_SynchGuildList::kMostGuilds);
}

void GuildListLayer::btnCreate(engine::Object*) {
    openPopup(founding_);
}

}  // namespace Tarnhold
