#include "Classes/UI/Dialog/mail/mail_attachments.h"

#include <algorithm>

#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"

namespace Tarnhold {

namespace {

std::pair<_GUID, int> readItem(const XString& value) {
    const int star = value.Find('*');
    if (star < 0) return {_String2Guid(value), 1};
    return {_String2Guid(value.Left(star)), std::max(1, atoi(value.Mid(star + 1)))};
}

ValueIconShow valueOf(char key) {
    return key == 'c'   ? ValueIcon_Copper
           : key == 'g' ? ValueIcon_Gold
           : key == 'd' ? ValueIcon_TrainingPills
                        : ValueIcon_None;
}

}  // namespace

// A key is one letter. What stands before the first is no attachment. Some servers write ";" in place of "&".
bool serializeTipParam(const XString& params, std::vector<std::pair<_GUID, int>>& attachments) {
    attachments.clear();
    const int sign = params.Find('=');
    if (sign <= 0) return false;
    const std::vector<XString> parts = piecesOf(params.Mid(sign - 1), "=&;", false);
    for (size_t i = 0; i + 1 < parts.size(); i += 2) {
        const char key = parts[i].GetLength() == 1 ? char(tolower(parts[i][0])) : '\0';
        const XString& value = parts[i + 1];
        if (key == 'i') {
            attachments.push_back(readItem(value));
        } else if (const ValueIconShow kind = valueOf(key); kind != ValueIcon_None && atoi(value) > 0) {
            attachments.emplace_back(ItemIconCtl::getValueItemGuid(kind), atoi(value));
        }
    }
    return !attachments.empty();
}

}  // namespace Tarnhold
