// Asking to worship.
#include "Classes/subject/activities/qx_subject_worship.h"

#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/activities.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/cooldown.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/hero_parts.h"

namespace Tarnhold {

int QXExpActivitySubject::SerializeXml(XmlNode& node, int load, int) {
    XmlFields x(node, load);
    cooldownField(x("UseTimes", usesToday)("nHarvestExp", harvestedExp), cooldown);
    return 1;
}

bool QXExpActivitySubject::TestActivity_GuiBaiJiTian() const {
    return owner_ && (usesToday < kUsesEachDay || refuse("次数用完！"));
}

bool QXExpActivitySubject::Activity_GuiBaiJiTian(bool send) {
    return TestActivity_GuiBaiJiTian() && (!send || sendRequest(kWorship()));
}

bool QXExpActivitySubject::TestSynchInfo() const {
    const auto guild = owner_ ? owner_->guildSubject : nullptr;
    return (guild && guild->HasGuild()) || refuse("请先加入宗门！");
}

void QXExpActivitySubject::SynchInfo() {
    sendUntilAnswered(kAskForWorship());
}

}  // namespace Tarnhold
