// The hero's mail and notices. A type that begins with "_" is a feature's notice, any other is a mail.
#pragma once

#include <map>

#include "Classes/common/screen_events.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class QXHeroUnit;
struct QXTipinfoEntry;

// What acting on an entry does.
using TipExecutor = Tovic::Delegate<bool(QXHeroUnit*, QXTipinfoEntry*, const XString& params)>;

struct QXTipinfoEntry {
    int64_t id = 0;
    XString type, title;
    XString content, attachments;  // the mailbox's listing comes without these
    TipExecutor executor;          // empty for a type that has none
};

using TipinfoPtr = stl::shared_ptr<QXTipinfoEntry>;

enum class TipInfoEvent : int { Added = 0, Deleted = 1, Changed = 2 };

class QXTipinfo {
public:
    void AddTipinfo(const TipinfoPtr& entry);  // in place of one with the same id
    // Content and attachments, where it has any: those of the listing have none. False for an unknown id.
    bool ChangeTipinfoData(const TipinfoPtr& entry);
    TipinfoPtr DelTipinfo(long long id);
    TipinfoPtr FindTipinfo(long long id) const;
    long long FindTipinfo(const char* type) const;  // the smallest id of that type, or 0
    static XString GetTipinfoTitle(const TipinfoPtr& entry);

    // "key=value;key=value;"
    static void _ParseParames(std::map<XString, XString>& params, const XString& text);
    static XString _ToParames(const std::map<XString, XString>& params);

    // ---- qx_tipinfo_executors.cpp

    static bool _RegisterAllExecutor();  // once, at launch
    static bool _RegisterExecutor(const XString& type, const TipExecutor& executor);
    static TipExecutor _FindExecutor(const XString& type);

    std::map<int64_t, TipinfoPtr> entries;
    Tovic::MultDelegate<void(TipInfoEvent, long long id, XString type)> event;
};

// No type has these: the boss's and the arena's awards show under their own titles.
bool TipExecutor_GlobalBossAward(QXHeroUnit*, QXTipinfoEntry* entry, const XString&);
bool TipExecutor_AthleticsAward(QXHeroUnit*, QXTipinfoEntry* entry, const XString&);

struct MailScreens {
    ScreenEvent<> listingComplete;  // CMailBoxLayer::updateLists
};

}  // namespace Tarnhold
