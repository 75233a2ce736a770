// A row of the mailbox, the common control "mail_unit".
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"

namespace Tarnhold {

struct QXTipinfoEntry;

class MailUnitCtl : public CommonClickedNode {
public:
    void SetMail(const QXTipinfoEntry& mail);
    void SetChoosed(bool chosen);
    int64_t getMailId() const { return mailId_; }

private:
    int64_t mailId_ = 0;
};

}  // namespace Tarnhold
