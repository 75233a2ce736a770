#include "Classes/unit/hero/hero_mail.h"

#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/qx_tipinfo.h"

namespace Tarnhold {

HeroMail::HeroMail() : tipinfo(stl::shared_ptr<QXTipinfo>::make()) {}
HeroMail::~HeroMail() = default;

void HeroMail::AddTipinfo(const TipinfoPtr& entry, bool) {
    if (entry) tipinfo->AddTipinfo(entry);
}

void HeroMail::UpdateTipinfo(const TipinfoPtr& entry) {
    if (entry && !tipinfo->ChangeTipinfoData(entry)) AddTipinfo(entry, true);
}

bool HeroMail::ExecuteTipinfo(long long id) {
    if (!tipinfo->FindTipinfo(id)) return false;
    ReadMail(id);
    return true;
}

void HeroMail::ReadMail(long long id) {
    sendRequest(kAcceptNotice(id));
}

}  // namespace Tarnhold
