// A member's place in the guild: what the hero may do about it, by the ranks of the two.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/xstring.h"

namespace Tarnhold {

struct QXGuildMemberInfo;

class GuildMemberEdit : public CommonFullScreenFuncLayer {
public:
    static constexpr const char* kLayout = "ui/config/society/ui_config_guild_member_edit.xml";
    LAYOUT_CALLBACKS(GuildMemberEdit, CommonFullScreenFuncLayer);

    void initData(const QXGuildMemberInfo& member);
    const XString& getMemberName() const { return name_; }

private:
    void btnMaster(engine::Object* sender);
    void btnViceMaster(engine::Object* sender);
    void btnNewbie(engine::Object* sender);
    void btnKickout(engine::Object* sender);

    XString name_;
};

}  // namespace Tarnhold
