// The list of mail and notices.
#include "Classes/unit/hero/qx_tipinfo.h"

#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/send_request.h"
#include "foundation/translate.h"

namespace Tarnhold {

void QXTipinfo::AddTipinfo(const TipinfoPtr& entry) {
    entry->title = GetTipinfoTitle(entry);
    entry->executor = _FindExecutor(entry->type);
    entries[entry->id] = entry;
    event(TipInfoEvent::Added, entry->id, entry->type);
}

bool QXTipinfo::ChangeTipinfoData(const TipinfoPtr& entry) {
    const TipinfoPtr stored = FindTipinfo(entry->id);
    if (!stored) return false;
    if (!entry->content.IsEmpty()) stored->content = entry->content;
    if (!entry->attachments.IsEmpty()) stored->attachments = entry->attachments;
    event(TipInfoEvent::Changed, entry->id, entry->type);
    return true;
}

TipinfoPtr QXTipinfo::DelTipinfo(long long id) {
    const TipinfoPtr removed = FindTipinfo(id);
    entries.erase(id);
    if (entries.empty()) sendUntilAnswered(kAskForNotices());
    event(TipInfoEvent::Deleted, id, removed ? removed->type : XString());
    return removed;
}

TipinfoPtr QXTipinfo::FindTipinfo(long long id) const {
    auto found = entries.find(id);
    return found == entries.end() ? nullptr : found->second;
}

long long QXTipinfo::FindTipinfo(const char* type) const {
    for (const auto& [id, entry] : entries) {
        if (entry->type == type) return id;
    }
    return 0;
}

// For a lost item the server only numbers the occasion.
XString QXTipinfo::GetTipinfoTitle(const TipinfoPtr& entry) {
    if (entry->type != "LossItem") return entry->title;
    switch (strtol(entry->title, nullptr, 10)) {
        case 1:
            return translate("遗失物品-首杀奖励");
        case 2:
            return translate("遗失物品-大转盘");
        case 4:
            return translate("遗失物品-宝箱关卡奖励");
        default:
            return translate("遗失物品");
    }
}

void QXTipinfo::_ParseParames(std::map<XString, XString>& params, const XString& text) {
    const std::vector<XString> parts = piecesOf(text, ";");
    for (const XString& part : parts) {
        const int sign = part.Find('=');
        if (sign < 0) params[part] = "";
        if (sign > 0) params[part.Left(sign)] = part.Mid(sign + 1);
    }
}

XString QXTipinfo::_ToParames(const std::map<XString, XString>& params) {
    XString text;
    for (const auto& [key, value] : params) {
        text += key + "=" + value + ";";
    }
    return text;
}

}  // namespace Tarnhold
