#include "Classes/UI/Dialog/guild/guild_page.h"

#include "Classes/common/question.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

stl::shared_ptr<QXGuild> ownGuild() {
    const auto membership = leadSubject(&QXHeroUnit::guildSubject);
    return membership ? membership->GetGuild() : nullptr;
}

void askForGuild(const XString& question, const std::function<void(QXGuildSubject&)>& action) {
    askWith(question, [action] {
        if (const auto membership = leadSubject(&QXHeroUnit::guildSubject)) action(*membership);
    });
}

}  // namespace Tarnhold
