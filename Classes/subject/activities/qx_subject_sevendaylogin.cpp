// Taking the gifts of the first seven days.
#include "Classes/subject/activities/qx_subject_sevendaylogin.h"

#include "Classes/att/activity_tables.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/screen_tables.h"
#include "Classes/att/wallet_classify.h"
#include "Classes/common/bits.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_parts.h"
#include "Classes/unit/hero/open_main_btn_classify.h"

namespace Tarnhold {

int QXLoginSevenDay::SerializeXml(XmlNode& node, int load, int) {
    XmlFields(node, load)("m_GetFlg", takenDays)("m_LastTime", lastTime)("m_CurDay", today);
    return 1;
}

QXLoginSevenDay::Gift QXLoginSevenDay::isGetFlag(unsigned day) const {
    if (hasBit(takenDays, day)) return Taken;
    return day < today ? Missed : day == today ? Waits : NotYet;
}

bool QXLoginSevenDay::isGetReward() const {
    const MainBtnOpenRuleAtt* rule = rowOrLast(screenTables().mainButtonRules, OpenMainBtn_SevenDays);
    return owner_ && rule && owner_->get_Level() >= rule->heroLevel && isStartActivity() &&
           isGetFlag(today) == Waits;
}

bool QXLoginSevenDay::getReward(unsigned day) {
    if (isGetFlag(day) == Taken) return refuse("你已经领取过奖励");
    if (isGetFlag(day) == Missed) return refuse("此奖励已经过期");
    if (isGetFlag(day) == NotYet) return refuse("此奖励还不到时候领取");
    const SevenDay* gift = rowOrLast(activityTables().sevenDayGifts, day);
    const QXWallet* backpack = owner_ ? owner_->get_Wallet(WalletClassify::Backpack) : nullptr;
    if (!gift || !backpack) return false;
    if (backpack->TestMergeItem(ItemRef(unsigned(gift->itemID)).record, 1) != 0)
        return refuse("背包空间不足");

    NetPacket_LoginSevenDay request;
    request.operation = request.takeGift;
    request.value = day;
    return sendAndLog(request, Log_SevenDayGift, 0);
}

void QXLoginSevenDay::synDay(unsigned day) {
    today = day;
    if (day >= activityTables().sevenDayGifts.size()) screens<LoginGiftScreens>().sevenDaysOver();
}

}  // namespace Tarnhold
