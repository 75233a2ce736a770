// Mail and notices: one in full, one that is gone, and the pages of the mailbox's listing.
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/unit/hero/hero_mail.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_tipinfo.h"

namespace Tarnhold {

namespace {

TipinfoPtr makeEntry(int64_t id, const XString& type, const XString& title, const XString& content = {},
                     const XString& attachments = {}) {
    return TipinfoPtr::make(QXTipinfoEntry{id, type, title, content, attachments, {}});
}

}  // namespace

void ProcessPacket_TipinfoAdd(TcpClient*, NetPacket_Tipinfo& packet) {
    if (auto hero = leadHero())
        hero->mail->AddTipinfo(
            makeEntry(packet.tipId, packet.type, packet.title, packet.text, packet.parameters),
            packet.announce != 0);
}

void ProcessPacket_TipinfoDel(TcpClient*, NetPacket_Int64& packet) {
    if (auto hero = leadHero()) hero->mail->tipinfo->DelTipinfo(packet.value);
}

void ProcessPacket_TipinfoQueryMailList(TcpClient*, NetPacket_MailList& packet) {
    auto hero = leadHero();
    if (!hero) return;
    for (const MailListUnit& mail : packet.mails) {
        hero->mail->UpdateTipinfo(makeEntry(mail.tipId, mail.type, mail.title));
    }
    if (packet.lastPage) screens<MailScreens>().listingComplete();
}

}  // namespace Tarnhold
