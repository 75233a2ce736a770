// The friend list and the blacklist.
#include "Classes/subject/society/qx_subject_society.h"

#include <algorithm>

#include "Classes/att/xml_fields.h"
#include "Classes/common/toast.h"
#include "Classes/unit/hero/hero_parts.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

SocietyAttribute recordFrom(const XString& text) {
    const std::vector<XString> pieces = piecesOf(text, ",", false);
    auto number = [&](size_t index, unsigned long missing = 0) {
        return index < pieces.size() ? strtoul(pieces[index], nullptr, 10) : missing;
    };
    return {.keptValue = uint32_t(number(3)),
            .level = int16_t(number(2, 1)),
            .profession = uint8_t(number(0)),
            .keptByte = uint8_t(number(4)),
            .stealableFields = uint8_t(number(6)),
            .shownNumber = uint8_t(number(5)),
            .flags = uint8_t(number(1))};
}

XString textOf(const SocietyAttribute& record) {
    XString text;
    text.Format("%u,%u,%u,%u,%u,%u,%u", record.profession, record.flags, record.level, record.keptValue,
                record.keptByte, record.shownNumber, record.stealableFields);
    return text;
}

}  // namespace

int QXSocietySubject::SerializeXml(XmlNode& node, int load, int) {
    if (!load) {
        for (const auto& [name, record] : players) {
            XmlNode* element = node.AddNode("S");
            element->AddAttrib("N") = name;
            element->AddAttrib("A") = textOf(record);
        }
        return 1;
    }
    XmlFields(node, true).readEach("S", [&](XmlFields& x) {
        const XString name = x.node.FindAttribValue("N");
        if (!name.IsEmpty() && name != owner_->get_Name())
            players[name] = recordFrom(x.node.FindAttribValue("A"));
    });
    return 1;
}

bool QXSocietySubject::isNewToItsList(const XString& name, const SocietyAttribute& record) const {
    const SocietyAttribute* before = FindSociety(name);
    return !before || before->isFriend() != record.isFriend();
}

bool QXSocietySubject::AddSociety(const XString& name, const SocietyAttribute& record) {
    if (isNewToItsList(name, record)) {
        toastWith(record.isFriend() ? translateFormat("将%s添加到好友成功", name.c_str())
                                    : translateFormat("将%s添加到黑名单成功", name.c_str()));
    }
    return FlashSociety(name, record);
}

bool QXSocietySubject::FlashSociety(const XString& name, const SocietyAttribute& record) {
    const SocietyEvent change = isNewToItsList(name, record) ? SocietyEvent::Added : SocietyEvent::Refreshed;
    players[name] = record;
    event(this, change, name);
    return true;
}

bool QXSocietySubject::DelSociety(const XString& name) {
    const auto removed = players.extract(name);
    if (removed) event(this, SocietyEvent::Removed, removed.key());
    return bool(removed);
}

const SocietyAttribute* QXSocietySubject::FindSociety(const XString& name) const {
    auto found = players.find(name);
    return found == players.end() ? nullptr : &found->second;
}

int QXSocietySubject::GetFriendsCount() const {
    return int(std::ranges::count_if(players, [](const auto& player) { return player.second.isFriend(); }));
}

}  // namespace Tarnhold
