// The message with which a server tells how a request went: a code, a failure bit and words for the player.
#include "Classes/common/entry_screens.h"
#include "Classes/common/login_progress.h"
#include "Classes/common/question.h"
#include "Classes/common/toast.h"
#include "Classes/handlers/handlers.h"
#include "Classes/handlers/save_data.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_chat.h"
#include "Classes/world/game.h"
#include "foundation/log.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum ResultCode {
    kLogin = 2,
    kQuickLogin = 3,
    kPassword = 5,
    kNewAccount = 6,
    kNewHero = 7,
    kPartnerOffline = 14,
    kPartnerUnreachable = 15,
    kBackToLogin = 16,
    kForTheChat = 19,
};

void reportSuccess(int code, const XString& text) {
    if (code == kNewHero) {
        SaveData::s_nCreateRole = 1;
        SaveData::s_creator = SaveData::player();
    }
    if (code == kLogin || code == kQuickLogin || code == kPassword || code == kNewAccount)
        game().saveProfile();
    if (text.IsEmpty()) return;
    closeToast();
    toastWith(text, 5);
    logLine("message : %s", text.c_str());
}

// What he whispers to somebody who can't hear it says nothing of what else he asks for.
bool isOfPartner(int code) {
    return code == kPartnerOffline || code == kPartnerUnreachable;
}

// The platform may log in anew whoever plays already. From a hero whose login it refuses a server may hear
// nothing more, and then he could not even leave his fight.
bool endsPlaying(int code) {
    const bool ofLogin = code == kLogin || code == kQuickLogin;
    return ofLogin && (game().getTownNode() || game().getBattleNode());
}

void reportFailure(int code, const XString& text) {
    const bool ofAccount = code == kLogin || code == kQuickLogin || code == kNewAccount;
    if (ofAccount || code == kNewHero) loginProgress().end();
    if (ofAccount) game().clearAccountInfo();
    if (code == kBackToLogin) game().SwitchTo_LoginScene(false);
    if (code == kNewHero) screens<EntryScreens>().heroRefused();
    if (!isOfPartner(code)) unansweredRequests().refused();
    endsPlaying(code) ? game().tellAndReturnToLogin(text, 5) : tellNextFrameWith(text);
    closeToast();
}

}  // namespace

void ProcessPacket_Error(TcpClient*, NetPacket_IntString& packet) {
    const int code = packet.value & 0x7FFFFFFF;
    if (auto hero = leadHero(); hero && code == kForTheChat)
        return hero->chat->Chat_receivedNewMsg(Chat_System, packet.text, {}, {}, 0);
    const char* ownWords = code == kPartnerOffline       ? "对方不在线"
                           : code == kPartnerUnreachable ? "无法与该玩家对话"
                                                         : nullptr;
    if (ownWords) toast(ownWords);
    if (packet.value >= 0) return reportSuccess(code, packet.text);
    reportFailure(code, ownWords && packet.text.IsEmpty() ? XString(translate(ownWords)) : packet.text);
}

}  // namespace Tarnhold
