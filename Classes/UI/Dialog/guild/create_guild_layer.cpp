#include "Classes/UI/Dialog/guild/create_guild_layer.h"

#include "Classes/UI/Controller/controls/CTextField.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Dialog/roles/role_name.h"
#include "Classes/common/question.h"
#include "Classes/common/toast.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_chat.h"
#include "foundation/translate.h"

namespace Tarnhold {

const CallbackTable<CreateGuildLayer> CreateGuildLayer::callbacks = {
    {"Confirm", &CreateGuildLayer::Confirm},
};

bool CreateGuildLayer::initAfterCreate() {
    constexpr int kPriceTag = 26252;
    if (auto* price = find<IconValueCtl>(kPriceTag)) price->setValue(QXGuildSubject::kFoundingGold);
    return true;
}

void CreateGuildLayer::Confirm(engine::Object*) {
    constexpr int kNameTag = 26251;
    const auto* field = find<CTextField>(kNameTag);
    const auto membership = leadSubject(&HeroParts::guildSubject);
    if (!field || !membership) return;
    XString name = field->getString();
    name.TrimLeft();
    name.TrimRight();
    if (name.IsEmpty() || !field->hasContentExceptHold()) return toast("请输入宗门名称");
    const XString signs = objectionToSigns(name, translate("帮派名称不能包含下列字符"));
    if (!signs.IsEmpty()) return tellWith(signs);
    if (QXBaseChat::findKeywords(name)) return tell("帮派名称包含禁忌用词，请另外起名");
    if (membership->CreateNewGuild(name)) setVisible(false);
}

}  // namespace Tarnhold
