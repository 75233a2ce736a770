#include "Classes/UI/Dialog/guild/edit_announcement_layer.h"

#include "Classes/UI/Controller/controls/CTextField.h"
#include "Classes/common/toast.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

const CallbackTable<EditAnnouncementLayer> EditAnnouncementLayer::callbacks = {
    {"EditConfirm", &EditAnnouncementLayer::EditConfirm},
};

void EditAnnouncementLayer::EditConfirm(engine::Object*) {
    constexpr int kTextTag = 26261;
    const auto* field = find<CTextField>(kTextTag);
    const auto membership = leadSubject(&HeroParts::guildSubject);
    if (!field || !membership) return;
    XString text = field->getString();
    text.TrimLeft(' ');
    text.TrimRight(' ');
    if (text.IsEmpty() || !field->hasContentExceptHold()) return toast("请输入公告内容");
    if (membership->PublicAnnouncement(text, false)) setVisible(false);
}

}  // namespace Tarnhold
