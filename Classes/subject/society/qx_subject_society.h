// The hero's friends, and the players on his blacklist. The screens send the requests; this follows the
// server's answers.
#pragma once

#include <map>

#include "Classes/subject/qx_subject.h"
#include "foundation/delegate.h"

namespace Tarnhold {

struct SocietyAttribute {
    uint32_t keptValue = 0;  // this and `keptByte` mean something to the server only
    int16_t level = 1;
    uint8_t profession = 0;
    uint8_t keptByte = 0;
    uint8_t stealableFields = 0;  // of his farm, a bit each
    uint8_t shownNumber = 0;      // in the friend list
    uint8_t flags = 0;

    bool isFriend() const { return flags & 1; }  // else he is on the blacklist
    bool isOnline() const { return flags & 2; }
    bool isThroneFree() const { return flags & 8; }

    bool operator==(const SocietyAttribute&) const = default;
};

enum class SocietyEvent : int {
    Added = 0,  // also when he moves to the other list
    Removed = 1,
    Refreshed = 2,
};

class QXSocietySubject : public NamedSubject<QXSocietySubject> {
public:
    static constexpr char kName[] = "Society";

    int SerializeXml(XmlNode& node, int load, int flags) override;

    bool AddSociety(const XString& name, const SocietyAttribute& record);  // tells the player of a newcomer
    bool FlashSociety(const XString& name, const SocietyAttribute& record);
    bool DelSociety(const XString& name);
    const SocietyAttribute* FindSociety(const XString& name) const;  // by the exact name, in either list
    int GetFriendsCount() const;

    std::map<XString, SocietyAttribute> players;
    Tovic::MultDelegate<void(QXSocietySubject*, SocietyEvent, const XString& name)> event;

private:
    bool isNewToItsList(const XString& name, const SocietyAttribute& record) const;
};

}  // namespace Tarnhold
