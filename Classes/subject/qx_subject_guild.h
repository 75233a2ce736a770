// The hero's membership of a guild.
#pragma once

#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

class QXGuildSubject : public NamedSubject<QXGuildSubject> {
public:
    static constexpr char kName[] = "Guild";

    int SerializeXml(XmlNode&, int, int) override { return 1; }

    bool HasGuild() const { return guildName != ""; }
    XString GetGuildName() const { return guildName; }
    XString GetGuildPosition(const XString& /*memberName*/) const { return {}; }

    XString guildName;
    int guildHelpCount = 0;
};

}  // namespace Tarnhold
