// The hero's ways into his mail and notices.
#pragma once

#include "foundation/shared_ptr.h"

namespace Tarnhold {

class QXTipinfo;
struct QXTipinfoEntry;

class HeroMail {
public:
    HeroMail();
    ~HeroMail();

    void AddTipinfo(const stl::shared_ptr<QXTipinfoEntry>& entry, bool);
    void UpdateTipinfo(const stl::shared_ptr<QXTipinfoEntry>& entry);
    // The server hands out what is attached and deletes the entry. Only the first minds whether it is listed.
    bool ExecuteTipinfo(long long id);
    void ReadMail(long long id);

    const stl::shared_ptr<QXTipinfo> tipinfo;
};

}  // namespace Tarnhold
