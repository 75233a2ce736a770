#include "Classes/UI/Dialog/mail/mail_unit.h"

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/unit/hero/qx_tipinfo.h"

namespace Tarnhold {

void MailUnitCtl::SetMail(const QXTipinfoEntry& mail) {
    constexpr int kTitleTag = 32050, kAttachmentTag = 32051;
    mailId_ = mail.id;
    setPartText(this, kTitleTag, mail.title);
    showPart(this, kAttachmentTag, !mail.attachments.IsEmpty());
}

void MailUnitCtl::SetChoosed(bool chosen) {
    constexpr int kFrameTag = 5;
    frameAsChosen(*this, kFrameTag, chosen);
}

}  // namespace Tarnhold
