#include "Classes/UI/Dialog/roles/role_name.h"

#include "Classes/UI/Controller/controls/CTextField.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/att/text_forms.h"
#include "Classes/unit/hero/qx_chat.h"
#include "engine/font.h"
#include "engine/text_layout.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr char kBlanks[] = " \t\r\n", kWideBlank[] = "\u3000", kSigns[] = R"(`~!@#$%^&*()=+|\;:'"<>,.?/)";

bool isDrawable(std::string_view name) {
    for (const char* at = name.begin(); at < name.end();)
        if (!engine::isDrawable(engine::readLetter(at, name.end()))) return false;
    return true;
}

// Empty for a good name.
XString objectionTo(const CTextField* field) {
    if (!field || !field->hasContentExceptHold()) return translate("请输入角色名称");
    const XString& name = field->getString();
    const XString signs = objectionToSigns(name, translate("角色名称不能包含下列字符"));
    if (!signs.IsEmpty()) return signs;
    if (!isDrawable(name.view())) return translate("角色名称不能包含表情或特殊符号");
    if (QXBaseChat::findKeywords(name)) return translate("角色名称包含禁忌用词，请另外起名");
    return {};
}

}  // namespace

XString objectionToSigns(const XString& name, const char* refusal) {
    const bool hasBlank = name.FindOneOf(kBlanks) >= 0 || name.Find(kWideBlank) >= 0;
    if (!hasBlank && name.FindOneOf(kSigns) < 0) return {};
    const XString listed = XString(refusal) + "\n" + kSigns;
    return hasBlank ? listed + "\n" + translate("也不能包含空格") : listed;  // it can't be listed
}

bool checkRoleName(const CTextField* field) {
    const XString objection = objectionTo(field);
    if (objection.IsEmpty()) return true;
    if (MessageLayer* box = MessageLayer::create(objection))
        box->setBtnText(MessageLayer::kButton1, translate("确定"), 5);
    return false;
}

XString getNewNameFromFile(const XmlNode& names, const char* element) {
    std::vector<XString> words;
    if (const XmlNode* list = names.FindFirstNode(element))
        tovic_singlebyte::_SplitString(words, ConvertLanguageString(list->text), ' ');
    if (words.empty()) return translate("无名");
    XString word = words[size_t(lrand48()) % words.size()];
    word.TrimLeft();
    word.TrimRight();
    return word;
}

}  // namespace Tarnhold
