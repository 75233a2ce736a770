// The hero's friends, and the players on his blacklist.
#pragma once

#include <map>

#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

struct SocietyAttribute {
    uint8_t stealableFields = 0;  // of his farm, a bit each
    uint8_t flags = 0;

    bool isFriend() const { return flags & 1; }  // else he is on the blacklist
    bool isThroneFree() const { return flags & 8; }
};

class QXSocietySubject : public NamedSubject<QXSocietySubject> {
public:
    static constexpr char kName[] = "Society";

    int SerializeXml(XmlNode&, int, int) override { return 1; }

    const SocietyAttribute* FindSociety(const XString& name) const {
        auto found = players.find(name);
        return found == players.end() ? nullptr : &found->second;
    }

    std::map<XString, SocietyAttribute> players;
};

}  // namespace Tarnhold
