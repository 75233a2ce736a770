#include "Classes/UI/Dialog/guild/guild_page.h"

#include "Classes/common/question.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

stl::shared_ptr<QXGuild> ownGuild() {
    const auto membership = leadSubject(&HeroParts::guildSubject);
    return membership ? membership->GetGuild() : nullptr;
}

void askForGuild(const XString& question, const std::function<void(QXGuildSubject&)>& action) {
    askWith(question, [action] {
        if (const auto membership = leadSubject(&HeroParts::guildSubject)) action(*membership);
    });
}

}  // namespace Tarnhold
